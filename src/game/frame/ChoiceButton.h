/*
 * Draws answers as boxes with a number each; the box whose number equals the selected one is
 * marked and gets the finger at its right.
 */
#pragma once
// One of several answers in a window. Only the button itself takes touches.

#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"

#include <string_view>

namespace lumistra {

inline void DrawChoiceButton(Graphics& g, int x, int y, int number, int selected, std::string_view label, int finger = 13) {
    constexpr int WIDTH = 84;
    WindowTools::Draw_winSelectBox(g, x, y, WIDTH, number == selected, GameView::VALUE_SELECT, number);
    WindowTools::DrawLabel(g, label, x + WIDTH / 2, y + 5, WindowTools::SC_WINDOW_WHITE, WindowTools::CENTERED, WIDTH - 8);
    if (number == selected) WindowTools::DrawFinger(g, x + WIDTH + 1, y + finger);
}

inline void DrawTwoChoices(Graphics& g, int y, int selected, std::string_view first, std::string_view second) {
    constexpr int FINGER = 11;
    // The first box ends at 118, which leaves 7 before the second; the finger of the first begins
    // at 119.
    DrawChoiceButton(g, 34, y, 0, selected, first, FINGER);
    DrawChoiceButton(g, 125, y, 1, selected, second, FINGER);
}

} // namespace lumistra
