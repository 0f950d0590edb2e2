// What the player holds on the keyboard.

#include "graphics/screen/Canvas.h"

namespace lumistra {

void Canvas::DecideKeyState() {
    CurrentKeypad().DecideKeyState();
}
bool Canvas::AskJoystick() {
    return false;
}
void Canvas::ClearKeyBuffer() {
    CurrentKeypad().ClearKeyBuffer();
}
bool Canvas::CheckKeyState(int key) {
    return CurrentKeypad().CheckKeyState(key);
}

} // namespace lumistra
