/*
 * Tracks what the player knows and holds of a tenant, and writes buildings into the town grid.
 * NewGame resets the counts first and then sends rows with FLAG_INIT through ChangeState, where a
 * first find may also hand out one piece. Build takes the footprint from the map chip of the
 * tenant, overwrites its tiles, and then updates roads, the mayor's plan, the plot and the people,
 * in that order.
 */
#include "world/tables/TownTenantData.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

constexpr std::array<std::array<Tile, 3>, FACINGS> TownTenantData::CH_ROAD_CROSS = {
    {{{{-1, 1}, {0, 1}, {1, 1}}}, {{{1, 1}, {1, 0}, {1, -1}}}, {{{1, -1}, {0, -1}, {-1, -1}}}, {{{-1, -1}, {-1, 0}, {-1, 1}}}}};
constexpr std::array<std::array<Tile, 2>, FACINGS> TownTenantData::CH_ROAD_STRAIGHT = {
    {{{{0, 1}, {0, 2}}}, {{{1, 0}, {2, 0}}}, {{{0, -1}, {0, -2}}}, {{{-1, 0}, {-2, 0}}}}};
constexpr std::array<std::array<Tile, 3>, FACINGS> TownTenantData::CH_ROAD_MASS4 = {
    {{{{1, 0}, {1, -1}, {0, -1}}}, {{{0, -1}, {-1, -1}, {-1, 0}}}, {{{-1, 0}, {-1, 1}, {0, 1}}}, {{{0, 1}, {1, 1}, {1, 0}}}}};

void TownTenantData::Init() {
    buildDemand_ = BUILDDEMAND_DEFALUT;
    initExistNum_ = 0;
    haveNum_ = xlsInitHaveNum_;
    buildNum_ = 0;
}

void TownTenantData::NewGame() {
    Init();
    state_ = STATE_UNFINDED;
    gameFlag_ = 0;
    // Needs the reset state and the stock from Init, because ChangeState looks at both. It also
    // sets the new mark, which is why that is cleared only afterwards.
    if (Check(FLAG_INIT)) ChangeState(STATE_FINDED);
    new_ = false;
}

void TownTenantData::ChangeState(int state) {
    if (state == STATE_FINDED && state_ != STATE_FINDED) {
        new_ = true;
        // A find without stock gives one piece, so that it can be placed; a tenant that starts
        // with 3 keeps its 3.
        if (haveNum_ == 0) AddTenant();
    }
    state_ = state;
    stateCnt_ = 0;
}

TownTenantDataCategory& TownTenantData::GetCategory() const {
    return AppData::GetInstance().tables.townTenantDataCategory_[type_];
}

MapchipTownData& TownTenantData::GetMapchipTownData() const {
    return AppData::GetInstance().tables.mapchipTownData_[mapchip_];
}

bool TownTenantData::IsOffered() const {
    if (state_ != STATE_FINDED) return false;
    const MapchipTownData& chip = GetMapchipTownData();
    return !chip.Check(MapchipTownData::FLAG_STATION_OBJECT) ||
           chip.Check(MapchipTownData::FLAG_STATION_YOKO) == UserData::GetInstance().train.IsTrainHorizontal();
}

// Land for another shop costs more with each one that the player has.
int TownTenantData::GetAttractionCost() const {
    // Compared by address: only the vacant row itself has the growing price, a copy of it would
    // get the fixed one.
    if (townTenantData_vacant.Get() != this) return attractionCost_;
    constexpr int WHOLE = 1000;
    const auto shops = UserData::GetInstance().staff.storeLeaveList_.size() + AppData::GetInstance().world.maps_.size();
    // Dividing and multiplying again cuts the price down to full thousands: 12,345 becomes 12,000.
    return RuleMath::Easing(0, 1000000, 20, static_cast<int>(shops), -80) / WHOLE * WHOLE;
}

void TownTenantData::Build(const Tile& address, const TownTenantData& townTenantData, const TenantPlacement& how) {
    constexpr int POPULATION_ROUNDS = 5; // a new building fills quickly
    Grid<MapchipTown>& town = AppData::GetInstance().world.mapchipTown_;
    // Starts with the tile of the address, so that the rounds at the end have one even if no part
    // lies in town.
    MapchipTown* last = &town.At(address);
    for (const MapchipTownData::Part& part : MapchipTownData::DRAWTYPE_ADDRESS[townTenantData.GetMapchipTownData().drawType_]) {
        MapchipTown* const tile = town.Find(address + part.offset);
        if (!tile) continue;
        last = tile;
        if (!townTenantData.Check(FLAG_SEA)) // water only comes with the town's map, which has set its chip
            tile->SetMapchipDataId(townTenantData.mapchip_ + part.order);
        // Tiles drop their old plot here, so the new one is made only after the loop.
        tile->store_ = nullptr;
        tile->attractionDataId_ = townTenantData.id_;
        tile->ChangeState(how.initState);
        if (how.setInit8Point) std::copy_n(townTenantData.initP_.begin(), TownPoints::Length(), tile->townPoint_.begin());
    }
    if (how.mapRefresh) MapTown::UpdateAllRoadSeb();
    UserData::GetInstance().mayor.SetBuildPlan();
    Store::Build_store(how.storeType, address.x, address.y, how.store);
    // Of a large building only one tile gets people at once; they come to the others month by month.
    for (int i = 0; how.updatePopular && i < POPULATION_ROUNDS; ++i) last->Update_population();
}

} // namespace lumistra
