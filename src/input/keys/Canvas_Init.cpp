// The start of the canvas.

#include "graphics/screen/Canvas.h"

namespace lumistra {

void Canvas::Init() {}

} // namespace lumistra
