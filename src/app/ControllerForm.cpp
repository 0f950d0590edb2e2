/*
 * Shows a help window about the screen cursor on top of a shaded screen. Start pushes the form,
 * and Update then counts the frames and decides when to leave. Draw places the window, its text
 * and two moving pictures from the centre of the screen, with the frame count choosing the
 * picture.
 */
#include "app/ControllerForm.h"

#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "core/Rgb.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "text/richtext/TextLayout.h"

#include <utility>

namespace lumistra {

using Pictures = R::Library::Vuvevuvu;

void ControllerForm::Start() {
    // The flag is set before the push and nothing here resets it, so later calls do nothing.
    if (!std::exchange(disp_, true)) IApplication::GetCurrentApp()->GetFormManager()->Push(New<ControllerForm>());
}

bool ControllerForm::Init() {
    SetSoftLabel("", "戻る");
    return LibraryFormBase::Init();
}

bool ControllerForm::Update() {
    constexpr int FRAME_MAX = 24;
    LibraryFormBase::Update();
    // Runs from 0 to 23. Draw divides it by 12: picture 0 shows in frames 0 to 11, picture 1 in 12
    // to 23.
    frame_ = (frame_ + 1) % FRAME_MAX;
    const bool isRead = GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT) || IsPushSoftLabel("戻る", 0);
    return !GetCanvas().IsScreenCursor() || isRead ? Pop() : true;
}

void ControllerForm::Draw(Graphics& g) {
    constexpr int SHADE = static_cast<int>(0x80000000), DARK = Rgb(0x1E1E1E), STEP = 12;
    constexpr int WINDOW_WIDTH = 310, WINDOW_HEIGHT = 170;
    constexpr int TEXT_X = 24, TEXT_Y = 16, TEXT_WIDTH = 263, TEXT_HEIGHT = 80, LINE_SPACE = 6; // in the window
    constexpr int FINGER_X = 100, FINGER_Y = 120, MASCOT_X = 171, MASCOT_Y = 102;
    LibraryFormBase::Draw(g);
    g.PushOrigin(0, 0);
    const SizeF screen = GetScreenSize();
    g.FillRect(0, 0, screen.Width, screen.Height, SHADE);
    // On a screen of 480 by 320 the window starts at 240 - 155 = 85 and 160 - 85 = 75.
    const float x = screen.Width / 2 - WINDOW_WIDTH / 2, y = screen.Height / 2 - WINDOW_HEIGHT / 2;
    const Ref<Seb> cursor = Pictures::GetSeb(Pictures::SCREEN_CURSOR);
    // Without the pictures the shade and the text still show.
    if (cursor) cursor->Draw(g, x, y, 0, Pictures::SCREEN_CURSOR_WINDOW);
    TextLayout::Draw(
        nullptr, g,
        LT("<btn=10>ボタンを押すとカーソルモードになります。<br><btn=16,1>/<btn=29,0>でカーソルを移動して<br>"
           "<btn=3>/<btn=0>ボタンでタッチしたのと同じ動きをするよ<br>もう一度、<btn=10>ボタンを押すと元に戻ります。"),
        x + TEXT_X, y + TEXT_Y, TEXT_WIDTH, TEXT_HEIGHT, DARK, LINE_SPACE, Graphics::ANCHOR_LEFT_TOP);
    if (cursor) {
        constexpr float SMALL = 0.5f;
        g.PushMatrix(Matrix::Scale(SMALL, SMALL));
        cursor->Draw(g, x + FINGER_X, y + FINGER_Y, frame_ / STEP, Pictures::SCREEN_CURSOR_FINGER);
        // Ends the half size, which holds for the finger alone.
        g.PopMatrix();
        cursor->Draw(g, x + MASCOT_X, y + MASCOT_Y, frame_ / STEP, Pictures::SCREEN_CURSOR_VADEVIVA_PS4);
    }
    AddTouch(ID_DLGCMD);
    g.PopOrigin();
}

} // namespace lumistra
