/*
 * Maps keyboard keys to controller buttons through a text file of name=number lines. Load reads
 * the file into one string per button; ButtonOf then finds the string for a key, and the three
 * GetKey queries turn such a string into the engine's code and ask for its state. Buttons count
 * from 1 in the file but from 0 in the strings, so both ends must keep the same shift.
 */
#include "input/keys/EditorPad.h"

#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "core/Lasting.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Keys.h"

#include <algorithm>
#include <array>
#include <optional>

namespace lumistra {

namespace keys = engine::keys;
using util::StringUtil;

namespace {

// The member pointer lets one table serve both directions: Read finds a row by name to write the
// field, ButtonOf finds it by key to read the same field.
struct Assignment {
    std::string_view name;
    std::string EditorPad::*button;
    std::array<int, 3> keys; // the first keys of groups in Canvas_Keys.cpp; L and R lead others with the editor's modes
};

// Slots that a row leaves out are 0, so a lookup needs a real key code: 0 would match the first
// row.
constexpr Assignment ASSIGNMENTS[] = {
    {"Up", &EditorPad::Up, {keys::Up}},
    {"Right", &EditorPad::Right, {keys::Right}},
    {"Down", &EditorPad::Down, {keys::Down}},
    {"Left", &EditorPad::Left, {keys::Left}},
    {"A", &EditorPad::A, {keys::KeypadEnter}},
    {"B", &EditorPad::B, {keys::Backspace}},
    {"L", &EditorPad::L, {keys::LeftShift, keys::LeftCtrl, 'z'}},
    {"R", &EditorPad::R, {keys::RightShift, keys::RightCtrl, 'x'}},
    {"Num0", &EditorPad::Num0, {keys::Keypad0}},
    {"Num1", &EditorPad::Num1, {keys::Keypad1}},
    {"Num2", &EditorPad::Num2, {keys::Keypad2}},
    {"Num3", &EditorPad::Num3, {keys::Keypad3}},
    {"Num4", &EditorPad::Num4, {keys::Keypad4}},
    {"Num5", &EditorPad::Num5, {keys::Keypad5}},
    {"Num6", &EditorPad::Num6, {keys::Keypad6}},
    {"Num7", &EditorPad::Num7, {keys::Keypad7}},
    {"Num8", &EditorPad::Num8, {keys::Keypad8}},
    {"Num9", &EditorPad::Num9, {keys::Keypad9}},
    {"Mode", &EditorPad::Mode, {}},
};

// The engine's code of the button, which counts from 0; 0 is no key.
int KeyOf(std::string_view number) {
    // Text that is not a number becomes -1 and fails the range check below, as a number past the
    // last button does.
    const int button = JInteger::TryParseInt(number).value_or(-1);
    return button >= 0 && button < keys::JOYSTICK_BUTTONS ? keys::JoystickButton0 + button : 0;
}

} // namespace

EditorPad EditorPad::Load() {
    EditorPad pad;
    const OptBytes file = engine::Files::Read(engine::Files::DataFolder() + "/" + std::string(FILE_NAME));
    // Without a file the pad keeps the values it was constructed with.
    if (file) pad.Read(AsText(*file));
    return pad;
}

void EditorPad::Read(std::string_view text) {
    for (const std::string& line : StringUtil::Split(text, "\n")) {
        const std::vector<std::string> parts = StringUtil::Split(line, "=");
        if (parts.size() < 2 || parts[1].empty()) continue;
        const std::optional<int> number = JInteger::TryParseInt(parts[1]);
        // 0 leaves the field as it was; a later line for the same name replaces an earlier one.
        if (number == 0) continue;
        const auto assignment = std::ranges::find(ASSIGNMENTS, parts[0], &Assignment::name);
        if (assignment == std::end(ASSIGNMENTS)) continue;
        // "A=3" stores "2", which KeyOf turns into JoystickButton0 + 2.
        this->*assignment->button = number ? std::to_string(*number - 1) : parts[1]; // a word stands for no key
    }
}

const std::string& EditorPad::ButtonOf(int key) const {
    // The result is a reference, so the empty string for unlisted keys has to outlive the call.
    static const std::string& none = Lasting(new std::string);
    const auto hasKey = [key](const Assignment& assignment) {
        return std::ranges::find(assignment.keys, key) != assignment.keys.end();
    };
    const auto assignment = std::ranges::find_if(ASSIGNMENTS, hasKey);
    return assignment == std::end(ASSIGNMENTS) ? none : this->*assignment->button;
}

bool EditorPad::GetKey(std::string_view name) {
    return engine::Input::GetKey(KeyOf(name));
}
bool EditorPad::GetKeyDown(std::string_view name) {
    return engine::Input::GetKeyDown(KeyOf(name));
}
bool EditorPad::GetKeyUp(std::string_view name) {
    return engine::Input::GetKeyUp(KeyOf(name));
}

} // namespace lumistra
