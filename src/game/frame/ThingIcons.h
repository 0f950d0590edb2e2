#pragma once
// The icons of goods and items, as lists and cards show them.

#include "world/tables/Names.h"

namespace lumistra {

void DrawIconOf(Graphics& g, int x, int y, const GoodsData& goods);
void DrawIconOf(Graphics& g, int x, int y, const ItemData& item);

} // namespace lumistra
