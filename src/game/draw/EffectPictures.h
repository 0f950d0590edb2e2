#pragma once
// The pictures of the effects over a map.

#include "world/tables/Names.h"

namespace lumistra {

class MapEffects;

void DrawMapEffects(Graphics& g, const MapEffects& it); // those of the map on screen

// The fireworks of a festival: one after the other rises over an area, each in a colour and place of its own.
void DrawFireworks(Graphics& g, int x, int y, int width, int height, int count);

} // namespace lumistra
