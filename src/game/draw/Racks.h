#pragma once
// Racks that show what they hold, layer by layer.

#include "world/tables/Names.h"

namespace lumistra {

int LayersOf(int spShelfInfo); // how many; 0 for everything that is no such rack
// One that stands in a shop, and one in a window, with the goods that it would have or -1.
void DrawRack(Graphics& g, int x, int y, int frame, const Shelf& shelf, int direct);
void DrawRack(Graphics& g, int x, int y, int frame, const ShelfData& type, int direct, int goodsId);

} // namespace lumistra
