// How a plot leaves the town.

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

namespace lumistra {

void RivalBattle::StoreWithdrawal(const Ref<Store>& store, bool isAfterPlain) {
    if (!store) return;
    AppData& game = AppData::GetInstance();
    const Ref<Store> leaving = store; // the caller's may lie in the list
    MapchipTown& mapchip = game.world.mapchipTown_.At(leaving->address_);
    // Locked before the tile lets go of it below, since the tile is the way to the map here. The
    // map is deleted last, when list and tile no longer lead to the plot.
    const Ref<Map> map = mapchip.map_.Lock();
    LeaveBattle(*leaving);
    UserData::GetInstance().town.storeList_.RemoveElementFast(leaving);
    game.world.KeepDeparted(leaving);
    mapchip.store_ = nullptr, mapchip.map_ = nullptr;
    if (isAfterPlain) mapchip.SetMapchipDataId(MapchipTownData::mapchipTownData_plain->id_);
    if (map) Map::DeleteMap(map);
}

} // namespace lumistra
