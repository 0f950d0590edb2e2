/*
 * Lets the town develop by one step, driven by DistributeTownPoint. Finished buildings first pass
 * their points to the tiles around them, then the mayor builds, rich places get better buildings,
 * and the list of plots is matched to the tiles. The shops' own values come last because they rest
 * on all of that. Apart from this, buildings put up are gathered in townTenant_buildList_ until
 * the town view can report them.
 */
#include "world/town/TownGrowth.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace lumistra {

namespace {

constexpr int EXTENSION_RANK_MAX = 3;

// How far a building's values reach this month.
std::span<const Tile> DrawPattern() {
    // One draw holds for the whole spread of a building: 33 in 100 for the pyramid, 33 for the
    // rectangle, 34 for the cross.
    const int drawn = RuleMath::Random(100);
    if (drawn < 33) return GameConstants::DIRECT_PYRAMID;
    if (drawn < 66) return GameConstants::DIRECT_RECT;
    return GameConstants::DIRECT_CROSS;
}

// No place gets above its source. Where a building changes its own tile, `src` is `dst` itself and sets no limit.
void AddPoint(std::int32_t& dst, const std::int32_t& src, int add) {
    dst = RuleMath::Clamp(dst + add, 0, TownTenantData::TP_POINT_MAX);
    dst = std::min(dst, src);
}

void SpreadToNeighbour(const TownPoints& src, TownPoints& dst, const TownTenantData& tenant) {
    for (int i = 0; i < TownPoints::Length(); ++i) {
        const int gap = src[i] - dst[i];
        // Points only flow downhill. A tile that is richer than the source is left alone, even by
        // a harmful effect.
        if (gap < 0) continue;
        // A gap of 200 and an effect of 3 add 3 + 200 / 50 = 7. A negative effect can outweigh the
        // gap and lower the neighbour.
        int add = tenant.effAroundP_[i] + gap / 50;
        // A gap below 50 gives 0 by whole division. The chance of a single point, which grows with
        // the gap, lets small differences still close in time.
        if (add == 0 && gap > 0 && Happens(RuleMath::RateConvert(gap, 1000, 1, 100, 1))) add = 1;
        AddPoint(dst[i], src[i], add);
    }
}

// What an acting policy raises at the player's shops each month: poor places by more percent than rich ones.
void ApplyPolicy(const TownPoints& src, TownPoints& dst, const PolicyData& policy, int valueId, int element) {
    if (policy.state_ != PolicyData::STATE_ACTING) return;
    const int value = dst[element], most = policy.GetPolicyValue(valueId);
    // The percentage falls from `most` at 100 points to 1 at the top. With `most` at 10, a place
    // of 100 gains 10 points. At least 1 is added, or a place with 0 could never rise this way.
    const int percent = RuleMath::RateConvert(value, 100, TownTenantData::TP_POINT_MAX, most, 1);
    AddPoint(dst[element], src[element], std::max(percent * value / 100, 1));
}

void ChangeOwnPoints(const TownPoints& src, MapchipTown& mapchip, const TownTenantData& tenant) {
    for (int i = 0; i < TownPoints::Length(); ++i) {
        int effect = tenant.effAroundP_[i];
        if (effect == 0) continue;
        // An effect of 1 works in 200 of 1000 cases, one of 10 in 500. The change is then 1 up to
        // the effect's size, so 10 brings 1 to 10 points.
        int chance = RuleMath::RateConvert(std::abs(effect), 1, 10, 200, 500); // per mille
        // During a festival the effect is certain, as Random(1000) stays below 1000, and it is
        // tripled: 10 brings 1 to 30 points. Harmful effects grow just as much.
        if (mapchip.isFestival_) {
            chance = 1000;
            effect *= 3;
        }
        if (RuleMath::Random(1000) >= chance) continue;
        const int change = RuleMath::Random(std::abs(effect)) + 1;
        AddPoint(mapchip.townPoint_[i], src[i], effect > 0 ? change : -change);
    }
    if (!mapchip.store_ || mapchip.store_->type_ != Store::TYPE_STORE_MY) return;
    ApplyPolicy(src, mapchip.townPoint_, *PolicyData::data_popularUp, PolicyData::POLICYVALUEID_UP_POPULAR,
                TownTenantData::TP00_LIFE);
    ApplyPolicy(src, mapchip.townPoint_, *PolicyData::data_landPUp, PolicyData::POLICYVALUEID_UP_LANDP,
                TownTenantData::TP05_ASSETS);
}

// The plot kind that a tenant asks for, TYPE_NONE for most.
int PlotTypeOf(const TownTenantData& tenant) {
    switch (tenant.GetCategory().id_) {
    case TownTenantDataCategory::ID_VACANT: return Store::TYPE_VACANT;
    case TownTenantDataCategory::ID_PARK: return Store::TYPE_PARK;
    default: return Store::TYPE_NONE;
    }
}

// Update_storeList asks this of the tile under each rival; when the answer turns to no, the rival
// leaves.
bool CanHoldRival(const MapchipTown& mapchip) {
    const TownTenantData* tenant = mapchip.GetTenant();
    if (!tenant) return false;
    const TownTenantDataCategory& category = tenant->GetCategory();
    return category.Check(TownTenantDataCategory::FLAG_RIVAL_APPEAR) || category.id_ == TownTenantDataCategory::ID_COMPANY ||
           category.id_ == TownTenantDataCategory::ID_HOUSE;
}

// The building that replaces this one when its place has become rich enough, or none.
TownTenantData* BetterTenant(const MapchipTown& mapchip) {
    const MapchipTownData& chip = mapchip.GetMapchipTownData();
    TownTenantData* tenant = mapchip.GetTenant();
    // Only the tile with index 0 is considered, so a building on several tiles is replaced once.
    if (!tenant || !tenant->Check(TownTenantData::FLAG_EXTENSION) || chip.dataIndex_ != 0) return nullptr;
    if (mapchip.store_ && mapchip.store_->IsShop()) return nullptr;
    // The rank is an index into the tables of terms below, so they need EXTENSION_RANK_MAX + 1
    // entries. A building of rank 3 may still rise to 4.
    if (tenant->typeRank_ > EXTENSION_RANK_MAX) return nullptr;
    const bool isStation = chip.Check(MapchipTownData::FLAG_STATION_OBJECT);
    const auto rank = static_cast<std::size_t>(tenant->typeRank_);
    const int term = isStation ? TownGrowth::EXTENSION_LVUP_TERM_STATION[rank] : TownGrowth::EXTENSION_LVUP_TERM[rank];
    // The mean, weighted by what this tenant cares for, has to exceed the term; reaching it is not
    // enough.
    if (MeanTownPoint(mapchip.GetTownPoint(), tenant->buildTermP_) <= term) return nullptr;

    TownTenantDataCategory& category = tenant->GetCategory();
    TownTenantData* next =
        TownTenantDataCategory::GetTownTenantDataFromCategoryAndRank(category, tenant->typeRank_ + 1, tenant).Get();
    // The category's limit on rank does not bind stations, nor anything while
    // TOWNBUILD_EXTENSIONOK is set.
    const bool isAllowed =
        next && (isStation || TownTenantData::TOWNBUILD_EXTENSIONOK || next->typeRank_ <= category.buildLimitLv_);
    return isAllowed ? next : nullptr;
}

} // namespace

