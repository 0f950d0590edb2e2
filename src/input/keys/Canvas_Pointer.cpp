// Fingers and the mouse on their way to the surfaces.

#include "graphics/screen/Canvas.h"

namespace lumistra {

void Canvas::OnInputUpdate() {}
void Canvas::DrawTouchEffect(Graphics&) {}

} // namespace lumistra
