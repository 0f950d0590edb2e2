/*
 * Tests that Location and Point convert into each other, and that Dir finds the direction between
 * two cells and its step on the grid and on the screen. Directions count from 0 up to Dir::END, y
 * grows downward, and -1 stands for no direction.
 */
#include "base/Location.h"
#include "base/spare/Dir.h"
#include "core/Errors.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(Location, IsAPointByOtherNames) {
    const Point point = Location::Null;
    EXPECT_TRUE(point.IsEmpty());
    const Location location = Point(1, 2, 3);
    EXPECT_EQ(location + Location(1, 1, 1), Location(2, 3, 4));
    EXPECT_EQ(location.ToString(), "( Xi:1 Yi:2 Hi:3 )");
}

// A target three cells up has a direction unless adjacentOnly is set. A diagonal one such as (7,
// 7), or the cell itself, has none.
TEST(Dir, PointsFromOneCellTowardAnother) {
    struct Case {
        int x, y;
        bool adjacentOnly;
        int expected;
    };
    for (const Case& c : {Case{5, 2, false, Dir::UP},
                          {5, 2, true, -1},
                          {6, 5, true, Dir::RIGHT},
                          {-9, 5, false, Dir::LEFT},
                          {7, 7, false, -1},
                          {5, 5, false, -1}})
        EXPECT_EQ(Dir::GetDirect(5, 5, c.x, c.y, c.adjacentOnly), c.expected) << c.x << " " << c.y;
    // The heights 3 and 7 differ, but do not keep the cells from being neighbours.
    EXPECT_EQ(Dir::GetDirect(Location(0, 0, 3), Location(0, 1, 7), true), Dir::DOWN);
}

TEST(Dir, StepsOnScreenFollowThoseOnTheGrid) {
    for (int dir = 0; dir < Dir::END; ++dir) {
        const Location cell = Dir::GetCellOffset(dir);
        // For LEFT, the cell step (-1, 0) becomes (-2, -1) on screen.
        EXPECT_EQ(Dir::GetIsometricOffset(dir), Point(2 * (cell.Xi - cell.Yi), cell.Xi + cell.Yi, 0));
    }
    EXPECT_EQ(Dir::GetCellOffset(Dir::LEFT), Location(-1, 0, 0));
    EXPECT_THROW(Dir::GetCellOffset(4), OutOfRangeException);
    EXPECT_THROW(Dir::GetIsometricOffset(-1), OutOfRangeException);
}

} // namespace
} // namespace lumistra
