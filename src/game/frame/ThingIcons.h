#pragma once
// The icons of goods and items, as lists and cards show them.

#include "world/tables/Names.h"

namespace lumistra {

void DrawIconOf(Graphics& g, int x, int y, const GoodsData& goods);
void DrawIconOf(Graphics& g, int x, int y, const ItemData& item);
// Goods whose number stands at their lower edge. Dishes, which lie low in their cells, rise above it.
void DrawCountedIconOf(Graphics& g, int x, int y, const GoodsData& goods);

} // namespace lumistra
