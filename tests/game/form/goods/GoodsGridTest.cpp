/*
 * Touches cells of the goods grid at their places on the screen and checks which goods are
 * selected, with TapCell() turning column and row into view coordinates.
 */
#include "game/form/view/GameView.h"
#include "tests/game/form/WindowTest.h"

namespace lumistra::test {
namespace {

class GoodsGridTest : public WindowTest {
protected:
    void TapCell(int column, int row) {
        constexpr int SIZE = 240, X = 31, Y = 73, STEP_X = 34, STEP_Y = 35;
        const int top = (GameView::GetInstance()->GetGameHeight() - SIZE) / 2;
        TapView(X + STEP_X * column, top + Y + STEP_Y * row);
    }
};

// The arrows below the grid can be missed by far.
TEST_F(GoodsGridTest, ACellIsTouchedWhereItIsSeen) {
    Open(SubForm::TYPE_GOODS_ALL_GOODS);
    TapCell(0, 2);
    // Cells are counted row by row, six to a row: 2 * 6 + 0 = 12, and below 2 * 6 + 5 = 17.
    EXPECT_EQ(window->select_, 12);
    TapCell(5, 2);
    EXPECT_EQ(window->select_, 17);
}

} // namespace
} // namespace lumistra::test
