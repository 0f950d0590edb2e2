// Patterns that cover the picture, the town that fades to black and back, and the change itself. None of them has a window.

#include "game/notice/ViewChange.h"

#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/Places.h"

#include <vector>

namespace lumistra {

namespace {

// Covers the view, uncovers it and carries out the change between floor and town. PatternFade lays
// growing pieces over the picture, as described by its entry in PATTERNS, while TownFade blends
// black over the town in either direction. The fades and TownLight work on the forms held by
// Screens: a state for the form to go on with, and the town's dispBackAllBalck_, which TownFade
// sets after a fade out and which a fade in or TownLight clears. ViewChange paints nothing and
// asks the town form to switch the view.
class Transition : public SubForm {
protected:
    CameraPoint Origin(int, int) const override { return {}; }
    // EDGE is added to the size of the game view, so that the cover reaches beyond it on the right
    // and at the bottom.
    static int Width() { return GameView::GetInstance()->GetGameWidth() + GameView::EDGE; }
    static int Height() { return GameView::GetInstance()->GetGameHeight() + GameView::EDGE; }
};

// Fields that a pattern does not use stay 0. Paint() divides by rows or columns, so a pattern
// drawn in pieces of that kind must set them.
struct Pattern {
    int end;                   // the frame in which it closes
    int columns = 0, rows = 0; // of its pieces
    int grow = 0, lag = 0;     // frames in which a piece grows, and between the starts of neighbours
    int cover = 0;             // frames in which a spiral covers all
};
// Found by pattern number, so the order must match the FADE_ constants. Each end leaves time for
// the last piece: row 7 of the first pattern starts at frame 28 and is full at 40, well before 70.
constexpr Pattern PATTERNS[] = {{.end = 70, .rows = 8, .grow = 12, .lag = 4},        // FADE_ROWS
                                {.end = 70, .columns = 20, .grow = 35, .lag = 1},    // FADE_STRIPS
                                {.end = 100, .grow = 8, .lag = 2},                   // FADE_DIAGONAL
                                {.end = 60, .columns = 10, .rows = 12, .cover = 50}, // FADE_SPIRAL
                                {.end = 50, .columns = 5, .rows = 5, .cover = 15}};  // FADE_QUICK_SPIRAL

class PatternFade : public Transition {
public:
    PatternFade(int pattern, bool staysDark) : pattern_(pattern), staysDark_(staysDark) { type_ = TYPE_FADEOUT; }

private:
    const Pattern& Shape() const { return PATTERNS[pattern_]; }

    void SetUp() override {
        // Spirals are taken to be the patterns from FADE_SPIRAL on, and Paint() sends whatever is
        // not one of the first three to PaintSpiral(), which reads order_. A new pattern of
        // another kind needs a change in both places.
        if (pattern_ >= FADE_SPIRAL) order_ = SpiralOrder(Shape().columns, Shape().rows);
    }
    // Clockwise from the upper left corner inwards: when each cell is covered.
    static std::vector<int> SpiralOrder(int columns, int rows) {
        static constexpr Tile WAYS[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
        std::vector<int> order(static_cast<std::size_t>(columns * rows), -1);
        const auto at = [&](Tile cell) -> int& { return order[cell.y * columns + cell.x]; };
        // The bounds are tested before at(), so a cell outside the grid is never looked up. A
        // value of -1 marks a cell without a number.
        const auto isFree = [&](Tile cell) {
            return cell.x >= 0 && cell.x < columns && cell.y >= 0 && cell.y < rows && at(cell) == -1;
        };
        Tile cell;
        for (int number = 0, way = 0; number < columns * rows; ++number) {
            at(cell) = number;
            // One turn is enough, as a spiral that is blocked ahead can only go on to its right. A
            // grid of 3 by 2 gets 0 1 2 in the upper row and 5 4 3 in the lower. After the last
            // number the cell may be a taken one, but the loop ends before using it.
            if (!isFree(cell + WAYS[way])) way = (way + 1) % 4;
            cell = cell + WAYS[way];
        }
        return order;
    }

    void Step() override {
        if (frame_ < Shape().end) return;
        // With staysDark_ the form of the current view is put into its fade-out state before this
        // cover closes; otherwise closing is all that happens.
        if (staysDark_) {
            if (UserData::GetInstance().camera.isTownField_)
                Screens::GetInstance().frmTown_->ChangeState(TownForm::STATE_FADEOUT);
            else
                Screens::GetInstance().frmGame_->ChangeState(GameForm::STATE_FADEOUT);
        }
        Close();
    }

    // Each neighbour starts lag frames after the one before. With a lag of 4 and a growth of 12,
    // row 2 starts at frame 8 and has half its size at frame 14.
    int Grown(int neighbour, int size) const {
        return RuleMath::RateConvert(frame_ - Shape().lag * neighbour, 0, Shape().grow, 0, size);
    }
    void Paint(Graphics& g) override {
        const int width = Width(), height = Height();
        // The extra 1 closes gaps left by whole division. A height of 100 in 8 rows gives 12 each,
        // but row 1 starts at 12 and row 2 at 25, which is 13 further.
        if (pattern_ == FADE_ROWS) {
            for (int row = 0; row < Shape().rows; ++row)
                Draw_fadeOutImg(g, 0, row * height / Shape().rows, width, Grown(row, height / Shape().rows + 1));
        } else if (pattern_ == FADE_STRIPS) {
            for (int column = 0; column < Shape().columns; ++column)
                Draw_fadeOutImg(g, column * width / Shape().columns, 0, Grown(column, width / Shape().columns + 1), height);
        } else if (pattern_ == FADE_DIAGONAL) {
            constexpr int SIDE = 20;
            // Squares with the same x + y grow together, which makes the cover run in diagonals.
            // The <= adds the last square that is only partly within the area.
            for (int y = 0; y <= height / SIDE; ++y)
                for (int x = 0; x <= width / SIDE; ++x) {
                    const int side = Grown(x + y, SIDE);
                    Draw_fadeOutImg(g, SIDE * x, SIDE * y, side, side);
                }
        } else {
            PaintSpiral(g, width, height);
        }
    }
    void PaintSpiral(Graphics& g, int width, int height) const {
        const int columns = Shape().columns, rows = Shape().rows;
        for (int cell = 0; cell < columns * rows; ++cell) {
            const int number = order_[cell];
            // The number of a cell becomes its frame: in the quick spiral, cell number 10 of 25
            // appears at 10 * 15 / 25 = frame 6. Sizes are taken from the start of the next cell,
            // so rounding leaves no gap between them.
            if (frame_ < RuleMath::RateConvert(number, 0, columns * rows, 0, Shape().cover)) continue;
            const int x = cell % columns * width / columns, y = cell / columns * height / rows;
            Draw_fadeOutImg(g, x, y, (cell % columns + 1) * width / columns - x, (cell / columns + 1) * height / rows - y);
        }
    }

    const int pattern_;
    const bool staysDark_;
    std::vector<int> order_;
};

class TownFade : public Transition {
public:
    TownFade(int type, int frames) : frames_(frames) { type_ = type; }

private:
    // The type of the window is also its direction: any type but TYPE_FADEOUT_TOWN would fade in.
    bool IsOut() const { return type_ == TYPE_FADEOUT_TOWN; }

