#pragma once
// Key codes: printable keys are their lower-case ASCII code, the others follow the classic keysym numbers below 512.

namespace lumistra::engine::keys {

enum Code : int {
    Backspace = 8,
    Tab = 9,
    Return = 13,
    Escape = 27,
    Space = 32,
    Delete = 127,
    Keypad0 = 256,
    Keypad1,
    Keypad2,
    Keypad3,
    Keypad4,
    Keypad5,
    Keypad6,
    Keypad7,
    Keypad8,
    Keypad9,
    KeypadPeriod = 266,
    KeypadDivide,
    KeypadMultiply,
    KeypadMinus,
    KeypadPlus,
    KeypadEnter,
    KeypadEquals,
    Up = 273,
    Down,
    Right,
    Left,
    Insert,
    Home,
    End,
    PageUp,
    PageDown,
    F1 = 282,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    RightShift = 303,
    LeftShift,
    RightCtrl,
    LeftCtrl,
    RightAlt,
    LeftAlt,
    RightSystem = 311,
    LeftSystem = 312,
    JoystickButton0 = 352, // and the others behind it; no controller is read so far
    COUNT = 512
};
constexpr int JOYSTICK_BUTTONS = 20;

} // namespace lumistra::engine::keys