// The tile must have a tenant, which DistributeTownPoint checks first. Its own points change only
// when the drawn pattern contains the step to itself.
void TownGrowth::SpreadTownPoint(MapchipTown& mapchip) {
    const TownTenantData& tenant = *mapchip.GetTenant();
    const TownPoints& src = mapchip.GetTownPoint();
    for (const Tile& step : DrawPattern()) {
        MapchipTown* target = MapTown::GetMapchip(mapchip.address_ + step);
        if (target == &mapchip)
            ChangeOwnPoints(src, mapchip, tenant);
        else if (target)
            SpreadToNeighbour(src, target->townPoint_, tenant);
    }
}

void TownGrowth::DistributeTownPoint() {
    UserData& player = UserData::GetInstance();
    for (MapchipTown& mapchip : AppData::GetInstance().world.mapchipTown_) {
        // Buildings still under construction give nothing to their surroundings. Points are
        // written straight into the tiles, so those later in the walk already work with what
        // earlier ones changed.
        if (mapchip.state_ != MapchipTown::STATE_MAIN || !mapchip.GetTenant()) continue;
        SpreadTownPoint(mapchip);
        mapchip.Update_population();
    }

    int builds = 1;
    const PolicyData& speedUp = *PolicyData::data_townTenantBuildSppedUp;
    // The policy's value comes on top of the one regular round: a value of 2 makes three rounds of
    // buildings, then three of roads.
    if (TownTenantData::TOWNBUILD_PROCESS && speedUp.state_ == PolicyData::STATE_ACTING)
        builds += speedUp.GetPolicyValue(PolicyData::POLICYVALUEID_BUILD_SPEED_UP);
    for (int i = 0; i < builds; ++i) player.mayor.MayorAutoBuild();
    for (int i = 0; i < builds; ++i) player.mayor.MayorAutoBuildRoad();

    UpdateTenantExtension();
    // Has to follow the building and extending above, which can change the tenants that plots are
    // matched against.
    if (TownTenantData::TOWNBUILD_PROCESS) Update_storeList();
    for (const Ref<Store>& store : storeList_) {
        // A shop without a map passes null here and keeps its points.
        if (store->type_ == Store::TYPE_STORE_MY) store->Update_townPoint(store->GetMapchipTown().map_.Get());
        store->Update_popularGeneration();
    }
}

