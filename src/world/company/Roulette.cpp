/*
 * Plays the lucky roulette as a chain of states that Update_roulette advances step by step. While
 * idle it looks for an earned turn, and Regist_roulette then collects the events whose terms are
 * met. Once the reel has run for its time, Brake draws one of them by weight and plans the way to
 * its row, and FinishRoulette hands the drawn event to the stage. Each change of state sets
 * stateCount back to 0, so all durations count from the start of their state.
 */
#include "world/company/Roulette.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/tables/RouletteData.h"

namespace lumistra {

namespace {

constexpr int START_WAIT = 14, STOP_TIME = 30;
constexpr int SPEEDUP_TIME = 12;     // steps in which the reel gets up to speed
constexpr float SPEED_AT_START = 70; // a step

} // namespace

void Roulette::Regist_roulette() {
    AppData& game = AppData::GetInstance();
    rouletteDataList_.clear();
    for (const RouletteData& row : game.tables.rouletteData_)
        if (game.events.CheckTermScript(row.termsScript_)) rouletteDataList_.push_back({row.id_, row.selectRate_});
    // Without candidates the state stays at NONE, so no wheel appears.
    if (rouletteDataList_.empty()) return;
    // This eventTime is how long the reel runs in P04_START; Brake later replaces it with the time
    // for slowing down.
    turn_ = {.state = ROULETTESTATE_P01_APPEAR, .eventTime = RandomBetween(45, 60)};
    motion_ = {.speed = ROULETTE_MOVE_V_INIT}; // until MoveReel begins, more slowly
}

// The wheel appears, its meter shines, the reel gets up to speed. After a while an event is drawn; the reel slows down and stops
// there.
void Roulette::Update_roulette() {
    if (!IsUnderWay()) return StartEarnedTurn();
    // The reel moves before stateCount is raised, so the first step of P04_START sees 0 and begins
    // at the lowest speed.
    if (turn_.state >= ROULETTESTATE_P04_START) MoveReel();
    const int count = ++turn_.stateCount;
    switch (turn_.state) {
    case ROULETTESTATE_P01_APPEAR:
        if (count >= ROULETTEANIME_P01_APPEAR.back()) ChangeRouletteState(ROULETTESTATE_P02_METERKIRAN);
        break;
    case ROULETTESTATE_P02_METERKIRAN:
        if (count == ROULETTEANIME_P02_METERKIRAN[0]) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
        if (count >= ROULETTEANIME_P02_METERKIRAN.back()) ChangeRouletteState(ROULETTESTATE_P03_STARTWAIT);
        break;
    case ROULETTESTATE_P03_STARTWAIT:
        if (count > START_WAIT) ChangeRouletteState(ROULETTESTATE_P04_START);
        break;
    case ROULETTESTATE_P04_START:
        if (count >= turn_.eventTime) Brake();
        break;
    case ROULETTESTATE_P05_BREAK:
        if (count < turn_.eventTime) break;
        ChangeRouletteState(ROULETTESTATE_P06_STOP);
        // Sets the reel exactly on its goal, whatever rounding the float steps have left, and
        // clears speed and acceleration, so that MoveReel no longer shifts it during P06_STOP.
        motion_ = {.position = static_cast<float>(turn_.goalPosition)};
        break;
    case ROULETTESTATE_P06_STOP:
        if (count >= STOP_TIME) FinishRoulette();
        break;
    default: break;
    }
}

void Roulette::StartEarnedTurn() {
    UserData& player = UserData::GetInstance();
    auto& earned = player.reputation.rise_;
    if (earned.turns < 1 || earned.isShown != 0) return;
    const bool hasChests = player.report.presents_.state != MonthReport::MRGETITEMSTATE_NONE;
    if (hasChests || player.battle.IsUnderWay()) return; // they come first
    --earned.turns;
    Regist_roulette();
}

void Roulette::MoveReel() {
    // Speed is set anew from the count, from 70 at 0 to 700 at 12. When braking, it is instead
    // changed by the acceleration that Brake has set.
    if (turn_.state == ROULETTESTATE_P04_START)
        motion_.speed =
            RuleMath::RateConvert(static_cast<float>(turn_.stateCount), 0, SPEEDUP_TIME, SPEED_AT_START, ROULETTE_MOVE_V_INIT);
    motion_.speed += motion_.acceleration;
    motion_.position += motion_.speed;
}

// Draws the result and slows the reel down so that it comes to rest there.
void Roulette::Brake() {
    ChangeRouletteState(ROULETTESTATE_P05_BREAK);
    const int count = static_cast<int>(rouletteDataList_.size());
    std::vector<int> rates;
    for (const Candidate& candidate : rouletteDataList_) rates.push_back(candidate.rate);
    const int drawn = RuleMath::GetAryRateIndex2(rates);
    const float pos = motion_.position;
    const auto wayTo = [pos](int goal) { return ToInt(static_cast<float>(goal) - pos); };
    // Whole laps are added until the way is long enough. With 5 candidates, number 2 drawn and the
    // reel at 20000, the goal goes from 5400 in laps of 9000 to 32400, as 23400 is only 3400 away.
    // The test of count keeps an empty list from looping forever.
    int goal = (count - drawn) * ROULETTE_SLOT; // the reel runs backwards
    while (count > 0 && wayTo(goal) < ROULETTE_MOVE_LENMIN) goal += count * ROULETTE_SLOT;
    const int way = wayTo(goal);
    // A longer way gets more time: 6000 takes 20 steps and 18000 takes 50.
    const int time = RuleMath::RateConvert(way, ROULETTE_MOVE_LENMIN, 3 * ROULETTE_MOVE_LENMIN, 20, 50);
    turn_.goalIndex = drawn;
    turn_.goalPosition = goal;
    turn_.eventTime = time;
    // Speed and acceleration must come from the same way and time, or the reel would not come to
    // rest at the goal when eventTime is over.
    motion_.speed = MapEffects::SetVStop(static_cast<float>(way), time);
    motion_.acceleration = MapEffects::SetAStop(static_cast<float>(way), time);
}

void Roulette::FinishRoulette() {
    ChangeRouletteState(ROULETTESTATE_P00_NONE);
    // goalIndex counts within rouletteDataList_, not within the table; the candidate there holds
    // the id of the row. The list must therefore stay unchanged from the draw until here.
    const std::size_t drawn = static_cast<std::size_t>(turn_.goalIndex);
    Stage::Now().LuckyEvent(AppData::GetInstance().tables.rouletteData_[rouletteDataList_.at(drawn).data]);
}

} // namespace lumistra
