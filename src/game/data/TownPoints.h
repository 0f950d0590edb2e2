#pragma once
// The eight values of a place in town: life, business, industry, construction, environment, assets, popularity, reserve. Tiles
// and plots hold them, tenants, shop objects and floors add to them. TownTenantData::TP00_LIFE ... are their numbers.

#include "core/Array.h"

namespace lumistra {

using TownPoints = Ints<int, 8>;

} // namespace lumistra