    void Step() override {
        TownForm& town = *Screens::GetInstance().frmTown_;
        FormManager::GetInstance()->DrawAllForms();
        // For a fade in the black flag goes at the start, while the cover is still almost opaque,
        // so that the town can show through as the cover thins.
        if (!IsOut() && frame_ == 1) town.dispBackAllBalck_ = false;
        if (frame_ < frames_) return;
        town.dispBackAllBalck_ = IsOut();
        town.ChangeState(IsOut() ? TownForm::STATE_FADEOUT_TOWN : TownForm::STATE_MAIN);
        Close();
    }
    void Paint(Graphics& g) override {
        constexpr int OPAQUE = 255;
        const int covered = RuleMath::RateConvert(frame_, 0, frames_, 0, OPAQUE), alpha = IsOut() ? covered : OPAQUE - covered;
        // The two weights add up to 255, so black and picture are blended. At frame 10 of 30
        // covered is 85: a fade out uses 85 for black, a fade in 170. The mode is reset afterwards
        // for whatever is drawn next.
        g.SetRenderMode(Graphics::OP_ADD, alpha, OPAQUE - alpha);
        g.FillRect(0, 0, Width(), Height(), Graphics::BLACK);
        g.SetRenderMode();
    }

    const int frames_;
};

class TownLight : public Transition {
    void Step() override {
        Screens::GetInstance().frmTown_->dispBackAllBalck_ = false;
        Close();
    }
};

class ViewChange : public Transition {
public:
    ViewChange(int type, int state) : state_(state) { type_ = type; }

private:
    void Step() override { // the change closes this window, too
        // The floor is looked up as the change happens, through nowMapIndex_, whereas the place
        // for the town was copied when the window was built.
        TownForm& town = *Screens::GetInstance().frmTown_;
        if (type_ == TYPE_CHANGE_TOWNFORM)
            town.ShowScene(state_, place_);
        else
            town.GoMainForm(UserData::GetInstance().camera.nowMapIndex_, state_);
    }

    const int state_;
    const Tile place_ = UserData::GetInstance().town.removalStoreAddress_; // which other news may change until this shows
};

} // namespace

MAKE_SCREEN(TownLight)

Ref<SubForm> SubForm::MakeFade(int pattern, bool staysDark) {
    return New<PatternFade>(pattern, staysDark);
}
Ref<SubForm> MakeTownFadeOut(int frames) {
    return New<TownFade>(SubForm::TYPE_FADEOUT_TOWN, frames);
}
Ref<SubForm> MakeTownFadeIn(int frames) {
    return New<TownFade>(SubForm::TYPE_FADEIN_TOWN, frames);
}
Ref<SubForm> MakeChangeToFloor(int state) {
    return New<ViewChange>(SubForm::TYPE_CHANGE_MAINFORM, state);
}
// Call it once removalStoreAddress_ holds the wanted place, because the window copies that address
// as it is made and not when it is shown.
Ref<SubForm> MakeChangeToTown(int state) {
    return New<ViewChange>(SubForm::TYPE_CHANGE_TOWNFORM, state);
}

} // namespace lumistra
