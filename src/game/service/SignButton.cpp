/*
 * Draws a framework sign at half size and registers its touch area under the caller's value. The
 * same value tells Draw whether the sign is pressed and lets IsTouched recognise its events, so
 * both need the same number.
 */
#include "game/service/SignButton.h"

#include "app/Vuvevuvu.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"

namespace lumistra {

void SignButton::Draw(Graphics& g, int sign, int x, int y, int value) {
    constexpr int GLOW = static_cast<int>(0x80FFFFFF);
    constexpr float SIZE = 0.5f, PRESSED_SIZE = 1.1f;
    const Ref<Seb> picture = R::Library::Vuvevuvu::GetSeb(sign);
    if (!picture) return;
    const bool isPressed = GameView::GetInstance()->CheckTouch(GameView::ID_DLGSEL, value);
    g.BeginState();
    g.PushOrigin(0, 0); // whatever the caller has set
    if (isPressed) {
        // The blend mode and the origin have no pop of their own here; they rest on BeginState and
        // EndState.
        g.PushBlendMode(Graphics::BLEND_COLOR, GLOW);
        g.PushMatrix(Matrix::Scale(PRESSED_SIZE, PRESSED_SIZE));
    }
    // Lies within the pressed scale, so a pressed sign has 1.1 * 0.5 = 0.55 of its size.
    g.PushMatrix(Matrix::Scale(SIZE, SIZE));
    picture->DrawFrame(g, static_cast<float>(x), static_cast<float>(y), picture->img(), 0, Seb::ALL);
    g.PopMatrix();
    if (isPressed) g.PopMatrix();
    const Rect area = picture->GetBoundingRect(0);
    // The bounds are those of the full size and are halved like the picture. The area does not
    // grow while pressed.
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + area.X / 2, y + area.Y / 2, area.Width / 2, area.Height / 2, value);
    g.EndState();
}

bool SignButton::IsTouched(const TouchEvent& e, int value) {
    return e.component->id == GameView::ID_DLGSEL && e.component->value == value;
}

} // namespace lumistra
