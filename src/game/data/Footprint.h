#pragma once
// The half-tiles that a thing covers.

#include "game/data/columns/ShelfColumns.h"

#include <vector>

namespace lumistra {

// The first one is where the thing is placed. Long things reach to the side that follows their facing.
inline std::vector<HalfTile> FootprintOf(const ShelfColumns& thing, int facing, HalfTile at) {
    switch (thing.mapchipPattern_) {
    case ShelfColumns::MAPCHIPPATTERN_1MATH: return {at};
    case ShelfColumns::MAPCHIPPATTERN_2MATH: return {at, at + FACING_STEPS[(facing + 1) % FACINGS]};
    case ShelfColumns::MAPCHIPPATTERN_4MATH: return {at, at + Tile{1, 0}, at + Tile{0, 1}, at + Tile{1, 1}};
    default: return {};
    }
}

} // namespace lumistra
