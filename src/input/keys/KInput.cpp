/*
 * Takes the engine's key and wheel state once a frame, and gathers small turns of the wheel until
 * they make a whole notch. The table that maps the engine's keys to virtual keys is built at
 * compile time.
 */
#include "input/keys/KInput.h"

#include "graphics/screen/Canvas.h"

#include <cmath>
#include <utility>

namespace lumistra {

namespace keys = engine::keys;

namespace {

constexpr KInput::KeyTable MakeKeyTable() {
    KInput::KeyTable table{};
    const auto set = [&table](int key, int virtualKey) { table[key] = virtualKey; };
    // Both numberings must run without gaps, since a row just counts on: 'c' gets 0x41 + 2 = 0x43.
    const auto setRow = [&](int first, int last, int virtualKey) {
        for (int key = first; key <= last; ++key) set(key, virtualKey + key - first);
    };
    set(keys::Backspace, 0x08);
    set(keys::Return, 0x0D);
    set(keys::Escape, 0x1B);
    set(keys::Space, 0x20);
    set(keys::Left, 0x25);
    set(keys::Up, 0x26);
    set(keys::Right, 0x27);
    set(keys::Down, 0x28);
    setRow('0', '9', 0x30);
    setRow('a', 'z', 0x41);
    setRow(keys::Keypad0, keys::Keypad9, 0x60);
    set(keys::KeypadMultiply, 0x6A);
    set(keys::KeypadPlus, 0x6B);
    set(keys::KeypadMinus, 0x6D);
    set(keys::KeypadPeriod, 0x6E);
    set(keys::KeypadDivide, 0x6F);
    setRow(keys::F1, keys::F12, 0x70);
    set(keys::LeftShift, 0xA0);
    set(keys::RightShift, 0xA1);
    set(keys::LeftCtrl, 0xA2);
    set(keys::RightCtrl, 0xA3);
    set(keys::LeftAlt, 0xA4);
    set(keys::RightAlt, 0xA5);
    set('+', 0xBB);
    set('-', 0xBD);
    return table;
}

} // namespace

constexpr KInput::KeyTable KInput::KEY_TABLE = MakeKeyTable();

void KInput::Update() {
    anyKey = engine::Input::AnyKey();
    anyKeyboard = anyJoystick = false;
    wheel_ = engine::Input::Wheel();
    if (mouseWheelMoveWait_ > 0 && --mouseWheelMoveWait_ == 0) mouseWheelMove_ = false;
    Canvas::GetInstance().NoteFirstFinger();
}

float KInput::TakeMouseWheel() {
    constexpr float NOTCH = 0.099f; // a little less than it is, since the parts are rounded
    if (wheel_ * wheelParts_ < 0) wheelParts_ = 0;
    wheelParts_ += wheel_;
    return std::abs(wheelParts_) < NOTCH ? 0 : std::exchange(wheelParts_, 0.0f);
}

} // namespace lumistra
