#pragma once
// What appears over an object on the shop floor.

#include "world/tables/Names.h"

namespace lumistra {

void DrawShelfMarks(Graphics& g, const Shelf& shelf, const Map& map);

} // namespace lumistra
