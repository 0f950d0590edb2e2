#pragma once
// The kinds of places in the game's world, as types of their own so that they cannot be mixed: tiles and half-tiles of a map,
// points of the whole world picture and points of the part of it that the camera shows.

#include <array>
#include <cstdlib>

namespace lumistra {

// A place on the grid of a map: x runs to the lower right of the screen, y to the upper right.
struct Tile {
    int x = 0, y = 0;

    friend constexpr bool operator==(const Tile&, const Tile&) = default;
    friend constexpr Tile operator+(const Tile& a, const Tile& b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Tile operator-(const Tile& a, const Tile& b) { return {a.x - b.x, a.y - b.y}; }
};

// A quarter of a tile, on which people walk and things stand: two by two to a tile.
struct HalfTile {
    int x = 0, y = 0;

    // Positions outside the low edges belong to the first row or column, as whole numbers are cut toward zero.
    constexpr Tile InTile() const { return {x / 2, y / 2}; }

    friend constexpr bool operator==(const HalfTile&, const HalfTile&) = default;
    friend constexpr HalfTile operator+(const HalfTile& a, const HalfTile& b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr HalfTile operator+(const HalfTile& a, const Tile& step) { return {a.x + step.x, a.y + step.y}; }
    friend constexpr HalfTile operator-(const HalfTile& a, const HalfTile& b) { return {a.x - b.x, a.y - b.y}; }
};

// From the upper left corner on the screen to the lower right one; y1 is the larger y.
struct HalfTileRect {
    int x1 = 0, y1 = 0, x2 = 0, y2 = 0;
    friend constexpr bool operator==(const HalfTileRect&, const HalfTileRect&) = default;
};

// A pixel of the whole world at zoom 100; y grows upward.
struct ScreenPoint {
    int x = 0, y = 0;
    friend constexpr bool operator==(const ScreenPoint&, const ScreenPoint&) = default;
};

// A pixel of the drawn view; y grows downward.
struct CameraPoint {
    int x = 0, y = 0;
    friend constexpr bool operator==(const CameraPoint&, const CameraPoint&) = default;
    friend constexpr CameraPoint operator+(const CameraPoint& a, const CameraPoint& b) { return {a.x + b.x, a.y + b.y}; }
};

// The four facings and the step that each makes on the grid: 0 to the upper right, 1 to the lower right, 2 to the lower left,
// 3 to the upper left.
inline constexpr int FACINGS = 4;
inline constexpr Tile FACING_STEPS[FACINGS] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
constexpr int Opposite(int facing) {
    return (facing + 2) % FACINGS;
}
constexpr bool FacesViewer(int facing) {
    return facing == 1 || facing == 2;
}

// How long a tile of either map is along x and along z, and a half-tile.
inline constexpr int TILE_UNITS = 100, HALF_TILE_UNITS = 50;

// How many steps along the grid lead from one place to another.
inline int StepsBetween(const Tile& a, const Tile& b) {
    return std::abs(a.x - b.x) + std::abs(a.y - b.y);
}
inline int StepsBetween(const HalfTile& a, const HalfTile& b) {
    return std::abs(a.x - b.x) + std::abs(a.y - b.y);
}

// Neither along x nor along y are they farther from each other.
inline bool AreWithin(int reach, const auto& a, const auto& b) {
    return std::abs(a.x - b.x) <= reach && std::abs(a.y - b.y) <= reach;
}
// The steps to every tile that is so near, 0, 0 among them, row by row from the largest y.
template <int REACH>
constexpr auto StepsWithin() {
    constexpr int SIDE = 2 * REACH + 1;
    std::array<Tile, SIDE * SIDE> steps;
    for (int i = 0; i < SIDE * SIDE; ++i) steps[i] = {i % SIDE - REACH, REACH - i / SIDE};
    return steps;
}

} // namespace lumistra
