#pragma once
// The input snapshot of a frame: it changes only between frames. Presses shorter than a frame still read as held for one
// frame and released in the next, for every key, button and finger. Positions are screen pixels from the lower left corner.
// The mouse is never also a finger, and a finger never also the mouse. While a text entry is open, everything reads as idle.

#include <cstdint>
#include <span>
#include <string>

namespace lumistra::engine {

enum class TouchPhase { Began = 0, Moved = 1, Stationary = 2, Ended = 3, Cancelled = 4 };

struct Finger {
    int id = 0; // small, reused from 0
    float x = 0, y = 0;
    float dx = 0, dy = 0; // movement since the last frame
    float seconds = 0;    // since the last frame
    TouchPhase phase = TouchPhase::Began;
};

class Input {
public:
    static bool GetKey(int code);     // held
    static bool GetKeyDown(int code); // went down in this frame
    static bool GetKeyUp(int code);
    static bool AnyKey(); // any key or mouse button is held

    static float MouseX();
    static float MouseY();
    static bool GetMouseButton(int button); // 0 primary, 1 secondary, 2 middle
    static bool GetMouseButtonDown(int button);
    static bool GetMouseButtonUp(int button);
    static float Wheel(); // notches turned up in this frame, 0.1 each

    static std::span<const Finger> Touches();
    static bool IsComposing(); // an input method is at work

    // Raw events as they come from the window or a test; they become visible in the next snapshots, in their order.
    static void PushKey(int code, bool down);
    static void PushMouseButton(int button, bool down);
    static void PushMouseMove(float x, float y);
    static void PushWheel(float notches);
    static void PushFinger(std::int64_t device, TouchPhase phase, float x, float y);
    static void ReleaseAll(); // the keyboard focus was lost

    static void BeginFrame(float seconds); // makes the frame's snapshot
    static void SetIdle(bool idle);        // a text entry or dialog owns the input
};

} // namespace lumistra::engine
