// Hints to the buttons of a controller.

#include "graphics/screen/Canvas.h"

namespace lumistra {

void Canvas::ResetJoystickButtonDraw() {}
void Canvas::DrawJoystickButtons(Graphics&) {}

} // namespace lumistra
