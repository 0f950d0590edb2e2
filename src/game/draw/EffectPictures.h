#pragma once
// The pictures of the effects over a map.

#include "world/tables/Names.h"

namespace lumistra {

class MapEffects;

void DrawMapEffects(Graphics& g, const MapEffects& effects); // those of the map on screen

} // namespace lumistra
