#pragma once
// The button in the bar below a window that shows something and waits until it has been seen.

#include "game/frame/WindowTools.h"

namespace lumistra {

inline void DrawOkButton(Graphics& g, int y, bool isSelected = true) {
    constexpr int X = 95, WIDTH = 50, HEIGHT = 17, LIGHT = 0xFFA207;
    if (isSelected) WindowTools::FillBox(g, X, y, WIDTH, HEIGHT, LIGHT);
    WindowTools::DrawLabel(g, "了解", X + WIDTH / 2, y + 3, WindowTools::SC_WINDOW_WHITE, WindowTools::CENTERED, WIDTH - 4);
    if (isSelected) WindowTools::DrawFinger(g, X + WIDTH + 4, y + 10);
}

} // namespace lumistra
