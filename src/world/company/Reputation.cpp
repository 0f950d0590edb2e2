#include "world/company/Reputation.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/tables/RankUpPrizeData.h"
#include "world/tables/TrophyData.h"

namespace lumistra {

namespace {

constexpr int MONTHS_TO_NEXT_TERM = 6;
constexpr int COME_EVA_ADD = 100, COME_EVA_ADD_MAX = 500; // what gains of a month add to the pull of the shops

int& Fame(UserData& player) {
    return player.shopManageP_[UserData::SHOPMANAGEP_STORE_REPUTATION];
}

void AttractCustomers(UserData& player) {
    auto& p = player.shopManageP_;
    if (p[UserData::SHOPMANAGEP_STORE_COME_EVA_ADD] >= COME_EVA_ADD_MAX) return;
    int& eva = p[UserData::SHOPMANAGEP_STORE_COME_EVA];
    eva = RuleMath::Clamp(eva + COME_EVA_ADD, 0, 1000);
    p[UserData::SHOPMANAGEP_STORE_COME_EVA_ADD] += COME_EVA_ADD;
    p[UserData::SHOPMANAGEP_STORE_COME_EVA_LAST] = eva;
    p[UserData::SHOPMANAGEP_STORE_COME_EVA_MONTH] = UserData::GetNowMonthNum();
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

void Reputation::Update_historyAchieve() {
    if (historyAchieveList_.empty()) return;
    auto& banner = historyAchieveList_.front();
    int& count = banner[HAIDX_CNT];
    if (count++ == 0) AppData::GetInstance().PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
    const bool isReputation = banner[HAIDX_TYPE] == HATYPE_STOREREPUTAION;
    if (Stage::Now().IsSkipPressed()) {
        if (isReputation)
            Stage::SkipTo(count, {STOREREPUTATION_ANIME[4], STOREREPUTATION_ANIME[5]});
        else if (banner[HAIDX_TYPE] == HATYPE_HISTORY)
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
    if (steps != 0 && reputationUp_[REPUTATIONUP_ROULETTE_SETVALUE] < fame) {
        reputationUp_[REPUTATIONUP_ROULETTE_SETVALUE] = fame;
        reputationUp_[REPUTATIONUP_ROULETTENUM] += steps;
    }
}

void Reputation::Regist_historyAchieveStoreReputation(int add, int trophy_reputationAddType) {
    const int before = Fame(UserData::GetInstance());
    AddStoreReputaion(add, HATYPE_STOREREPUTAION, trophy_reputationAddType);
    auto& bar = reputationUp_;
    if (bar[REPUTATIONUP_EXIST] == 1) {
        if (bar[REPUTATIONUP_ANIME] > STOREREPUTATIONANIME2_01_WAIT) {
            bar[REPUTATIONUP_ANIME] = STOREREPUTATIONANIME2_02_JAMP;
            bar[REPUTATIONUP_ANIMECNT] = 0;
        }
        bar[REPUTATIONUP_VALUE2] += add;
        bar[REPUTATIONUP_ADD] += add;
    } else {
        bar[REPUTATIONUP_EXIST] = 1;
        bar[REPUTATIONUP_ANIME] = STOREREPUTATIONANIME2_00_APPEAR;
        bar[REPUTATIONUP_ANIMECNT] = 0;
        bar[REPUTATIONUP_START_VALUE] = bar[REPUTATIONUP_VALUE1] = before;
        bar[REPUTATIONUP_VALUE2] = before + add;
        bar[REPUTATIONUP_ADD] = add;
    }
    bar[REPUTATIONUP_TYPE] = trophy_reputationAddType;
}

void Reputation::ChReputaion() {
    if (reputationUp_[REPUTATIONUP_EXIST] == 1) return;
    UserData& player = UserData::GetInstance();
    int& celebrated = player.shopManageP_[UserData::SHOPMANAGEP_CHREPURATION_INDEX];
    const int goal = (celebrated + 1) * CHREPUTATION_VALUE;
    if (Fame(player) < goal) return;
    Stage::Now().RankUp(goal);
    ++celebrated;
}

void Reputation::Update_reputationUp() {
    auto& bar = reputationUp_;
    if (bar[REPUTATIONUP_EXIST] != 1) return;
    const auto change = [&](int phase) { bar[REPUTATIONUP_ANIME] = phase, bar[REPUTATIONUP_ANIMECNT] = 0; };
    ++bar[REPUTATIONUP_ANIMECNT];

    if (bar[REPUTATIONUP_ANIME] == STOREREPUTATIONANIME2_06_ADDANIME) {
        if (bar[REPUTATIONUP_VALUE1] < bar[REPUTATIONUP_VALUE2])
            ++bar[REPUTATIONUP_VALUE1];
        else
            change(STOREREPUTATIONANIME2_07_WAIT);
    }
    if (bar[REPUTATIONUP_ANIME] < STOREREPUTATIONANIME2_08_LEAVING && Stage::Now().IsSkipPressed())
        change(std::max<int>(bar[REPUTATIONUP_ANIME] + 1, STOREREPUTATIONANIME2_06_ADDANIME));

    const int time = STOREREPUTATION_ANIME2.at(bar[REPUTATIONUP_ANIME]);
    if (time < 0 || bar[REPUTATIONUP_ANIMECNT] < time) return;
    if (bar[REPUTATIONUP_ANIME] == STOREREPUTATIONANIME2_08_LEAVING)
        bar[REPUTATIONUP_EXIST] = bar[REPUTATIONUP_ANIME] = 0;
    else
        change(bar[REPUTATIONUP_ANIME] + 1);
}

int Reputation::GetTownRankUpValue() const {
    return UserData::GetInstance().shopManageP_[UserData::SHOPMANAGEP_STORE_RANK] * CHREPUTATION_VALUE;
}

RankUpPrizeData& Reputation::GetRankUpPrizeData() const {
    return AppData::GetInstance()
        .rankUpPrizeData_[UserData::GetInstance().shopManageP_[UserData::SHOPMANAGEP_STORE_RANKPRIZE_DATA]];
}

void Reputation::SetRankUpPrizeData() {
    UserData& player = UserData::GetInstance();
    const int next = player.shopManageP_[UserData::SHOPMANAGEP_STORE_RANK] + 1;
    int& prize = player.shopManageP_[UserData::SHOPMANAGEP_STORE_RANKPRIZE_DATA];
    prize = 0;
    for (const RankUpPrizeData& row : AppData::GetInstance().rankUpPrizeData_)
        if (row.appearType_ == RankUpPrizeData::APPEARTYPE_FIX && row.appearGoalRank_[0] == next) {
            prize = row.id_;
            return;
        }
    auto prizes = GetMeetRankUpPrizeDataList(false, false);
    if (prizes.empty()) prizes = GetMeetRankUpPrizeDataList(false, true);
    if (!prizes.empty()) prize = OneOf(prizes)->id_;
}

std::vector<RankUpPrizeData*> Reputation::GetMeetRankUpPrizeDataList(bool includeFixData, bool isAllBelow) const {
    const int next = UserData::GetInstance().shopManageP_[UserData::SHOPMANAGEP_STORE_RANK] + 1;
    std::vector<RankUpPrizeData*> fitting;
    for (RankUpPrizeData& row : AppData::GetInstance().rankUpPrizeData_) {
        const bool isFix = row.appearType_ == RankUpPrizeData::APPEARTYPE_FIX;
        if (isFix && !includeFixData) continue;
        const int first = row.appearGoalRank_[0];
        const bool fits = isAllBelow ? first <= next : isFix ? first == next : first <= next && next <= row.appearGoalRank_[1];
        if (fits) fitting.push_back(&row);
    }
    return fitting;
}

} // namespace lumistra
