/*
 * Draws what the base form draws, darkens it with a black shade of alpha 192 out of 255, and puts
 * a centred message window on top.
 */
#include "app/GameoverForm.h"

#include "graphics/context/Graphics.h"
#include "text/richtext/TextLayout.h"

namespace lumistra {

bool GameoverForm::Init() {
    SetSoftLabel("", "");
    return LibraryFormBase::Init();
}

void GameoverForm::Draw(Graphics& g) {
    constexpr int SHADE = static_cast<int>(0xC0000000), WIDTH = 200, HEIGHT = 110, TITLE_HEIGHT = 21, LINE_SPACE = 6;
    LibraryFormBase::Draw(g);
    g.PushOrigin(0, 0);
    const SizeF screen = GetScreenSize();
    g.FillRect(0, 0, screen.Width, screen.Height, SHADE);
    const float x = screen.Width / 2 - WIDTH / 2, y = screen.Height / 2 - HEIGHT / 2;
    DrawWindow(g, x, y, WIDTH, HEIGHT, LT("メッセージ"));
    // The text is centred in what the title leaves of the window: 110 - 21 = 89 high.
    TextLayout::Draw(nullptr, g, LT("ゲームを再起動して下さい。"), x, y + TITLE_HEIGHT, WIDTH, HEIGHT - TITLE_HEIGHT, TEXT_COLOR,
                     LINE_SPACE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopOrigin();
}

} // namespace lumistra
