#pragma once
// A key of the keyboard that went down or up.

#include "engine/Keys.h"

namespace lumistra {

class KeyEvent {
public:
    static constexpr int ACTION_DOWN = 0, ACTION_UP = 1;
    static constexpr int KEYCODE_HOME = engine::keys::Home, KEYCODE_BACK = engine::keys::Escape,
                         KEYCODE_FOCUS = engine::keys::LeftSystem;

    constexpr KeyEvent(int action, int keyCode) : action_(action), keyCode_(keyCode) {}

    constexpr int GetAction() const { return action_; }
    constexpr int GetKeyCode() const { return keyCode_; }
    static constexpr int GetRepeatCount() { return 0; } // the keyboard's own repeats never come through

private:
    int action_, keyCode_;
};

} // namespace lumistra
