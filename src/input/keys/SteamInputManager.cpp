/*
 * Draws the on-screen buttons for the controller map, the keyboard map and the review, and
 * registers a touch area for each through the caller's delegate. Picture and area share an id and
 * a value, by which the drawing finds out whether its own area is being touched. The handlers work
 * on static state, so the long-press timer is common to both map buttons, and the answer to the
 * review is kept in memory as well as in the preferences.
 */
#include "input/keys/SteamInputManager.h"

#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/TrophyManagementForm.h"
#include "app/Vuvevuvu.h"
#include "base/JSystem.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "input/surface/SurfaceManagerBase.h"
#include "services/Config.h"
#include "services/Preferences.h"
#include "services/ServiceSettings.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

using R::Library::Vuvevuvu;

namespace {

// Values of the touch areas.
constexpr int CONTROLLER_MAP = 20211130, KEYBOARD_MAP = 20220329, REVIEW = 20220418;

int Scaled(float scale, int length) {
    return ToInt(scale * static_cast<float>(length));
}

// Shrunk to the given scale; a little larger and brighter while it is touched.
void DrawAnimation(Graphics& g, int animation, int x, int y, float scale, int id, int value) {
    constexpr float GROWTH = 1.1f;
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    const bool isTouched = surface && surface->CheckTouch(id, value);
    if (isTouched) g.PushBlendMode(Sprite::BLEND_TRANSLUCENT, 255, 255, 255, 128);
    {
        const float growth = isTouched ? GROWTH : 1;
        // Both scalings end with this block, in reverse order and before the blend mode is popped.
        const MatrixScope larger(g, Matrix::Scale(growth, growth)), smaller(g, Matrix::Scale(scale, scale));
        Vuvevuvu::GetSeb(animation)->Draw(g, static_cast<float>(x), static_cast<float>(y));
    }
    if (isTouched) g.PopBlendMode();
}

void OpenControlsPage() {
    Canvas::OpenBrowser(std::string(service_settings::CONTROLS_PAGE_HOST) + "/xbox/?_lh=" + Language::GetLanguageCode() +
                        "#controlmap");
}

void OpenProductPage() {
    std::string address(service_settings::PRODUCT_PAGE);
    // Without a product id the plain address is opened, with no query at all.
    if (!Config::MAINPRODUCT_ID.empty()) address += "?productid=" + Config::MAINPRODUCT_ID;
    Canvas::OpenBrowser(address);
}

} // namespace

// --- Buttons of the controller

void SteamInputManager::Button::Update() {
    // Puts the button back to rest: not pressed, with both axes at 0.
    pulse_ = State = false;
    X = Y = 0;
}

// Turns a purely white picture dark so that it shows on a light ground. A single visible pixel
// with a part below 230 leaves the whole picture as it is. Transparent pixels are neither judged
// nor changed, and alpha is kept. Inverted parts are at most 255 - 230 = 25, so a second call does
// not turn the picture back.
void SteamInputManager::Button::CreateVisibility(Image& img) {
    constexpr int WHITE = 230; // 0.9 of the full colour
    const auto isVisible = [](const engine::Pixel& pixel) { return pixel.a > 0; };
    const auto isWhite = [](const engine::Pixel& pixel) { return std::min({pixel.r, pixel.g, pixel.b}) >= WHITE; };
    Array<engine::Pixel> pixels = img.GetNativePixels(0, 0, img.Width(), img.Height());
    if (!std::ranges::all_of(pixels, [&](const auto& pixel) { return !isVisible(pixel) || isWhite(pixel); })) return;
    const auto invert = [](std::uint8_t& part) { part = static_cast<std::uint8_t>(255 - part); };
    for (engine::Pixel& pixel : pixels) {
        if (!isVisible(pixel)) continue;
        invert(pixel.r);
        invert(pixel.g);
        invert(pixel.b);
    }
    img.SetNativePixels(0, 0, img.Width(), img.Height(), pixels);
    img.Apply();
}

// The same for every button.
Ptr<Image> SteamInputManager::GetMouseButtonImage(int) {
    // Gives the texture of the first sprite, or null when the animation is not there.
    const Ref<Seb> animation = Vuvevuvu::GetSeb(Vuvevuvu::RIGHT_CLICK);
    return animation ? animation->GetImage(animation->GetSprite(0, 0).TexId) : nullptr;
}

// --- The controls

// Whatever it shows, the area has the size of the gamepad's picture.
void SteamInputManager::DrawMapButton(Graphics& g, int x, int y, int id, int value, int animation, const AddTouchDelegate& method,
                                      std::function<void(TouchEvent&)> onTouch) {
    constexpr float SCALE = 0.5f;
    constexpr int MARGIN = 15;
    const Ref<Seb> size = Vuvevuvu::GetSeb(Vuvevuvu::BUTTON_GAMEPAD);
    // Leaves before the origin is pushed, so that push and pop stay paired.
    if (!size) return;
    g.PushOrigin(0, 0);
    DrawAnimation(g, animation, x, y, SCALE, id, value);
    const Sprite sprite = size->GetSprite(0, 0);
    // The halves match SCALE, which shrinks the picture by the same factor. Change them together,
    // or the area no longer fits what is seen.
    method(g, id, x + sprite.X / 2, y + sprite.Y / 2, sprite.W / 2, sprite.H / 2, value,
           TouchOption::Create()->Margin(MARGIN, MARGIN, MARGIN, MARGIN)->OnTouchEvent(std::move(onTouch)));
    g.PopOrigin();
}

