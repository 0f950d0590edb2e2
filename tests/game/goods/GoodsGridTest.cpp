/*
 * Touches the goods grid, its arrow and the goods of a rack where they are drawn. Tap() shifts a
 * point of the window, which is 240 high and centred, into the view, and TapCell() builds on it
 * with cells 34 apart across and 35 down.
 */
#include "game/map/GameView.h"
#include "tests/game/WindowTest.h"

namespace lumistra::test {
namespace {

class GoodsGridTest : public WindowTest {
protected:
    void Tap(int x, int y) { TapView(x, GameView::GetInstance()->GetGameHeight() / 2 - 120 + y); }
    void TapCell(int column, int row) { Tap(31 + 34 * column, 73 + 35 * row); }
};

// The arrows below the grid lie close to its last row.
TEST_F(GoodsGridTest, CellsAndArrowsAreTouchedWhereTheyAreSeen) {
    constexpr int ARROW_X = 205, ARROW_Y = 174;
    Open(SubForm::TYPE_GOODS_ALL_GOODS);
    TapCell(0, 2);
    EXPECT_EQ(window->select_, 12);
    TapCell(5, 2);
    EXPECT_EQ(window->select_, 17);
    // The middle of the last cell is at 201, 143, just 4 to the left and 31 above this point. A
    // touch taken for that cell would leave 17 selected instead of 0.
    Tap(ARROW_X, ARROW_Y); // to the right
    EXPECT_EQ(window->select_, 0);
}

TEST_F(GoodsGridTest, OnlyTheGoodsOfANewRackAreMarkedFirst) {
    Open(SubForm::TYPE_RESEARCH_GOODS_GOODS);
    TapCell(0, 0);
    EXPECT_NE(TopForm(), "SubForm:54");
    CloseAll();
    Open(SubForm::TYPE_SHELF_INFO_GOODSCHANGE_BUILD);
    CloseTalks();
    TapCell(0, 0);
    // The window is still there after the first touch, so that one has only marked the goods. The
    // second touch on the same cell takes them and leads back to the map.
    EXPECT_EQ(TopForm(), "SubForm:50");
    TapCell(0, 0);
    EXPECT_EQ(TopForm(), "GameForm");
}

} // namespace
} // namespace lumistra::test
