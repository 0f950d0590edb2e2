#pragma once
// Who fights for a shop, the manager's face on a small card, and how much strength is left.

#include "world/tables/Names.h"

namespace lumistra {

void DrawBattleFace(Graphics& g, int x, int y, const Store& store); // on a box of 16 x 16
void DrawStrength(Graphics& g, int x, int y, int now, int most);

} // namespace lumistra
