// What staff can do and how they learn it, how content and how tired they are, and what they earn.

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/TrainingGains.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int VALUE_MAX = 9999, EVA_MAX = 1000;
// The lowest points of meters 1 to 5: 9 points still give meter 0, 10 give 1, and 210 or more give
// 5.
constexpr std::array<int, 5> WORKPOLICY_METER_ARY = {10, 30, 70, 130, 210};
// One entry more than the thresholds above, as the meter runs from 0 to 5. A further threshold
// needs a further entry here.
constexpr std::array<int, 6> DECREASEPHYSICAL_DATA = {1, 3, 5, 7, 10, 15}; // by that meter: practice costs strength

int CharmOf(const Shelf& room) {
    return room.GetParam(ShelfData::PARAM_CHARM);
}

// Slots whose number is no row of the table are skipped, so a slot may hold -1, and nothing is
// visited while the table is still empty.
void ForEachEquipment(const GuestData& clerk, const auto& use) {
    const auto& items = AppData::GetInstance().tables.itemData_; // rows of people are read before those of items
    for (const int item : clerk.equip_)
        if (item >= 0 && item < items.Length()) use(items[item]);
}

// The count can shrink again, but the sum does not in CntWorkPolicy, so each full thousand of it
// is a point that neglect cannot take away. A count of 25 and a sum of 3400 make 28.
int WorkPoints(const Ints<GuestData::WorkCountIndex, GuestData::CLERKWPOLICYIDX_MAX>& counts) {
    return counts[GuestData::CLERKWPOLICYIDX_CNT] + counts[GuestData::CLERKWPOLICYIDX_SUM] / 1000;
}

} // namespace

// --- Levels

int GuestData::GetLvUpExp(int nowLv) {
    constexpr int LVUPEXP_MIN = 600, LVUPEXP_MAX = 18000, LEVEL_STEPS = LV_MAX - LV_MIN;
    return nowLv < LV_MIN ? 0 : RuleMath::Easing(LVUPEXP_MIN, LVUPEXP_MAX, LEVEL_STEPS, nowLv - 1, -80);
}

// Above level 99 each hundred levels bring half as much again. The first of each answers a loss, which nobody takes.
int GuestData::GetAddParam(int paramId, int lv_now, int lv_pri, const GrowTypeData& growTypeData) const {
    // One star halves what the growth type gives, five stars double it: 40 becomes 20 or 80.
    const float stars = RuleMath::RateConvert(static_cast<float>(starNum_), 1, 5, 0.5f, 2.0f);
    const int span = static_cast<int>(stars * static_cast<float>(growTypeData.xlsInitParam_[paramId]));
    // Both levels are read off the same curve and subtracted. Gains taken level by level therefore
    // add up to the whole, however each is rounded.
    if (lv_now <= LV_MAX) return ByLevel(lv_now, {0, span}) - ByLevel(lv_pri, {0, span});
    constexpr int HUNDRED = LV_MAX + 1;
    return (ByLevel(lv_now % HUNDRED, {0, span}) - ByLevel(lv_pri % HUNDRED, {0, span})) / 2;
}

void GuestData::AddExp(int exp) {
    // At the last level the amount is dropped altogether, from expTotal_ too.
    if (lv_ >= LV_MAX2) return;
    exp_ += exp;
    expTotal_ += exp;
    // One amount may pay for several levels. What is left after the last stays in exp_ towards the
    // next.
    while (exp_ >= GetLvUpExp(lv_)) {
        exp_ -= GetLvUpExp(lv_);
        ++lv_;
        for (int param = 0; param < CLERKP_MAX; ++param) lvUpAddP_.At(param) += std::max(GetAddParam(param, lv_), 0);
        // These points go to the pool of undistributed ones, where GivePoints also puts those that
        // are kept.
        bonusPElse_ += TrainingGains::PointsOfLevel();
        Update_param();
    }
}

// --- Parameters

void GuestData::Update_param() {
    lv_ = std::min(lv_, LV_MAX2);
    param_ = Update_param(GetSatisfaction());
    // When strength falls, for instance because satisfaction did, the present amount is cut to it.
    // When strength rises, nothing is refilled.
    nowPhysical_ = std::min(nowPhysical_, param_[PARAM_PHYSICAL]);
}

