/*
 * Boils the values of a place down to one number, with fractional weights or with a whole-number
 * column of the tables.
 */
#include "world/tables/TownPoints.h"

#include "core/IntMath.h"

#include <algorithm>

namespace lumistra {

int MeanTownPoint(const TownPoints& points, const TownPointWeights& weights) {
    float sum = 0, weightSum = 0;
    for (int i = 0; i < TownPoints::Length(); ++i) {
        const float weight = weights[i];
        sum += weight * static_cast<float>(points[i]);
        weightSum += weight;
    }
    return ToInt(sum / weightSum);
}

int MeanTownPoint(const TownPoints& points, const Array<std::int32_t>& weights) {
    std::int64_t sum = 0, weightSum = 0;
    for (int i = 0; i < std::min(TownPoints::Length(), weights.Length()); ++i) {
        // Multiplied in 64 bits, so large weights don't overflow; weights 1 and 3 on points 10 and
        // 20 give 70 / 4 = 17.
        sum += std::int64_t{weights[i]} * points[i];
        weightSum += weights[i];
    }
    return weightSum < 1 ? 0 : static_cast<int>(sum / weightSum);
}

} // namespace lumistra
