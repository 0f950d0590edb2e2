// The conditions of the scripts: values that must lie between two bounds, and tests of their own.

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/ContestData.h"
#include "world/tables/EventData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownTenantData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

// A condition {invert, code, operands...} either measures something that has to lie between its operands, or tests by itself and
// cannot be inverted.
struct Term {
    // Index 0 of the line holds the invert mark and index 1 the code, so the operands begin at
    // index 2. The members below fill themselves, so {term} is enough to build a Term, which must
    // not outlive the line.
    const ScriptLine& line;
    const AppData& game = AppData::GetInstance();
    const UserData& player = UserData::GetInstance();
    const Company::Figures& company = player.company.figures_;

    int First() const { return line[2]; }
    int Second() const { return line[3]; }
    // Without shops this is false, whatever the test.
    bool AnyShop(auto test) const { return std::ranges::any_of(game.world.maps_, test); }
};

// The saved year, month and week start at 0 but scripts count from 1: a saved month of 3 is
// compared as 4. The Term is ignored and is there to fit Measure::value.
template <GameSave::SaveInt Slot>
std::int64_t CountedFrom1(const Term&) {
    return AppData::GetInstance().save.Int(Slot) + 1;
}
template <int Company::Figures::*FIELD>
std::int64_t Figure(const Term& t) {
    return t.company.*FIELD;
}

// In percent of the strongest it can be, the weakest shop of all.
int WeakestShop(const Term& t) {
    // Without shops, or when none has a maximum, the answer stays 100, as at full strength.
    int weakest = 100;
    for (const Ref<Map>& map : t.game.world.maps_) {
        const int most = map->store_->GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_MAX);
        // A maximum of 0 is skipped, as it cannot divide. Multiplying first keeps the fraction: 30
        // of 80 gives 3000 / 80 = 37.
        if (most != 0)
            weakest = std::min(weakest, map->store_->GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_NOW) * 100 / most);
    }
    return weakest;
}
// One operand is an hour, two are an hour and a minute; other lengths do not hold. With 10 and 30
// it fails at 10:29, holds at 10:30, and holds at 11:00 because a later hour passes whatever its
// minute.
bool IsHourReached(const Term& t) {
    const int hour = GameClock::timeDay_disp_hour, minute = GameClock::timeDay_disp_minute;
    if (hour == -1) return false; // the clock has not begun
    if (t.line.Length() == 3) return hour >= t.First();
    if (t.line.Length() != 4) return false;
    return hour == t.First() ? minute >= t.Second() : hour > t.First();
}
// One and the same shop has to match both the form and the age in months. Opened in month 5 with
// 12 asked, it first holds in month 17.
bool IsShopFormManaged(const Term& t) {
    return t.AnyShop([&t](const Ref<Map>& map) {
        const auto& store = map->store_->figures_;
        return store.form == t.First() && GameClock::GetNowMonthNum() - store.openedMonth >= t.Second();
    });
}

struct Measure {
    int code;
    std::int64_t (*value)(const Term& t);
};
// The lambdas have to return exactly std::int64_t, since the conversion to a function pointer
// allows no other return type; hence the wrapping of the int fields.
constexpr Measure MEASURES[] = {
    {EventData::TERM_MONEY, [](const Term&) { return AppData::GetInstance().save.Long(GameSave::SAVEL_MONEY); }},
    {EventData::TERM_HEART, [](const Term& t) { return std::int64_t{t.player.purse.researchPoint_[Purse::RP_HEART]}; }},
    {EventData::TERM_COIN, [](const Term& t) { return std::int64_t{t.player.purse.researchPoint_[Purse::RP_COIN]}; }},
    {EventData::TERM_YEAR, CountedFrom1<GameSave::SAVEI_YEAR>},
    {EventData::TERM_MONTH, CountedFrom1<GameSave::SAVEI_MONTH>},
    {EventData::TERM_WEEK, CountedFrom1<GameSave::SAVEI_WEEK>},
    {EventData::TERM_MANAGESTORE_NUM, [](const Term& t) { return static_cast<std::int64_t>(t.game.world.maps_.size()); }},
    {EventData::TERM_PARTJOB_NUM, [](const Term& t) { return std::int64_t{t.player.staff.clerk_parJobNum_}; }},
    {EventData::TERM_MANAGECLERK_NUM, [](const Term& t) { return std::int64_t{t.player.staff.clerk_managerNum_}; }},
    {EventData::TERM_GOODS_NUM, [](const Term& t) { return std::int64_t{t.player.goodsNum_}; }},
    {EventData::TERM_TOP_SELL, [](const Term& t) { return std::int64_t{t.player.report.monthReport_.topRecord}; }},
    {EventData::TERM_TOP_COMENUM, [](const Term& t) { return std::int64_t{t.player.report.monthReport_.topVisitors}; }},
    {EventData::TERM_CONTEST_WINNUM, Figure<&Company::Figures::contestsWon>},
    {EventData::TERM_DEFICIT_CONTINUEMONTH, Figure<&Company::Figures::monthsWithLoss>},
    {EventData::TERM_TRESURE_APPEAR_NUM, Figure<&Company::Figures::treasures>},
    {EventData::TERM_EXIST_RIVAL, Figure<&Company::Figures::rivalMonths>},
};

