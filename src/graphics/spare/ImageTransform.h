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

    void Init() { *this = {}; }
    void Copy(const ImageTransform& from) { *this = from; }
    // What is not given is as at the start.
    void Set(int toX, int toY, float toScaleX, float toScaleY, float angle, int toLocalX = 0, int toLocalY = 0, int transX = 0,
             int transY = 0, float imageToScaleX = 1, float imageToScaleY = 1) {
        *this = {toX, toY, toScaleX, toScaleY, angle, toLocalX, toLocalY, transX, transY, imageToScaleX, imageToScaleY};
    }
    void SetPosition(int toX, int toY) { x = toX, y = toY; }
    void SetScale(float scale) { SetScale(scale, scale); }
    void SetScale(float sx, float sy) { scaleX = sx, scaleY = sy; }
    void SetRotate(float angle) { rotate = angle; }
    void SetLocalOffset(int offsetX, int offsetY) { localX = offsetX, localY = offsetY; }

    // A pixel u, v of the image comes to (t[0] * u + t[1] * v + t[2], t[3] * u + t[4] * v + t[5]) / 4096.
    std::array<int, 6> GetTransform() const;
    Point GetPoint() const; // where its corner lies
    static Point GetPoint(int x, int y, float scaleX, float scaleY, float rotate, int localX, int localY) {
        return ImageTransform{x, y, scaleX, scaleY, rotate, localX, localY}.GetPoint();
    }
};

} // namespace lumistra
