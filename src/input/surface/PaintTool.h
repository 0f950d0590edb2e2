#pragma once
// A tool for developers: rectangles that are drawn over the first surface with the mouse, and tell their place and size. With
// Shift held, the primary button draws a rectangle or moves a corner, and the secondary one removes a rectangle.

#include "base/Point.h"
#include "core/Box.h"

#include <array>
#include <optional>
#include <vector>

namespace lumistra {

class Graphics;
class SurfaceBase;

class PaintTool {
public:
    using Corners = std::array<PointF, 2>; // opposite ones

    // The mouse on the surface, in its units.
    struct Mouse {
        float x = 0, y = 0;
        bool isHeld = false, wentDown = false, rightWentDown = false;
    };
    static Mouse ReadMouse(const SurfaceBase& surface);
    static bool IsShiftHeld();

    void Update(SurfaceBase& surface); // once a frame
    void Use(const Mouse& mouse, float width, float height);
    void Release() { current_.reset(); } // nothing is being moved
    void Draw(Graphics& g, SurfaceBase& surface) const;

    const std::vector<Corners>& GetRects() const { return rects_; }
    static Box GetPaintRect(const Corners& corners);

    // A corner of a rectangle, clockwise from the upper left.
    struct Handle {
        int rect = -1, corner = -1;

        explicit operator bool() const { return rect >= 0; }
        friend bool operator==(const Handle&, const Handle&) = default;
    };
    static std::array<PointF, 4> GetPaintHandlePoint(const Corners& corners);
    Handle GetSelectPaintPoint(float x, float y) const; // the nearest one in reach, or none

private:
    void Grab(const Handle& handle);
    void DrawHandles(Graphics& g, int rect, const Handle& pointed) const;

    std::vector<Corners> rects_;
    std::optional<int> current_;   // the rectangle that is being drawn or changed
    std::size_t movingCorner_ = 0; // of its two
};

} // namespace lumistra
