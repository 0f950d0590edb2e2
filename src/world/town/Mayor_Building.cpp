// What the mayor builds, and what he pays for it.

#include "world/town/Mayor.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/ExchangeSort.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <numeric>
#include <span>

namespace lumistra {

namespace {

constexpr int PLOT_DISTANCE = 4; // in tiles, between plots of a kind
constexpr int VACANT_MAX = 6, PARK_MAX = 5;
constexpr int CHANGE_PARK_RATE[] = {90, 63, 36, 10, 5, 1}; // per mille, by the number of parks
constexpr int BUILDNUM_PARK_ENOUGH = 9;
constexpr int BUILDPLAN_MIN = 20;

Grid<MapchipTown>& Tiles() {
    return AppData::GetInstance().world.mapchipTown_;
}

// One of the rows by its share of the whole demand, or none when there is no demand.
template <class T>
T* DrawByDemand(const std::vector<T*>& rows) {
    std::vector<int> demands;
    for (const T* row : rows) demands.push_back(row->buildDemand_);
    if (std::reduce(demands.begin(), demands.end()) == 0) return nullptr;
    return rows[RuleMath::GetAryRateIndex2(demands)];
}

// The highest value first.
void SortByValue(std::vector<MapchipTown*>& tiles, std::int32_t MapchipTown::*value) {
    ExchangeSort(tiles, [value](const MapchipTown* a, const MapchipTown* b) { return a->*value > b->*value; });
}

// The first that luck takes; each refusal makes luck worse.
MapchipTown* DrawSite(const std::vector<MapchipTown*>& tiles, int percent, auto next) {
    for (MapchipTown* tile : tiles) {
        if (Happens(percent)) return tile;
        percent = next(percent);
    }
    return nullptr;
}

bool IsRoadAt(const Tile& address) {
    const MapchipTown* mapchip = MapTown::GetMapchip(address);
    return mapchip && mapchip->IsRoad();
}

// All tiles of one of the patterns are road.
bool MatchesRoads(const Tile& address, const auto& patterns) {
    return std::ranges::any_of(patterns, [&](const auto& pattern) {
        return std::ranges::all_of(pattern, [&](const Tile& step) { return IsRoadAt(address + step); });
    });
}

int CountAround(const Tile& address, std::span<const Tile> steps, auto test) {
    return static_cast<int>(std::ranges::count_if(steps, [&](const Tile& step) {
        const MapchipTown* mapchip = MapTown::GetMapchip(address + step);
        return mapchip && test(*mapchip);
    }));
}

bool HasBuilding(const MapchipTown& mapchip) {
    const TownTenantData* tenant = mapchip.GetTenant();
    return tenant && !tenant->Check(TownTenantData::FLAG_ROAD);
}

bool IsPlotNear(const Tile& address, auto isType) {
    return std::ranges::any_of(UserData::GetInstance().town.storeList_.Elements(), [&](const Ref<Store>& store) {
        return isType(store->type_) && AreWithin(PLOT_DISTANCE, store->address_, address);
    });
}

int CountPlots(int type) {
    return static_cast<int>(std::ranges::count_if(UserData::GetInstance().town.storeList_.Elements(),
                                                  [&](const Ref<Store>& store) { return store->type_ == type; }));
}

// How well a place suits a tenant: the points around it, weighted by what the tenant needs. Less where a road could go on or a
// neighbour would be shut in, and on land that has a use already.
int SiteValue(MapchipTown& mapchip, const TownTenantData& tenant) {
    mapchip.townPointEva_ = {};
    for (const Tile& step : GameConstants::DIRECT_RECT)
        if (const MapchipTown* around = MapTown::GetMapchip(mapchip.address_ + step))
            for (int i = 0; i < TownPoints::Length(); ++i) mapchip.townPointEva_[i] += around->GetTownPoint()[i];

    int value = MeanTownPoint(mapchip.townPointEva_, tenant.buildTermP_);
    if (MatchesRoads(mapchip.address_, TownTenantData::CH_ROAD_STRAIGHT)) value = value * 40 / 100;
    const auto isHemmedIn = [](const MapchipTown& next) {
        return CountAround(next.address_, GameConstants::DIRECT, HasBuilding) > 2;
    };
    if (CountAround(mapchip.address_, GameConstants::DIRECT, isHemmedIn) > 0) value = value * 3 / 100;
    const MapchipTownData& chip = mapchip.GetMapchipTownData();
    if (chip.Check(MapchipTownData::FLAG_VACANT)) value = value * 60 / 100;
    const TownTenantData* present = mapchip.GetTenant();
    const bool isNature = present && present->GetCategory().id_ == TownTenantDataCategory::ID_NATURE;
    if (isNature || chip.Check(MapchipTownData::FLAG_FOREST)) value = value * 30 / 100;
    return value;
}

int RoadValue(const MapchipTown& mapchip) {
    const Tile& address = mapchip.address_;
    const int demand = CountAround(address, GameConstants::DIRECT_RECT2, [](const MapchipTown& around) {
        return HasBuilding(around) && around.GetTenant()->Check(TownTenantData::FLAG_TENANT_ROADBUILD);
    });
    int value = RuleMath::RateConvert(demand, 0, 20, 0, 100);
    if (MatchesRoads(address, TownTenantData::CH_ROAD_CROSS)) value = value * 80 / 100;     // one runs past
    if (MatchesRoads(address, TownTenantData::CH_ROAD_STRAIGHT)) value = value * 150 / 100; // one could go on
    const bool isJoined = CountAround(address, GameConstants::DIRECT, [](const MapchipTown& next) { return next.IsRoad(); }) > 0;
    value = value * (isJoined ? 120 : 80) / 100;
    if (MatchesRoads(address, TownTenantData::CH_ROAD_MASS4)) value = value * 40 / 100; // it would make a square
    return value;
}

void BuildRoad(const MapchipTown& site) {
    TownTenantData::Build(site.address_, *TownTenantData::townTenantData_road,
                          {.initState = MapchipTown::STATE_BUILD, .updatePopular = true});
}

// A single building that may give way to a road. Plots and shops stay, also those that run alone, and so do larger buildings and
// what the player has invited.
bool CanBecomeRoad(const MapchipTown& mapchip) {
    const TownTenantData* tenant = mapchip.GetTenant();
    if (!tenant || mapchip.IsAwaited() || mapchip.store_ || FindDelegatedShop(mapchip.address_)) return false;
    const TownTenantDataCategory& category = tenant->GetCategory();
    return category.typeObj_ == TownTenantDataCategory::TYPEOBJ_TENANT && category.id_ != TownTenantDataCategory::ID_ATTRACTION &&
           mapchip.GetMapchipTownData().drawType_ == MapchipTownData::DRAWTYPE_1;
}

bool IsAnyDirection(const Tile& address, auto test) {
    return std::ranges::any_of(GameConstants::DIRECT, [&](const Tile& step) { return test(address, step); });
}

bool IsGapInRoad(const MapchipTown& mapchip) {
    const int besides =
        CountAround(mapchip.address_, GameConstants::DIRECT, [](const MapchipTown& next) { return !next.IsRoad(); });
    return besides == 2 && IsAnyDirection(mapchip.address_, [](const Tile& here, const Tile& step) {
               return IsRoadAt(here + step) && IsRoadAt(here + step + step) && IsRoadAt(here - step);
           });
}

bool IsBetweenSeas(const MapchipTown& mapchip) {
    const auto isSea = [](const Tile& address) {
        const MapchipTown* next = MapTown::GetMapchip(address);
        return next && next->GetMapchipTownData().Check(MapchipTownData::FLAG_SEA);
    };
    return IsAnyDirection(mapchip.address_,
                          [&](const Tile& here, const Tile& step) { return isSea(here + step) && isSea(here - step); });
}

// All places on which the mayor may build, in the order of the map.
std::vector<MapchipTown*> BuildableSites() {
    std::vector<MapchipTown*> sites;
    for (MapchipTown& mapchip : Tiles())
        if (TownGrowth::ChBuild_mayor(mapchip.address_)) sites.push_back(&mapchip);
    return sites;
}

MapchipTown* FindSite(const TownTenantData& tenant) {
    std::vector<MapchipTown*> sites = BuildableSites();
    for (MapchipTown* site : sites) site->townPointEvaMapchip_ = SiteValue(*site, tenant);
    std::erase_if(sites, [](const MapchipTown* site) { return site->townPointEvaMapchip_ <= 0; });
    SortByValue(sites, &MapchipTown::townPointEvaMapchip_);
    return DrawSite(sites, 70, [](int percent) { return std::max(percent - 15, 15); });
}

// Free land for a new shop, more rarely the more there is.
bool IsChangeVacant(const MapchipTown& site) {
    const int vacants = CountPlots(Store::TYPE_VACANT);
    return vacants <= VACANT_MAX && Happens(RuleMath::RateConvert(vacants, 0, 5, 20, 3)) &&
           !IsPlotNear(site.address_, [](int type) { return type == Store::TYPE_VACANT || type == Store::TYPE_STORE_MY; });
}

} // namespace

// --- Budget

bool Mayor::ChPayMayorBudget(int value) const {
    return !TownTenantData::TOWNBUILD_PROCESS || mayor_.budget >= value;
}

void Mayor::SubMayorBudget(int value) {
    if (TownTenantData::TOWNBUILD_PROCESS) mayor_.budget = std::max(mayor_.budget - value, 0);
}

void Mayor::AddMayorBudget(int value) {
    if (TownTenantData::TOWNBUILD_PROCESS) mayor_.budget += value;
}

TownMapData& Mayor::GetTownMapData() const {
    return AppData::GetInstance().tables.townMapData_[UserData::GetInstance().company.figures_.townMap];
}

// --- Buildings

std::vector<MapchipTown*> Mayor::GetTownMapchipTownList(int categoryId) const {
    std::vector<MapchipTown*> tiles;
    for (MapchipTown& mapchip : Tiles())
        if (const TownTenantData* tenant = mapchip.GetTenant(); tenant && tenant->GetCategory().id_ == categoryId)
            tiles.push_back(&mapchip);
    return tiles;
}

// What a petition has paid for (category) never becomes a park.
bool Mayor::IsChangeParkTownTenant(const TownTenantDataCategory* category, const MapchipTown& site) const {
    const int parks = CountPlots(Store::TYPE_PARK);
    return !category && parks <= PARK_MAX && RuleMath::Random(1000) < CHANGE_PARK_RATE[parks] &&
           !IsPlotNear(site.address_, [](int type) { return type == Store::TYPE_PARK; });
}

// One building, of the category or of one that the mayor wants, where it suits the place. Where there is no place, a park may
// replace an old building.
void Mayor::MayorAutoBuild(TownTenantDataCategory* category) {
    AppData& game = AppData::GetInstance();
    TownTenantDataCategory* wanted = category;
    if (!wanted) {
        std::vector<TownTenantDataCategory*> categories;
        for (TownTenantDataCategory& row : game.tables.townTenantDataCategory_)
            if (row.Check(TownTenantDataCategory::FLAG_MAYORBUILD) && !row.Check(TownTenantDataCategory::FLAG_ROAD))
                categories.push_back(&row);
        wanted = DrawByDemand(categories);
    }
    if (!wanted) return;
    std::vector<TownTenantData*> tenants;
    for (TownTenantData& row : game.tables.townTenantData_)
        if (&row.GetCategory() == wanted) tenants.push_back(&row);
    if (tenants.empty()) return;
    TownTenantData* tenant = DrawByDemand(tenants);
    if (!tenant) tenant = tenants.front();

    if (const MapchipTown* site = FindSite(*tenant))
        BuildOnSite(category, *tenant, *site);
    else if (!Happens(50))
        ReplaceByPark(category);
}

// A tenant only chooses place and category: what is built is any small building of that category. Land for a shop may still
// become a park.
void Mayor::BuildOnSite(const TownTenantDataCategory* category, TownTenantData& wanted, const MapchipTown& site) {
    AppData& game = AppData::GetInstance();
    const bool isForShop = !category && IsChangeVacant(site), isForPark = IsChangeParkTownTenant(category, site);
    const TownTenantData& tenant = isForPark   ? *OneOf(TownTenantData::townTenantData_parkList)
                                   : isForShop ? *TownTenantData::townTenantData_vacant
                                               : wanted;
    TownTenantDataCategory& use = tenant.GetCategory();
    const int storeType = use.id_ == TownTenantDataCategory::ID_PARK ? Store::TYPE_PARK
                          : isForShop                                ? Store::TYPE_VACANT
                                                                     : Store::TYPE_NONE;
    const bool isNews = isForPark ? game.events.CheckAlreadyEvent(EventIds::EVENT_INIT_DISCOVER_GETCHANCE1) : isForShop;
    const Ptr<TownTenantData> built = TownTenantDataCategory::Build(site.address_, use, storeType);
    if (built && isNews) game.popups.AddPopupMessage(PopupMessages::PUPID_TOWN_VACANT_GETCHANCE, built->name_);
    ++chTownPoint_buildNum_; // also when the budget was too small
}

// A factory or a home gives way now and then.
void Mayor::ReplaceByPark(const TownTenantDataCategory* category) {
    std::vector<MapchipTown*> tiles = GetTownMapchipTownList(TownTenantDataCategory::ID_FACTORY);
    if (tiles.empty()) tiles = GetTownMapchipTownList(TownTenantDataCategory::ID_HOUSE);
    if (tiles.empty()) return;
    const MapchipTown& site = *OneOf(tiles);
    if (IsChangeParkTownTenant(category, site))
        TownTenantDataCategory::Build(site.address_, OneOf(TownTenantData::townTenantData_parkList)->GetCategory(),
                                      Store::TYPE_PARK);
}

// A road for nothing where one is missing for certain, or else a paid one at one of the places that need it most.
void Mayor::MayorAutoBuildRoad() {
    for (const auto isPlaceForRoad : {IsGapInRoad, IsBetweenSeas}) {
        for (const MapchipTown& mapchip : Tiles())
            if (CanBecomeRoad(mapchip) && isPlaceForRoad(mapchip)) return BuildRoad(mapchip);
    }

    std::vector<MapchipTown*> sites = BuildableSites();
    for (MapchipTown* site : sites) site->townRoadEva_ = RoadValue(*site);
    SortByValue(sites, &MapchipTown::townRoadEva_);
    const MapchipTown* site = DrawSite(sites, 50, [](int percent) { return std::max(percent / 2, 5); });
    constexpr int ROADEVA_MIN = 5;
    if (!site || site->townRoadEva_ < ROADEVA_MIN || Happens(30)) return;
    const int cost = TownTenantData::townTenantData_road->buildCost_;
    if (!ChPayMayorBudget(cost)) return;
    BuildRoad(*site);
    SubMayorBudget(cost);
}

// How many buildings of each category there should be: half as many again as there are, shared out by the demand. In the sum of
// all demands a category counts once for each of its tenants, so the shares make less than the whole. Nobody asks for the plan.
void Mayor::SetBuildPlan() {
    AppData& game = AppData::GetInstance();
    const auto isRoad = [](const TownTenantDataCategory& category) { return category.id_ == TownTenantDataCategory::ID_ROAD; };
    int demand = 0;
    for (const TownTenantData& tenant : game.tables.townTenantData_) {
        TownTenantDataCategory& category = tenant.GetCategory();
        if (isRoad(category)) continue;
        category.buildNum_ = 0;
        demand += category.buildDemand_;
    }
    int built = 0;
    for (const MapchipTown& mapchip : Tiles()) {
        const TownTenantData* tenant = mapchip.GetTenant();
        if (tenant && !isRoad(tenant->GetCategory())) {
            ++tenant->GetCategory().buildNum_;
            ++built;
        }
    }
    const int plan = std::max(built * 3 / 2, BUILDPLAN_MIN);
    for (TownTenantDataCategory& category : game.tables.townTenantDataCategory_) {
        if (isRoad(category)) continue;
        category.buildPlanNum_ = demand == 0 ? 1 : plan * category.buildDemand_ / demand;
        if (category.id_ == TownTenantDataCategory::ID_PARK && category.buildNum_ > BUILDNUM_PARK_ENOUGH)
            category.buildPlanNum_ = 0;
    }
}

} // namespace lumistra
