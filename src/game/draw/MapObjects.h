#pragma once
// What stands on a map, drawn from back to front when the list is complete.

#include "game/draw/DrawList.h"
#include "world/tables/Names.h"

namespace lumistra {

void DrawZSortObjects(Graphics& g, int typeBits = DrawList::GOBJTYPEBITS_ALL);
// A bubble or badge over a plot (TownMarks.cpp). Its id is the kind of the plot, Store::TYPE_..., or this for an attraction that
// is being decided, whose frame is the months left.
constexpr int SITE_BADGE = -1;
void DrawTownMark(Graphics& g, const DrawList::DrawObject& object);

} // namespace lumistra
