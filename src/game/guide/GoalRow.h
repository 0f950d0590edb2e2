#pragma once
// A goal of the management guide as its windows show it, and what it earns.

#include "game/frame/WindowTools.h"

namespace lumistra {

class GoalRow : public WindowTools {
public:
    static constexpr int X = 16, WIDTH = 202, HEIGHT = 36;

    static void Draw(Graphics& g, int y, const TrophyData& goal, bool isSelected = false);
    static void DrawMet(Graphics& g, int y, const TrophyData& goal);    // while its next level is still to come
    static void DrawReward(Graphics& g, int y, const TrophyData& goal); // trophy and fame, in the middle
};

} // namespace lumistra
