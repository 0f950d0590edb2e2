#pragma once
// A slice of a sprite animation's frame: layers that follow each other and lie at the same depth among other things. Seb makes
// them of the marks between its layers, and draws them one by one.

#include "base/Rect.h"
#include "core/Ref.h"
#include "graphics/sprite/Sprite.h"

#include <vector>

namespace lumistra {

class Seb;

struct DepthInfo {
    struct Line {
        int x1, y1, x2, y2;
    };

    Ptr<const Seb> seb_; // whose layers these are
    int depth = 0;       // times the scale
    int scale = 1;
    bool isDefaultDepth = true;     // no mark of the kind TEXID_HIDERECT told it
    int x = 0, y = 0;               // where the depth is measured, from the point at which the animation is drawn
    int start = 0, length = 0;      // layers
    Rect bound = Rect::Null;        // around what they show
    std::vector<Line> depthLines{}; // of a TEXID_HIDELINE mark, times the first scale; their uppermost end is the depth

    int GetLast() const { return start + length - 1; }
    void CreateDepthLines(const Sprite& mark, int byScale);
    void SetBoundingRect(int x, int y, int width, int height) { bound = {x, y, width, height}; }
    Rect GetBoundingRect(int atX, int atY) const { return {atX + bound.X, atY + bound.Y, bound.Width, bound.Height}; }
};

} // namespace lumistra
