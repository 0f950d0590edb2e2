/*
 * Chooses and places what the mayor builds of a category. Build draws a random tenant of rank 0,
 * checks the budget, puts the building on the map and only then takes the money. The same draw
 * serves other ranks and replacements, where a station narrows the choice to tenants that match
 * it.
 */
#include "world/tables/TownTenantDataCategory.h"

#include "services/Log.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"

#include <vector>

namespace lumistra {

TownTenantDataCategory::TownTenantDataCategory(std::string_view line) {
    TableRow(line).Read(*this);
    Init();
}

void TownTenantDataCategory::Init() {
    buildNum_ = 0;
    buildLimitLv_ = 1;
    buildDemand_ = init_buildDemand_;
    buildPlanNum_ = 0;
}

Ptr<TownTenantData> TownTenantDataCategory::Build(const Tile& address, TownTenantDataCategory& townTenantDataCategory,
                                                  int storeType) {
    UserData& player = UserData::GetInstance();
    const Ptr<TownTenantData> tenant = GetTownTenantDataFromCategoryAndRank(townTenantDataCategory, 0);
    // Both refusals come before the map or the budget is touched, so a caller that gets null finds
    // nothing changed.
    if (!tenant || !player.mayor.ChPayMayorBudget(tenant->buildCost_)) return nullptr;
    const int state = TownTenantData::TOWNBUILD_PROCESS ? MapchipTown::STATE_BUILD : MapchipTown::STATE_MAIN;
    TownTenantData::Build(address, *tenant, {.initState = state, .storeType = storeType, .updatePopular = true});
    player.mayor.SubMayorBudget(tenant->buildCost_);
    // Without building time the tiles stand at once, so the completion is reported here.
    if (!TownTenantData::TOWNBUILD_PROCESS) player.town.Finish_townTenantBuild(*tenant);
    Log::Info(townTenantDataCategory.name_ + ": " + tenant->name_);
    return tenant;
}

Ptr<TownTenantData>
TownTenantDataCategory::GetTownTenantDataFromCategoryAndRank(const TownTenantDataCategory& townTenantDataCategory, int rank,
                                                             const TownTenantData* base_townTenantData) {
    const MapchipTownData* station = base_townTenantData ? &base_townTenantData->GetMapchipTownData() : nullptr;
    // From here on a null station means that no chip has to match.
    if (station && !station->Check(MapchipTownData::FLAG_STATION_OBJECT)) station = nullptr; // anything may replace it
    if (station && station->dataIndex_ != 0) return nullptr; // of its parts only the first one is replaced

    std::vector<Ptr<TownTenantData>> candidates;
    for (TownTenantData& tenant : AppData::GetInstance().tables.townTenantData_)
        if (tenant.type_ == townTenantDataCategory.id_ && tenant.typeRank_ == rank &&
            (!station || tenant.GetMapchipTownData().flag_ == station->flag_)) // for a railway in the same direction
            candidates.push_back(&tenant);
    // OneOf gets a list with at least one entry; a category without a tenant of this rank ends
    // here.
    if (candidates.empty()) return nullptr;
    return OneOf(candidates);
}

} // namespace lumistra
