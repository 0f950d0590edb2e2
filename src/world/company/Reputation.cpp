#include "world/company/Reputation.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/tables/RankUpPrizeData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"

namespace lumistra {

namespace {

constexpr int MONTHS_TO_NEXT_TERM = 6;
constexpr int COME_EVA_ADD = 100, COME_EVA_ADD_MAX = 500; // what gains of a month add to the pull of the shops

int& Fame(UserData& player) {
    return player.shops.company_.fame;
}

void AttractCustomers(UserData& player) {
    auto& p = player.shops.company_;
    if (p.appealAdded >= COME_EVA_ADD_MAX) return;
    int& eva = p.appeal;
    eva = RuleMath::Clamp(eva + COME_EVA_ADD, 0, 1000);
    p.appealAdded += COME_EVA_ADD;
    p.lastAppeal = eva;
    p.appealMonth = GameClock::GetNowMonthNum();
}

} // namespace

void Reputation::Regist_historyAchieve(TrophyData& trophyData, bool setInfo) {
    if (!setInfo) {
        if (trophyData.chTermOk_) return;
        trophyData.chTermOk_ = true;
        historyAchieveList_.push_back({0, trophyData.id_, trophyData.termIndex_, HATYPE_HISTORY, 0, 0, 0});
        if (trophyData.state_ == TrophyData::STATE_UNFINDED) trophyData.ChangeState(TrophyData::STATE_FINDED);
        return;
    }
    trophyData.chTermOk_ = false;
    AddTrophy(trophyData.GetTrophyIndex());
    if (trophyData.GetTermValue() == trophyData.termModeValue_[TrophyData::IDX_MAXVALUE]) {
        trophyData.ChangeState(TrophyData::STATE_ACHIEVE_FINISH);
    } else {
        trophyData.ChangeState(TrophyData::STATE_ACHIEVE_MONTHWAIT);
        trophyData.achiveMonthWait_ = MONTHS_TO_NEXT_TERM;
    }
}

// Meeting one kind of goal may move several of them on.
std::vector<Ptr<TrophyData>> Reputation::ConfirmMetGoals() {
    constexpr bool NO_MARK = false, FOR_GOOD = true;
    const auto isOpen = [](const Ptr<TrophyData>& goal) {
        return goal->state_ == TrophyData::STATE_UNFINDED || goal->state_ == TrophyData::STATE_FINDED;
    };
    std::vector<Ptr<TrophyData>> goals;
    for (TrophyData& goal : AppData::GetInstance().tables.trophyData_)
        if (!goal.Check(TrophyData::FLAG_GUIDE_ONLY) && isOpen(&goal)) goals.push_back(&goal);
    for (const Ptr<TrophyData>& goal : goals)
        if (goal->state_ == TrophyData::STATE_FINDED) TrophyData::ChTerm(goal->termMode_, NO_MARK, FOR_GOOD);
    std::erase_if(goals, isOpen);
    for (const Ptr<TrophyData>& goal : goals) AddStoreReputaion(goal->GetReputationPoint(), 0, 0);
    if (!goals.empty()) rise_.isShown = 0; // a window tells it
    return goals;
}

void Reputation::Update_historyAchieve() {
    if (historyAchieveList_.empty()) return;
    auto& banner = historyAchieveList_.front();
    int& count = banner.count;
    if (count++ == 0) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
    const bool isReputation = banner.type == HATYPE_STOREREPUTAION;
    if (Stage::Now().IsSkipPressed()) {
        if (isReputation)
            Stage::SkipTo(count, {STOREREPUTATION_ANIME[4], STOREREPUTATION_ANIME[5]});
        else if (banner.type == HATYPE_HISTORY)
            Stage::SkipTo(count, {HA_ANIME[1]});
    }
    if (count >= (isReputation ? STOREREPUTATION_ANIME.back() : HA_ANIME.back()))
        historyAchieveList_.erase(historyAchieveList_.begin());
}

void Reputation::AddStoreReputaion(int add, int, int) {
    UserData& player = UserData::GetInstance();
    int& fame = Fame(player);
    const int before = fame;
    fame = std::max(fame + add, 0);
    AttractCustomers(player);

    // A step counts once, however often the reputation falls and rises again.
    const int steps = fame / ROULETTE_VALUE - before / ROULETTE_VALUE;
    if (steps != 0 && rise_.turnValue < fame) {
        rise_.turnValue = fame;
        rise_.turns += steps;
    }
}

void Reputation::Regist_historyAchieveStoreReputation(int add, int trophy_reputationAddType) {
    const int before = Fame(UserData::GetInstance());
    AddStoreReputaion(add, HATYPE_STOREREPUTAION, trophy_reputationAddType);
    auto& bar = rise_;
    if (bar.isShown == 1) {
        if (bar.animation > STOREREPUTATIONANIME2_01_WAIT) {
            bar.animation = STOREREPUTATIONANIME2_02_JAMP;
            bar.animationCount = 0;
        }
        bar.to += add;
        bar.added += add;
    } else {
        bar.isShown = 1;
        bar.animation = STOREREPUTATIONANIME2_00_APPEAR;
        bar.animationCount = 0;
        bar.start = bar.from = before;
        bar.to = before + add;
        bar.added = add;
    }
    bar.type = trophy_reputationAddType;
}

void Reputation::ChReputaion() {
    if (rise_.isShown == 1) return;
    UserData& player = UserData::GetInstance();
    int& celebrated = player.shops.company_.fameEvent;
    const int goal = (celebrated + 1) * CHREPUTATION_VALUE;
    if (Fame(player) < goal) return;
    Stage::Now().RankUp(goal);
    ++celebrated;
}

void Reputation::Update_reputationUp() {
    auto& bar = rise_;
    if (bar.isShown != 1) return;
    const auto change = [&](int phase) { bar.animation = phase, bar.animationCount = 0; };
    ++bar.animationCount;

    if (bar.animation == STOREREPUTATIONANIME2_06_ADDANIME) {
        if (bar.from < bar.to)
            ++bar.from;
        else
            change(STOREREPUTATIONANIME2_07_WAIT);
    }
    if (bar.animation < STOREREPUTATIONANIME2_08_LEAVING && Stage::Now().IsSkipPressed())
        change(std::max<int>(bar.animation + 1, STOREREPUTATIONANIME2_06_ADDANIME));

    const int time = STOREREPUTATION_ANIME2.at(bar.animation);
    if (time < 0 || bar.animationCount < time) return;
    if (bar.animation == STOREREPUTATIONANIME2_08_LEAVING)
        bar.isShown = bar.animation = 0;
    else
        change(bar.animation + 1);
}

int Reputation::GetTownRankUpValue() const {
    return UserData::GetInstance().shops.company_.rank * CHREPUTATION_VALUE;
}

RankUpPrizeData& Reputation::GetRankUpPrizeData() const {
    return AppData::GetInstance().tables.rankUpPrizeData_[UserData::GetInstance().shops.company_.rankPrize];
}

void Reputation::SetRankUpPrizeData() {
    UserData& player = UserData::GetInstance();
    const int next = player.shops.company_.rank + 1;
    int& prize = player.shops.company_.rankPrize;
    prize = 0;
    for (const RankUpPrizeData& row : AppData::GetInstance().tables.rankUpPrizeData_)
        if (row.appearType_ == RankUpPrizeData::APPEARTYPE_FIX && row.appearGoalRank_[0] == next) {
            prize = row.id_;
            return;
        }
    auto prizes = GetMeetRankUpPrizeDataList(false, false);
    if (prizes.empty()) prizes = GetMeetRankUpPrizeDataList(false, true);
    if (!prizes.empty()) prize = OneOf(prizes)->id_;
}

void Reputation::RiseInRank() {
    AppData::GetInstance().events.ExecuteScript(GetRankUpPrizeData().execsScript_);
    ++UserData::GetInstance().shops.company_.rank;
    SetRankUpPrizeData();
}

std::vector<RankUpPrizeData*> Reputation::GetMeetRankUpPrizeDataList(bool includeFixData, bool isAllBelow) const {
    const int next = UserData::GetInstance().shops.company_.rank + 1;
    std::vector<RankUpPrizeData*> fitting;
    for (RankUpPrizeData& row : AppData::GetInstance().tables.rankUpPrizeData_) {
        const bool isFix = row.appearType_ == RankUpPrizeData::APPEARTYPE_FIX;
        if (isFix && !includeFixData) continue;
        const int first = row.appearGoalRank_[0];
        const bool fits = isAllBelow ? first <= next : isFix ? first == next : first <= next && next <= row.appearGoalRank_[1];
        if (fits) fitting.push_back(&row);
    }
    return fitting;
}

} // namespace lumistra