void SteamInputManager::DrawButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method) {
    constexpr int HINT_DISTANCE = 14, HINT_ID = 24;
    if (Config::Platform() != Platforms::x86) return;
    DrawMapButton(g, x, y, id, CONTROLLER_MAP, Vuvevuvu::BUTTON_GAMEPAD, method, WatchLongPress);
    // The ratio is a percentage, and the hint is placed in scaled coordinates: at 200, an x of 50
    // gives 2 * (50 - 14) = 72.
    const float scale = IApplication::instance_->GetScaleRatio(false) / 100;
    Canvas::GetInstance().SetJoystickButtonDraw(Canvas::JOYSTICK_INDEX_ZL, Scaled(scale, x - HINT_DISTANCE),
                                                Scaled(scale, y - HINT_DISTANCE), HINT_ID, 100);
}

void SteamInputManager::DrawKeyboardButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method) {
    if (Config::Platform() != Platforms::x86 || Config::IsXboxConsole()) return;
    DrawMapButton(g, x, y, id, KEYBOARD_MAP, Vuvevuvu::BUTTON_KEYBOARD, method, [](TouchEvent& event) {
        // Passes every event on first, so the long press works here as it does on the controller
        // button.
        WatchLongPress(event);
        if (event.type == TouchEvent::TYPE_CLICK) OpenControlsPage();
    });
}

// Developers reach the achievements by a long press.
void SteamInputManager::WatchLongPress(TouchEvent& event) {
    constexpr std::int64_t LONG = 3000;
    if (!Config::DEBUG) return;
    const std::int64_t now = JSystem::CurrentTimeMillis();
    // Entering the area starts the clock, and later events of the same touch are measured against
    // it.
    if (event.type == TouchEvent::TYPE_ENTER) downButtonTime_ = now;
    if (event.type != TouchEvent::TYPE_ON || now - downButtonTime_ <= LONG) return;
    // Starting the clock again keeps the form from being pushed at every further event. A finger
    // that stays down needs another three seconds.
    downButtonTime_ = now;
    FormManagerBase::GetInstance()->Push(New<TrophyManagementForm>());
}

// --- The review

void SteamInputManager::DrawReviewButton(Graphics& g, int x, int y, float scale, int anchor, int id,
                                         const AddTouchDelegate& method, Joystick::Buttons button) {
    constexpr float SCALE = 0.15f;
    constexpr int MARGIN = 5, HINT_SCALE = 67;
    const Ref<Seb> animation = Vuvevuvu::GetSeb(Vuvevuvu::BUTTON_REVIEW);
    if (Config::Platform() != Platforms::x86 || Config::IsXbox() || !animation) return;
    // The preferences are asked only while the state is unread, not at every repaint.
    if (steamThanksState_ == THANKS_UNREAD) steamThanksState_ = Preferences::GetInt(PREF_STEAM_REVIEW);
    if (steamThanksState_ == THANKS_GIVEN) return;

    // The sprite's own size is shrunk to 0.15 and then by the caller's scale; all lengths below
    // use this product.
    const float s = SCALE * scale;
    const Sprite sprite = animation->GetSprite(0, 0);
    // The picture is drawn around its middle.
    const int halfWidth = Scaled(s, sprite.W / 2), halfHeight = Scaled(s, sprite.H / 2);
    // Moves x and y from the anchored edge to the middle. A sprite 400 wide at scale 1 has a half
    // width of 200 * 0.15 = 30, so a left anchor at 10 puts the middle at 40. Without a flag for
    // an axis, the coordinate already is the middle.
    if (anchor & Graphics::ANCHOR_LEFT) x += halfWidth;
    if (anchor & Graphics::ANCHOR_RIGHT) x -= halfWidth;
    if (anchor & Graphics::ANCHOR_TOP) y += halfHeight;
    if (anchor & Graphics::ANCHOR_BOTTOM) y -= halfHeight;
    DrawAnimation(g, Vuvevuvu::BUTTON_REVIEW, x, y, s, id, REVIEW);

    // The sprite's X and Y are offsets from the drawing point, so adding them gives the picture's
    // top left corner, where the touch area begins.
    const int left = x + Scaled(s, sprite.X), top = y + Scaled(s, sprite.Y);
    const Ptr<TouchOption> option = TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY)
                                        ->Margin(MARGIN, MARGIN, MARGIN, MARGIN)
                                        ->Button(button, 0, 0, 0, HINT_SCALE)
                                        ->OnTouchEvent([](TouchEvent& event) {
                                            if (event.type != TouchEvent::TYPE_CLICK) return;
                                            // Set in memory as well as in the preferences, so the
                                            // next repaint already leaves the button out. It is
                                            // saved before the browser opens and stays hidden in
                                            // later runs.
                                            steamThanksState_ = THANKS_GIVEN;
                                            Preferences::SetInt(PREF_STEAM_REVIEW, THANKS_GIVEN);
                                            Preferences::Save();
                                            OpenProductPage();
                                        });
    method(g, id, left, top, Scaled(s, sprite.W), Scaled(s, sprite.H), REVIEW, option);
    // The hint sits at the picture's top right corner, since x plus the scaled offset and width is
    // its right edge.
    if (button != Joystick::Buttons::None && !Config::FRAMEWORK)
        Joystick::ShowButton(g, button, static_cast<float>(x + Scaled(s, sprite.W + sprite.X)), static_cast<float>(top),
                             HINT_SCALE);
}

} // namespace lumistra
