#pragma once
// The eight values of a place in town: life, business, industry, construction, environment, assets, popularity, reserve. Tiles
// and plots hold them, tenants, shop objects and floors add to them. TownTenantData::TP00_LIFE ... are their numbers.

#include "core/Array.h"

#include <array>
#include <cstdint>

namespace lumistra {

using TownPoints = Ints<int, 8>;
using TownPointWeights = std::array<float, 8>;

// The weighted mean, cut to a whole number. Fractions of single precision decide about the last point.
int MeanTownPoint(const TownPoints& points, const TownPointWeights& weights);
// The same by a column of the tables; 0 when it has no weights.
int MeanTownPoint(const TownPoints& points, const Array<std::int32_t>& weights);

} // namespace lumistra
