#pragma once
// A slice of a sprite animation's frame: layers that follow each other and lie at the same depth among other things.

#include "base/Rect.h"

#include <array>
#include <vector>

namespace lumistra {

struct DepthInfo {
    int depth = 0;    // times the scale
    int x = 0, y = 0; // where the depth is measured, from the point at which the animation is drawn
    int scale = 1;
    int start = 0, length = 0; // layers
    bool isDefaultDepth = true;
    Rect bound;                                 // around what is drawn
    std::vector<std::array<int, 4>> depthLines; // x1, y1, x2, y2

    int GetLast() const { return start + length - 1; }
};

} // namespace lumistra
