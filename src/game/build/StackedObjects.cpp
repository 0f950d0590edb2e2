// Which of several objects on one place is to be removed, moved or looked at.

#include "game/build/BuildWindows.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "world/tables/ShelfData.h"

#include <vector>

namespace lumistra {

namespace {

// Shows the objects side by side and closes with the index of the chosen one, or without an answer
// on back. The type passed in picks the question and nothing else here; acting on the answer is
// left to the caller, who must keep the list's order to make sense of the index.
class StackedObjects : public SubForm {
public:
    StackedObjects(int type, const std::vector<Ptr<const ShelfData>>& objects) : objects_(objects) { type_ = type; }

private:
    int Count() const { return static_cast<int>(objects_.size()); } // two or three
    const char* Question() const {
        switch (type_) {
        case TYPE_SELECT_DESTRUCT: return "どちらを撤去しますか";
        case TYPE_SELECT_BUILDMOVE: return "どちらを移動しますか";
        default: return "どちらを確認しますか"; // TYPE_SELECT_SHELFINFO
        }
    }

    void Step() override {
        // A cursor move ends the step, so a decision can't fall on an object that was selected in
        // the same frame.
        if (MoveCursor(select_, Count(), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) return;
        if (IsDecided())
            Close(select_);
        else if (IsBack())
            Close();
    }

    void Paint(Graphics& g) override {
        // Three objects need the wider window: they start at 14, 88 and 162, two at 45 and 131.
        const bool isWide = Count() == 3;
        WindowDrawing::DrawWindow2_dialog(g, isWide ? 238 : 211, 144, "メッセージ");
        WindowDrawing::DrawBox3(g, isWide ? 7 : 25, 108, isWide ? 231 : 213, 189);
        DrawLabel(g, Question(), 120, 90, SC_WINDOW_BLACK, CENTERED);
        for (int i = 0; i < Count(); ++i) PaintObject(g, i, isWide ? 14 + 74 * i : 45 + 86 * i);
    }
    void PaintObject(Graphics& g, int i, int x) const {
        constexpr int Y = 137, W = 64, H = 43;
        const ShelfData& object = *objects_[i];
        FillBox(g, x, Y, W, H, 0xBBE5F2);
        DrawObject(g, object, x, Y, W, H);
        DrawLabel(g, object.name_, x + W / 2, 118, SC_WINDOW_BLACK, CENTERED, W + 4);
        // The frame blinks with a period of 16: one colour for remainders 0 to 8, the other for 9
        // to 15.
        OutlineBox(g, x, Y, W, H, frame_ % 16 > 8 ? 0xFFB274 : 0xF4C4A4);
        if (i == select_) DrawFinger(g, x + W, 152);
        GameView::AddTouch(g, GameView::ID_RECT, x, Y, W, H, GameView::VALUE_SELECT | i,
                           TouchOption::Create()->Margin(10, 10, 10, 10));
    }

    // The list is a copy, but its pointers refer to the caller's objects, which must outlive the
    // window.
    const std::vector<Ptr<const ShelfData>> objects_;
};

} // namespace

Ref<SubForm> MakeStackedObjects(int type, const std::vector<Ptr<const ShelfData>>& objects) {
    return New<StackedObjects>(type, objects);
}

} // namespace lumistra
