// How the game's own screen lies on the device's.

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "core/IntMath.h"
#include "core/Lasting.h"
#include "engine/Screen.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/DisplayMetrics.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

using engine::Orientation;
using engine::Screen;

namespace {

// Added before ToInt, so that a float result just under a whole number, such as 1079.995, does not
// lose a pixel.
constexpr float AGAINST_ROUNDING = 0.01f;

// By the numbers of GetOrientation.
constexpr Orientation ORIENTATIONS[] = {Orientation::Portrait, Orientation::LandscapeRight, Orientation::PortraitUpsideDown,
                                        Orientation::LandscapeLeft};

} // namespace

// NaN stands for no fixed ratio, and then the plugin works it out from the design size. A fixed
// ratio shrinks with the resolution: 4 at 50 percent gives 2.
float IApplication::GetScaleRatio(bool forceAuto) const {
    if (forceAuto || std::isnan(fixedScaleRatio_)) return ZelunPlugin::GetScaleRatio(DESIGN_SIZE, DESIGN_SIZE);
    return fixedScaleRatio_ * resolutionScaleRatio_ / 100;
}

// Only starts the change: it notes the goal and asks the screen for it. The old ratio stays in
// force until UpdateResolution sees the new size, and IsReadyToPaint holds back the picture until
// then.
void IApplication::SetResolutionScaleRatio(float scaleRatio) {
    if (scaleRatio > resolutionScaleMax_) scaleRatio = resolutionScaleMax_; // never where no maximum is set
    // During a change the goal is compared, not the ratio in force. Asking twice for the same goal
    // does nothing, while going back to the old ratio midway is still accepted.
    if (scaleRatio == (changeResolution_ ? changeResolutionScaleRatio_ : GetResolutionScaleRatio())) return;
    // Goes back to the full size first, then down to the new ratio: a width of 540 at 50 percent
    // is 1080 in full, and 810 at 75 percent.
    const auto scaled = [&](int size) {
        return ToInt(static_cast<float>(size * 100) / resolutionScaleRatio_ * scaleRatio / 100 + AGAINST_ROUNDING);
    };
    changeResolution_ = true;
    changeResolutionWidth_ = scaled(Screen::Width());
    changeResolutionHeight_ = scaled(Screen::Height());
    changeResolutionScaleRatio_ = scaleRatio;
    // The task reads the members when it runs, not copies from now, so they are set before it is
    // handed over and a later request replaces the goal of one still waiting.
    OnUiThread([this] {
        Screen::SetResolution(changeResolutionWidth_, changeResolutionHeight_, Screen::IsFullscreen());
        UpdateResolution();
    });
}

void IApplication::UpdateResolution() {
    constexpr int EVENTS_TO_SKIP = 10; // after a change, so that no half-changed picture shows
    ZelunPlugin::UpdateAppSize();
    if (!changeResolution_) return;
    // The screen may take its new size only later. Until both sides match the change stays open,
    // and the next call looks again.
    if (Screen::Width() != changeResolutionWidth_ || Screen::Height() != changeResolutionHeight_) return;
    // Taken over only with the new size in place; earlier, GetWidth2 and GetHeight2 would divide
    // the old size by the new ratio.
    resolutionScaleRatio_ = changeResolutionScaleRatio_;
    DisplayMetrics::Update();
    ZelunPlugin::ResetResolution();
    resolutionChangedWait_ = EVENTS_TO_SKIP;
    changeResolution_ = false;
}

// For half as many pixels as the screen has for each of the design, rounded up: on a side of 1080 they are 4.5, half of that is
// 2.25, so 3 of them are drawn, which is 66.7 percent.
float IApplication::GetHalfResolutionScaleRatio() const {
    constexpr int UNIT = 2 * DESIGN_SIZE;
    const int side = std::min(GetWidth2(), GetHeight2());
    // Counts in hundredths to stay with whole numbers: 1080 gives 225, and (225 + 99) / 100 is 3.
    // An exact fit gains nothing: 960 gives 200, and 299 / 100 is 2, which is 50 percent.
    const int units = (Div(side * 100, UNIT) + 99) / 100; // begun ones included
    // A side shorter than the design would come out above 100 percent, as 200 does with 120, so
    // the result is capped.
    return std::min(100.0f, static_cast<float>(units * DESIGN_SIZE * 100) / static_cast<float>(side));
}

