// What land is worth, by the town around it, and what a site for a shop costs there.

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapchipTown.h"

namespace lumistra {

namespace {

constexpr Range LANDPRICE_WITHOUT_TENANT = {15, 1500};
constexpr TownPointWeights w_landPrice_8element = {0, 0, 0, 0, 0.1f, 0.8f, 0.1f, 0};
constexpr float w_landPrice_population = 0.5f;

// Cut to whole thousands. Worthless land costs `low` times the factor.
std::int64_t PriceOfSite(int landPrice, int low, int factor) {
    constexpr int HIGH = 5000000;
    return RuleMath::RateConvert(std::int64_t{landPrice}, 0, 10000, low, HIGH, false) * factor / 1000 * 1000;
}

} // namespace

// As MeanTownPoint, with the people as one value more.
int MapchipTown::GetLandPriceCommonProc() const {
    float sum = 0, weightSum = 0;
    for (int i = 0; i < TownPoints::Length(); ++i) {
        const float weight = w_landPrice_8element[i];
        sum += weight * static_cast<float>(townPoint_[i]);
        weightSum += weight;
    }
    sum += static_cast<float>(population_) * w_landPrice_population;
    return Mayor::GetParamEva(ToInt(sum / (weightSum + w_landPrice_population)));
}

int MapchipTown::GetLandPrice() const {
    const TownTenantData* tenant = GetTenant();
    return (tenant ? tenant->landPrice_ : LANDPRICE_WITHOUT_TENANT).AtRating(GetLandPriceCommonProc());
}

// Free plots, and any place for a player who has lost all shops. The first shop of a game (isFirst) pays for its land.
bool MapchipTown::IsSiteFree(bool isFirst) const {
    return GetMapchipTownData().Check(MapchipTownData::FLAG_VACANT) || (!isFirst && AppData::GetInstance().world.maps_.empty());
}

std::int64_t MapchipTown::GetLandPriceQuotaCost(bool isFirst) const {
    return IsSiteFree(isFirst) ? 0 : PriceOfSite(GetLandPrice(), 50000, 1);
}

std::int64_t MapchipTown::GetLandPriceQuotaCost_openStore(bool isFirst) const {
    if (IsSiteFree(isFirst)) return 0;
    const TownTenantData* tenant = GetTenant();
    const int category = tenant ? tenant->GetCategory().id_ : TownTenantDataCategory::ID_ELSE;
    const bool isBuilt = category != TownTenantDataCategory::ID_NATURE && category != TownTenantDataCategory::ID_ELSE;
    return PriceOfSite(GetLandPrice(), 30000, isBuilt ? 3 : 1);
}

} // namespace lumistra
