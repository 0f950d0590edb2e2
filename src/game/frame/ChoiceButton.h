#pragma once
// One of several answers in a window. Only the button itself takes touches.

#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"

namespace lumistra {

inline void DrawChoiceButton(Graphics& g, int x, int y, int number, int selected, std::string_view label) {
    constexpr int WIDTH = 84;
    WindowTools::Draw_winSelectBox(g, x, y, WIDTH, number == selected, GameView::VALUE_SELECT, number);
    WindowTools::DrawLabel(g, label, x + WIDTH / 2, y + 5, WindowTools::SC_WINDOW_WHITE, WindowTools::CENTERED, WIDTH - 8);
    if (number == selected) WindowTools::DrawFinger(g, x + WIDTH + 1, y + 13);
}

} // namespace lumistra
