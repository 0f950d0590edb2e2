#pragma once
// The input snapshot of a frame: it changes only between frames. Presses shorter than a frame still read as held for one
// frame and released in the next, for every key, button and finger. Positions are screen pixels from the lower left corner.
// The mouse is never also a finger, and a finger never also the mouse. While a text entry is open, everything reads as idle.

#include "core/Box.h"
#include "engine/Host.h"

#include <cstdint>
#include <optional>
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

// One thing that the player did, for the widgets of the GUI. The pointer is the mouse's primary button or the first finger.
struct InputEvent {
    enum class Type { KeyDown, KeyUp, Text, Composition, PointerDown, PointerMove, PointerUp, Wheel };

    Type type = Type::KeyDown;
    int key = 0;
    bool isRepeated = false; // a KeyDown that comes only because the key is still held
    bool isShift = false, isCtrl = false;
    float x = 0, y = 0; // of the pointer
    float notches = 0;  // of the wheel, positive when turned up
    std::string text{}; // typed, or still in the hands of the input method
};

class Input {
public:
    static bool GetKey(int code);     // is held; codes as in Keys.h
    static bool GetKeyDown(int code); // went down in this frame
    static bool GetKeyUp(int code);   // was released in this frame
    static bool AnyKey();             // any key or mouse button is held

    static float MouseX();
    static float MouseY();
    // The same for the mouse buttons: 0 primary, 1 secondary, 2 middle.
    static bool GetMouseButton(int button);
    static bool GetMouseButtonDown(int button);
    static bool GetMouseButtonUp(int button);
    static float Wheel(); // turned up in this frame, 0.1 a notch as in recordings

    static std::span<const Finger> Touches();
    // What changed on the mouse and the fingers in this frame. Of several changes a press counts first, then a release, then a
    // movement.
    static std::optional<GuiEvent> PointerChange();

    // For widgets such as a text entry: all that the player did since the last frame, idle or not.
    static std::span<const InputEvent> Events();
    // While idle, no key, button, wheel or finger above reads as used, so that only the widget hears the player. What was
    // held is released with the next frame.
    static void SetIdle(bool idle);
    static bool IsIdle();
    // From StartText to StopText the keyboard writes text, with the input method's window beside the place.
    static void StartText(const BoxF& place);
    static void StopText();

    // Raw events as they come from the window or a test; they become visible in the next snapshots, in their order.
    static void PushKey(int code, bool down, bool isRepeated = false);
    static void PushText(std::string text);
    static void PushComposition(std::string text); // what the input method has not finished
    static void PushMouseButton(int button, bool down);
    static void PushMouseMove(float x, float y); // to that position
    static void PushWheel(float notches);        // positive when turned up
    // device is the number by which the window system knows the finger.
    static void PushFinger(std::int64_t device, TouchPhase phase, float x, float y);
    static void ReleaseAll(); // the keyboard focus was lost

    static void BeginFrame(float seconds); // makes the frame's snapshot
    static void NextEvents();              // for a dialog inside a frame: only what the widgets see goes on
};

} // namespace lumistra::engine
