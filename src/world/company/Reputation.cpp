#include "world/company/Reputation.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"

namespace lumistra {

namespace {

constexpr int COME_EVA_ADD = 100, COME_EVA_ADD_MAX = 500; // what a month's changes of fame add to the shops' pull

int& Fame(UserData& player) {
    return player.company.figures_.fame;
}

void AttractCustomers(UserData& player) {
    Company::Figures& company = player.company.figures_;
    if (company.appealAdded >= COME_EVA_ADD_MAX) return;
    int& eva = company.appeal;
    eva = RuleMath::Clamp(eva + COME_EVA_ADD, 0, 1000);
    company.appealAdded += COME_EVA_ADD;
    company.lastAppeal = eva;
    company.appealMonth = GameClock::GetNowMonthNum();
}

} // namespace

void Reputation::AddStoreReputaion(int add) {
    UserData& player = UserData::GetInstance();
    int& fame = Fame(player);
    const int before = fame;
    fame = std::max(fame + add, 0);
    AttractCustomers(player); // also when fame is lost: people talk about the shop

    // Each step of ROULETTE_VALUE earns a turn. After a fall it earns another one only above the fame that has earned the last.
    const int steps = fame / ROULETTE_VALUE - before / ROULETTE_VALUE;
    if (steps != 0 && rise_.turnValue < fame) {
        rise_.turnValue = fame;
        rise_.turns += steps;
    }
}

void Reputation::Regist_historyAchieveStoreReputation(int add, int trophy_reputationAddType) {
    const int before = Fame(UserData::GetInstance());
    AddStoreReputaion(add);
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
        bar.start = bar.shown = before;
        bar.to = before + add;
        bar.added = add;
    }
    bar.type = trophy_reputationAddType;
}

void Reputation::AddFame(int reputationAddType, int times) {
    Regist_historyAchieveStoreReputation(times * TrophyData::REPUTATION_ADD_DATA.At(reputationAddType), reputationAddType);
}

// Each further hundred of fame opens the window of a new rank (RiseInRank), once the bar is gone.
void Reputation::ChReputaion() {
    if (rise_.isShown == 1) return;
    UserData& player = UserData::GetInstance();
    int& celebrated = player.company.figures_.fameStepsCelebrated;
    const int goal = (celebrated + 1) * CHREPUTATION_VALUE;
    if (Fame(player) < goal) return;
    Stage::Now().RankUp(goal);
    ++celebrated;
}

// The bar appears and hops, counts up to the new fame, and leaves. Hurried players skip the hops, then phase by phase.
void Reputation::Update_reputationUp() {
    auto& bar = rise_;
    if (bar.isShown != 1) return;
    const auto change = [&](int phase) { bar.animation = phase, bar.animationCount = 0; };
    ++bar.animationCount;

    if (bar.animation == STOREREPUTATIONANIME2_06_ADDANIME) {
        if (bar.shown < bar.to)
            ++bar.shown;
        else
            change(STOREREPUTATIONANIME2_07_WAIT);
    }
    if (bar.animation < STOREREPUTATIONANIME2_08_LEAVING && Stage::Now().IsHurried()) {
        if (bar.animation == STOREREPUTATIONANIME2_06_ADDANIME) bar.shown = bar.to;
        change(std::max<int>(bar.animation + 1, STOREREPUTATIONANIME2_06_ADDANIME));
    }

    const int time = STOREREPUTATION_ANIME2.at(bar.animation);
    if (time < 0 || bar.animationCount < time) return;
    if (bar.animation == STOREREPUTATIONANIME2_08_LEAVING)
        bar.isShown = bar.animation = 0;
    else
        change(bar.animation + 1);
}

int Reputation::GetTownRankUpValue() const {
    return UserData::GetInstance().company.figures_.rank * CHREPUTATION_VALUE;
}

} // namespace lumistra
