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
        WindowDrawing::DrawVerticalScroll(g, 226, 50, 5, 125, scrollValue_, 4, 1, GameView::VALUE_SCROLL);
    }
};

class ListTouchTest : public GameRun {
protected:
    ListTouchTest() {
        GoToTitle();
        rows = New<Rows>();
        FormManager::GetInstance()->Push(rows);
        host.Frames(4);
    }
    void TapRow(int row, int y = 10) {
        const int top = GameView::GetInstance()->GetGameHeight() / 2 - 120;
        TapView(100, top + 60 + 20 * row + y);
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
    host.Press(keys::Down);
    TapRow(0);
    EXPECT_EQ(rows->decided_, -1);
}

TEST_F(ListTouchTest, RowsMeetWithoutSharingAPlace) {
    TapRow(0, 18);
    EXPECT_EQ(rows->select_, 0);
    TapRow(0, 22);
    EXPECT_EQ(rows->select_, 1);
}

TEST_F(ListTouchTest, TheBarStaysUnderTheFinger) {
    const Ref<SubForm> pages = New<Pages>();
    FormManager::GetInstance()->Push(pages);
    host.Frames(4);
    GameView& view = *GameView::GetInstance();
    const float scale = view.GetScaleRatio() / 100, x = static_cast<float>(view.GetX()) + scale * 228;
    const auto at = [&](int y) {
        return static_cast<float>(view.GetY()) + scale * static_cast<float>(view.GetGameHeight() / 2 - 120 + y);
    };
    host.Drag(x, at(60), x, at(110));
    EXPECT_EQ(pages->scrollValue_, 2);
}

} // namespace
} // namespace lumistra::test
