/*
 * Measures progress towards achievements and decides when a goal is met. Report notes a value in
 * the progress shared by all trophies of a kind, then ChTerm tests the open ones and hands those
 * that are met to the reputation. Money is the exception: it is read from the save each time and
 * never noted. Goals, points and grades are worked out from the level, so moving to the next level
 * needs no more than a higher index.
 */
#include "world/tables/TrophyData.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <limits>

namespace lumistra {

// Indexed by TERMMODE_..., so the rows must stay in the order of that enumeration.
constexpr std::array<TrophyData::Unit, TrophyData::TERMMODE_MAX> TrophyData::TERMMODE_UNIT_NAME = {{
    {"", ""},         // TERMMODE_MOMEY
    {"", ""},         // TERMMODE_SALE
    {"", "ヶ月連続"}, // TERMMODE_CONTINUE_PLUSMONTH
    {"", ""},         // TERMMODE_ONE_SALEVALUE_
    {"", "人"},       // TERMMODE_CUSTMOER_NUM
    {"Lv", ""},       // TERMMODE_CLERK_LV
    {"", "人"},       // TERMMODE_FRIEND_NUM
    {"", "回"},       // TERMMODE_EVENTHOLD_NUM
    {"", "個"},       // TERMMODE_DISCOVERGOODS_NUM
    {"", "回"},       // TERMMODE_RIVAL_WINNUM
    {"", ""},         // TERMMODE_NEWOPEN_NUMBER
    {"", "位"},       // TERMMODE_YEAR_RANKING
    {"", "pt"},       // TERMMODE_PLAYPOINT
    {"", "回"},       // TERMMODE_ATTRACTION_SUCCESS
    {"", ""},         // TERMMODE_BECOME_MAYOR
    {"", "%"},        // TERMMODE_MAYOR_APPROVALRATING100
}};

namespace {

constexpr int NO_BOUND = -1;
constexpr int MET = 1, SPENT = 2; // of terms that come true once

// Base, more for each level, bound.
int AtLevel(const Array<int>& values, int level) {
    // With 5, 10 and a bound of 30, level 2 gives 25, and level 3 gives 30 instead of 35.
    const int value = values[0] + level * values[1];
    return values[2] == NO_BOUND ? value : std::min(value, values[2]);
}

} // namespace

void TrophyData::Init() {
    FoundRow::Init();
    termIndex_ = 0;
    achiveMonthWait_ = 0;
    chTermOk_ = false;
}

void TrophyData::ChangeState(int state) {
    // Only a change from another state sets the mark; setting the same state again does not bring
    // it back.
    if (state == STATE_FINDED && state_ != STATE_FINDED) new_ = true;
    state_ = state;
}

bool TrophyData::IsExistNew() {
    return std::ranges::any_of(AppData::GetInstance().tables.trophyData_, [](const TrophyData& trophy) {
        return trophy.state_ == STATE_FINDED && !trophy.Check(FLAG_GUIDE_ONLY) && trophy.new_;
    });
}

// Some kinds count the calls, customers are added up, and discovered goods are counted anew. Of all others the best value stays.
void TrophyData::UpdateTermValue(int termMode, std::int64_t value) {
    if (termMode < 0 || termMode >= TERMMODE_MAX) return;
    int& progress = UserData::GetInstance().reputation.trophyTermValue_.at(termMode);
    using Limits = std::numeric_limits<int>;
    // Progress is kept as int, so a larger 64-bit value is held at the limit instead of wrapping
    // around.
    const int reported = static_cast<int>(RuleMath::Clamp(value, Limits::min(), Limits::max()));
    switch (termMode) {
    case TERMMODE_MOMEY: break;
    case TERMMODE_CONTINUE_PLUSMONTH:
    case TERMMODE_EVENTHOLD_NUM:
    case TERMMODE_RIVAL_WINNUM:
    case TERMMODE_ATTRACTION_SUCCESS: ++progress; break;
    case TERMMODE_CUSTMOER_NUM: progress += reported; break;
    case TERMMODE_DISCOVERGOODS_NUM: progress = GoodsData::CountDiscovered(); break;
    // The first place is the best, so here the smallest value stays.
    case TERMMODE_YEAR_RANKING: progress = std::min(progress, reported); break;
    default: progress = std::max(progress, reported);
    }
}

// More than a test: it can change the shared progress of the two mayor kinds, so a second call may
// answer differently.
bool TrophyData::UseTerm() {
    UserData& player = UserData::GetInstance();
    // Until this event has happened no goal is met, and no mark is used up either.
    if (!player.company.ChEventFlg(Company::EVENTFLG_MENUOPEN_GUIDE)) return false;
    if (termMode_ == TERMMODE_MOMEY) return AppData::GetInstance().save.Long(GameSave::SAVEL_MONEY) >= GetTermValue();
    int& progress = player.reputation.trophyTermValue_.at(termMode_);
    switch (termMode_) {
    case TERMMODE_YEAR_RANKING: return GetTermValue() >= progress;
    case TERMMODE_BECOME_MAYOR: // who was mayor once has met all such goals
        // The first check turns MET into SPENT, and SPENT keeps passing for later goals of this
        // kind.
        if (progress == MET) progress = SPENT;
        return progress >= SPENT;
    case TERMMODE_MAYOR_APPROVALRATING100: // counts for one goal, and never again: SPENT is the larger value, which stays
        if (progress != MET) return false;
        progress = SPENT;
        return true;
    default: return progress >= GetTermValue();
    }
}

bool TrophyData::ChTerm(int termMode, bool setNewMark, bool setInfo) {
    UserData& player = UserData::GetInstance();
    bool isMet = false;
    for (TrophyData& trophy : AppData::GetInstance().tables.trophyData_) {
        const bool isOpen = trophy.state_ == STATE_UNFINDED || trophy.state_ == STATE_FINDED;
        if (trophy.termMode_ != termMode || !isOpen || trophy.Check(FLAG_GUIDE_ONLY)) continue;
        const bool isPromised = setInfo && trophy.chTermOk_; // and stays won, whatever was lost since
        // The promise is tested first, so UseTerm is not called for a goal already won, whose mark
        // may be spent. The loop goes on after a hit, because one value can meet several trophies.
        if (!isPromised && !trophy.UseTerm()) continue;
        player.reputation.Regist_historyAchieve(trophy, setInfo);
        if (setNewMark) player.company.OnEventFlg(Company::EVENTFLG_NEWMARK_TROPHYGUIDE);
        isMet = true;
    }
    return isMet;
}

void TrophyData::Report(int termMode, std::int64_t value) {
    UpdateTermValue(termMode, value);
    ChTerm(termMode);
}

void TrophyData::ReportStaff() {
    // Without any staff the reported level is still 1.
    int level = 1, managers = 0;
    for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) {
        level = std::max(level, clerk->lv_);
        managers += clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER;
    }
    Report(TERMMODE_CLERK_LV, level);
    Report(TERMMODE_FRIEND_NUM, managers);
}

