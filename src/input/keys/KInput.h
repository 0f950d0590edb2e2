#pragma once
// Keyboard and mouse wheel as the canvas asks for them, polled once a frame.

#include "engine/Input.h"
#include "engine/Keys.h"

#include <array>

namespace lumistra {

class KInput {
public:
    static void Update();

    static bool GetKey(int key) { return engine::Input::GetKey(key); }
    static bool GetKeyDown(int key) { return engine::Input::GetKeyDown(key); }
    static bool GetKeyUp(int key) { return engine::Input::GetKeyUp(key); }
    static float GetMouseWheel() { return wheel_; } // positive when turned up, 0.1 a notch
    static float TakeMouseWheel();                  // the same for keys: parts of a notch wait until it is whole
    static bool IsMouseWheelMove() { return mouseWheelMove_; }

    inline static bool anyKey = false;      // a key or mouse button is held
    inline static bool anyKeyboard = false; // a key that the canvas knows is held
    inline static bool anyJoystick = false; // no controller is read

    // --- For a back end that reads a desktop's keyboard and wheel by itself. The engine reads both here, so that nobody fills
    // these in.
    static constexpr int STATE_NONE = 0, STATE_DOWN = 1, STATE_PRESS = 2, STATE_UP = -1;
    using KeyTable = std::array<int, engine::keys::COUNT>;
    static const KeyTable KEY_TABLE; // the desktop's virtual key for each of the engine's keys, or 0
    inline static KeyTable keyState_{};
    inline static bool mouseWheelMove_ = false;
    inline static int mouseWheelMoveWait_ = 0; // frames until the wheel counts as resting
    inline static float wheelWinProc_ = 0;
    inline static long wheelWinProcParam_ = 0;

private:
    inline static float wheel_ = 0, wheelParts_ = 0;
};

} // namespace lumistra
