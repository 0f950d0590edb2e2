#pragma once
// The keys as one receiver sees them: the canvas has a keypad, and every component that can take the keys for itself. Once a
// frame it settles what is held; from the last 60 frames it tells repeats and double presses.

#include "core/Ref.h"

#include <array>
#include <string>

namespace lumistra {

class FormBase;
class UIComponent;

class Keypad {
public:
    static constexpr int KEYBUFFER_SIZE = 60; // intervals are at least two frames shorter
    // In a frame in which the mouse wheel acts as an arrow key, a key repeats in every frame.
    inline static bool InvalidKeyRepeat = false;

    Keypad() = default;
    explicit Keypad(Ptr<const FormBase> form) : form_(form) {}
    explicit Keypad(Ptr<const UIComponent> component) : component_(component) {}

    void DecideKeyState(); // once a frame
    void ClearKeyBuffer(); // a key that is still held counts again after its next press

    int GetKeyState() const { return keyState_; }
    int GetKeypadState() const { return keyStateWork_; }    // held by now, ahead of the frame's decision
    bool IsPhysicalInput() const { return physicalInput_; } // the frame's keys came from a keyboard
    bool CheckKeyState(int key) const { return (keyState_ & key) != 0; }
    bool CheckKeyPulse(int key);                      // went down in this frame; true only once
    bool GetKeyPulse(int key);                        // the same without using it up, but for KEY_BACK
    bool CheckKeyRepeat(int key, int interval) const; // went down, or has been held for the interval or longer
    bool CheckKeyDouble(int key, int interval) const; // went down for the second time within the interval
    static bool GetJoystickPress(int /*index*/) { return false; }
    static bool GetJoystickDown(int /*index*/) { return false; }

    // --- What happens to the keys between two decisions. Physical keys are those of a keyboard.
    void Hold(int key, bool isPhysical); // until the release; soft keys 1 and 2 for one frame
    void Release(int key) { keyStateWork_ &= ~key; }
    void Release(int key, bool isPhysical);
    void Click(int key, bool isPhysical);          // held in the next frame
    void ClickImmediate(int key, bool isPhysical); // went down in the present frame, and nothing more
    void SetPulseEnable(int key, bool enable);     // whether its coming press counts as going down
    void PressBack() { keyBackWork_ = true; }

    std::string ToString() const;

private:
    int History(int framesAgo) const;

    Ptr<const FormBase> form_; // the owner, if it is one of these
    Ptr<const UIComponent> component_;
    std::array<int, KEYBUFFER_SIZE> keyBuffer_{};
    int keyBufIndex_ = 0; // where the next frame goes
    // As the frame's decision left them: held, and went down.
    int keyState_ = 0, keyPulse_ = 0;
    bool keyBack_ = false, physicalInput_ = false;
    // For the next decision: held, clicked, and those whose press does not count as going down.
    int keyStateWork_ = 0, keyEventState_ = 0, keyPulseInvalid_ = 0;
    bool keyBackWork_ = false, physicalInputWork_ = false;
};

} // namespace lumistra
