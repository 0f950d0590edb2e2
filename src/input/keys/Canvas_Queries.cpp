// What forms ask about keys, what touch areas press, and the guards that keep both apart.

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "graphics/screen/Canvas.h"
#include "input/keys/KInput.h"
#include "input/surface/SurfaceManagerBase.h"

namespace lumistra {

namespace {

constexpr int NO_KEY = -1;

} // namespace

// The upper shoulder buttons are the third and fourth soft key too, and the keys 6 and 7, with which they share a bit; all other
// buttons belong to the controller alone.
template <class Question>
bool Canvas::AskKeypad(int key, const Question& question) {
    if (CheckInputGuard()) return false;
    if (key == KEY_ZR || key == KEY_ZL) {
        if (question(key == KEY_ZR ? KEY_SOFT4 : KEY_SOFT3)) return true;
    } else if (GetJoystickIndex(key) != -1) {
        return AskJoystick();
    }
    return question(key);
}

// The wheel turns into up and down where somebody waits for these keys to go down. Who asks whether they are held does not count.
void Canvas::NoteQuestion(int key) {
    isUpDownAsked_ |= key == KEY_UP || key == KEY_DOWN;
}

bool Canvas::CheckKeyState(int key) {
    if (key == KEY_SELECT && keyStateSelectToAButton_ && CheckKeyState(joystickKeyReverse_ ? KEY_B : KEY_A)) return true;
    return AskKeypad(key, [this](int k) { return CurrentKeypad().CheckKeyState(k); });
}
bool Canvas::CheckKeyPulse(int key) {
    NoteQuestion(key);
    return AskKeypad(key, [this](int k) { return CurrentKeypad().CheckKeyPulse(k); });
}
bool Canvas::CheckKeyRepeat(int key, int interval) {
    NoteQuestion(key);
    return AskKeypad(key, [=, this](int k) { return CurrentKeypad().CheckKeyRepeat(k, interval); });
}
// These two ask the keypad alone: for a button of a controller they would answer for the digit with which it shares a bit.
bool Canvas::GetKeyPulse(int key) {
    NoteQuestion(key);
    return !CheckInputGuard() && CurrentKeypad().GetKeyPulse(key);
}
bool Canvas::CheckKeyDouble(int key, int interval) {
    NoteQuestion(key);
    return !CheckInputGuard() && CurrentKeypad().CheckKeyDouble(key, interval);
}

bool Canvas::IsAnyInput() {
    return IsFingerTouch() || (!IsReplaying() && (KInput::anyKey || KInput::anyJoystick));
}

// --- Keys that touch areas press

void Canvas::KeyDown(int key, bool pulse) {
    if (key == NO_KEY) return;
    Keypad& focus = GetFocusKeypad();
    focus.Click(key, beginPhysicalInput_);
    focus.Hold(key, beginPhysicalInput_);
    focus.SetPulseEnable(key, pulse);
    if (surfaceManager_) surfaceManager_->OnKeyDown(key);
}
void Canvas::KeyUp(int key) {
    if (key == NO_KEY) return;
    GetFocusKeypad().Release(key, beginPhysicalInput_);
    if (surfaceManager_) surfaceManager_->OnKeyUp(key);
}
void Canvas::KeyClick(int key) {
    if (key == NO_KEY) return;
    GetFocusKeypad().Click(key, beginPhysicalInput_);
    TellSurfacesOfClick(key);
}
void Canvas::KeyClickImmediate(int key) {
    if (key == NO_KEY) return;
    GetFocusKeypad().ClickImmediate(key, beginPhysicalInput_);
    TellSurfacesOfClick(key);
}
void Canvas::TellSurfacesOfClick(int key) {
    if (!surfaceManager_) return;
    surfaceManager_->OnKeyDown(key);
    surfaceManager_->OnKeyUp(key);
}

void Canvas::ClearKeyBuffer() {
    OnUiThread([this] {
        CurrentKeypad().ClearKeyBuffer();
        ClearPointers();
    });
}

// --- Guards

void Canvas::SetInputGuard(std::int64_t ms) {
    inputGuard_ = JSystem::CurrentTimeMillis() + ms;
}

bool Canvas::CheckInputGuard() {
    constexpr std::int64_t LONGEST = 10000; // ahead of the clock; more means that the clock was set back
    if (inputGuardAnyKey_ && KInput::anyKey) return true;
    inputGuardAnyKey_ = false;
    if (inputGuard_ == 0) return false;
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (now >= inputGuard_ - LONGEST && now < inputGuard_) return true;
    inputGuard_ = 0;
    return false;
}

// It goes on for the frame in which the buttons are released and the next one.
bool Canvas::CheckJoystickGuard() {
    if (inputGuardJoystick_) {
        if (KInput::anyJoystick) return true;
        inputGuardJoystick_ = false;
        inputGuardJoystickAppFrame_ = IApplication::TotalFrames();
    }
    return IApplication::TotalFrames() - inputGuardJoystickAppFrame_ < 2;
}

} // namespace lumistra