void TownGrowth::UpdateTenantExtension() {
    UserData& player = UserData::GetInstance();
    for (MapchipTown& mapchip : AppData::GetInstance().world.mapchipTown_) {
        TownTenantData* next = BetterTenant(mapchip);
        if (!next) continue;
        const int cost = mapchip.GetTenant()->buildCost_; // the price of the old one
        // The budget is checked before building and charged after it. When it falls short the walk
        // goes on, since a later building may be cheaper.
        if (!player.mayor.ChPayMayorBudget(cost)) continue;
        // With TOWNBUILD_PROCESS the new building starts in STATE_BUILD and spreads no points
        // until it reaches STATE_MAIN.
        const int state = TownTenantData::TOWNBUILD_PROCESS ? MapchipTown::STATE_BUILD : MapchipTown::STATE_MAIN;
        TownTenantData::Build(mapchip.address_, *next, {.initState = state, .updatePopular = true});
        player.mayor.SubMayorBudget(cost);
    }
}

void TownGrowth::Update_storeList() {
    AppData& game = AppData::GetInstance();
    // All plots start as unconfirmed; the passes below mark those that still belong in the town,
    // and the rest are withdrawn.
    for (const Ref<Store>& store : storeList_) store->isExist_ = false;

    // Free plots and parks are where the tiles say so
    for (const MapchipTown& mapchip : game.world.mapchipTown_) {
        const TownTenantData* tenant = mapchip.GetTenant();
        const int type = tenant ? PlotTypeOf(*tenant) : Store::TYPE_NONE;
        if (type == Store::TYPE_NONE) continue;
        // Fetched again for each tile, because Build_store may have added to the list since the
        // last one.
        const auto stores = storeList_.Elements();
        const auto known = std::ranges::find_if(stores, [&](const Ref<Store>& store) {
            // A plot already confirmed is not matched again. Of two entries for the same tile and
            // kind, one is confirmed and the other leaves.
            return !store->isExist_ && store->type_ == type && store->address_ == mapchip.address_;
        });
        const Ref<Store> store =
            known != stores.end() ? *known : Store::Build_store(type, mapchip.address_.x, mapchip.address_.y, nullptr);
        store->isExist_ = true;
    }

    // Shops stay, those of rivals as long as a building for them stands
    for (const Ref<Map>& map : game.world.maps_)
        if (map && map->store_) map->store_->isExist_ = true;
    // For rivals this replaces any earlier mark, so the building on the tile alone decides.
    for (const Ref<Store>& store : storeList_)
        if (store->type_ == Store::TYPE_STORE_RIVAL) store->isExist_ = CanHoldRival(store->GetMapchipTown());

    // All others leave
    for (int i = storeList_.Size() - 1; i >= 0; --i) {
        // From the end, as each withdrawal shortens the list. Own shops are passed over even when
        // unmarked, since one still being built has no open map to confirm it.
        const Ref<Store> store = storeList_.ElementAt(i);
        if (!store->isExist_ && store->type_ != Store::TYPE_STORE_MY) UserData::GetInstance().battle.StoreWithdrawal(store);
    }
    // Needed after the withdrawals, which clear the tile. Where a rival's building became free
    // land, the new plot was set on the tile above, and the rival's leaving then emptied it.
    for (const Ref<Store>& store : storeList_) store->GetMapchipTown().store_ = store;
}

