/*
 * Reads the step of a direction from the tables, and finds the direction again from two cells.
 */
#include "base/spare/Dir.h"

#include "core/Errors.h"

namespace lumistra {

namespace {

template <class T>
T Offset(const int (&table)[Dir::END][2], int dir) {
    CheckIndex(dir, Dir::END);
    return T(table[dir][0], table[dir][1], 0);
}

int OneStepToward(int from, int to) {
    // Each comparison counts as 1 or 0: from 3 toward 7 gives 4, and equal values stay.
    return from + (to > from) - (to < from);
}

} // namespace

Location Dir::GetCellOffset(int dir) {
    return Offset<Location>(CELL_OFFSET, dir);
}

Point Dir::GetIsometricOffset(int dir) {
    return Offset<Point>(ISOMETRIC_OFFSET, dir);
}

int Dir::GetDirect(int xi1, int yi1, int xi2, int yi2, bool adjacentOnly) {
    if (!adjacentOnly) {
        xi2 = OneStepToward(xi1, xi2);
        yi2 = OneStepToward(yi1, yi2);
    }
    for (int i = 0; i < END; ++i)
        if (xi1 + CELL_OFFSET[i][0] == xi2 && yi1 + CELL_OFFSET[i][1] == yi2) return i;
    // The same cell and diagonal neighbours match no entry.
    return -1;
}

} // namespace lumistra
