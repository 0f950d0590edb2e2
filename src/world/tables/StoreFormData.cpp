#include "world/tables/StoreFormData.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/tables/LayoutData.h"
#include "world/tables/TownPoints.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"
#include "world/town/TownGrowth.h"

#include <algorithm>

namespace lumistra {

void StoreFormData::NewGame() {
    Init();
    if (Check(FLAG_INIT_SELECT)) ChangeState(STATE_UNFINDED_SELECTABLE);
    if (Check(FLAG_INIT)) ChangeState(STATE_FINDED);
    new_ = false;
}

void StoreFormData::ChangeState(int state) {
    if (state_ == STATE_UNFINDED && state != STATE_UNFINDED)
        AppData::GetInstance().tables.layoutData_[xlsInit_layoutData_].ChangeState(LayoutData::STATE_FINDED);
    FoundRow::ChangeState(state);
}

// Who has no shop, be it at first or after the last one was lost, cannot earn the price, and gets the form for nothing.
std::int64_t StoreFormData::GetCostAt(const MapchipTown& plot, bool isFirst) const {
    const bool hasNone = isFirst || AppData::GetInstance().world.maps_.empty();
    return plot.GetLandPriceQuotaCost_openStore(isFirst) + (hasNone ? 0 : openingCost_);
}

// The better the place, the larger; but never above the rank of the building that stands there.
int StoreFormData::GetMapFileIndex(const MapchipTown& mapchipTown) {
    const TownTenantData* const tenant = mapchipTown.GetTenant();
    if (!tenant) return 0;
    const auto& terms = TownGrowth::EXTENSION_LVUP_TERM;
    const auto firstUnmet = std::ranges::upper_bound(terms, MeanTownPoint(mapchipTown.GetTownPoint(), tenant->buildTermP_));
    const int scale = std::min<int>(firstUnmet - terms.begin(), std::size(terms) - 1);
    return RuleMath::Clamp(scale, 0, tenant->typeRank_);
}

} // namespace lumistra