// Tells whether the mayor may build on a tile. Occupied land qualifies only as a free plot, nature
// or forest; land without a tenant is refused for roads and lines.
bool TownGrowth::ChBuild_mayor(const Tile& address) {
    const MapchipTown* mapchip = MapTown::GetMapchip(address);
    if (!mapchip || mapchip->IsAwaited()) return false;
    const MapchipTownData& chip = mapchip->GetMapchipTownData();
    if (chip.Check(MapchipTownData::FLAG_SEA)) return false;
    if (const TownTenantData* tenant = mapchip->GetTenant()) {
        const int category = tenant->GetCategory().id_;
        return category == TownTenantDataCategory::ID_VACANT || category == TownTenantDataCategory::ID_NATURE ||
               chip.Check(MapchipTownData::FLAG_FOREST);
    }
    return !chip.Check(MapchipTownData::FLAG_TOWNROAD | MapchipTownData::FLAG_LINE);
}

// --- News

int TownGrowth::Get_townBuildNum() const {
    return static_cast<int>(std::ranges::count_if(AppData::GetInstance().world.mapchipTown_, [](const MapchipTown& mapchip) {
        const TownTenantData* tenant = mapchip.GetTenant();
        // Buildings under construction are left out, so they become news only once they stand.
        if (!tenant || mapchip.state_ != MapchipTown::STATE_MAIN) return false;
        const TownTenantDataCategory& category = tenant->GetCategory();
        return category.typeObj_ == TownTenantDataCategory::TYPEOBJ_TENANT || category.id_ == TownTenantDataCategory::ID_MYSTORE;
    }));
}

void TownGrowth::Proc_townWindowSee() {
    // Until the town view is in its main state nothing is cleared, so the news gathers and is told
    // together.
    if (Camera::townView_.state_ != TownViewState::STATE_MAIN || townTenant_buildList_.empty()) return;
    AppData& game = AppData::GetInstance();
    const int now = Get_townBuildNum(), old = growth_.buildings;
    // From 40 to 43 buildings the message carries 3 and 43. If the number fell or stayed, there is
    // none, but new kinds are still announced below.
    if (old < now)
        game.popups.AddPopupMessage(PopupMessages::PUPID_TOWN_ADDTENANT, std::to_string(now - old) + "\t" + std::to_string(now));
    for (const Ptr<TownTenantData>& tenant : townTenant_buildList_) {
        if ((tenant->gameFlag_ & TownTenantData::GAMEFLAG_BUILD_NEW) != 0) continue;
        if (tenant->GetCategory().typeObj_ != TownTenantDataCategory::TYPEOBJ_TENANT) continue;
        // The flag stays on the tenant, so a kind is announced once, even if it is in the list
        // several times.
        tenant->gameFlag_ |= TownTenantData::GAMEFLAG_BUILD_NEW;
        game.popups.AddPopupMessage(PopupMessages::PUPID_TOWN_ADDTENANT_NEW, tenant->name_);
    }
    // Only after the messages, because this empties the list and makes the present count the base
    // for the next comparison.
    Reset_townWindowSee();
}

void TownGrowth::Reset_townWindowSee() {
    townTenant_buildList_.clear();
    growth_.buildings = Get_townBuildNum();
}

} // namespace lumistra
