// The areas that the last repaint registered.

#include "graphics/context/Graphics.h"
#include "graphics/screen/UIComponent.h"
#include "input/surface/SurfaceBase.h"

#include <algorithm>

namespace lumistra {

namespace {

// An area may have no option. Where it has one, the option carries a lock flag of its own, so both
// are set.
void Lock(TouchComponent& component) {
    component.isLock = true;
    if (component.option) component.option->isLock = true;
}

} // namespace

void SurfaceBase::BeginTouchRegist(Graphics&) {
    componentPool_.Release();
    // The locks are set after the pool's release, for the areas that are still held when a repaint
    // begins: the registered ones, those of a running touch and a press waiting for
    // ProcessTouchDown.
    for (const Ptr<TouchComponent>& component : components_) Lock(*component);
    for (const TouchPoints* points : {&startTouchList_, &lastTouchList_}) {
        for (const TouchPoint& point : *points) Lock(*point.component);
    }
    if (touchDownComponent_) Lock(*touchDownComponent_);
    SetTouchRegistEnable(true);
}
void SurfaceBase::EndTouchRegist(Graphics&) {
    SetTouchRegistEnable(false);
}
bool SurfaceBase::IsTouchRegistEnable() const {
    const Ptr<Graphics> current = Graphics::GetCurrent();
    // Without a current Graphics the flag alone decides.
    return registTouch_ || (current && !current->IsGUI());
}

Ptr<TouchComponent> SurfaceBase::AddTouchComponent(int id, int x, int y, int width, int height, int value,
                                                   Ptr<TouchOption> option) {
    Box area{x, y, width, height};
    const bool isScrollBg = id == scrollBgComponent_;
    if (isScrollBg) option = PrepareScrollBg(area, option);
    // While there is a touch the background takes no other. Whoever draws it still gets a record, which nobody can touch.
    const bool isListed = !isScrollBg || !touch_;
    // Only the scroll background during a touch gets past this check while registration is closed.
    // All others get null then, so callers must expect it.
    if (isListed && !IsTouchRegistEnable()) return nullptr;

    TouchComponent& component = componentPool_.Take();
    if (const auto& stretch = Graphics::GetStretchArea(); stretch && isListed) {
        // Only the horizontal axis is stretched. With scale 0.5 and offset 100, x 40 and width 60
        // become 120 and 30, while y and height stay.
        area.x = ToInt(static_cast<float>(area.x) * stretch->scale + static_cast<float>(stretch->x));
        area.width = ToInt(static_cast<float>(area.width) * stretch->scale);
    }
    component.surface_ = this;
    component.id = id;
    component.x = area.x;
    component.y = area.y;
    component.width = area.width;
    component.height = area.height;
    component.value = value;
    component.option = option;
    // HasPoint without a value compares this with the component current at the time of the
    // question.
    component.component = UIComponent::Current;
    // An area that is refused here is still returned, but no search through components_ finds it.
    if (isListed && CanRegistComponent()) components_.push_back(&component);
    return &component;
}

Ptr<TouchComponent> SurfaceBase::AddTouchComponent(const TouchComponent& component) {
    if (!IsTouchRegistEnable()) return nullptr;
    TouchComponent& copy = Copy(component);
    if (CanRegistComponent()) components_.push_back(&copy);
    return &copy;
}

TouchComponent& SurfaceBase::Copy(const TouchComponent& component) {
    TouchComponent& copy = componentPool_.Take();
    copy = component;
    // The assignment also brought over the source's lock and count, so both are set afterwards.
    // The option is duplicated, so that changing the copy's option leaves the source's alone.
    copy.isLock = true;
    copy.hasCount = 0;
    if (copy.option) copy.option = TouchOption::Copy(*copy.option);
    return copy;
}

Ptr<TouchComponent> SurfaceBase::GetComponent(int index) const {
    CheckIndex(index, GetComponentLength());
    return components_[index];
}

// Among several matches the first in components_ wins. DoBegin sorts that list by priority, so the
// answer can differ before and after it. Null if none matches.
Ptr<TouchComponent> SurfaceBase::FirstArea(const std::function<bool(const TouchComponent&)>& isMeant) const {
    const auto found = std::ranges::find_if(components_, [&](const auto& component) { return isMeant(*component); });
    return found == components_.end() ? nullptr : *found;
}
Ptr<TouchComponent> SurfaceBase::GetComponent(int id, int value) const {
    return FirstArea([=](const TouchComponent& component) { return component.id == id && component.value == value; });
}
Ptr<TouchComponent> SurfaceBase::GetComponentId(int id) const {
    return FirstArea([=](const TouchComponent& component) { return component.id == id; });
}

// Tests this area alone: where areas overlap, it can hold for several at the same point.
bool SurfaceBase::CheckTouchComponent(const TouchComponent& component, float x, float y) const {
    const Point point = ToLocal(x, y);
    return component.Contains(point.X, point.Y);
}

} // namespace lumistra
