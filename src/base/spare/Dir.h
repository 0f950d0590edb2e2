#pragma once
// The four directions of a grid map, with their steps on the grid and on the isometric screen. Opposite directions are 2
// apart.

#include "base/Location.h"
#include "base/Point.h"

namespace lumistra {

class Dir {
public:
    static constexpr int UP = 0, RIGHT = 1, DOWN = 2, LEFT = 3, END = 4;

    static constexpr int CELL_OFFSET[END][2] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};        // column, row
    static constexpr int VECTOR[END][2] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};             // the same as x and y
    static constexpr int ISOMETRIC_OFFSET[END][2] = {{2, -1}, {2, 1}, {-2, 1}, {-2, -1}}; // 2 * (column - row), column + row

    static Location GetCellOffset(int dir);
    static Point GetIsometricOffset(int dir);

    // The direction of the step from one cell toward another, or -1. A distant cell in the same column or row counts unless
    // only neighbours are asked for.
    static int GetDirect(int xi1, int yi1, int xi2, int yi2, bool adjacentOnly);
    static int GetDirect(const Location& from, const Location& to, bool adjacentOnly) {
        return GetDirect(from.Xi, from.Yi, to.Xi, to.Yi, adjacentOnly);
    }
};

} // namespace lumistra
