#include "engine/Input.h"

#include "core/IntMath.h"
#include "core/Lasting.h"
#include "engine/Keys.h"
#include "engine/Window.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <bitset>
#include <utility>
#include <vector>

namespace lumistra::engine {

namespace {

constexpr int BUTTONS = 3;
constexpr int FINGERS = 32;
constexpr float WHEEL_NOTCH = 0.1f;
constexpr std::int64_t NO_DEVICE = -1;

// A key or button as the frame sees it, and as it is by now.
struct Switch {
    bool isHeld = false, hasChanged = false;
    bool isHeldByNow = false;

    bool WentDown() const { return isHeld && hasChanged; }
    bool WentUp() const { return !isHeld && hasChanged; }
};

// What happened to a key, a button, the mouse or a finger, and has not reached a snapshot yet.
struct Change {
    enum class Kind : std::uint8_t { Key, Button, Mouse, Finger };

    Kind kind;
    int number = 0;                       // of the key, button or finger
    TouchPhase phase = TouchPhase::Moved; // of a key or button: Began or Ended
    float x = 0, y = 0;
};

// What is pushed goes two ways. It waits among the changes until BeginFrame applies it to the snapshot that everybody asks, as
// much as one frame can show. And it becomes events, all of which the widgets get with the next frame.
struct State {
    std::array<Switch, keys::COUNT> keys;
    std::array<Switch, BUTTONS> buttons;
    float mouseX = 0, mouseY = 0;
    bool hasMouseMoved = false;
    float wheel = 0;  // turned in this frame
    float turned = 0; // since then
    std::vector<Finger> fingers;

    std::vector<Change> changes;
    std::array<std::int64_t, FINGERS> devices; // by the finger's id: whose contact it is by now
    std::bitset<keys::COUNT> physical;         // what is held whoever owns the input
    bool isIdle = false;                       // a text entry or a dialog owns it: nothing reaches the snapshots

    std::vector<InputEvent> events, newEvents;
    float pointerX = 0, pointerY = 0;       // of the mouse, by now
    std::int64_t pointerFinger = NO_DEVICE; // acts as the pointer of the widgets

    State() { devices.fill(NO_DEVICE); }

