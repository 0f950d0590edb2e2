// The mouse is a finger while its button is held, and its wheel zooms by moving two fingers that are not there.

#include "app/ActionReplay.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/JSystem.h"
#include "engine/Input.h"
#include "engine/Screen.h"
#include "graphics/screen/Canvas.h"
#include "input/keys/KInput.h"
#include "input/keys/KeyEvent.h"
#include "input/surface/MotionEvent.h"
#include "input/surface/SurfaceManagerBase.h"
#include "services/Config.h"

#include <algorithm>
#include <utility>

namespace lumistra {

// Once a frame: takes the mouse of the player or of a replay. The held button goes to the surfaces as a finger, the secondary one
// only where a touch area takes it; the wheel zooms while no button is held.
void Canvas::ReadMouse() {
    bool isCaptureAsked = std::exchange(cpatureStart_, false);
    if (isCaptureAsked) FormManagerBase::GetInstance()->SetPause(false);
    const Mouse mouse = ReadReplay(isCaptureAsked).value_or(LiveMouse()); // a replay may tell when to capture
    if (isCaptureAsked) Capture();
    if (IApplication::IsPaintModeEnable() && PaintTool::IsShiftHeld()) return; // the mouse draws there
    const auto [left, right, x, y, wheel] = mouse;
    if (left || right) NotePointer(InputDevices::Mouse, x, y);
    if (invalidTouch_) {
        isMouseDown_ = false;
        return;
    }
    const bool isRightClick = right && surfaceManager_ && surfaceManager_->CheckTouchRightComponent(ToInt(x), ToInt(y));
    if ((left || right) && std::exchange(pinch_.isRunning, false)) ClearTouchPoints();
    MoveMouse(left || isRightClick, x, y, isRightClick);
    UseRightButton(right);
    if (!right && !isMouseDown_) ZoomByWheel(GetMouseWheelMode() == MOUSEWHEEL_ZOOM ? wheel : 0);
}

Canvas::Mouse Canvas::LiveMouse() {
    using engine::Input;
    return {Input::GetMouseButton(0), Input::GetMouseButton(1), Input::MouseX(),
            static_cast<float>(engine::Screen::Height()) - Input::MouseY(), KInput::GetMouseWheel()};
}

// For developers the secondary button is a key of its own, and a double click that is held turns the clock.
void Canvas::UseRightButton(bool isHeld) {
    const bool hasChanged = std::exchange(isRightHeld_, isHeld) != isHeld;
    if (!IApplication::IsTimeSkipEnable()) return;
    constexpr int KEY = engine::keys::Keypad4;
    const Ref<FormBase> top = FormManagerBase::GetInstance()->GetTopForm();
    timeSkip_.Update(top);
    if (!hasChanged) return;
    if (isHeld) {
        timeSkip_.Press(top);
        if (!timeSkip_.IsRunning()) OnKeyDown(KEY, KeyEvent(KeyEvent::ACTION_DOWN, KEY));
    } else {
        if (!timeSkip_.IsRunning()) OnKeyUp(KEY, KeyEvent(KeyEvent::ACTION_UP, KEY));
        timeSkip_.Release();
    }
}
bool Canvas::IsTimeSkip() const {
    return Config::HOST_EDITOR && isRightHeld_ && timeSkip_.IsRunning();
}
bool Canvas::IsGameSkip() const {
    if (!Config::HOST_EDITOR) return false;
    const bool isCtrlHeld = KInput::GetKey(engine::keys::LeftCtrl) || KInput::GetKey(engine::keys::RightCtrl);
    return (isRightHeld_ && !timeSkip_.IsRunning()) || (isCtrlHeld && IApplication::IsMetaKeyEnable());
}

void Canvas::MoveMouse(bool isPressed, float x, float y, bool isRightClick) {
    const auto tell = [&](int action) {
        mouseX_ = x;
        mouseY_ = y;
        OnTouchEvent({action, {{.id = 0, .x = x, .y = y}}, true, isRightClick});
    };
    const auto hasMoved = [](float from, float to) { return ToInt(to - from) != 0; };
    if (isPressed && !std::exchange(isMouseDown_, true)) {
        AddTouchEffect(x, y);
        tell(MotionEvent::ACTION_DOWN);
    } else if (isPressed) {
        if (hasMoved(mouseX_, x) || hasMoved(mouseY_, y)) tell(MotionEvent::ACTION_MOVE);
    } else if (std::exchange(isMouseDown_, false)) {
        tell(MotionEvent::ACTION_UP);
    }
}

// Two fingers on one line, away from the controls at the edges: the wheel moves the right one, by 20 units of the picture a
// notch. They are lifted when it has rested for a while.
void Canvas::ZoomByWheel(float wheel) {
    constexpr float UNITS = 200;       // a notch is 0.1 of the wheel
    constexpr std::int64_t REST = 499; // ms
    const std::int64_t now = JSystem::CurrentTimeMillis();
    const auto tell = [this](int action) {
        OnTouchEvent({action, {{.id = 0, .x = pinch_.x0, .y = pinch_.y}, {.id = 1, .x = pinch_.x1, .y = pinch_.y}}, true});
    };
    if (wheel == 0) {
        if (pinch_.isRunning && now - pinch_.time > REST) {
            tell(MotionEvent::ACTION_POINTER_2_UP);
            pinch_.isRunning = false;
        }
        return;
    }
    if (!std::exchange(pinch_.isRunning, true)) {
        const int fifth = engine::Screen::Width() / 5;
        pinch_.x0 = static_cast<float>(fifth);
        pinch_.y = static_cast<float>(engine::Screen::Height() / 2);
        pinch_.x1 = static_cast<float>(4 * fifth);
        OnTouchEvent({MotionEvent::ACTION_DOWN, {{.id = 0, .x = pinch_.x0, .y = pinch_.y}}, true});
        tell(MotionEvent::ACTION_POINTER_2_DOWN);
    }
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::FirstSurface();
    const float unit = surface ? surface->GetScaleRatio() / 100 : 1;
    pinch_.x1 = std::max(pinch_.x1 + wheel * UNITS * unit, pinch_.x0);
    pinch_.time = now;
    tell(MotionEvent::ACTION_MOVE);
}
void Canvas::ClearTouchPoints() {
    if (!surfaceManager_) return;
    for (const auto& surface : surfaceManager_->GetSurfaceList()) surface->ClearTouchPoints();
}

// Pictures of the first surface in the sizes that stores ask for; a window of 1280 by 720 gives only its own.
void Canvas::Capture() {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    const Ptr<SurfaceBase> view = SurfaceManagerBase::FirstSurface();
    if (forms->IsCapturing() || !view) return;
    std::optional<std::vector<std::string>> sizes;
    if (engine::Screen::Width() == 1280 && engine::Screen::Height() == 720) sizes = {"1280:720,_1280_720_switch"};
    forms->Capture(view, sizes, nullptr, false, false);
}

// --- In the engine's editor a run can be recorded and repeated: the replay takes the place of the mouse

using Modes = ActionReplay::Modes;

bool Canvas::IsReplaying() {
    return ActionReplay::ActiveMode() == Modes::Play;
}

// The replay's mouse in this frame, or none: then the player's own counts. The end of a replay ends the program.
std::optional<Canvas::Mouse> Canvas::ReadReplay(bool& isCaptureAsked) {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    isReplayInput_ = false;
    if (ActionReplay::ActiveMode() == Modes::None || forms->IsCapturing()) return std::nullopt;
    if (ActionReplay::ActiveMode() == Modes::Record && !forms->IsPause()) ActionReplay::Push(isCaptureAsked);
    const std::optional<ActionReplay::Record> record = ActionReplay::Pop();
    if (!record) {
        if (ActionReplay::IsOver()) IApplication::instance_->Terminate();
        return std::nullopt;
    }
    const auto [left, right] = record->button_;
    isReplayInput_ = left || right;
    if (ActionReplay::IsCaptureEnabled()) isCaptureAsked = record->capture_;
    return Mouse{left, right, record->position_.x_, static_cast<float>(engine::Screen::Height()) - record->position_.y_,
                 record->wheel_};
}

} // namespace lumistra
