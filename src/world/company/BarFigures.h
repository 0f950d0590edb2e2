#pragma once
// How the bottom bar shows a month: a figure that changes hops, and money rolls toward its new sum.

namespace lumistra {

struct BarFigures { // saved in this order
    static constexpr int HOP_TIME = 6;

    int guestsHop = 0, treasuresHop = 0, heartsHop = 0, moneyHop = 0; // steps that are left of a hop
    int moneyFrom = 0, money = 0, moneyGoal = 0, moneySteps = 0;

    void AddMoney(int add);
    void ClearMoney() { moneyFrom = money = moneyGoal = moneySteps = 0; }
    void Step();
    bool operator==(const BarFigures&) const = default;
};

} // namespace lumistra
