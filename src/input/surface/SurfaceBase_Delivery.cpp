// Gives the events of a frame to their receivers, and answers who is touched.

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "engine/Input.h"
#include "graphics/screen/UIComponent.h"
#include "input/surface/SurfaceBase.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace lumistra {

// --- Hooks of forms

void SurfaceBase::RegistTouchEventHook(const Ref<FormBase>& form, OnTouchEventDelegate method) {
    // A form may register more than once. Deliver uses its latest hook, and unregistering removes
    // all of them.
    touchEventHooks_.push_back({form, std::move(method)});
}
void SurfaceBase::UnregistTouchEventHook(const FormBase& form) {
    std::erase_if(touchEventHooks_, [&](const TouchEventHook& hook) { return hook.form_ == &form; });
}

// --- Delivery

void SurfaceBase::Deliver() {
    // Done before the early return, so that hooks of finished forms go even in frames without
    // events. It also leaves no hook with an empty form, so a missing top form matches none below.
    std::erase_if(touchEventHooks_, [](const TouchEventHook& hook) {
        return !hook.form_ || hook.form_->GetProcessMode() == FormManagerBase::MODE_FINISH;
    });
    if (touchEvents_.empty()) return;
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    const Ref<FormBase> top = forms ? forms->GetTopForm() : nullptr;
    // Searched from the back, so the hook registered last for the top form wins. Hooks of other
    // forms are not asked.
    const auto last = std::find_if(touchEventHooks_.rbegin(), touchEventHooks_.rend(),
                                   [&](const TouchEventHook& hook) { return hook.form_ == top.Get(); });
    // Receivers may change the hooks.
    const OnTouchEventDelegate hook = last == touchEventHooks_.rend() ? nullptr : last->method_;
    while (!touchEvents_.empty()) {
        const Ptr<TouchEvent> event = touchEvents_.front();
        // Taken out before its receiver runs, so a receiver that looks through touchEvents_ finds
        // only the events still to come. Those appended meanwhile are delivered in this same loop.
        touchEvents_.erase(touchEvents_.begin());
        Deliver(*event, hook);
    }
}

void SurfaceBase::Deliver(TouchEvent& event, const OnTouchEventDelegate& hook) {
    const TouchComponent& component = *event.component;
    if (component.Check(TouchOption::FLAG_CANCEL_TOUCH)) return;
    if (component.option && component.option->onTouchEvent) {
        // An area with its own receiver never reaches the hook or the surface. If its option is
        // abandoned, the event is dropped.
        if (!component.option->IsAbandoned()) component.option->onTouchEvent(event);
        return;
    }
    // A hook that returns false keeps the event from the surface.
    if (hook && !hook(event)) return;
    // Swallows events up to the next DOWN, LEAVE or CANCEL, which is itself delivered and ends the
    // cancelling. Of DRAG, UP, LEAVE only LEAVE arrives. Events that returned above do not count.
    if (touchCancelOnce) {
        const int type = event.type;
        if (type != TouchEvent::TYPE_DOWN && type != TouchEvent::TYPE_LEAVE && type != TouchEvent::TYPE_CANCEL) return;
        touchCancelOnce = false;
    }
    if (component.id == scrollBgComponent_)
        OnScrollBg(event);
    else
        OnTouchEvent(event);
}

// --- A touch that ends early, or begins without a pointer

// The areas hear of the end in the next frame. In that one and the one after it the pointers count for nothing.
void SurfaceBase::ClearTouchEvent() {
    constexpr int IGNORED_FRAMES = 2;
    // Decided by the class name: renaming a surface to or from a name with "Pad" in it changes
    // whether its touch can be cleared.
    const bool isPad = std::string_view(ClassName()).find("Pad") != std::string_view::npos;
    if (isPad) return;
    // DoEnd counts this down, once per frame. Another call before it reaches 0 starts again at 2.
    invalidTouchFrames_ = IGNORED_FRAMES;
    clearTouchEvent_ = true;
}
// Tells no events, and leaves touchDownComponentId_ to ForgetPressedId.
void SurfaceBase::ClearTouchPoints() {
    startTouchList_.clear();
    lastTouchList_.clear();
}

