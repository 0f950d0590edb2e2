#pragma once
// Keyboard and mouse wheel as the canvas asks for them, polled once a frame.

#include "engine/Input.h"

namespace lumistra {

class KInput {
public:
    static void Update();

    static bool GetKey(int key) { return engine::Input::GetKey(key); }
    static bool GetKeyDown(int key) { return engine::Input::GetKeyDown(key); }
    static bool GetKeyUp(int key) { return engine::Input::GetKeyUp(key); }
    static float GetMouseWheel() { return wheel_; } // positive when turned up, 0.1 a notch
    static bool IsMouseWheelMove() { return false; }

    inline static bool anyKey = false;      // a key or mouse button is held
    inline static bool anyKeyboard = false; // a key that the canvas knows is held
    inline static bool anyJoystick = false; // no controller is read

private:
    inline static float wheel_ = 0;
};

} // namespace lumistra
