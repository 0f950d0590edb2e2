/*
 * Carries a building that the player invites from payment to outcome. Begin draws success or
 * failure at once and stores it as the state of the new building, so the waiting time counted in
 * MapchipTown::Update only reveals a result that already stands. ClearSite takes the tiles of a
 * failed building back, and Finish settles the counters for either outcome.
 */
#include "world/town/BuildingInvitation.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TrophyData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

namespace lumistra {

void BuildingInvitation::Begin(TownTenantData& tenant, const Tile& address) {
    UserData& player = UserData::GetInstance();
    AppData::GetInstance().save.SubMoney(tenant.GetAttractionCost(), Purse::RECORD_ID_ATTRACTION);
    const bool succeeds = Happens(player.mayor.GetAttractionSuccessRate(tenant));
    const int state = succeeds ? MapchipTown::STATE_ATTRACTION_SUCCESS : MapchipTown::STATE_ATTRACTION_FAIL;
    TownTenantData::Build(address, tenant, {.initState = state});
    tenant.SubTenant();
    player.company.figures_.attractionState = Company::SHOPMANAGEP_ATTRACTIONSTATE_START;
    player.company.figures_.attractionCount = 0;
    player.company.figures_.attraction = tenant.id_;
    player.town.Update_storeList();
}

std::vector<MapchipTown*> BuildingInvitation::TilesOf(const MapchipTown& place) {
    std::vector<MapchipTown*> tiles;
    // The offsets follow from the draw type of the chip that the place has now; parts beyond the
    // edge of the town are left out.
    for (const MapchipTownData::Part& part : MapchipTownData::DRAWTYPE_ADDRESS[place.GetMapchipTownData().drawType_])
        if (MapchipTown* const tile = MapTown::GetMapchip(place.address_ + part.offset)) tiles.push_back(tile);
    return tiles;
}

// What was there before comes back where it was railway; the rest is bare ground.
void BuildingInvitation::ClearSite(const MapchipTown& place) {
    // The list is complete before the loop starts. That matters because the place can be among its
    // tiles, and once its chip has changed, its draw type no longer describes the building.
    for (MapchipTown* const tile : TilesOf(place)) {
        const int before = tile->mapchipDataIdOld_;
        const bool wasRailway = AppData::GetInstance().tables.mapchipTownData_[before].Check(MapchipTownData::FLAG_LINE);
        tile->SetMapchipDataId(wasRailway ? before : MapchipTownData::mapchipTownData_plain->id_);
        tile->ChangeState(MapchipTown::STATE_MAIN);
    }
}

void BuildingInvitation::Finish(const MapchipTown& place, bool isSuccess) {
    UserData& player = UserData::GetInstance();
    player.town.Update_storeList(); // without a park that did not come
    player.train.SetTrainAddressData(false);
    // After a failure neither the count of attractions nor that of the tenant's buildings grows.
    if (!isSuccess) {
        player.reputation.trophyTermValue_.at(TrophyData::TERMMODE_ATTRACTION_SUCCESS) = 0; // only a row of successes counts
        return;
    }
    for (const Ref<Store>& store : player.town.storeList_) store->Update_popularGeneration();
    ++player.company.figures_.attractions;
    if (TownTenantData* const tenant = place.GetTenant()) ++tenant->buildNum_;
    TrophyData::Report(TrophyData::TERMMODE_ATTRACTION_SUCCESS, 1);
}

} // namespace lumistra
