/*
 * Treats a list of surfaces as one: it places them, brackets the registration of their touch
 * areas, hands keys on and runs the touch frame. A repaint fills the surfaces with areas between
 * BeginTouchRegist and EndTouchRegist, and DoEvents later gathers these into components_, sorts
 * them by priority and offers them the pointer from the highest down. The first area that its
 * surface or a bound controller button accepts ends that search. The order of surfaceList_ matters
 * throughout, since it settles which of two areas with equal priority comes first.
 */
#include "input/surface/SurfaceManagerBase.h"

#include "app/IApplication.h"
#include "engine/Screen.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"

#include <algorithm>
#include <ranges>

namespace lumistra {

SurfaceManagerBase::SurfaceManagerBase() = default;
SurfaceManagerBase::~SurfaceManagerBase() = default;

// Goes through the Canvas, so it works without a manager at hand; the result is null if the canvas
// has none or its list is empty.
Ptr<SurfaceBase> SurfaceManagerBase::FirstSurface() {
    const Ptr<SurfaceManagerBase> surfaces = Canvas::GetInstance().GetSurfaceManager();
    return surfaces && !surfaces->surfaceList_.empty() ? Ptr<SurfaceBase>(surfaces->surfaceList_.front()) : nullptr;
}

Box SurfaceManagerBase::GetBoundingRect() const {
    if (surfaceList_.empty()) return {};
    const SurfaceBase& first = *surfaceList_.front();
    // Starts as an empty box at the first surface's corner, which the loop then widens. Surfaces
    // of 100 by 50 at (0, 0) and (20, 50) give {0, 0, 120, 100}.
    int left = first.GetX(), top = first.GetY(), right = left, bottom = top;
    for (const auto& surface : surfaceList_) {
        left = std::min(left, surface->GetX());
        top = std::min(top, surface->GetY());
        right = std::max(right, surface->GetX() + surface->GetWidth());
        bottom = std::max(bottom, surface->GetY() + surface->GetHeight());
    }
    return {left, top, right - left, bottom - top};
}

void SurfaceManagerBase::DoAdjustSurfaceLayout() {
    AdjustSurfaceLayout();
    if (Config::APPLI_TYPE != Config::APPLITYPE_STEAM) return;
    const IApplication& app = *IApplication::instance_;
    // Centres the app on the screen: 1920 pixels against an app width of 1280 give dx = 960 - 640
    // = 320. The shift is added to each location, so AdjustSurfaceLayout must set the locations
    // afresh each time, or the shifts would add up.
    const int dx = engine::Screen::Width() / 2 - app.GetWidth() / 2, dy = engine::Screen::Height() / 2 - app.GetHeight() / 2;
    for (const auto& surface : surfaceList_) surface->SetLocation(surface->GetX() + dx, surface->GetY() + dy);
}

void SurfaceManagerBase::ClearTouchComponent() {
    for (const auto& surface : surfaceList_) surface->ClearTouchComponent();
}
void SurfaceManagerBase::BeginTouchRegist(Graphics& g) {
    TouchOption::Pool().Release();
    for (const auto& surface : surfaceList_ | std::views::reverse) surface->BeginTouchRegist(g);
}
void SurfaceManagerBase::EndTouchRegist(Graphics& g) {
    for (const auto& surface : surfaceList_ | std::views::reverse) surface->EndTouchRegist(g);
    TouchOption::Pool().Clean();
}

// The touch frame of all surfaces: their areas are offered the pointer in one common order, until one takes it.
void SurfaceManagerBase::DoEvents() {
    components_.clear();
    for (const auto& surface : surfaceList_) surface->DoBegin();
    for (const auto& surface : surfaceList_) {
        for (int i = 0; i < surface->GetComponentLength(); ++i) components_.push_back(surface->GetComponent(i));
        surface->ProcessTouchDown();
    }
    // The sort is stable and the walk below runs backwards, so among equal priorities the last
    // area of the last surface is asked first.
    TouchComponent::SortByPriority(components_);
    for (const Ptr<TouchComponent>& component : components_ | std::views::reverse) {
        // The button is tried only where the surface has declined the area.
        if (component->surface_->DoEvent(*component) || ClickByButton(*component)) break;
    }
    // Stands outside the search, so each surface that began the frame also ends it, whichever area
    // was taken.
    for (const auto& surface : surfaceList_ | std::views::reverse) surface->DoEnd();
    UseDeveloperTools();
}

// A controller button that is bound to an area clicks it, once for each drawing of the area.
bool SurfaceManagerBase::ClickByButton(TouchComponent& component) {
    const Ptr<TouchOption> option = component.option;
    const bool isBound = option && option->button && option->onTouchEvent;
    if (!isBound || !Joystick::CheckKeyPulse(option->button->button)) return false;
    // The handler leaves the option before it runs, so a further pulse finds isBound false until
    // the option gets a handler again.
    const TouchOption::OnTouchEventDelegate click = std::exchange(option->onTouchEvent, nullptr);
    TouchEvent event(TouchEvent::TYPE_CLICK, &component);
    click(event);
    return true;
}

// Priority plays no part here, because one hit on an area with FLAG_RIGHT_CLICK settles the
// answer.
bool SurfaceManagerBase::CheckTouchRightComponent(int x, int y) {
    for (const auto& surface : surfaceList_) {
        for (int i = 0; i < surface->GetComponentLength(); ++i) {
            const TouchComponent& component = *surface->GetComponent(i);
            const bool takesIt = component.option && (component.option->flag & TouchOption::FLAG_RIGHT_CLICK);
            if (takesIt && surface->CheckTouchComponent(component, static_cast<float>(x), static_cast<float>(y))) return true;
        }
    }
    return false;
}

// Each surface gets the key, the last drawn first; none can keep it from the others.
void SurfaceManagerBase::OnKeyDown(int key) {
    for (const auto& surface : surfaceList_ | std::views::reverse) surface->OnKeyDown(key);
}
void SurfaceManagerBase::OnKeyDown(int keyCode, const KeyEvent& event) {
    for (const auto& surface : surfaceList_ | std::views::reverse) surface->OnKeyDown(keyCode, event);
}
void SurfaceManagerBase::OnKeyUp(int keyCode, const KeyEvent& event) {
    for (const auto& surface : surfaceList_ | std::views::reverse) surface->OnKeyUp(keyCode, event);
}

} // namespace lumistra
