/*
 * Draws a logo that fades in and out by the system clock, then hands control on through a
 * callback. Start gives the engine a fixed frame rate, the caller calls Draw for each picture, and
 * Draw ends by itself in Finish, which puts the old engine settings back. The caller has to stop
 * once IsDisposed is true, since another Draw would run Finish and its callback again.
 */
#include "app/SplashScreen.h"

#include "app/Vuvevuvu.h"
#include "base/Graph.h"
#include "base/JSystem.h"
#include "core/IntMath.h"
#include "core/Rgb.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"

namespace lumistra {

constexpr int OPAQUE = 255;

SplashScreen::SplashScreen()
    : bkVSyncCount_(engine::Engine::GetVerticalSync()), bkTargetFrameRate_(engine::Engine::GetTargetFrameRate()) {}

std::unique_ptr<SplashScreen> SplashScreen::Start() {
    constexpr int FRAME_RATE = 60;
    // The constructor notes the present settings, so it has to run before the two calls below
    // change them; otherwise Finish would restore the splash's own.
    std::unique_ptr<SplashScreen> splash(new SplashScreen);
    engine::Engine::SetVerticalSync(0);
    engine::Engine::SetTargetFrameRate(FRAME_RATE);
    return splash;
}

void SplashScreen::Draw() {
    constexpr int FADE_IN = 300, FADE_OUT = 2000, FADE_TIME = 500, END = 3000; // ms: when each begins, and how long it takes
    constexpr int BACKGROUND = Rgb(0x293139);
    const std::int64_t now = JSystem::CurrentTimeMillis();
    // The first picture starts the clock, so time spent before it takes nothing from the logo. A
    // system clock set back to before the start begins the show anew instead of giving a negative
    // time.
    if (beginTime_ == 0 || now < beginTime_) beginTime_ = now;
    const std::int64_t time = now - beginTime_;

    Canvas& canvas = Canvas::GetInstance();
    const Ptr<Graphics> g = canvas.BeginPaint();
    g->FillRect(0, 0, static_cast<float>(engine::Screen::Width()), static_cast<float>(engine::Screen::Height()), BACKGROUND);
    const std::int64_t alpha = time < FADE_OUT ? Graph::Easing(0, OPAQUE, FADE_TIME, time - FADE_IN, 0)
                                               : Graph::Easing(OPAQUE, 0, FADE_TIME, time - FADE_OUT, 0);
    DrawLogo(*g, static_cast<int>(alpha));
    canvas.EndPaint();
    if (time >= END) Finish();
}

// In the middle of the canvas and half as wide. The canvas lies in the middle of the screen.
void SplashScreen::DrawLogo(Graphics& g, int alpha) {
    const Ref<Seb> logo = R::Library::Vuvevuvu::GetSeb(R::Library::Vuvevuvu::SPLASH);
    if (!logo) return;
    const Sprite sprite = logo->GetSprite(0, 0);
    const int canvasWidth = Canvas::GetWidth(), canvasHeight = Canvas::GetHeight();
    const int canvasX = (engine::Screen::Width() - canvasWidth) / 2, canvasY = (engine::Screen::Height() - canvasHeight) / 2;
    // Keeps the proportions of the sprite: a canvas 480 wide and a sprite of 200 by 100 give 240
    // by 120.
    const int width = canvasWidth / 2, height = Div(sprite.H * width, sprite.W);
    const int x = canvasX + canvasWidth / 2 - canvasWidth / 4, y = canvasY + canvasHeight / 2 - height / 2;
    g.PushRenderMode(Graphics::OP_ADD, alpha, OPAQUE - alpha);
    g.DrawScaledImage(logo->GetImage(sprite.TexId), static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
                      static_cast<float>(height), 0, 0, sprite.W, sprite.H);
    g.PopRenderMode();
}

void SplashScreen::Finish() {
    isDisposed_ = true;
    engine::Engine::SetVerticalSync(bkVSyncCount_);
    engine::Engine::SetTargetFrameRate(bkTargetFrameRate_);
    if (OnFinishedMethod) OnFinishedMethod();
}

} // namespace lumistra