int IApplication::GetWidth() const {
    return ZelunPlugin::GetAppWidth();
}
int IApplication::GetHeight() const {
    return ZelunPlugin::GetAppHeight();
}
// The width at full resolution, whatever the present ratio: 540 at 50 percent gives 1080.
int IApplication::GetWidth2() const {
    return ToInt(static_cast<float>(GetWidth() * 100) / resolutionScaleRatio_ + AGAINST_ROUNDING);
}
int IApplication::GetHeight2() const {
    return ToInt(static_cast<float>(GetHeight() * 100) / resolutionScaleRatio_ + AGAINST_ROUNDING);
}

void IApplication::SetViewport(int width, int height) {
    viewportWidth_ = width;
    viewportHeight_ = height;
}
// Every call fills and returns the same array. A caller that keeps it sees the values change at
// the next call, so it must copy them to hold on to them.
Ref<Array<std::int32_t>> IApplication::GetViewport() const {
    static const Ref<Array<std::int32_t>>& viewport = Lasting(new Ref(New<Array<std::int32_t>>(2)));
    (*viewport)[0] = viewportWidth_;
    (*viewport)[1] = viewportHeight_;
    return viewport;
}

int IApplication::GetOrientation() const {
    constexpr int PORTRAIT = 0, LANDSCAPE_RIGHT = 1;
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return LANDSCAPE_RIGHT;
    const auto found = std::ranges::find(ORIENTATIONS, Screen::GetOrientation());
    // An orientation that is not in the table counts as portrait.
    return found == std::end(ORIENTATIONS) ? PORTRAIT : static_cast<int>(found - ORIENTATIONS);
}
void IApplication::SetOrientation(int orientation) {
    // Takes an index from 0 to 3 or degrees: 270 becomes 3. Anything else, such as -1 or 360,
    // leaves the choice to the platform.
    if (orientation == 90 || orientation == 180 || orientation == 270) orientation /= 90;
    Screen::RequestOrientation(orientation >= 0 && orientation < 4 ? ORIENTATIONS[orientation] : Orientation::Auto);
}
void IApplication::ResetOrientation() {
    Screen::RequestOrientation(defaultOrientation_);
}
// On desktop the answer is true whatever orientation the screen reports.
bool IApplication::IsSide() const {
    const Orientation orientation = Screen::GetOrientation();
    const bool isDesktop = Config::HOST_EDITOR || Config::APPLI_TYPE == Config::APPLITYPE_STEAM;
    return isDesktop || orientation == Orientation::LandscapeLeft || orientation == Orientation::LandscapeRight;
}

bool IApplication::IsTablet() {
    return ZelunPlugin::IsTablet();
}
int IApplication::GetSystemBarHeight() {
    return ZelunPlugin::GetSystemBarHeight();
}

void IApplication::SetScreenLimit(bool enable) {
    screenLimit_ = enable;
    // The limit affects the layout of surfaces, so they are arranged anew at once; with no manager
    // there, only the flag is kept.
    if (const Ptr<SurfaceManagerBase> surfaces = Canvas::GetInstance().GetSurfaceManager()) surfaces->DoAdjustSurfaceLayout();
}

Point IApplication::GetMouseCursor() const {
    const bool isMouse = Canvas::GetInstance().GetCurrentInputDevice() == Canvas::InputDevices::Mouse;
    // Point::Null tells the caller that there is no cursor, as when the last input came from
    // another device than the mouse.
    return Config::APPLI_TYPE == Config::APPLITYPE_STEAM && isMouse ? mouseCursor_ : Point::Null;
}

} // namespace lumistra
