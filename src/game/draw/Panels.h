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

void DrawExploration(Graphics& g, const Exploration& exploration);
void DrawMapChoice(Graphics& g, const Camera& camera); // the shops and the town
void DrawMapCursor(Graphics& g, const Camera& camera);
void DrawMonthReport(Graphics& g, const MonthReport& report);
void DrawMonthTreasures(Graphics& g, const MonthReport& report);
void DrawResearch(Graphics& g, const Research& research);
void DrawRivalBattle(Graphics& g, const RivalBattle& battle);
void DrawRoulette(Graphics& g, const Roulette& roulette);

// --- ReputationPanel.cpp
void DrawAchievement(Graphics& g, const Reputation& reputation, int top); // a trophy that was won
void DrawReputationUp(Graphics& g, const Reputation& reputation, int bottom);

} // namespace lumistra
