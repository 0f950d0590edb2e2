#pragma once
// What lies over a map view while the world goes on: the cursor and panels, each in the file of its name.

#include "world/tables/Names.h"

namespace lumistra {

class Camera;
class Exploration;
class MonthReport;
class Reputation;
class Research;
class RivalBattle;
class Roulette;

void DrawExploration(Graphics& g, const Exploration& it);
void DrawMapChoice(Graphics& g, const Camera& it); // the shops and the town
void DrawMapCursor(Graphics& g, const Camera& it);
void DrawMonthReport(Graphics& g, const MonthReport& it);
void DrawMonthTreasures(Graphics& g, const MonthReport& it);
void DrawResearch(Graphics& g, const Research& it);
void DrawRivalBattle(Graphics& g, const RivalBattle& it);
void DrawRoulette(Graphics& g, const Roulette& it);

// --- ReputationPanel.cpp
void DrawAchievement(Graphics& g, const Reputation& it, int top); // a trophy that was won
void DrawReputationUp(Graphics& g, const Reputation& it, int bottom);

} // namespace lumistra