// Each percentage cuts to whole numbers. What is worn and what was given count in full.
Ints<GuestData::ParamIndex, GuestData::CLERKP_MAX> GuestData::Update_param(int clerk_satisfaction) const {
    // The order matters: 33 points at 150 percent for satisfaction are cut to 49, and at 110 for
    // teamwork to 53, where a single step of 165 percent would give 54.
    const int satisfied = GetSatisfyParamUpRate(clerk_satisfaction);
    // Without a map there is no team, so the base rate applies. In a shop the rate climbs with its
    // teamwork up to the shop's own maximum.
    const int together = !map_ ? TEAMWORK_MULTIVALUE
                               : RuleMath::RateConvert(map_->teamWorkValue, 0, map_->teamWorkMaxValue, TEAMWORK_MULTIVALUE,
                                                       map_->teamWorkBonusParamRate);
    Ints<ParamIndex, CLERKP_MAX> param;
    for (int i = 0; i < CLERKP_MAX; ++i) {
        int& value = param.At(i);
        value = (i < xlsInitParam_.Length() ? xlsInitParam_[i] : 0) + lvUpAddP_.At(i);
        value = value * satisfied / 100 * together / 100;
        ForEachEquipment(*this, [&](const ItemData& item) { value += item.GetBaseParam(i, item.lv_); });
        value = std::min(value + bonusP_.At(i), VALUE_MAX);
    }
    return param;
}

int GuestData::GetParamEva(int paramId) const {
    // The aura raises the rating by half but leaves param_ alone, so nothing has to be
    // recalculated when it ends.
    const int value = clerkAuraCnt_ > 0 ? GetParam(paramId) * 15 / 10 : GetParam(paramId);
    return Mayor::GetParamEva(value);
}

GrowTypeData& GuestData::GetGrowTypeData() const {
    return AppData::GetInstance().tables.growTypeData_[growType_];
}

// What somebody brings to a company trip.
int GuestData::GetGetchancePhysical() const {
    return RuleMath::RateConvert(GetParamEva(PARAM_PHYSICAL), 0, EVA_MAX, 1000, 2000);
}

// --- Satisfaction and work

int GuestData::GetSatisfyParamUpRate(int satisfy) {
    // From 100 percent when unhappy to 200 at the maximum, cut to whole tens: 157 becomes 150.
    // StaffBonus::Reach counts these tens.
    return RuleMath::RateConvert(satisfy, 0, SATISFACTION_MAXVALUE, 100, 200) / 10 * 10;
}

int GuestData::GetSatisfaction() const {
    int satisfaction = satisfaction_;
    // The first 200 of charm bring as much as the next 800. Both pieces meet at 80, so there is no
    // jump between them.
    if (clerkRoom_) {
        const int charm = CharmOf(*clerkRoom_);
        satisfaction +=
            charm < 200 ? RuleMath::RateConvert(charm, 0, 200, 0, 80) : RuleMath::RateConvert(charm, 200, 1000, 80, 160);
    }
    ForEachEquipment(*this, [&](const ItemData& item) {
        if (item.useType_ == ItemData::USETYPE_EQUIP_SATISFY) satisfaction += item.useValue_;
    });
    // The cap holds for the result, not for satisfaction_, which may stand higher. Losing a room
    // then need not lower what is read here.
    return std::min(satisfaction, SATISFACTION_MAXVALUE);
}

void GuestData::AddSatisfaction(int addSatisfyId, int add) {
    // Both readings include room and equipment, so a gain that lies beyond the cap counts as no
    // change. The monthly kind of change is not reported to the window.
    const int before = GetSatisfaction();
    satisfaction_ = std::max(satisfaction_ + add, 0);
    if (addSatisfyId != SATISFY_WORKMONTH)
        UserData::GetInstance().staff.ChSatisfyBonusWindow(ThisRef(this), before, GetSatisfaction());
    Update_param();
}

void GuestData::UpdateSatisfactionMonth() {
    constexpr int MOST = 5; // percent that are lost
    // Zero to five percent of the stored value, cut to whole numbers: 300 loses at most 15, and
    // below 20 nothing is lost.
    const int percent = RuleMath::Random(MOST + 1);
    satisfaction_ = std::max(satisfaction_ - percent * satisfaction_ / 100, 0);
    Update_param();
}

