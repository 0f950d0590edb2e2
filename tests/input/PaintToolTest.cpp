/*
 * Draws rectangles with a pointer on a surface of 240 by 280 units. A press either takes hold of a
 * corner or begins a rectangle, drags move that corner, and a release ends the stroke.
 */
#include "input/surface/PaintTool.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class PaintToolTest : public testing::Test {
protected:
    void Press(float x, float y) { tool.Use({x, y, true, true}, WIDTH, HEIGHT); }
    void Drag(float x, float y) { tool.Use({x, y, true}, WIDTH, HEIGHT); }
    void Paint(float x1, float y1, float x2, float y2) {
        Press(x1, y1);
        Drag(x2, y2);
        tool.Release();
    }
    Box Rect(std::size_t index) const { return PaintTool::GetPaintRect(tool.GetRects().at(index)); }

    static constexpr float WIDTH = 240, HEIGHT = 280;
    PaintTool tool;
};

TEST_F(PaintToolTest, MeasuresWholeUnits) {
    // Corners become whole first, 10.95 to 11 and 5.5 to 5; the size is their difference, 30 - 11
    // = 19 and 20 - 5 = 15.
    EXPECT_EQ(PaintTool::GetPaintRect({PointF(10.95f, 20, 0), PointF(30, 5.5f, 0)}), (Box{11, 5, 19, 15}));
}

TEST_F(PaintToolTest, GrabsANearCornerOrStartsARectangle) {
    Paint(50, 60, 100, 90);
    EXPECT_EQ(Rect(0), (Box{50, 60, 50, 30}));
    Press(100, 54); // 5 units from the upper right corner's handle
    Drag(120, 40);
    tool.Release();
    // The corner jumps to the pointer, to y 40 instead of 60 - 14 = 46, while the opposite one
    // stays at (50, 90).
    EXPECT_EQ(Rect(0), (Box{50, 40, 70, 50}));
    Press(120, 32); // 7 units
    Drag(500, -10); // the surface ends before
    EXPECT_EQ(tool.GetRects().size(), 2u);
    EXPECT_EQ(Rect(1), (Box{120, 0, 120, 32}));
}

TEST_F(PaintToolTest, RemovesTheLastRectangle) {
    Paint(50, 60, 100, 90);
    Paint(150, 160, 200, 190);
    tool.Use({0, 0, false, false, true}, WIDTH, HEIGHT);
    ASSERT_EQ(tool.GetRects().size(), 1u);
    EXPECT_EQ(Rect(0).x, 50);
}

} // namespace
} // namespace lumistra