struct Test {
    int code;
    bool (*holds)(const Term& t);
};
// These are looked up before MEASURES. Thresholds point either way: fame must reach its operand,
// while the year rank and the weakest shop must not exceed theirs. With an operand of 30, shops at
// 80 and 25 percent pass the last test.
constexpr Test TESTS[] = {
    {EventData::TERM_HOUR, IsHourReached},
    {EventData::TERM_MONTHLIMIT, [](const Term& t) { return CountedFrom1<GameSave::SAVEI_MONTH>(t) == t.First(); }},
    {EventData::TERM_CONTESTCLEAR,
     [](const Term& t) { return t.game.tables.contestData_[t.First()].state_ == ContestData::STATE_ACHIEVE; }},
    {EventData::TERM_MANAGESTORE_ROOT, IsShopFormManaged},
    {EventData::TERM_MAYOR_EXIST, [](const Term& t) { return t.company.electionsWon > 0; }},
    {EventData::TERM_YEAR_RANKING, [](const Term& t) { return t.company.yearRank <= t.First(); }},
    {EventData::TERM_REPUTATION, [](const Term& t) { return t.company.fame >= t.First(); }},
    {EventData::TERM_ITEM_NUM, [](const Term& t) { return t.player.item_num_.at(t.First()) >= t.Second(); }},
    {EventData::TERM_GOODS_SET, [](const Term& t) { return t.game.tables.goodsData_[t.First()].isSet_; }},
    {EventData::TERM_SHELF_NUM,
     [](const Term& t) { return t.AnyShop([&t](const Ref<Map>& map) { return map->shelfNum_ >= t.First(); }); }},
    {EventData::TERM_CUSTOMERGUST_NUM,
     [](const Term& t) { return t.AnyShop([&t](const Ref<Map>& map) { return map->customerGuestNum_ >= t.First(); }); }},
    {EventData::TERM_ATTRACTION, [](const Term& t) { return t.game.tables.townTenantData_[t.First()].buildNum_ > 0; }},
    {EventData::TERM_POLICY_ACT, [](const Term& t) { return t.game.tables.policyData_[t.First()].actCnt_ > 0; }},
    {EventData::TERM_OPENINGHOURS_ACT, [](const Term& t) { return t.company.openingHours == t.First(); }},
    {EventData::TERM_BPHYSICAL_RATE, [](const Term& t) { return WeakestShop(t) <= t.First(); }},
};

// Between the operands from `from` on, of which both or the upper one may be missing.
bool IsBetween(std::int64_t value, const ScriptLine& line, int from) {
    // Both bounds are inclusive. With from = 2, a line of length 2 accepts every value, length 3
    // gives a lower bound and length 4 adds the upper one: 5 lies between 3 and 5, 6 does not.
    if (line.Length() <= from) return true;
    return value >= line[from] && (line.Length() <= from + 1 || value <= line[from + 1]);
}

} // namespace

// Checking stops at the first line that does not hold. An empty script holds.
bool EventScripts::CheckTermScript(const Script& terms) const {
    return std::ranges::all_of(terms, [this](const ScriptLine& term) { return CheckTermScript(term); });
}

bool EventScripts::CheckTermScript(const ScriptLine& term) const {
    const int code = term[1];
    const Term t = {term};
    for (const Test& test : TESTS)
        if (test.code == code) return test.holds(t);

    const bool isInverted = term[0] == 1;
    // The answer of this code is false by itself, so it holds just when inverted.
    if (code == EventData::TERM_NG) return isInverted;
    // Since when an event has run was never counted: its bounds compare with 0.
    if (code == EventData::TERM_EVENT) return (CheckAlreadyEvent(term[2]) && IsBetween(0, term, 3)) != isInverted;
    const auto measure = std::ranges::find_if(MEASURES, [code](const Measure& m) { return m.code == code; });
    // Comparing with != turns the answer round when inverted: 4 lies between 3 and 5, and true !=
    // true is false. A code without a measure counts as 0.
    return IsBetween(measure == std::end(MEASURES) ? 0 : measure->value(t), term, 2) != isInverted;
}

} // namespace lumistra