// What is done often gets better, and now and then everything else gets a little worse.
void GuestData::CntWorkPolicy(int workPolicyId) {
    constexpr int ROUND = 10, LOSS = 5; // percent
    auto& done = workPolicyCnt_.at(workPolicyId);
    for (int& count : done) ++count;
    // Every tenth time a policy is practised, the others lose 5 percent of their count: 100 falls
    // to 95, while less than 20 stays as it is.
    if (done[CLERKWPOLICYIDX_SUM] % ROUND != 0) return;
    for (auto& other : workPolicyCnt_)
        if (&other != &done) other[CLERKWPOLICYIDX_CNT] -= other[CLERKWPOLICYIDX_CNT] * LOSS / 100;
}

int GuestData::GetWorkPolicyMeterNum(int workPolicyId) const {
    const int points = WorkPoints(workPolicyCnt_.at(workPolicyId));
    return static_cast<int>(std::ranges::upper_bound(WORKPOLICY_METER_ARY, points) - WORKPOLICY_METER_ARY.begin());
}

int GuestData::GetWorkPolicyEva(int workPolicyId) const {
    constexpr int EACH = EVA_MAX / static_cast<int>(WORKPOLICY_METER_ARY.size());
    const auto meter = static_cast<std::size_t>(GetWorkPolicyMeterNum(workPolicyId));
    // Must come before the table is read below, since the top meter has no threshold after it.
    if (meter == WORKPOLICY_METER_ARY.size()) return EVA_MAX;
    const int from = meter == 0 ? 0 : WORKPOLICY_METER_ARY[meter - 1], base = EACH * static_cast<int>(meter);
    // Each meter covers 200 of the rating. 50 points lie halfway between 30 and 70, in meter 2,
    // and so give 500, halfway between 400 and 600.
    return RuleMath::RateConvert(WorkPoints(workPolicyCnt_.at(workPolicyId)), from, WORKPOLICY_METER_ARY[meter], base,
                                 base + EACH);
}

void GuestData::SetTeamWorkMapIndex(int mapIndex) {
    // The months count for one shop only. Setting the same shop again keeps them.
    if (teamWork_.mapIndex != mapIndex) teamWork_.months = 0;
    teamWork_.mapIndex = mapIndex;
}

void GuestData::CntTeamWork() {
    int& months = teamWork_.months;
    months = std::min(months + 1, TEAMWORKWORKMONTH_ADD_MAX);
}

void GuestData::SetAura() {
    constexpr int HOURS = 30;
    // A new aura replaces the time that is left and does not add to it.
    clerkAuraCnt_ = GameConstants::ONEHOUR_FRAMENUM * HOURS;
}

// --- Strength

void GuestData::DecreasePhysical(int workPolicyId) {
    // -1 stands for work without a policy and costs one point. Otherwise the cost grows with
    // practice, up to 15.
    const int loss = workPolicyId == -1 ? 1 : DECREASEPHYSICAL_DATA[GetWorkPolicyMeterNum(workPolicyId)];
    nowPhysical_ = std::max(nowPhysical_ - loss, 0);
}

int GuestData::GetRecoverPhysicalOneTime() const {
    // In hundredths of an hour: ten hours without a room, six down to three with one, depending on
    // its charm.
    const int rest = clerkRoom_ ? RuleMath::RateConvert(CharmOf(*clerkRoom_), 0, 1000, 600, 300) : 1000;
    const int steps = rest * GameConstants::ONEHOUR_FRAMENUM / 100;
    // The time is shared out over the points of full strength, so more strength means a shorter
    // time for each. The inner limit prevents a division by zero, the outer one a result of 0.
    return std::max(steps / std::max(param_[PARAM_PHYSICAL], 1), 1);
}

// --- Money

int GuestData::GetBelongCost() const {
    if (clerkCategory_ == CATEGORY_MANAGER) return 0;
    const int stars = RuleMath::RateConvert(starNum_, 1, 5, 1, 10);
    // The level's share reaches 10 at LV_MAX and goes on to 16 at LV_MAX2. With up to 10 for the
    // stars, 26 is the most.
    return stars + (lv_ <= LV_MAX ? ByLevel(lv_, {0, 10}) : RuleMath::RateConvert(lv_, LV_MAX, LV_MAX2, 10, 16));
}

int GuestData::GetSallary() const {
    return ByLevel(lv_, GetGrowTypeData().salary_);
}

} // namespace lumistra
