#pragma once
// What shows a shop in a battle with a rival: the face of its manager, and how much strength it has left.

#include "world/tables/Names.h"

namespace lumistra {

void DrawBattleFace(Graphics& g, int x, int y, const Store& store); // on a box of 16 x 16
void DrawStrength(Graphics& g, int x, int y, int now, int most);

} // namespace lumistra
