#pragma once
// Who fights for a shop: the face of its manager on a small card.

#include "world/tables/Names.h"

namespace lumistra {

void DrawBattleFace(Graphics& g, int x, int y, const Store& store); // 16 x 16

} // namespace lumistra
