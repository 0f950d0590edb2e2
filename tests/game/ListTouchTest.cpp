// Rows of lists under a finger.

#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "tests/game/GameRun.h"
#include "world/AppData.h"

namespace lumistra::test {
namespace {

// Two rows that a first touch marks and a second one chooses.
class Rows : public SubForm {
public:
    // The row chosen last, or -1 as long as none has been.
    int decided_ = -1;

private:
    void Step() override {
        if (IsDecided()) decided_ = select_;
    }
    void Paint(Graphics& g) override {
        for (int i = 0; i < 2; ++i)
            GameView::AddTouch(g, GameView::ID_LIST, 20, 60 + 20 * i, 200, 20, GameView::VALUE_SELECT | i,
                               TouchOption::Create(TouchOption::FLAG_MARKER));
    }
};

// Five pages with a bar, without a cursor.
class Pages : public SubForm {
    void Paint(Graphics& g) override {
        // The scroll value runs from 0 to 4, one page at a time, along a bar 125 high.
        WindowDrawing::DrawVerticalScroll(g, 226, 50, 5, 125, scrollValue_, 4, 1, GameView::VALUE_SCROLL);
    }
};

// Four of ten rows.
class LongList : public SubForm {
public:
    bool isDecided_ = false;

private:
    // Keeps a decision from any step, so even a single one during a swipe is found at the end.
    void Step() override { isDecided_ |= IsDecided(); }
    void Paint(Graphics& g) override {
        for (int i = 0; i < 4; ++i)
            GameView::AddTouch(g, GameView::ID_SLIST, 20, 60 + 20 * i, 200, 20, GameView::VALUE_SELECT | (scrollValue_ + i));
        // The values of the rows above include the scroll value, so a touch names a row of the
        // list and not a place on the screen.
        WindowDrawing::DrawVerticalScroll(g, 226, 60, 5, 80, scrollValue_, 9, 4, GameView::VALUE_SELECT);
    }
};

class ListTouchTest : public GameRun {
protected:
    // The window lies over the title. A few frames have to pass before the tests touch it, since
    // its touch areas are only made while it is painted.
    ListTouchTest() {
        GoToTitle();
        rows = New<Rows>();
        FormManager::GetInstance()->Push(rows);
        host.Frames(4);
    }
    // Rows are 20 high, so the default y hits the middle of one.
    void TapRow(int row, int y = 10) {
        const int top = GameView::GetInstance()->GetGameHeight() / 2 - 120;
        TapView(100, top + 60 + 20 * row + y);
    }
    // Turns places in the window into places on the screen. The ratio is in percent: at 200 with
    // the view at 10, an x of 100 becomes 210.
    void Drag(int x, int fromY, int toY) {
        GameView& view = *GameView::GetInstance();
        const float scale = view.GetScaleRatio() / 100, screenX = static_cast<float>(view.GetX()) + scale * static_cast<float>(x);
        const auto at = [&](int y) {
            return static_cast<float>(view.GetY()) + scale * static_cast<float>(view.GetGameHeight() / 2 - 120 + y);
        };
        host.Drag(screenX, at(fromY), screenX, at(toY));
    }

    Ref<Rows> rows;
};

TEST_F(ListTouchTest, SecondTouchDecides) {
    TapRow(1);
    EXPECT_EQ(rows->select_, 1);
    EXPECT_EQ(rows->decided_, -1);
    TapRow(1);
    EXPECT_EQ(rows->decided_, 1);
}

TEST_F(ListTouchTest, KeyClearsTheMark) {
    TapRow(0);
    // The key takes the mark away, so the second touch on the row marks it again instead of
    // choosing it.
    host.Press(keys::Down);
    TapRow(0);
    EXPECT_EQ(rows->decided_, -1);
}

TEST_F(ListTouchTest, RowsMeetWithoutSharingAPlace) {
    // Row 0 covers 60 to 80, so 78 still belongs to it and 82 already to row 1.
    TapRow(0, 18);
    EXPECT_EQ(rows->select_, 0);
    TapRow(0, 22);
    EXPECT_EQ(rows->select_, 1);
}

TEST_F(ListTouchTest, TheBarStaysUnderTheFinger) {
    const Ref<SubForm> pages = New<Pages>();
    FormManager::GetInstance()->Push(pages);
    host.Frames(4);
    // Each page takes 25 of the bar. The finger ends 60 below its top, and 60 / 25 gives page 2.
    Drag(228, 60, 110);
    EXPECT_EQ(pages->scrollValue_, 2);
}

TEST_F(ListTouchTest, SwipesMoveTheRowsAndChooseNone) {
    const Ref<LongList> list = New<LongList>();
    FormManager::GetInstance()->Push(list);
    host.Frames(4);
    // The finger moves 60, the height of three rows, and the list follows by two. The swipe of 40
    // below moves it by one, and the way back by two again, from 3 to 1.
    Drag(100, 130, 70);
    host.Frames(2);
    EXPECT_EQ(list->scrollValue_, 2);
    Drag(100, 70, 30); // beyond the list
    host.Frames(2);
    EXPECT_EQ(list->scrollValue_, 3);
    Drag(100, 70, 130);
    host.Frames(2);
    EXPECT_EQ(list->scrollValue_, 1);
    EXPECT_FALSE(list->isDecided_);
}

} // namespace
} // namespace lumistra::test
