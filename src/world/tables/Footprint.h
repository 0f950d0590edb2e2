#pragma once
// The half-tiles that a thing covers.

#include "world/tables/columns/ShelfColumns.h"

#include <algorithm>
#include <vector>

namespace lumistra {

// From the half-tile where a thing is placed to the opposite one. Long things reach to the side that follows their facing.
inline Tile WayToLastCell(const ShelfColumns& thing, int facing) {
    switch (thing.mapchipPattern_) {
    case ShelfColumns::MAPCHIPPATTERN_2MATH: return FACING_STEPS[(facing + 1) % FACINGS];
    case ShelfColumns::MAPCHIPPATTERN_4MATH: return {1, 1};
    default: return {};
    }
}

// The first one is where the thing is placed.
inline std::vector<HalfTile> FootprintOf(const ShelfColumns& thing, int facing, HalfTile at) {
    switch (thing.mapchipPattern_) {
    case ShelfColumns::MAPCHIPPATTERN_1MATH: return {at};
    case ShelfColumns::MAPCHIPPATTERN_2MATH: return {at, at + WayToLastCell(thing, facing)};
    case ShelfColumns::MAPCHIPPATTERN_4MATH: return {at, at + Tile{1, 0}, at + Tile{0, 1}, at + Tile{1, 1}};
    default: return {};
    }
}

struct Corners {
    HalfTile low, high;
};
inline Corners CornersOf(const ShelfColumns& thing, int facing, HalfTile at) {
    const HalfTile last = at + WayToLastCell(thing, facing);
    return {{std::min(at.x, last.x), std::min(at.y, last.y)}, {std::max(at.x, last.x), std::max(at.y, last.y)}};
}

} // namespace lumistra
