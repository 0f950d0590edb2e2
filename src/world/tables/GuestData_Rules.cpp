// What follows from the level of guests: their money, where they come at all, and what they use.

#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int FAVORLVUPEXP_MIN = 750, FAVORLVUPEXP_MAX = 75000;
constexpr int LEVEL_STEPS = GuestData::LV_MAX - GuestData::LV_MIN, EVA_MAX = 1000;
// Percent who pass an object by, at its lowest and its highest charm: of new guests, and of old customers.
constexpr std::array<std::array<int, 2>, 2> PASSER_USESHELFRATE_DATA = {{{10, 30}, {3, 10}}};

// Above level 99 the value grows to its double at level 999.
int Beyond99(int lv, std::int64_t value) {
    // As value has 64 bits, doubling it cannot overflow the int range on the way; only the result
    // is narrowed.
    return static_cast<int>(
        RuleMath::RateConvert(std::int64_t{lv}, GuestData::LV_MAX, GuestData::LV_MAX2, value, 2 * value, false));
}

// Meeting a need exactly is enough, and an empty list of needs is always met. The pull must have
// an entry for each need.
bool Reaches(const auto& pull, const Array<int>& needed) {
    for (int i = 0; i < needed.Length(); ++i)
        if (pull[i] < needed[i]) return false;
    return true;
}

} // namespace

int GuestData::GetFavorLvUpExp(int nowLv) {
    // The steps count from 0, so level 1 starts at the lowest amount.
    return nowLv < LV_MIN ? 0 : RuleMath::Easing(FAVORLVUPEXP_MIN, FAVORLVUPEXP_MAX, LEVEL_STEPS, nowLv - 1, -60);
}

int GuestData::GetRBPhysicalRecover() const {
    // LV_MAX itself already goes to Beyond99, which starts from the upper value, so the two curves
    // meet there.
    if (lv_ < LV_MAX) return ByLevel(lv_, {xlsRBPhysicalRecover_[0], xlsRBPhysicalRecover_[1]});
    return Beyond99(lv_, xlsRBPhysicalRecover_[1]);
}

int GuestData::GetSatisfyEva() const {
    // Satisfaction climbs fast to 700 at level 30, where both lines meet, and gains only the other
    // 300 on the way to LV_MAX.
    return lv_ < 30 ? RuleMath::RateConvert(lv_, 0, 30, 0, 700) : RuleMath::RateConvert(lv_, 30, LV_MAX, 700, EVA_MAX);
}

int GuestData::GetHaveMoneyMax() const {
    if (lv_ < LV_MAX) return RuleMath::Easing(wallet_[0], wallet_[1], LEVEL_STEPS, lv_ - 1, -50);
    return Beyond99(lv_, wallet_[1]);
}

bool GuestData::ChAppearTerm(const MapchipTown& mapchipTown) const {
    return ChAppearTerm(&mapchipTown, true, mapchipTown.GetTenant(), false);
}

// Whose pull counts is settled in order: the store on the place, then the place itself if
// investigateStore is set, then the tenant. A place with none of these turns nobody away.
bool GuestData::ChAppearTerm(const MapchipTown* mapchipTown, bool chPopular, const TownTenantData* townTenantData,
                             bool investigateStore) const {
    const auto isDrawnBy = [this](const auto& place) { return Reaches(place.popularGeneration_, appearTermCategoryP_); };
    // Without a place the tenant alone decides, so it must not be null here, and the population is
    // not asked for.
    if (!mapchipTown) return isDrawnBy(*townTenantData);
    const auto isDrawnHere = [&] {
        if (mapchipTown->store_) return isDrawnBy(*mapchipTown->store_);
        if (investigateStore) return isDrawnBy(*mapchipTown);
        return !townTenantData || isDrawnBy(*townTenantData);
    };
    if (!isDrawnHere()) return false;
    return !chPopular || mapchipTown->GetPopulation(investigateStore) >= appearTermPCustomer_;
}

bool GuestData::IsDrawnTo(const MapchipTown& place) const {
    return ChAppearTerm(&place, false, place.GetTenant(), false);
}

// Two steps: satisfaction first moves both ends of the range from the new guests' row to the old
// customers' row, then charm picks a point between them. At charm 1000 the result is 30 for
// satisfaction 0 and 10 for satisfaction 1000.
int GuestData::GetPasserUseShelfRate(const Shelf& shelf) const {
    const int eva = GetSatisfyEva();
    const auto& [fresh, old] = PASSER_USESHELFRATE_DATA;
    const int low = RuleMath::RateConvert(eva, 0, EVA_MAX, fresh[0], old[0]);
    const int high = RuleMath::RateConvert(eva, 0, EVA_MAX, fresh[1], old[1]);
    return RuleMath::RateConvert(shelf.GetParamEva(ShelfData::PARAM_CHARM), 0, EVA_MAX, low, high);
}

int GuestData::GetHeartChargeDamage(const Shelf* shelf) const {
    if (!shelf) return 0;
    // The rate is a percentage, applied before the cap: a charge of 80 at rate 150 makes 120,
    // which is cut to 100.
    return std::min(shelf->GetHeartChargeValue(false) * noteChargeRate_[shelf->GetHeartColorIndex()] / 100, 100);
}

void GuestData::CntComeStore(Map& map) {
    UserData& player = UserData::GetInstance();
    ++guestParam_[GUESTP_COMESTORENUM];
    if (map.store_) {
        // Counted up before it is compared, so this guest is part of the month's record. Without a
        // store only the guest's own count and the yearly figures change.
        const int guests = ++map.store_->figures_.guests;
        map.store_->figures_.bar.guestsHop = BarFigures::HOP_TIME;
        player.company.figures_.bar.guestsHop = BarFigures::HOP_TIME;
        int& top = player.report.monthReport_.topVisitors;
        top = std::max(top, guests);
    }
    const std::int64_t guests = ++player.purse.year_.visitors;
    std::int64_t& top = player.purse.year_.topVisitors;
    top = std::max(top, guests);
}

} // namespace lumistra