    bool Apply(const Change& change);
    bool ApplyFinger(const Change& change);
    void Release();
    Switch& SwitchOf(Change::Kind kind, int number) { return kind == Change::Kind::Key ? keys[number] : buttons[number]; }
    void SetSwitch(Change::Kind kind, int number, bool down);
    void AddEvent(InputEvent event);
    void AddPointerEvent(std::int64_t device, TouchPhase phase, float x, float y);
};

constexpr auto& The = Only<State>;

const Switch& Key(int code) {
    static constexpr Switch none;
    return code >= 0 && code < keys::COUNT ? The().keys[code] : none;
}
const Switch& Button(int button) {
    static constexpr Switch none;
    return button >= 0 && button < BUTTONS ? The().buttons[button] : none;
}

bool IsOver(TouchPhase phase) {
    return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
}
bool IsLifted(const Finger& finger) {
    return IsOver(finger.phase);
}

InputEvent::Type PointerType(TouchPhase phase) {
    if (phase == TouchPhase::Began) return InputEvent::Type::PointerDown;
    return IsOver(phase) ? InputEvent::Type::PointerUp : InputEvent::Type::PointerMove;
}

// False when the change has to wait for the next frame, and everything behind it too: a frame shows one change of each
// thing, and a press at the place where it happened.
bool State::Apply(const Change& change) {
    if (change.kind == Change::Kind::Finger) return ApplyFinger(change);
    if (change.kind == Change::Kind::Mouse) {
        if (std::ranges::any_of(buttons, &Switch::hasChanged)) return false;
        hasMouseMoved = true;
        mouseX = change.x;
        mouseY = change.y;
        return true;
    }
    Switch& changed = SwitchOf(change.kind, change.number);
    if (changed.hasChanged) return false;
    changed.hasChanged = true;
    changed.isHeld = change.phase == TouchPhase::Began;
    return true;
}

bool State::ApplyFinger(const Change& change) {
    const auto finger = std::ranges::find(fingers, change.number, &Finger::id);
    if (change.phase == TouchPhase::Began) {
        if (finger != fingers.end()) return false;
        fingers.push_back({.id = change.number, .x = change.x, .y = change.y});
        return true;
    }
    if (finger == fingers.end()) return true;
    if (finger->phase == TouchPhase::Began) return false;
    finger->dx += change.x - finger->x;
    finger->dy += change.y - finger->y;
    finger->x = change.x;
    finger->y = change.y;
    finger->phase = change.phase;
    return true;
}

void State::SetSwitch(Change::Kind kind, int number, bool down) {
    Switch& changed = SwitchOf(kind, number);
    if (isIdle || changed.isHeldByNow == down) return;
    changed.isHeldByNow = down;
    changes.push_back({kind, number, down ? TouchPhase::Began : TouchPhase::Ended});
}

// Everything that the last snapshot showed as held ends with the next one. The mouse stays where it is by now.
void State::Release() {
    std::erase_if(changes, [](const Change& change) { return change.kind != Change::Kind::Mouse; });
    turned = 0;
    const auto release = [this](Change::Kind kind, auto& switches) {
        for (std::size_t i = 0; i < switches.size(); ++i) {
            switches[i].isHeldByNow = false;
            if (switches[i].isHeld) changes.push_back({kind, static_cast<int>(i), TouchPhase::Ended});
        }
    };
    release(Change::Kind::Key, keys);
    release(Change::Kind::Button, buttons);
    for (const Finger& finger : fingers) {
        if (!IsLifted(finger)) changes.push_back({Change::Kind::Finger, finger.id, TouchPhase::Cancelled, finger.x, finger.y});
    }
    devices.fill(NO_DEVICE);
}

void State::AddEvent(InputEvent event) {
    event.isShift = physical[keys::LeftShift] || physical[keys::RightShift];
    event.isCtrl = physical[keys::LeftCtrl] || physical[keys::RightCtrl];
    newEvents.push_back(std::move(event));
}

void State::AddPointerEvent(std::int64_t device, TouchPhase phase, float x, float y) {
    if (phase == TouchPhase::Began && pointerFinger == NO_DEVICE) pointerFinger = device;
    if (device != pointerFinger) return;
    if (IsOver(phase)) pointerFinger = NO_DEVICE;
    AddEvent({.type = PointerType(phase), .x = x, .y = y});
}

} // namespace

bool Input::GetKey(int code) {
    return Key(code).isHeld;
}
bool Input::GetKeyDown(int code) {
    return Key(code).WentDown();
}
bool Input::GetKeyUp(int code) {
    return Key(code).WentUp();
}
bool Input::AnyKey() {
    return std::ranges::any_of(The().keys, &Switch::isHeld) || std::ranges::any_of(The().buttons, &Switch::isHeld);
}

float Input::MouseX() {
    return The().mouseX;
}
float Input::MouseY() {
    return The().mouseY;
}
bool Input::GetMouseButton(int button) {
    return Button(button).isHeld;
}
bool Input::GetMouseButtonDown(int button) {
    return Button(button).WentDown();
}
bool Input::GetMouseButtonUp(int button) {
    return Button(button).WentUp();
}
float Input::Wheel() {
    return The().wheel;
}

std::span<const Finger> Input::Touches() {
    return The().fingers;
}

std::optional<GuiEvent> Input::PointerChange() {
    const State& state = The();
    const auto hasFinger = [&](TouchPhase phase) {
        return std::ranges::find(state.fingers, phase, &Finger::phase) != state.fingers.end();
    };
    const auto hasButton = [&](auto test) { return std::ranges::any_of(state.buttons, test); };
    if (hasFinger(TouchPhase::Began) || hasButton(&Switch::WentDown)) return GuiEvent::PointerDown;
    if (std::ranges::any_of(state.fingers, IsLifted) || hasButton(&Switch::WentUp)) return GuiEvent::PointerUp;
    const bool isMouseDragged = state.hasMouseMoved && hasButton(&Switch::isHeld);
    if (hasFinger(TouchPhase::Moved) || isMouseDragged) return GuiEvent::PointerDrag;
    return std::nullopt;
}

std::span<const InputEvent> Input::Events() {
    return The().events;
}
void Input::SetIdle(bool idle) {
    if (idle && !The().isIdle) The().Release();
    The().isIdle = idle;
}
bool Input::IsIdle() {
    return The().isIdle;
}

void Input::StartText(const BoxF& place) {
    // From pixels, which count from below, back to the window's points: Bottom() is the upper edge.
    const auto [x0, y0] = Window::ToScreen(0, 0);
    const auto [x1, y1] = Window::ToScreen(1, 1);
    const float scaleX = x1 - x0, scaleY = y0 - y1; // pixels of a point
    const SDL_Rect points{ToInt((place.x - x0) / scaleX), ToInt((y0 - place.Bottom()) / scaleY), ToInt(place.width / scaleX),
                          ToInt(place.height / scaleY)};
    SDL_SetTextInputRect(&points);
    if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}
void Input::StopText() {
    SDL_StopTextInput();
}

void Input::PushKey(int code, bool down, bool isRepeated) {
    if (code < 0 || code >= keys::COUNT) return;
    State& state = The();
    state.physical[code] = down;
    state.AddEvent({.type = down ? InputEvent::Type::KeyDown : InputEvent::Type::KeyUp, .key = code, .isRepeated = isRepeated});
    if (!isRepeated) state.SetSwitch(Change::Kind::Key, code, down);
}

void Input::PushText(std::string text) {
    The().AddEvent({.type = InputEvent::Type::Text, .text = std::move(text)});
}
void Input::PushComposition(std::string text) {
    The().AddEvent({.type = InputEvent::Type::Composition, .text = std::move(text)});
}

void Input::PushMouseButton(int button, bool down) {
    if (button < 0 || button >= BUTTONS) return;
    State& state = The();
    if (button == 0) {
        const auto type = down ? InputEvent::Type::PointerDown : InputEvent::Type::PointerUp;
        state.AddEvent({.type = type, .x = state.pointerX, .y = state.pointerY});
    }
    state.SetSwitch(Change::Kind::Button, button, down);
}

void Input::PushMouseMove(float x, float y) {
    State& state = The();
    if (x == state.pointerX && y == state.pointerY) return;
    state.pointerX = x;
    state.pointerY = y;
    state.AddEvent({.type = InputEvent::Type::PointerMove, .x = x, .y = y});
    if (state.changes.empty() || state.changes.back().kind != Change::Kind::Mouse) state.changes.push_back({Change::Kind::Mouse});
    state.changes.back().x = x;
    state.changes.back().y = y;
}

void Input::PushWheel(float notches) {
    The().AddEvent({.type = InputEvent::Type::Wheel, .notches = notches});
    if (!The().isIdle) The().turned += notches * WHEEL_NOTCH;
}

void Input::PushFinger(std::int64_t device, TouchPhase phase, float x, float y) {
    State& state = The();
    state.AddPointerEvent(device, phase, x, y);
    if (state.isIdle) return;
    const bool isNew = phase == TouchPhase::Began;
    const auto contact = std::ranges::find(state.devices, isNew ? NO_DEVICE : device);
    if (contact == state.devices.end()) return;
    *contact = IsOver(phase) ? NO_DEVICE : device;
    state.changes.push_back({Change::Kind::Finger, static_cast<int>(contact - state.devices.begin()), phase, x, y});
}

void Input::ReleaseAll() {
    The().Release();
    The().physical.reset();
    The().pointerFinger = NO_DEVICE;
}

void Input::BeginFrame(float seconds) {
    State& state = The();
    for (Switch& key : state.keys) key.hasChanged = false;
    for (Switch& button : state.buttons) button.hasChanged = false;
    state.hasMouseMoved = false;
    std::erase_if(state.fingers, IsLifted);
    for (Finger& finger : state.fingers) {
        finger.phase = TouchPhase::Stationary;
        finger.dx = finger.dy = 0;
    }
    auto change = state.changes.begin();
    while (change != state.changes.end() && state.Apply(*change)) ++change;
    state.changes.erase(state.changes.begin(), change);
    for (Finger& finger : state.fingers) finger.seconds = seconds;
    state.wheel = std::exchange(state.turned, 0.0f);
    NextEvents();
}

void Input::NextEvents() {
    std::swap(The().events, The().newEvents);
    The().newEvents.clear();
}

} // namespace lumistra::engine
