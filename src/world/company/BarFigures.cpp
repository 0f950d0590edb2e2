/*
 * Counts down the hops and eases the shown money toward its goal.
 */
#include "world/company/BarFigures.h"

#include "world/RuleMath.h"

namespace lumistra {

void BarFigures::AddMoney(int add) {
    moneyHop = HOP_TIME;
    // Starts from the sum on display, so another amount during a roll causes no jump.
    moneyFrom = money;
    moneyGoal += add;
    moneySteps = 0;
}

void BarFigures::Step() {
    constexpr int TIME = 30, EDGING = 80;
    for (int* hop : {&guestsHop, &treasuresHop, &heartsHop, &moneyHop})
        if (*hop > 0) --*hop;
    ++moneySteps;
    if (money != moneyGoal) money = RuleMath::Easing(moneyFrom, moneyGoal, TIME, moneySteps, EDGING);
}

} // namespace lumistra