std::int64_t TrophyData::GetTermValue(int termIndex) const {
    const std::int64_t add = termModeValue_[IDX_ADD], last = termModeValue_[IDX_MAXVALUE];
    std::int64_t value = termModeValue_[IDX_INIT];
    // Each level adds first and multiplies afterwards, dropping fractions every time. From 100,
    // with 50 added and 120 percent, level 1 asks for 150 * 120 / 100 = 180 and level 2 for 230 *
    // 120 / 100 = 276.
    for (int level = 0; level < termIndex; ++level) value = termModeValue_[IDX_MULTIVALUE] * (add + value) / 100;
    if (last == NO_BOUND) return value;
    return add < 0 ? std::max(value, last) : std::min(value, last); // places in the ranking fall
}

void TrophyData::OfferNextLevel() {
    // Coming from another state, this also marks the trophy as new, so the next level is shown as
    // unseen.
    ChangeState(STATE_FINDED);
    ++termIndex_;
}

int TrophyData::GetProgress() const {
    constexpr int WHOLE = 100, WORST_RANKING = 10;
    const std::int64_t now = GetTrophyTermNowValue(), goal = GetTermValue();
    // The far end of the scale stays behind the goal: for place 3 it is 10, for place 8 it is 16.
    if (termMode_ == TERMMODE_YEAR_RANKING) // the smaller the better
        return static_cast<int>(RuleMath::RateConvert(now, std::max<std::int64_t>(WORST_RANKING, 2 * goal), goal, 0, WHOLE));
    // A goal of 0 would divide by zero and counts as no progress; 250 of 1000 gives 25.
    return goal == 0 ? 0 : static_cast<int>(std::clamp<std::int64_t>(now * WHOLE / goal, 0, WHOLE)); // money may be owed
}

std::string TrophyData::GetMessage(int termIndex) const {
    return Words::LT(message2_, Words::CommaSeparate(GetTermValue(termIndex)));
}

int TrophyData::GetReputationPoint(int termIndex) const {
    // Rows that are only for the guide have one fixed value, whatever the level.
    return Check(FLAG_GUIDE_ONLY) ? clearPt_[0] : AtLevel(clearPt_, termIndex);
}

int TrophyData::GetTrophyIndex(int termIndex) const {
    // The hundreds are the grade, so 250 gives 2; the clamp keeps it within the four icons.
    return RuleMath::Clamp(AtLevel(trophy_, termIndex) / 100, 0, 3);
}

std::int64_t TrophyData::GetTrophyTermNowValue() const {
    if (termMode_ == TERMMODE_MOMEY) return AppData::GetInstance().save.Long(GameSave::SAVEL_MONEY);
    if (termMode_ < 0 || termMode_ >= TERMMODE_MAX) return 0;
    const int progress = UserData::GetInstance().reputation.trophyTermValue_.at(termMode_);
    // Relies on the order of the enumeration: kinds before TERMMODE_BECOME_MAYOR hold amounts,
    // those from it on hold a mark that reads as 0 or 1.
    return termMode_ < TERMMODE_BECOME_MAYOR ? progress : progress == MET; // 0 again once it is spent
}

} // namespace lumistra
