#pragma once
// What stands on a map, drawn from back to front when the list is complete.

#include "game/draw/DrawList.h"
#include "world/tables/Names.h"

namespace lumistra {

void DrawZSortObjects(Graphics& g, int typeBits = DrawList::GOBJTYPEBITS_ALL);
constexpr int SITE_BADGE = -1; // what an attraction has instead of a kind of plot: the months that it still takes
void DrawTownMark(Graphics& g, const DrawList::DrawObject& object); // a bubble or badge over a plot (TownMarks.cpp)

} // namespace lumistra
