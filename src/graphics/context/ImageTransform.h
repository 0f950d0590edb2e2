#pragma once
// The place, size and rotation of an image as a transform in fixed point, with 12 binary places.

#include "base/Point.h"

#include <array>

namespace lumistra {

struct ImageTransform {
    int x = 0, y = 0;
    float scaleX = 1, scaleY = 1, rotate = 0; // degrees
    int localX = 0, localY = 0;               // moved before it is scaled and turned
    // Of the image alone: its own offset moves with the local one, its own scale only changes its size.
    int imageTransX = 0, imageTransY = 0;
    float imageScaleX = 1, imageScaleY = 1;

    // A pixel u, v of the image comes to (t[0] * u + t[1] * v + t[2], t[3] * u + t[4] * v + t[5]) / 4096.
    std::array<int, 6> GetTransform() const;
    Point GetPoint() const; // where its corner lies
};

} // namespace lumistra
