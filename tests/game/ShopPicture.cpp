#include "tests/game/ShopPicture.h"

#include "game/draw/DrawList.h"
#include "game/draw/MapObjects.h"
#include "game/draw/Person.h"
#include "game/draw/ShelfMarks.h"
#include "game/draw/ShopFloor.h"
#include "game/main/AppData.h"
#include "game/sim/GameClock.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Item.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"

namespace lumistra::test {

ShopPicture::ShopPicture(Map& shop, const Size& size, int scale)
    : WorldPicture(UserData::floorView_, size, scale, [&shop](Graphics& g) {
          // Inside and outside by the time of the day, as on the screen.
          constexpr int INSIDE[] = {190, 255, 255, 190}, OUTSIDE[] = {255, 255, 120, 100};
          UserData::floorView_.inStoreAlpha_ = INSIDE[GameClock::nowTimeDay];
          UserData::floorView_.outStoreAlpha_ = OUTSIDE[GameClock::nowTimeDay];
          DrawList::GetInstance().ClearZSortObjects();
          DrawShopFloor(g, shop);
          for (int i = 0; i < shop.humans_.Size(); ++i) InsertPerson(*shop.humans_.ElementAt(i), i);
          for (const Ref<Item>& item : shop.itemList_) InsertItem(*item, shop);
          DrawList::GetInstance().Zsort();
          DrawZSortObjects(g);
          for (const Ref<Shelf>& shelf : shop.shelfList_) DrawMarks(g, *shelf, shop);
          DrawHearts(g, shop);
      }) {}

} // namespace lumistra::test
