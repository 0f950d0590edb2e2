#pragma once
// How many steps along the grid lead from one place to another.

#include "world/tables/Places.h"

#include <cstdlib>

namespace lumistra {

inline int StepsBetween(const Tile& a, const Tile& b) {
    return std::abs(a.x - b.x) + std::abs(a.y - b.y);
}
inline int StepsBetween(const HalfTile& a, const HalfTile& b) {
    return std::abs(a.x - b.x) + std::abs(a.y - b.y);
}

} // namespace lumistra
