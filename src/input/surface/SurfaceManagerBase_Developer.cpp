// What developers see over the surfaces, and do there with the mouse.

#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "base/TimeUtil.h"
#include "engine/Input.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"

#include <cmath>

namespace lumistra {

namespace {

// Draws in the units of a surface.
class SurfaceScope {
public:
    // The scale ratio is a percentage, so 100 leaves the units as pixels.
    SurfaceScope(Graphics& g, const SurfaceBase& surface) : g_(g) {
        g.SetRenderRect(surface.GetX(), surface.GetY(), surface.GetWidth(), surface.GetHeight());
        g.Scale(surface.GetScaleRatio());
    }
    // Puts back fixed defaults and not the earlier state, so these scopes must follow one another
    // and not be nested.
    ~SurfaceScope() {
        g_.Scale(100);
        g_.ClearRenderRect();
    }
    // A copy would reset the Graphics a second time, when its own life ends.
    SurfaceScope(const SurfaceScope&) = delete;

private:
    Graphics& g_;
};

} // namespace

// The notch frame is laid out in screen pixels and needs no surface, so it comes before the check
// for an empty list. The other two tools use the first surface, each in a SurfaceScope of its own.
void SurfaceManagerBase::DrawForDevelopers(Graphics& g) {
    if (Config::HOST_EDITOR && ZelunPlugin::IsBezelless()) DrawNotchFrame(g);
    if (surfaceList_.empty()) return;
    SurfaceBase& surface = *surfaceList_.front();
    if (Config::DEBUG && IApplication::IsPaintModeEnable()) {
        const SurfaceScope scope(g, surface);
        paintTool_.Draw(g, surface);
    }
    if (Canvas::GetInstance().IsTimeSkip()) DrawTimeSkip(g, surface);
}

// The corners, the notch and the bar of a phone that the editor pretends to be.
void SurfaceManagerBase::DrawNotchFrame(Graphics& g) {
    // Frame numbers of IPHONEX, passed on to DrawSebAnchor; they must match the order of its
    // frames.
    constexpr int UPPER_LEFT = 0, LOWER_LEFT = 1, UPPER_RIGHT = 2, LOWER_RIGHT = 3, NOTCH_LEFT = 4, NOTCH_RIGHT = 5, BAR = 6;
    constexpr float BAR_HEIGHT = 41, PORTRAIT_BAR = 0.7f;
    const int width = engine::Screen::Width(), height = engine::Screen::Height();
    const bool isLandscape = height < width;
    const Alignment notch = ZelunPlugin::GetSensorHousing();
    const auto right = static_cast<float>(width), bottom = static_cast<float>(height);
    // The half is an integer division: a height of 1125 gives 562, and the added 0.5 makes it the
    // true middle, 562.5.
    const float middle = static_cast<float>(height / 2) + 0.5f;
    const auto draw = [&g](int frame, float x, float y, int anchor) {
        // Without the resource the frame is simply left out.
        if (const auto& resource = R::Library::Vuvevuvu::GetResource())
            resource->DrawSebAnchor(g, x, y, R::Library::Vuvevuvu::IPHONEX, frame, anchor);
    };

    const MatrixScope twice(g, Matrix::Scale(2, 2));
    // The upper corners show in landscape only, the lower ones either way.
    if (isLandscape) {
        draw(UPPER_LEFT, 0, 0, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP);
        draw(UPPER_RIGHT, right, 0, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);
    }
    draw(LOWER_LEFT, 0, bottom, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM);
    draw(LOWER_RIGHT, right, bottom, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
    // Any alignment other than left or right draws no notch.
    if (notch == Alignment::Right) draw(NOTCH_RIGHT, right, middle, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    if (notch == Alignment::Left) draw(NOTCH_LEFT, 0, middle, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
    // Opened this late so that only the bar is narrowed, to 0.7 of its width in portrait.
    const MatrixScope narrow(g, Matrix::Scale(isLandscape ? 1 : PORTRAIT_BAR, 1));
    draw(BAR, static_cast<float>(width / 2), bottom - BAR_HEIGHT, Graphics::ANCHOR_CENTER);
}

// How far the clock has been turned.
void SurfaceManagerBase::DrawTimeSkip(Graphics& g, SurfaceBase& surface) {
    // The mask keeps the colour and just the top bit of the alpha: 0xff000000 would become
    // 0x80000000, about half transparent.
    constexpr int SHADE = Graphics::BLACK & 0x80ffffff;
    constexpr float WIDTH = 80, HEIGHT = 14, MARGIN = 5;
    const SurfaceScope scope(g, surface);
    const auto x = static_cast<float>(surface.GetGameWidth() / 2), y = static_cast<float>(surface.GetGameHeight() / 2);
    // Milliseconds between the start of the time skip and the clock as it now stands.
    const std::int64_t skipped = TimeUtil::GetTimeMillis() - Canvas::GetInstance().GetTimeSkipBegin();
    // With x = 120 the box runs from 80 to 160, and the text, anchored at its right end, stops at
    // 155. The red outline lies one unit outside the box.
    const float left = x - WIDTH / 2, top = y - HEIGHT / 2;
    g.DrawRect2(left - 1, top - 1, WIDTH + 2, HEIGHT + 2, Graphics::RED);
    g.FillRect(left, top, WIDTH, HEIGHT, SHADE);
    g.SetColor(Graphics::WHITE);
    g.DrawString(TimeUtil::GetTimeDigital(skipped, true, true), left + WIDTH - MARGIN, y,
                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

// A click on the notch moves it to the other side.
void SurfaceManagerBase::MoveNotch() {
    constexpr float WIDTH = 70, HALF_HEIGHT = 310;
    // A reference, so the assignments below change the plugin's own setting.
    Alignment& notch = ZelunPlugin::sensorHousingAlignment_;
    const auto width = static_cast<float>(engine::Screen::Width()), height = static_cast<float>(engine::Screen::Height());
    // The mouse counts y from the lower edge, hence the flip.
    const float x = engine::Input::MouseX(), y = height - engine::Input::MouseY();
    // On a screen 1000 high, clicks with y from 190 to 810 count.
    if (std::abs(y - height / 2) > HALF_HEIGHT) return;
    // Only a click on the side where the notch now sits moves it: x below 70 on the left, or from
    // 1930 on the right of a screen 2000 wide.
    if (notch == Alignment::Left && x < WIDTH)
        notch = Alignment::Right;
    else if (notch == Alignment::Right && x >= width - WIDTH)
        notch = Alignment::Left;
}

// DoEvents calls this at its end, once the surfaces have finished their frame. While paint mode is
// off or no surface exists, Release runs in every frame, so it has to bear repeated calls.
void SurfaceManagerBase::UseDeveloperTools() {
    if (Config::HOST_EDITOR && engine::Input::GetMouseButtonDown(0) && ZelunPlugin::IsBezelless()) MoveNotch();
    if (IApplication::IsPaintModeEnable() && !surfaceList_.empty())
        paintTool_.Update(*surfaceList_.front());
    else
        paintTool_.Release();
}

} // namespace lumistra
