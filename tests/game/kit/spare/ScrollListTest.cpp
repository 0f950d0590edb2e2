/*
 * Pins down which row a scrolling list shows first and how a dragged list coasts to a stop.
 * MakeList gives a view of 4 rows, 32 high, and the tests pass the same sizes to the slip methods
 * by hand. A list keeps its scroll position between calls, so the order of the checks matters.
 */
#include "game/kit/spare/ScrollList.h"

#include "input/surface/TouchEvent.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

ScrollList MakeList(int size) {
    return ScrollList(ScrollList::Items(static_cast<std::size_t>(size), New<Object>()), 4, 32);
}

TEST(ScrollListTest, TheSelectedRowIsBroughtIntoView) {
    ScrollList list = MakeList(10);
    const auto select = [&list](int row) {
        // The view moves no further than it must: row 4 gives 4 - 4 + 1 = 1, row 9 gives 6.
        list.SlipScrollUpdate(row, 10, 4, 32);
        return list.GetSlipScrollValue(32);
    };
    EXPECT_EQ(select(3), 0);
    EXPECT_EQ(select(4), 1); // now the lowest row
    EXPECT_EQ(select(9), 6);
    EXPECT_EQ(select(5), 5); // now the highest one
    // The changed length, 8, drops the old position 5 and counts from 0 again: 5 - 4 + 1 = 2.
    list.SlipScrollUpdate(5, 8, 4, 32);
    EXPECT_EQ(list.GetSlipScrollValue(32), 2); // another list begins at its top
}

TEST(ScrollListTest, AListToTheSideShowsItsOwnSelection) {
    ScrollList list = MakeList(10);
    list.select_ = 9;
    list.SlipHorizontallScrollUpdate(10, 4, 32, 2); // two in each column
    // Entry 9 is in column 9 / 2 = 4; four entries in view make two columns, 3 and 4.
    EXPECT_EQ(list.GetSlipHorizontallScrollValue(32), 3);
}

TEST(ScrollListTest, PagesEndWithTheList) {
    ScrollList list = MakeList(10);
    // The moves add up on one list: 0 - 4 stops at 0, 0 + 9 at 10 - 4 = 6, and 6 + 4 stays there.
    for (const auto& [add, first] : {std::pair{-4, 0}, {9, 6}, {4, 6}}) {
        list.SlipScrollControl(add);
        EXPECT_EQ(list.scrollValue_, first) << add;
    }
}

TEST(ScrollListTest, AnEmptyListHasNoItem) {
    ScrollList list = MakeList(0);
    EXPECT_EQ(list.Update(), 0);
    EXPECT_EQ(list.GetSelectItem<Object>(), nullptr);
}

TEST(ScrollListTest, ADraggedListGoesOnAndComesToRest) {
    constexpr int LIMIT = 1000;
    ScrollList list = MakeList(40);
    const auto touch = [&list](int type, int x, int y, int dy) {
        TouchEvent e(type, nullptr);
        e.x = x, e.y = y, e.dy = dy;
        list.OnTouchCamera(type, LIMIT, e);
    };
    touch(TouchEvent::TYPE_DOWN, 10, 100, 0);
    touch(TouchEvent::TYPE_GRID_DRAG, 12, 103, 3);
    EXPECT_FALSE(list.IsDrag());
    touch(TouchEvent::TYPE_GRID_DRAG, 10, 80, -20);
    EXPECT_TRUE(list.IsDrag());
    EXPECT_EQ(list.camY_, 20); // it could not be moved above its top before
    touch(TouchEvent::TYPE_UP, 10, 80, 0);
    std::vector<int> places;
    for (int i = 0; i < 3; ++i) {
        list.CameraUpdate();
        places.push_back(static_cast<int>(list.camY_));
    }
    // After the release the steps shrink, 20, 16, then about 12; the cast drops fractions.
    EXPECT_EQ(places, (std::vector{40, 56, 68}));
    for (int i = 0; i < 40; ++i) list.CameraUpdate();
    const float rest = list.camY_;
    list.CameraUpdate();
    // Compared exactly, so the speed has to end at nothing instead of creeping on by fractions.
    EXPECT_EQ(list.camY_, rest);
}

} // namespace
} // namespace lumistra
