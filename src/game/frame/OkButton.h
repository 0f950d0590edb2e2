#pragma once
// The button in the bar below a window that shows something and waits until it has been seen.

#include "game/frame/WindowTools.h"

#include <string_view>

namespace lumistra {

inline void DrawOkButton(Graphics& g, int y, bool isSelected = true, std::string_view caption = "了解", int width = 50) {
    constexpr int CENTER = 120, HEIGHT = 17;
    if (isSelected) WindowTools::FillBox(g, CENTER - width / 2, y, width, HEIGHT, WindowTools::SC_WINDOW_SELECT);
    WindowTools::DrawLabel(g, caption, CENTER, y + 3, WindowTools::SC_WINDOW_WHITE, WindowTools::CENTERED, width - 4);
    if (isSelected) WindowTools::DrawFinger(g, CENTER + width / 2 + 4, y + 10);
}

} // namespace lumistra
