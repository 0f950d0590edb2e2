#pragma once
// What the windows of a new game are made of: rows with a label on the left and a choice on the right.

#include "game/frame/WindowTools.h"

#include <string_view>

namespace lumistra {

struct ChoiceRow {
    const char* label;
    int y, height;
};

class ChoiceRows {
public:
    static constexpr int LEFT = 18, LABEL_WIDTH = 72, VALUE_X = 96, VALUE_WIDTH = 123, MIDDLE = VALUE_X + VALUE_WIDTH / 2;

    // The touch selects the row; isEntry: it decides at once.
    static void DrawRow(Graphics& g, const ChoiceRow& row, int number, bool isSelected, bool isEntry);
    // To the choices before and after. A touch also selects the row; arrows that are not in use are only a picture.
    static void DrawArrows(Graphics& g, int y, int number, bool isInUse, int left = VALUE_X + 4,
                           int right = VALUE_X + VALUE_WIDTH - 12);
    static void DrawCount(Graphics& g, int index, int count, int x, int y); // 2/5, ends at x
    // Under the window.
    static void DrawHint(Graphics& g, std::string_view text, int y);
};

} // namespace lumistra
