#include "input/keys/KInput.h"

#include "graphics/screen/Canvas.h"

namespace lumistra {

void KInput::Update() {
    anyKey = engine::Input::AnyKey();
    anyKeyboard = anyJoystick = false;
    wheel_ = engine::Input::Wheel();
    Canvas::GetInstance().NoteFirstFinger();
}

} // namespace lumistra
