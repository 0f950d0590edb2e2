/*
 * Checks a route search over a grid of cell costs, where -1 is a wall and rows come first in the
 * map. Init must hand over a map before the first Search, and again whenever the map changes.
 */
#include "base/spare/PassFinder.h"
#include "base/spare/Dir.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

using Map = Array<Array<int>>;
using Cells = Array<Location>;

Map OpenMap(int columns, int rows) {
    Map map(rows);
    for (Array<int>& row : map) {
        row = Array<int>(columns);
        std::ranges::fill(row, 1);
    }
    return map;
}

TEST(PassFinder, StraightRouteCostsMoreAgainstThePreferredDirection) {
    const Map map = OpenMap(4, 3);
    PassFinder finder;
    EXPECT_THROW(finder.Search(0, 0, 3, 0, -1), InvalidOperationException);
    finder.Init(map);
    struct Case {
        int priorityDir, cost;
    };
    // Three steps cost 20 each. A preferred direction across the route adds 1 per step, an
    // opposite one 2.
    for (const Case& c : {Case{-1, 60}, {Dir::RIGHT, 60}, {Dir::UP, 63}, {Dir::LEFT, 66}}) {
        const PassFinder::Route route = finder.Search(0, 0, 3, 0, c.priorityDir);
        EXPECT_EQ(route.cells, (Cells{{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {3, 0, 0}})) << c.priorityDir;
        EXPECT_EQ(route.cost, c.cost) << c.priorityDir;
    }
}

TEST(PassFinder, AvoidsWallsAndTurns) {
    const Map map{{1, -1, 1, 1}, {1, 1, 1, 1}, {1, 1, 1, 1}};
    PassFinder finder;
    finder.Init(map);
    // Going down first needs a single turn; equally long routes through the middle need more.
    EXPECT_EQ(finder.Search(0, 0, 3, 2, -1).cells, (Cells{{0, 0, 0}, {0, 1, 0}, {0, 2, 0}, {1, 2, 0}, {2, 2, 0}, {3, 2, 0}}));
    const PassFinder::Route none = finder.Search(0, 0, 1, 0, -1);
    EXPECT_TRUE(none.cells.IsEmpty());
    // A cost of -1 tells "no route" from the 0 of a start that is already the goal.
    EXPECT_EQ(none.cost, -1);
    EXPECT_EQ(finder.Search(1, 0, 1, 0, -1).cost, 0);
}

TEST(PassFinder, TakesTheCheapestGoalOfAnArea) {
    const Map map{{1, 9, 1, 1}, {1, 1, 1, 1}};
    PassFinder finder;
    finder.Init(map);
    // Cell (1, 0) is next to the start but costs 9, so the two cheap steps to (1, 1) win.
    EXPECT_EQ(finder.Search(0, 0, Rect(1, 0, 2, 2), -1).cells, (Cells{{0, 0, 0}, {0, 1, 0}, {1, 1, 0}}));
    EXPECT_TRUE(finder.Search(0, 0, Rect(1, 0, 0, 2), -1).cells.IsEmpty());
    EXPECT_THROW(finder.Search(0, 0, 4, 0, -1), OutOfRangeException);
}

TEST(PassFinder, SearchesLargeAndThenSmallMaps) {
    const Map large = OpenMap(300, 300), small = OpenMap(2, 2);
    PassFinder finder;
    finder.Init(large);
    // 149 columns and 150 rows make 299 steps, plus the starting cell.
    EXPECT_EQ(finder.Search(150, 150, 299, 0, -1).cells.Length(), 300);
    finder.Init(small);
    EXPECT_EQ(finder.Search(0, 0, 1, 1, -1).cells.Length(), 3);
    EXPECT_THROW(finder.Search(0, 0, 2, 0, -1), OutOfRangeException);
}

} // namespace
} // namespace lumistra
