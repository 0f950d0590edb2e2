// Fingers on their way to the surfaces, and the ripples that they leave.

#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "engine/Input.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/MotionEvent.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/DisplayMetrics.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

namespace lumistra {

using engine::Finger;
using engine::TouchPhase;

namespace {

constexpr int FIRST_FRAME_WITH_TOUCH = 11;

// From the engine's positions, which count from the lower edge.
float FromTop(float y) {
    return static_cast<float>(engine::Screen::Height() - ToInt(y));
}

// An old phone reports its fingers below its status bar.
float GetStatusBarOffset() {
    constexpr int FIRST_ENGINE = 540, LAST_SDK = 25;
    constexpr float HEIGHT = -25; // at a density of 1
    const bool isOldPhone = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && ZelunPlugin::GetSDK() <= LAST_SDK &&
                            ZelunPlugin::GetEngineVersion() >= FIRST_ENGINE;
    return isOldPhone && ZelunPlugin::HasStatusBarAbove() ? HEIGHT * DisplayMetrics::Density : 0;
}

// The finger as the surfaces see it. A movement of less than a pixel counts by the time that it took.
MotionEvent::Pointer ToPointer(const Finger& finger, float statusBar) {
    const float factor = finger.dx * finger.dx + finger.dy * finger.dy >= 1 ? 1 : finger.seconds;
    return {finger.id,          std::trunc(finger.x), FromTop(finger.y + statusBar),
            finger.dx * factor, finger.dy * factor,   finger.seconds};
}

// Fingers to which the same happened.
class Pointers {
public:
    void Add(const MotionEvent::Pointer& pointer) {
        if (count_ < list_.size()) list_[count_++] = pointer;
    }
    bool IsEmpty() const { return count_ == 0; }
    std::span<const MotionEvent::Pointer> All() const { return {list_.data(), count_}; }
    std::span<const MotionEvent::Pointer> First() const { return All().first(1); }
    std::span<const MotionEvent::Pointer> From(std::size_t index) const { return All().subspan(std::min(index, count_)); }

private:
    std::array<MotionEvent::Pointer, MotionEvent::MAX_POINTERS> list_;
    std::size_t count_ = 0;
};

// The action of further fingers has a bit for each of their ids, from 256 on.
int ActionOf(int action, std::span<const MotionEvent::Pointer> pointers) {
    unsigned bits = static_cast<unsigned>(action);
    for (const MotionEvent::Pointer& pointer : pointers) bits |= 256u << (pointer.id & 31);
    return static_cast<int>(bits);
}

} // namespace

// --- Fingers

void Canvas::OnInputUpdate() {
    const std::span<const Finger> fingers = engine::Input::Touches();
    if (invalidTouch_ || touchCancel_ || fingers.empty() || IApplication::TotalFrames() < FIRST_FRAME_WITH_TOUCH) return;
    if (Config::DEBUG && fingers.size() >= 3) return CancelTouches();

    const float statusBar = GetStatusBarOffset();
    Pointers down, held, cancelled, up;
    bool isMoving = false;
    for (const Finger& finger : fingers) {
        const MotionEvent::Pointer pointer = ToPointer(finger, statusBar);
        switch (finger.phase) {
        case TouchPhase::Began: down.Add(pointer); break;
        case TouchPhase::Moved: isMoving = true; [[fallthrough]];
        case TouchPhase::Stationary: held.Add(pointer); break;
        case TouchPhase::Cancelled: cancelled.Add(pointer); break;
        case TouchPhase::Ended: up.Add(pointer); break;
        }
    }

    // The first finger that comes or goes in this frame stands for the whole touch, but not while others move. A movement is
    // told with those that rest, since a pinch needs both of its fingers.
    if (!down.IsEmpty() && !isMoving) {
        const MotionEvent::Pointer& first = down.First().front();
        AddTouchEffect(first.x, first.y);
        OnTouchEvent({MotionEvent::ACTION_DOWN, down.First(), false});
    }
    const auto tellOthers = [&](int action, const Pointers& pointers) {
        const auto others = pointers.From(isMoving ? 0 : 1);
        if (!others.empty()) OnTouchEvent({ActionOf(action, others), others, false});
    };
    tellOthers(MotionEvent::ACTION_POINTER_DOWN, down);
    if (isMoving) OnTouchEvent({MotionEvent::ACTION_MOVE, held.All(), false});
    if (!cancelled.IsEmpty()) OnTouchEvent({MotionEvent::ACTION_CANCEL, cancelled.All(), false});
    tellOthers(MotionEvent::ACTION_POINTER_UP, up);
    if (!up.IsEmpty() && !isMoving) OnTouchEvent({MotionEvent::ACTION_UP, up.First(), false});
}

// Three fingers, for developers: the touch never was, and nothing is read before all are lifted. Fingers that came in this frame
// were not told yet.
void Canvas::CancelTouches() {
    touchCancel_ = true;
    Pointers cancelled;
    for (const Finger& finger : engine::Input::Touches()) {
        if (finger.phase != TouchPhase::Began)
            cancelled.Add({finger.id, finger.x, FromTop(finger.y), finger.dx, finger.dy, finger.seconds});
    }
    if (!cancelled.IsEmpty()) OnTouchEvent({MotionEvent::ACTION_CANCEL, cancelled.All(), false});
}

// Nobody hears any more of what the pointers did so far, nor of what they do before they are lifted.
void Canvas::ClearPointers() {
    invalidTouch_ = true;
    pinch_.isRunning = false;
    if (!surfaceManager_) return;
    for (const auto& surface : surfaceManager_->GetSurfaceList()) {
        surface->ClearTouchEvent();
        surface->SetTouch(false);
    }
    // Pads go on with a touch until they hear that it is over.
    if (std::exchange(isMouseDown_, false))
        OnTouchEvent({MotionEvent::ACTION_CANCEL, {{.id = 0, .x = mouseX_, .y = mouseY_}}, true});
    Pointers cancelled;
    for (const Finger& finger : engine::Input::Touches()) cancelled.Add({finger.id, std::trunc(finger.x), FromTop(finger.y)});
    if (!cancelled.IsEmpty()) OnTouchEvent({MotionEvent::ACTION_CANCEL, cancelled.All(), false});
}

bool Canvas::IsPointerDown() {
    return IsFingerTouch() || (!IsReplaying() && engine::Input::GetMouseButton(0));
}
bool Canvas::IsFingerTouch() {
    const bool isTouched = !IsReplaying() && !engine::Input::Touches().empty();
    return isTouched || isReplayInput_;
}
bool Canvas::IsPointingDevice() const {
    return lastInputDevice_ == InputDevices::Touch || lastInputDevice_ == InputDevices::Mouse || IsScreenCursor();
}

// Outside of the game the first pointer only tells that somebody is there.
void Canvas::NotePointer(InputDevices device, float x, float y) {
    if (CheckInGameView(x, y))
        SetCurrentInputDevice(device);
    else if (lastInputDeviceWork_ == InputDevices::Unknown)
        SetCurrentInputDevice(InputDevices::Keyboard);
}
void Canvas::NoteFirstFinger() {
    const std::span<const Finger> fingers = engine::Input::Touches();
    if (fingers.empty()) return;
    const MotionEvent::Pointer first = ToPointer(fingers.front(), GetStatusBarOffset());
    NotePointer(InputDevices::Touch, first.x, first.y);
}

// --- Surfaces, the uppermost first

bool Canvas::OnTouchEvent(const MotionEvent& evt) {
    if (surfaceManager_) {
        for (const auto& surface : surfaceManager_->GetSurfaceList() | std::views::reverse) surface->OnReceiveTouchEvent(evt);
    }
    return true;
}
bool Canvas::OnTrackballEvent(const MotionEvent& evt) {
    if (surfaceManager_) {
        for (const auto& surface : surfaceManager_->GetSurfaceList() | std::views::reverse) surface->OnReceiveTrackballEvent(evt);
    }
    return true;
}

bool Canvas::CheckInGameView(float x, float y) const {
    const Ptr<SurfaceBase> view = SurfaceManagerBase::FirstSurface();
    if (!view) return false;
    const BoxF area{static_cast<float>(view->GetX()), static_cast<float>(view->GetY()), static_cast<float>(view->GetWidth()),
                    static_cast<float>(view->GetHeight())};
    return area.Contains(x, y);
}

// --- Ripples

void Canvas::AddTouchEffect(float x, float y) {
    if (Config::TOUCH_EFFECT_FPS > 0) touchEffects_.push_back({ToInt(x), ToInt(y), 0});
}

void Canvas::DrawTouchEffect(Graphics& g) {
    const int life = Config::TOUCH_EFFECT_FPS / 2;
    std::erase_if(touchEffects_, [=](TouchEffect& effect) { return ++effect.frame >= life; });
    for (const TouchEffect& effect : touchEffects_ | std::views::reverse) {
        R::Library::Vuvevuvu::DrawTouchEffect(g, static_cast<float>(effect.x), static_cast<float>(effect.y), effect.frame, life);
    }
}

} // namespace lumistra
