#pragma once
// The places of the eight wall pieces around a tile, two on each side in the order of the facings.

#include "world/tables/Places.h"

#include <array>

namespace lumistra {

struct WallSlot {
    int x, y;         // the half-tile of its tile at which it stands
    bool isInner;     // shows the inside of the shop; the others face the street
    int frame;        // of the wall's sprite
    int behind;       // the slot of the same piece on the tile behind it
    CameraPoint at;   // where it is drawn, from the tile's point
    int depth;        // from the tile's point
    CameraPoint roof; // the roof's edge on an outer wall
};

inline constexpr std::array<WallSlot, 8> WALL_SLOTS = {{
    {0, 1, true, 1, 5, {40, -20}, 6, {}},
    {1, 1, true, 1, 4, {60, -10}, 14, {}},
    {1, 1, false, 2, 7, {56, 2}, 26, {80, 31}},
    {1, 0, false, 2, 6, {36, 12}, 35, {60, 41}},
    {1, 0, false, 3, 1, {20, 12}, 34, {20, 41}},
    {0, 0, false, 3, 0, {0, 2}, 25, {0, 31}},
    {0, 0, true, 0, 3, {-4, -9}, 13, {}},
    {0, 1, true, 0, 2, {16, -19}, 5, {}},
}};

constexpr int SideOfWallSlot(int slot) {
    return slot / 2; // as a facing
}

// Each half-tile touches one wall across x, which stops who walks along x, and one across y.
constexpr int FindWallSlot(HalfTile place, bool isAcrossX) {
    const int x = place.x & 1, y = place.y & 1; // in its tile
    for (int slot = 0;; ++slot) {
        const bool standsAcrossX = SideOfWallSlot(slot) % 2 != 0;
        if (WALL_SLOTS[slot].x == x && WALL_SLOTS[slot].y == y && standsAcrossX == isAcrossX) return slot;
    }
}

} // namespace lumistra