void SurfaceBase::TouchDown(int componentId) {
    // Only notes the press, for ProcessTouchDown to carry out. It keeps a copy, since the area
    // itself belongs to the current repaint. An unknown id changes nothing, and a second call
    // before processing replaces the first.
    if (const Ptr<TouchComponent> component = GetComponentId(componentId)) touchDownComponent_ = &Copy(*component);
}
void SurfaceBase::ProcessTouchDown() {
    if (!touchDownComponent_) return;
    TouchComponent& component = *std::exchange(touchDownComponent_, nullptr);
    const MotionEventRecord& record = last_.IsEmpty() ? last2_ : last_;
    // These go straight into touchEvents_, which DoBegin empties, so they must be added after
    // DoBegin to be delivered by that frame's DoEnd.
    for (const int type : {TouchEvent::TYPE_ENTER, TouchEvent::TYPE_DOWN})
        touchEvents_.push_back(CreateTouchEvent(type, &component));
    touchDownComponentId_ = component.id;
    // Move and Release measure drags and clicks from this point. It is the pointer's latest known
    // position, or a default Point if neither record has one.
    AddStartPoint(component, record.IsEmpty() ? Point() : ToLocal(record));
}

// One frame after all fingers and the mouse button are up.
void SurfaceBase::ForgetPressedId() {
    // Takes two calls: with id 7, the first that finds nothing pressed sets the flag, the next
    // sets -1. In between, DoEvent can still compare a release with 7.
    if (std::exchange(delayEraseTouchDownComponentId_, false))
        touchDownComponentId_ = -1;
    else if (touchDownComponentId_ != -1)
        delayEraseTouchDownComponentId_ = engine::Input::Touches().empty() && !engine::Input::GetMouseButton(0);
}

// --- Questions

bool SurfaceBase::HasPoint(const TouchPoints& points, int id, int value) const {
    const auto isMeant = [=](const TouchComponent& component) { return component.id == id && component.value == value; };
    // A press that waits for ProcessTouchDown already counts, whichever list is asked about.
    return (touchDownComponent_ && isMeant(*touchDownComponent_)) ||
           std::ranges::any_of(points, [&](const TouchPoint& point) { return isMeant(*point.component); });
}
bool SurfaceBase::HasPoint(const TouchPoints& points, int id) const {
    return (touchDownComponent_ && touchDownComponent_->id == id) || std::ranges::any_of(points, [&](const TouchPoint& point) {
               // Here the point's area must also belong to the current UIComponent, while the
               // waiting press above matches by id alone.
               return point.component->id == id && point.component->component == UIComponent::Current;
           });
}

// Keeps the order of the queue. The results point to pooled events, which are reused once DoBegin
// resets the count, so they must not be kept beyond the frame.
SurfaceBase::TouchEvents SurfaceBase::EventsOf(int type, const std::function<bool(const TouchComponent&)>& isMeant) const {
    constexpr int ANY_TYPE = -1;
    TouchEvents found;
    std::ranges::copy_if(touchEvents_, std::back_inserter(found), [&](const Ptr<TouchEvent>& event) {
        return (type == ANY_TYPE || event->type == type) && isMeant(*event->component);
    });
    return found;
}
SurfaceBase::TouchEvents SurfaceBase::GetTouchEventsId(int id, int type) const {
    return EventsOf(type, [id](const TouchComponent& component) { return component.id == id; });
}
SurfaceBase::TouchEvents SurfaceBase::GetTouchEventsKey(std::int64_t key, int type) const {
    return EventsOf(type, [key](const TouchComponent& component) { return component.GetKey() == key; });
}
SurfaceBase::TouchEvents SurfaceBase::GetTouchEventsFlag(int flag, int type) const {
    return EventsOf(type, [flag](const TouchComponent& component) { return component.Check(flag); });
}

} // namespace lumistra
