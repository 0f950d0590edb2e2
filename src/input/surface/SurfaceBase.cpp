// The surface's place on the screen, its units and its drawing.

#include "input/surface/SurfaceBase.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "core/Finally.h"
#include "core/IntMath.h"
#include "engine/Input.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "native/ZelunPlugin.h"

#include <algorithm>

namespace lumistra {

SurfaceBase::SurfaceBase() = default;
SurfaceBase::~SurfaceBase() = default;

bool SurfaceBase::CanForceRegistTouch() {
    return CanForceRegistTouch(*FormManagerBase::GetInstance()->GetCurrentForm());
}

// The small addition keeps a quotient that floats leave just below a whole number.
int SurfaceBase::ToGameSize(int size) const {
    const int units = ToInt(static_cast<float>(size) * 100 / scaleRatio_ + 0.01f);
    // Within a window the drawing has another scale than the surface. With the surface at 200
    // percent and the drawing at 100, zoom is 50, and 200 surface units become 400 drawn ones.
    if (!graphics_ || graphics_->GetScale() == scaleRatio_) return units;
    const float zoom = graphics_->GetScale() * 100 / scaleRatio_; // of what is being drawn, in percent
    return ToInt(static_cast<float>(units) * 100 / zoom);
}

Point SurfaceBase::ToLocal(float x, float y) const {
    return {ToInt((x - static_cast<float>(x_)) / GetScale()), ToInt((y - static_cast<float>(y_)) / GetScale()), 0};
}
Point SurfaceBase::ScreenTouchToLocal(int x, int y) const {
    // The offset is in screen pixels, so it is added before the scale is taken out;
    // LocalTouchToScreen takes it off last.
    return ToLocal(static_cast<float>(x), static_cast<float>(y + GetTouchOffset()));
}
Point SurfaceBase::LocalTouchToScreen(int x, int y) const {
    return {ToInt(x * GetScale() + x_), ToInt(y * GetScale() + y_ - GetTouchOffset()), 0};
}

void SurfaceBase::OnDraw(Graphics& g) {
    graphics_ = &g;
    // The Graphics is borrowed for this one drawing, so the pointer to it is dropped at the end,
    // along with windows that were begun and not ended.
    const Finally end{[this] {
        graphics_ = nullptr;
        windows_.clear();
    }};
    Draw(g);
}

void SurfaceBase::BeginWindow(Graphics& g, int viewWidth, int viewHeight) {
    // The tighter direction decides, and 100 as the upper limit keeps small views from being
    // enlarged: 320 units for a view of 400 give 80.
    const int ratio = std::min({100, DivOrZero(GetGameWidth() * 100, viewWidth), DivOrZero(GetGameHeight() * 100, viewHeight)});
    if (ratio == 100) return; // the view fits: no window is begun
    windows_.push_back({&g, g.GetScale()});
    // Counts from the surface's own ratio, not from the present scale: 80 percent of a surface at
    // 200 gives 160. The present scale was saved above for EndWindow.
    g.Scale(scaleRatio_ * static_cast<float>(ratio) / 100);
}
void SurfaceBase::BeginWindow(Graphics& g) {
    const Ref<Array<std::int32_t>> viewport = IApplication::instance_->GetViewport();
    BeginWindow(g, (*viewport)[0], (*viewport)[1]);
}
void SurfaceBase::EndWindow() {
    // Lets a caller pair the calls without asking whether the view needed a window.
    if (windows_.empty()) return;
    windows_.back().g->Scale(windows_.back().scale);
    windows_.pop_back();
}

bool SurfaceBase::IsBezelless() const {
    const int height = engine::Screen::Height();
    // On an upright screen, only a surface that reaches the lower edge counts; on a wide or square
    // one, its place does not matter.
    return ZelunPlugin::IsBezelless() && (engine::Screen::Width() >= height || y_ + height_ >= height);
}
Alignment SurfaceBase::GetSensorHousing() const {
    return IsBezelless() ? ZelunPlugin::GetSensorHousing() : Alignment::None;
}
Padding SurfaceBase::GetBezellessSafeArea() const {
    constexpr int ROUNDED_CORNER = 14; // insets that the picture may reach into
    const auto insets = IsBezelless() ? ZelunPlugin::GetSafeArea() : std::nullopt;
    if (!insets) return Padding(0);
    const auto toUnits = [this](int inset) {
        // An inset smaller than the rounded corner comes in negative and must give no padding: 10
        // - 14 counts as 0.
        return ToInt(static_cast<float>(std::max(inset, 0)) * (ZelunPlugin::SAFEAREA_PIXELS * 100) / scaleRatio_);
    };
    const Alignment notch = GetSensorHousing();
    Padding area(0);
    if (notch == Alignment::Left) area.Left = toUnits((*insets)[ZelunPlugin::SAFEAREA_LEFT] - ROUNDED_CORNER);
    if (notch == Alignment::Right) area.Right = toUnits((*insets)[ZelunPlugin::SAFEAREA_RIGHT] - ROUNDED_CORNER);
    // The lower inset counts on wide screens only, and in full, without the allowance for the
    // corner.
    if (engine::Screen::Width() > engine::Screen::Height()) area.Bottom = toUnits((*insets)[ZelunPlugin::SAFEAREA_BOTTOM]);
    return area;
}

Point SurfaceBase::GetMouseCursor() const {
    Point cursor = IApplication::instance_->GetMouseCursor();
    if (!cursor) return cursor;
    cursor.X = ToInt(static_cast<float>(cursor.X - x_) * 100 / scaleRatio_);
    cursor.Y = ToInt(static_cast<float>(cursor.Y - y_) * 100 / scaleRatio_);
    return cursor;
}
Point SurfaceBase::GetMouseCursor(int viewX, int viewY, int cursorX, int cursorY, int camX, int camY, int zoom) const {
    if (engine::Input::GetMouseButton(0)) return Point::Null;
    const Point mouse = GetMouseCursor();
    if (!mouse) return {cursorX, cursorY, 0};
    // Takes off the view's origin, undoes the zoom and adds the scroll position: a mouse at 150
    // over a view at 50, with a zoom of 200 and the camera at 30, points at 80.
    return {camX + DivOrZero((mouse.X - viewX) * 100, zoom), camY + DivOrZero((mouse.Y - viewY) * 100, zoom), 0};
}

} // namespace lumistra
