/*
 * Draws a shop in layers for a picture: floor, then people and items sorted by depth, then shelf
 * marks and hearts on top. The shared draw list is cleared first and sorted before it is drawn, or
 * objects of an earlier picture would stay in it. The lambda keeps a reference to the shop, not a
 * copy.
 */
#include "tests/game/ShopPicture.h"

#include "game/draw/DrawList.h"
#include "game/draw/MapObjects.h"
#include "game/draw/ShelfMarks.h"
#include "game/draw/ShopFloor.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/time/GameClock.h"

namespace lumistra::test {

ShopPicture::ShopPicture(Map& shop, const Size& size, int scale)
    : WorldPicture(Camera::floorView_, size, scale, [&shop](Graphics& g) {
          // Inside and outside by the time of the day, as on the screen.
          constexpr int INSIDE[] = {190, 255, 255, 190}, OUTSIDE[] = {255, 255, 120, 100};
          Camera::floorView_.inStoreAlpha_ = INSIDE[GameClock::nowTimeDay];
          Camera::floorView_.outStoreAlpha_ = OUTSIDE[GameClock::nowTimeDay];
          DrawList::GetInstance().ClearZSortObjects();
          DrawShopFloor(g, shop);
          InsertPeopleAndItems(shop);
          DrawList::GetInstance().Zsort();
          DrawZSortObjects(g);
          for (const Ref<Shelf>& shelf : shop.shelfList_) DrawShelfMarks(g, *shelf, shop);
          DrawHearts(g, shop);
      }) {}

} // namespace lumistra::test
