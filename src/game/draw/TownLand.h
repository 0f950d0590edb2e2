#pragma once
// The land around the town's map, so that the town lies in a country: rivers and rails go on, and beyond the fields and woods at
// the edge there are more of them. Nothing can be built there.

#include "world/tables/Places.h"

namespace lumistra {

class Graphics;

// One tile outside the map.
void InsertTownLand(Graphics& g, Tile place, int brightness);

} // namespace lumistra
