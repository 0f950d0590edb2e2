#include "input/keys/KInput.h"

namespace lumistra {

void KInput::Update() {
    anyKey = engine::Input::AnyKey();
    anyKeyboard = anyJoystick = false;
    wheel_ = engine::Input::Wheel();
}

} // namespace lumistra
