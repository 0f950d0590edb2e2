// A message with one to three buttons. Also the question without a menu below it, and the window that only lets time pass.

#include "game/draw/WindowDrawing.h"
#include "game/talk/AboveOffer.h"
#include "graphics/screen/Canvas.h"
#include "text/richtext/TextLayout.h"

namespace lumistra {

namespace {

class MessageDialog : public AboveOffer {
    void Step() override {
        if (MoveCursor(select_, static_cast<int>(selectButtons_.size()), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) return;
        if (IsDecided())
            Close(select_);
        else if (IsBack())
            Close();
    }
    void Paint(Graphics& g) override { DrawMessage(g, true); }
};

class WaitWindow : public SubForm {
    void Step() override { Close(); }
};

} // namespace

void SubForm::DrawMessage(Graphics& g, bool hasButtons) const {
    constexpr int MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, LINE_SPACE = 4, BUTTON_Y = 171, ONLY_BUTTON_X = 78;
    WindowDrawing::DrawWindow2_dialog(g, 211, 144, "メッセージ");
    WindowDrawing::DrawBox3(g, 25, 84, 213, 165);
    TextLayout::Draw(nullptr, g, text_, 27, 86, 185, 78, SC_WINDOW_BLACK, LINE_SPACE, MIDDLE);
    const int buttons = hasButtons ? static_cast<int>(selectButtons_.size()) : 0;
    for (int i = 0; i < buttons; ++i)
        DrawDialogButton(g, buttons == 1 ? ONLY_BUTTON_X : 31 + 95 * i, BUTTON_Y, i, select_,
                         selectButtons_[static_cast<std::size_t>(i)]);
    if (buttons == 1) TouchAnywhere(); // there is nothing to choose
}

MAKE_SCREEN(MessageDialog)
MAKE_SCREEN(WaitWindow)

} // namespace lumistra
