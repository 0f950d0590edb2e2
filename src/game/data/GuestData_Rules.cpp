// The numbers that follow from a person's level, parameters, equipment and mood.

#include "game/data/GrowTypeData.h"
#include "game/data/GuestData.h"
#include "game/data/ItemData.h"
#include "game/data/MapchipTownData.h"
#include "game/data/ShelfData.h"
#include "game/data/TownTenantData.h"
#include "game/main/AppData.h"
#include "game/main/GameConstants.h"
#include "game/main/RuleMath.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "game/sim/town/MapchipTown.h"
#include "game/sim/town/Store.h"

#include <algorithm>
#include <numeric>

namespace lumistra {

namespace {

// The gaps between levels, not the levels themselves, form the range of the curves; that is why
// the level goes into Easing less 1.
constexpr int LVUPEXP_MIN = 600, LVUPEXP_MAX = 18000, FAVORLVUPEXP_MIN = 750, FAVORLVUPEXP_MAX = 75000;
constexpr int LEVEL_STEPS = GuestData::LV_MAX - GuestData::LV_MIN;
constexpr int VALUE_MAX = 9999, EVA_MAX = 1000;
// Points needed for the meter steps 1 to 5. The table below it has six entries because the meter
// can also stand at 0.
constexpr std::array<int, 5> WORKPOLICY_METER_ARY = {10, 30, 70, 130, 210};
constexpr std::array<int, 6> DECREASEPHYSICAL_DATA = {1, 3, 5, 7, 10, 15}; // by that meter
constexpr std::array<std::array<int, 2>, 2> PASSER_USESHELFRATE_DATA = {
    {{10, 30}, {3, 10}}}; // of people new to the shop, and old

int ByLevel(int lv, int first, int last) {
    return RuleMath::RateConvert(lv, GuestData::LV_MIN, GuestData::LV_MAX, first, last, true);
}
// Above level 99 the value grows to its double at level 999.
std::int64_t Beyond99(int lv, int value) {
    // The sum is done in 64 bits so that doubling a large value cannot overflow an int.
    return RuleMath::RateConvert(static_cast<std::int64_t>(lv), GuestData::LV_MAX, GuestData::LV_MAX2, value,
                                 2 * std::int64_t{value}, false);
}

int CharmOf(const Shelf& room) {
    return room.GetParam(ShelfData::PARAM_CHARM);
}

// Slots with a negative number or one past the end of the table are skipped, so an empty slot
// gives nothing and a table that is still empty is no error.
void ForEachEquipment(const GuestData& clerk, const auto& use) {
    const auto& items = AppData::GetInstance().itemData_; // rows of people are read before those of items
    for (const int item : clerk.equip_)
        if (item >= 0 && item < items.Length()) use(items[item]);
}

// Compares entry by entry at the same index. An empty list of needs is met by anything, and pull
// must have at least as many entries as needed.
bool Reaches(const auto& pull, const Array<int>& needed) {
    for (int i = 0; i < needed.Length(); ++i)
        if (pull[i] < needed[i]) return false;
    return true;
}

} // namespace

// --- Levels and parameters

int GuestData::GetLvUpExp(int nowLv) {
    return nowLv < LV_MIN ? 0 : RuleMath::Easing(LVUPEXP_MIN, LVUPEXP_MAX, LEVEL_STEPS, nowLv - 1, -80);
}

int GuestData::GetFavorLvUpExp(int nowLv) {
    return nowLv < LV_MIN ? 0 : RuleMath::Easing(FAVORLVUPEXP_MIN, FAVORLVUPEXP_MAX, LEVEL_STEPS, nowLv - 1, -60);
}

// What the single step from lv - 1 to lv brings.
int GuestData::GetAddParam(int paramId, int lv) const {
    return GetAddParam(paramId, lv, lv - 1, GetGrowTypeData());
}

// Above level 99 each hundred levels bring half as much again.
int GuestData::GetAddParam(int paramId, int lv_now, int lv_pri, const GrowTypeData& growTypeData) const {
    // One star halves the growth of the type and five stars double it.
    const float stars = RuleMath::RateConvert(static_cast<float>(starNum_), 1, 5, 0.5f, 2.0f, true);
    const int span = static_cast<int>(stars * static_cast<float>(growTypeData.xlsInitParam_[paramId]));
    // Taking the difference of two totals, instead of rounding a gain per level, lets the gains of
    // successive levels add up exactly to the total.
    if (lv_now <= LV_MAX) return ByLevel(lv_now, 0, span) - ByLevel(lv_pri, 0, span);
    constexpr int HUNDRED = LV_MAX + 1;
    return (ByLevel(lv_now % HUNDRED, 0, span) - ByLevel(lv_pri % HUNDRED, 0, span)) / 2;
}

// To be called after a change of level, equipment or satisfaction, as param_ is a stored result.
// The level is capped first, and strength is cut to the new maximum last; a higher maximum does
// not refill it.
void GuestData::Update_param() {
    lv_ = std::min(lv_, LV_MAX2);
    param_ = Update_param(GetSatisfaction());
    nowPhysical_ = std::min(nowPhysical_, param_[PARAM_PHYSICAL]);
}

// Each percentage cuts to whole numbers. What is worn and what was given count in full.
Ints<GuestData::ParamIndex, GuestData::CLERKP_MAX> GuestData::Update_param(int clerk_satisfaction) const {
    const int satisfied = GetSatisfyParamUpRate(clerk_satisfaction);
    // Without a map the factor is the one that a team with value 0 has.
    const int together = !map_ ? TEAMWORK_MULTIVALUE
                               : RuleMath::RateConvert(map_->teamWorkValue, 0, map_->teamWorkMaxValue, TEAMWORK_MULTIVALUE,
                                                       map_->teamWorkBonusParamRate, true);
    Ints<ParamIndex, CLERKP_MAX> param;
    for (int i = 0; i < CLERKP_MAX; ++i) {
        int& value = param.At(i);
        // The row of the table may be shorter than the list of parameters; what it lacks starts
        // from 0.
        value = (i < xlsInitParam_.Length() ? xlsInitParam_[i] : 0) + lvUpAddP_.At(i);
        // The order of the divisions matters for the result: 57 at 130 and 110 percent becomes 74
        // and then 81.
        value = value * satisfied / 100 * together / 100;
        ForEachEquipment(*this, [&](const ItemData& item) { value += item.GetBaseParam(i, item.lv_); });
        // The limit comes after equipment and bonus, so the two together cannot lift a parameter
        // above 9999.
        value = std::min(value + bonusP_.At(i), VALUE_MAX);
    }
    return param;
}

// The aura adds half to the parameter before it is rated, so it also reaches what is built on this
// rating, such as GetGetchancePhysical and the farewell present. param_ itself stays as it is.
int GuestData::GetParamEva(int paramId) const {
    const int value = clerkAuraCnt_ > 0 ? GetParam(paramId) * 15 / 10 : GetParam(paramId);
    return UserData::GetParamEva(value);
}

GrowTypeData& GuestData::GetGrowTypeData() const {
    return AppData::GetInstance().growTypeData_[growType_];
}

// Both branches meet at level 99 in the second value of the table, from which Beyond99 goes on.
int GuestData::GetRBPhysicalRecover() const {
    if (lv_ < LV_MAX) return ByLevel(lv_, xlsRBPhysicalRecover_[0], xlsRBPhysicalRecover_[1]);
    return static_cast<int>(Beyond99(lv_, xlsRBPhysicalRecover_[1]));
}

int GuestData::GetGetchancePhysical() const {
    return RuleMath::RateConvert(GetParamEva(PARAM_PHYSICAL), 0, EVA_MAX, 1000, 2000, true);
}

// --- Satisfaction and work

int GuestData::GetSatisfyParamUpRate(int satisfy) {
    // Cut to full tens, so 157 becomes 150 and a small change of satisfaction may leave the
    // parameters as they were.
    return RuleMath::RateConvert(satisfy, 0, SATISFACTION_MAXVALUE, 100, 200, true) / 10 * 10;
}

// Adds the room and the equipment to the stored value without changing it. The first 200 points of
// charm bring 80, and the next 800 bring just another 80. The limit applies to the sum.
int GuestData::GetSatisfaction() const {
    int satisfaction = satisfaction_;
    if (clerkRoom_) {
        const int charm = CharmOf(*clerkRoom_);
        satisfaction += charm < 200 ? RuleMath::RateConvert(charm, 0, 200, 0, 80, true)
                                    : RuleMath::RateConvert(charm, 200, 1000, 80, 160, true);
    }
    ForEachEquipment(*this, [&](const ItemData& item) {
        if (item.useType_ == ItemData::USETYPE_EQUIP_SATISFY) satisfaction += item.useValue_;
    });
    return std::min(satisfaction, SATISFACTION_MAXVALUE);
}

// The old total has to be taken before the change, since the window gets both. The stored value is
// kept from falling below 0 but may exceed the maximum; GetSatisfaction cuts it when read. The
// monthly addition for work opens no window.
void GuestData::AddSatisfaction(int addSatisfyId, int add) {
    const int before = GetSatisfaction();
    satisfaction_ = std::max(satisfaction_ + add, 0);
    if (addSatisfyId != SATISFY_WORKMONTH) UserData::GetInstance().ChSatisfyBonusWindow(ThisRef(this), before, GetSatisfaction());
    Update_param();
}

void GuestData::UpdateSatisfactionMonth() {
    constexpr int MOST = 5; // percent that are lost
    // Draws 0 to 5 percent. At 5 percent, 190 falls by 9 to 181, while fewer than 20 points lose
    // nothing because of the whole-number division.
    const int percent = RuleMath::Random(MOST + 1);
    satisfaction_ = std::max(satisfaction_ - percent * satisfaction_ / 100, 0);
}

// Rises fast at first: level 30 already gives 700 of 1000, and the remaining 300 are spread over
// the levels up to 99.
int GuestData::GetSatisfyEva() const {
    return lv_ < 30 ? RuleMath::RateConvert(lv_, 0, 30, 0, 700, true)
                    : RuleMath::RateConvert(lv_, 30, LV_MAX, 700, EVA_MAX, true);
}

// What is done often gets better, and now and then everything else gets a little worse.
void GuestData::CntWorkPolicy(int workPolicyId) {
    constexpr int ROUND = 10, LOSS = 5; // percent
    auto& done = workPolicyCnt_.at(static_cast<std::size_t>(workPolicyId));
    for (int& count : done) ++count;
    // Every tenth time that this work is done, the others lose 5 percent of their current count
    // but keep their sum. A count of 210 falls to 200; one below 20 stays, as its loss rounds to
    // 0.
    if (done[CLERKWPOLICYIDX_SUM] % ROUND != 0) return;
    for (auto& other : workPolicyCnt_)
        if (&other != &done) other[CLERKWPOLICYIDX_CNT] -= other[CLERKWPOLICYIDX_CNT] * LOSS / 100;
}

namespace {

// A thousand jobs in the sum are worth one lasting point, since CntWorkPolicy does not cut the
// sum. A count of 60 and a sum of 12500 make 72.
int WorkPoints(const Ints<GuestData::WorkCountIndex, GuestData::CLERKWPOLICYIDX_MAX>& counts) {
    return counts[GuestData::CLERKWPOLICYIDX_CNT] + counts[GuestData::CLERKWPOLICYIDX_SUM] / 1000;
}

} // namespace

// Counts the thresholds that the points have reached: 29 points give 1, exactly 30 give 2. The
// result runs from 0 to 5 and serves as an index into DECREASEPHYSICAL_DATA.
int GuestData::GetWorkPolicyMeterNum(int workPolicyId) const {
    const int points = WorkPoints(workPolicyCnt_.at(static_cast<std::size_t>(workPolicyId)));
    return static_cast<int>(std::ranges::upper_bound(WORKPOLICY_METER_ARY, points) - WORKPOLICY_METER_ARY.begin());
}

// Gives 200 for each full step of the meter plus a share of the step in progress. With 30 points
// the meter is 2 and the rating starts at 400; it nears 600 as the points near 70.
int GuestData::GetWorkPolicyEva(int workPolicyId) const {
    constexpr int EACH = EVA_MAX / static_cast<int>(WORKPOLICY_METER_ARY.size());
    const auto meter = static_cast<std::size_t>(GetWorkPolicyMeterNum(workPolicyId));
    // A full meter has no next threshold, so it must leave before the array is read at that index.
    if (meter == WORKPOLICY_METER_ARY.size()) return EVA_MAX;
    const int from = meter == 0 ? 0 : WORKPOLICY_METER_ARY[meter - 1], base = EACH * static_cast<int>(meter);
    return RuleMath::RateConvert(WorkPoints(workPolicyCnt_.at(static_cast<std::size_t>(workPolicyId))), from,
                                 WORKPOLICY_METER_ARY[meter], base, base + EACH, true);
}

// The months count for one shop. Moving to another starts them again, while setting the same shop
// keeps them; the comparison therefore has to come before the assignment.
void GuestData::SetTeamWorkMapIndex(int mapIndex) {
    if (teamWork_[TEAMWORK_MAPINDEX] != mapIndex) teamWork_[TEAMWORK_WORKMONTH] = 0;
    teamWork_[TEAMWORK_MAPINDEX] = mapIndex;
}

void GuestData::CntTeamWork() {
    int& months = teamWork_[TEAMWORK_WORKMONTH];
    months = std::min(months + 1, TEAMWORKWORKMONTH_ADD_MAX);
}

// Sets the time instead of adding to it, so a second aura starts the 30 hours anew and does not
// prolong them.
void GuestData::SetAura() {
    constexpr int HOURS = 30;
    clerkAuraCnt_ = GameConstants::ONEHOUR_FRAMENUM * HOURS;
}

// --- Strength

void GuestData::DecreasePhysical(int, int workPolicyId) {
    const int loss =
        workPolicyId == -1 ? 1 : DECREASEPHYSICAL_DATA[static_cast<std::size_t>(GetWorkPolicyMeterNum(workPolicyId))];
    nowPhysical_ = std::max(nowPhysical_ - loss, 0);
}

void GuestData::RecoverPhysical(int value) {
    nowPhysical_ = RuleMath::Clamp(nowPhysical_ + value, 0, param_[PARAM_PHYSICAL]);
}

// Shares the time of a full recovery among the points of strength: 10 hours without a room, 6 in a
// room without charm and 3 at charm 1000. Strength 0 counts as 1 to avoid a division by zero, and
// the result is at least one step.
int GuestData::GetRecoverPhysicalOneTime() const {
    const int rest = clerkRoom_ ? RuleMath::RateConvert(CharmOf(*clerkRoom_), 0, 1000, 600, 300, true) : 1000;
    const int steps = rest * GameConstants::ONEHOUR_FRAMENUM / 100;
    return std::max(steps / std::max(param_[PARAM_PHYSICAL], 1), 1);
}

// --- Money

int GuestData::GetHaveMoneyMax() const {
    // An eased curve up to the second value of the wallet, which then grows to its double at level
    // 999.
    if (lv_ < LV_MAX) return RuleMath::Easing(wallet_[0], wallet_[1], LEVEL_STEPS, lv_ - 1, -50);
    return static_cast<int>(Beyond99(lv_, wallet_[1]));
}

// Stars cost 1 to 10 and the level 0 to 10 more, up to 16 at level 999. Five stars at level 99
// thus cost 20; a manager costs nothing.
int GuestData::GetBelongCost() const {
    if (clerkCategory_ == CATEGORY_MANAGER) return 0;
    const int stars = RuleMath::RateConvert(starNum_, 1, 5, 1, 10, true);
    return stars + (lv_ <= LV_MAX ? ByLevel(lv_, 0, 10) : RuleMath::RateConvert(lv_, LV_MAX, LV_MAX2, 10, 16, true));
}

int GuestData::GetSallary() const {
    const Array<int>& salary = GetGrowTypeData().salary_;
    return ByLevel(lv_, salary[0], salary[1]);
}

// --- Guests

int GuestData::GetInviteExp() const {
    return ByLevel(lv_, inviteExpMax_, inviteExpMax2_);
}

bool GuestData::ChAppearTerm(const MapchipTown& mapchipTown) const {
    return ChAppearTerm(&mapchipTown, true, mapchipTown.GetTenant(), false);
}

// Picks whose pull counts: that of the store on the tile, else of the tile itself when a store is
// being investigated, else of the tenant. With neither store nor tenant this test passes.
// Population is checked last, and just on request.
bool GuestData::ChAppearTerm(const MapchipTown* mapchipTown, bool chPopular, const TownTenantData* townTenantData,
                             bool investigateStore) const {
    // Without a tile the tenant alone decides, so it must not be null here; population is not
    // looked at.
    if (!mapchipTown) return Reaches(townTenantData->popularGeneration_, appearTermCategoryP_);
    if (mapchipTown->store_) {
        if (!Reaches(mapchipTown->store_->popularGeneration_, appearTermCategoryP_)) return false;
    } else if (investigateStore) {
        if (!Reaches(mapchipTown->popularGeneration_, appearTermCategoryP_)) return false;
    } else if (townTenantData && !Reaches(townTenantData->popularGeneration_, appearTermCategoryP_)) {
        return false;
    }
    return !chPopular || mapchipTown->GetPopulation(investigateStore) >= appearTermPCustomer_;
}

// The level sets the bounds and the charm of the object the place between them: 10 to 30 at the
// lowest rating of the person, 3 to 10 at the highest.
int GuestData::GetPasserUseShelfRate(const Shelf& shelf) const {
    const int eva = GetSatisfyEva();
    const auto& [fresh, old] = PASSER_USESHELFRATE_DATA;
    const int low = RuleMath::RateConvert(eva, 0, EVA_MAX, fresh[0], old[0], true);
    const int high = RuleMath::RateConvert(eva, 0, EVA_MAX, fresh[1], old[1], true);
    return RuleMath::RateConvert(shelf.GetParamEva(ShelfData::PARAM_CHARM), 0, EVA_MAX, low, high, true);
}

int GuestData::GetHeartChargeDamage(const Shelf* shelf) const {
    if (!shelf) return 0;
    // The rate for the colour is a percentage: a value of 40 at 150 percent does 60, while 80
    // would do 120 and is held at 100.
    return std::min(shelf->GetHeartChargeValue(false) * noteChargeRate_[shelf->GetHeartColorIndex()] / 100, 100);
}

// Counts for the person and the year in any case, for the month just when the map has a store.
// Counters are raised before they are compared, so this guest is already part of a new record.
void GuestData::CntComeStore(Map& map) {
    UserData& player = UserData::GetInstance();
    ++guestParam_[GUESTP_COMESTORENUM];
    if (map.store_) {
        const int guests = ++map.store_->storeP_[Store::STOREP_MONTH_NUM_GUEST];
        map.store_->storeP_[Store::STOREP_MONTH_CNT_GUEST] = Store::BTMBAR_EFF_JAMP_TIME;
        player.shopManageP_[UserData::SHOPMANAGEP_MONTH_CNT_GUEST] = Store::BTMBAR_EFF_JAMP_TIME;
        int& top = player.monthReport_[UserData::MONTHREPORT_TOP_COMENUM];
        top = std::max(top, guests);
    }
    const std::int64_t guests = ++player.yearParam_[UserData::YEARPARAM_COMENUM];
    std::int64_t& top = player.yearParam_[UserData::YEARPARAM_COMENUM_TOP];
    top = std::max(top, guests);
}

// --- Hiring and leaving

Ref<GuestData> GuestData::GetEmployClerkData(int clerkCategory) {
    constexpr int STORE_RANKS = 20, RANK_MAX = 6;
    const UserData& player = UserData::GetInstance();
    int rank = 0, mark = 0;
    if (clerkCategory == CATEGORY_MANAGER) {
        rank = std::min(player.shopManageP_[UserData::SHOPMANAGEP_STORE_RANK] / STORE_RANKS, RANK_MAX);
        mark = FLAG_MANAGE_CHARA;
    } else if (clerkCategory == CATEGORY_PARTTIMEJOB) {
        rank = UserData::GetRankIndex_sumStore(MapchipTown::GetTownPointValueStoreEva(TownTenantData::TP01_BUSINESS));
        mark = FLAG_PARTTIMEJOB_CHARA;
    }
    for (const Ref<GuestData>& model : AppData::GetInstance().guestData_) {
        const bool isStaff = model->charaType_ == CHARATYPE_CLERK || !model->Check(FLAG_HERO_CHARA);
        if (isStaff && model->clerkCategory_ == clerkCategory && model->rankId_ == rank && (mark == 0 || model->Check(mark)))
            return model;
    }
    return nullptr;
}

// The better the person, the better the present.
ItemData& GuestData::GetClerkFarewellItem(const GuestData& clerkData) {
    constexpr int RANK_MAX = 10;
    int sum = 0;
    for (int i = 0; i < CLERKP_MAX; ++i) sum += clerkData.GetParamEva(i);
    const int rank = RuleMath::RateConvert(sum / CLERKP_MAX, 0, EVA_MAX, 0, RANK_MAX, true);
    std::vector<ItemData*> fitting, all;
    for (ItemData& item : AppData::GetInstance().itemData_) {
        if (item.rankItem_ < 0 || item.rankItem_ > rank) continue;
        all.push_back(&item);
        if (item.rankItem_ >= rank - 1) fitting.push_back(&item);
    }
    const std::vector<ItemData*>& presents = fitting.empty() ? all : fitting;
    return *presents.at(static_cast<std::size_t>(RuleMath::Random(static_cast<int>(presents.size()))));
}

} // namespace lumistra
