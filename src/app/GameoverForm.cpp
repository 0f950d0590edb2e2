#include "app/GameoverForm.h"

#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "text/richtext/TextLayout.h"

namespace lumistra {

bool GameoverForm::Init() {
    SetSoftLabel("", "");
    return LibraryFormBase::Init();
}

void GameoverForm::Draw(Graphics& g) {
    constexpr int SHADE = static_cast<int>(0xC0000000), TITLE_COLOR = static_cast<int>(0xFFFAFAE1),
                  TEXT_COLOR = static_cast<int>(0xFF2C150A);
    constexpr int WIDTH = 200, HEIGHT = 110, TITLE_HEIGHT = 21, BORDER = 8, LINE_SPACE = 6, TITLE_LAYER = 9;
    LibraryFormBase::Draw(g);
    g.PushOrigin(0, 0, false);
    const float ratio = app_->GetScaleRatio(false) / 100;
    const float width = static_cast<float>(app_->GetWidth()) / ratio, height = static_cast<float>(app_->GetHeight()) / ratio;
    g.FillRect(0, 0, width, height, SHADE);

    const float x = width / 2 - WIDTH / 2, y = height / 2 - HEIGHT / 2;
    if (const Ref<Seb> window = R::Library::Vuvevuvu::GetSeb(R::Library::Vuvevuvu::WINDOW)) {
        window->DrawRectLayer(g, x - BORDER, y - BORDER, WIDTH + 2 * BORDER, HEIGHT + 2 * BORDER, 0, 0);
        window->DrawHorizontalLayer(g, x, y, WIDTH, 0, TITLE_LAYER);
    }
    g.DrawString(LT("メッセージ"), width / 2, y + 5, Graphics::ANCHOR_CENTER, TITLE_COLOR);
    TextLayout::Draw(nullptr, g, LT("ゲームを再起動して下さい。"), x, y + TITLE_HEIGHT, WIDTH, HEIGHT - TITLE_HEIGHT, TEXT_COLOR,
                     LINE_SPACE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopOrigin();
}

} // namespace lumistra
