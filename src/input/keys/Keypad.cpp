/*
 * Collects presses and releases between frames and settles them in DecideKeyState, which also
 * records the held keys in a ring buffer. The repeat and double-press tests read that buffer
 * backwards, so their intervals count decisions, not time.
 */
#include "input/keys/Keypad.h"

#include "app/FormBase.h"
#include "graphics/screen/UIComponent.h"
#include "input/keys/KeyCodes.h"

#include <utility>

namespace lumistra {

void Keypad::DecideKeyState() {
    const int next = keyEventState_ | keyStateWork_;
    // Must come before keyState_ is replaced: with 0b01 held before and 0b11 now, only 0b10 went
    // down.
    keyPulse_ = next & ~keyState_ & ~keyPulseInvalid_;
    keyState_ = next;
    keyStateWork_ &= ~(KeyCodes::KEY_SOFT1 | KeyCodes::KEY_SOFT2); // these two are held for one frame only
    keyEventState_ = keyPulseInvalid_ = 0;
    keyBack_ = std::exchange(keyBackWork_, false);
    physicalInput_ = std::exchange(physicalInputWork_, false);
    keyBuffer_[keyBufIndex_] = next;
    keyBufIndex_ = (keyBufIndex_ + 1) % KEYBUFFER_SIZE;
}

void Keypad::ClearKeyBuffer() {
    keyBuffer_.fill(0);
    keyBufIndex_ = 0;
    keyPulse_ = keyEventState_ = keyStateWork_ = keyState_ = 0;
}

// What was held so many decisions ago; 0 is the present frame.
int Keypad::History(int framesAgo) const {
    // keyBufIndex_ already points past the present frame. At index 0, the present frame is -1,
    // which wraps to 59.
    const int index = (keyBufIndex_ - 1 - framesAgo) % KEYBUFFER_SIZE;
    return keyBuffer_[index < 0 ? index + KEYBUFFER_SIZE : index];
}

bool Keypad::GetKeyPulse(int key) {
    return key == KeyCodes::KEY_BACK ? std::exchange(keyBack_, false) : (keyPulse_ & key) != 0;
}
bool Keypad::CheckKeyPulse(int key) {
    const bool isPulse = GetKeyPulse(key);
    // KEY_BACK is left out because its value, 0x8001, contains the bit of KEY_0 and would wipe
    // that key's pulse.
    if (key != KeyCodes::KEY_BACK) keyPulse_ &= ~key;
    return isPulse;
}

bool Keypad::CheckKeyRepeat(int key, int interval) const {
    if (InvalidKeyRepeat) return CheckKeyState(key);
    if ((History(0) & key) == 0) return false;
    if ((History(1) & key) == 0) return true;
    // With an interval of 3, a key held alone answers true when pressed, false for two frames,
    // then true in every frame.
    for (int i = 2; i <= interval; ++i) { // another key ends it
        const int held = History(i);
        if ((held & key) == 0 || (held & ~key) != 0) return false;
    }
    return true;
}

bool Keypad::CheckKeyDouble(int key, int interval) const {
    if ((History(0) & key) == 0 || (History(1) & key) != 0) return false;
    // Starts at 2 because the key was up one frame ago. The latest earlier frame with anything
    // held decides, and it must show this key alone.
    for (int i = 2; i <= interval + 1; ++i) {
        if (const int held = History(i)) return (held & ~key) == 0;
    }
    return false;
}

void Keypad::Hold(int key, bool isPhysical) {
    keyStateWork_ |= key;
    physicalInputWork_ = isPhysical;
}
void Keypad::Release(int key, bool isPhysical) {
    keyStateWork_ &= ~key;
    physicalInputWork_ = isPhysical;
}
void Keypad::Click(int key, bool isPhysical) {
    keyEventState_ |= key;
    physicalInputWork_ = isPhysical;
}
void Keypad::ClickImmediate(int key, bool isPhysical) {
    keyPulse_ |= key;
    physicalInput_ = isPhysical;
}
void Keypad::SetPulseEnable(int key, bool enable) {
    // Lasts for one decision, which clears the mask.
    keyPulseInvalid_ = enable ? keyPulseInvalid_ & ~key : keyPulseInvalid_ | key;
}

std::string Keypad::ToString() const {
    const std::string owner = form_ ? form_->ToString() : component_ ? component_->Name : "default";
    return "[" + owner + "] " + std::to_string(keyPulse_);
}

} // namespace lumistra
