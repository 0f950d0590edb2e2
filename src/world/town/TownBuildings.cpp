/*
 * Sorts the town's buildings by kind once, in the constructor, and answers counts and taxes from
 * that. The result is a snapshot with pointers to the tiles, so it has to be made again after the
 * town changes.
 */
#include "world/town/TownBuildings.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapchipTown.h"

#include <numeric>

namespace lumistra {

TownBuildings::TownBuildings() {
    AppData& game = AppData::GetInstance();
    // Each kind gets an entry, even an empty one, so that a tenant's id can serve as index below.
    // The empty ones may go only after the tiles are sorted in.
    for (const TownTenantData& tenant : game.tables.townTenantData_) kinds_.push_back({&tenant, {}});
    for (const MapchipTown& tile : game.world.mapchipTown_) {
        const Ptr<const TownTenantData> tenant = tile.GetTenant();
        // Only the tile with index 0 counts, so a building on several tiles is entered once.
        if (tile.GetMapchipTownData().dataIndex_ == 0 && tenant && !tenant->Check(TownTenantData::FLAG_SEA) &&
            tenant->GetCategory().Check(TownTenantDataCategory::FLAG_DISP_INFO))
            kinds_.at(tenant->id_).buildings.push_back(&tile);
    }
    std::erase_if(kinds_, [](const Kind& kind) { return kind.buildings.empty(); });
}

int TownBuildings::Kind::GetTax() const {
    return std::accumulate(buildings.begin(), buildings.end(), 0,
                           [](int sum, Ptr<const MapchipTown> tile) { return sum + tile->GetTownTenantTax(); });
}

int TownBuildings::CountWithoutRoads() const {
    int count = 0;
    for (const Kind& kind : kinds_)
        if (kind.tenant != TownTenantData::townTenantData_road) count += kind.Count();
    return count;
}

int TownBuildings::GetMayorWindowTax() const {
    constexpr int WHOLE = 100;
    int tax = 0;
    for (const Kind& kind : kinds_) tax += kind.GetTax();
    // The bonus is in percent: a tax of 500 with a bonus of 20 gives 600. It is applied to the
    // sum, so a fraction is dropped only once.
    return tax * (UserData::GetInstance().mayor.GetMayorBonus() + WHOLE) / WHOLE;
}

} // namespace lumistra
