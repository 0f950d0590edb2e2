#pragma once
// The sign beside the shops' fame.

namespace lumistra {

class Graphics;

void DrawFameSign(Graphics& g, int x, int y);

} // namespace lumistra
