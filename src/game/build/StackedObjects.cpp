// Which of several objects on one place is to be removed, moved or looked at.

#include "core/Rgb.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "world/tables/ShelfData.h"

#include <array>

namespace lumistra {

namespace {

class StackedObjects : public SubForm {
    int Count() const { return shelfData3_ ? 3 : 2; }

    void Step() override {
        if (MoveCursor(select_, Count(), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) return;
        if (IsDecided())
            Close(select_);
        else if (IsBack())
            Close();
    }

    void Paint(Graphics& g) override {
        static constexpr const char* QUESTIONS[] = {"どちらを撤去しますか", "どちらを移動しますか", "どちらを確認しますか"};
        const bool isWide = Count() == 3;
        DrawDialog(g, isWide ? 238 : 211, 108, 189);
        DrawLabel(g, QUESTIONS[type_ - TYPE_SELECT_DESTRUCT], 120, 90, SC_WINDOW_BLACK, CENTERED);
        for (int i = 0; i < Count(); ++i) PaintObject(g, i, isWide ? 14 + 74 * i : 45 + 86 * i);
    }
    void PaintObject(Graphics& g, int i, int x) const {
        constexpr int Y = 137, W = 64, H = 43, GROUND = Rgb(0xBBE5F2);
        constexpr int BRIGHT = Rgb(0xFFB274), PALE = Rgb(0xF4C4A4);
        const ShelfData& object = *std::array{shelfData_, shelfData2_, shelfData3_}[static_cast<std::size_t>(i)];
        const auto left = static_cast<float>(x);
        g.FillRect(left, Y, W, H, GROUND);
        DrawObject(g, object, x, Y, W, H);
        DrawLabel(g, object.name_, x + W / 2, 118, SC_WINDOW_BLACK, CENTERED, W + 4);
        g.DrawRect(left, Y, W, H, frame_ % 16 > 8 ? BRIGHT : PALE);
        if (i == select_) DrawFinger(g, x + W, 152);
        GameView::AddTouch(g, GameView::ID_RECT, x, Y, W, H, GameView::VALUE_SELECT | i,
                           TouchOption::Create()->Margin(10, 10, 10, 10));
    }
};

} // namespace

MAKE_SCREEN(StackedObjects)

} // namespace lumistra
