// The rules that points, sizes, rectangles and their kin share, and what each of them adds.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/Cylinder.h"
#include "base/Padding.h"
#include "base/Point.h"
#include "base/Rect.h"
#include "base/Size.h"

#include <gtest/gtest.h>

#include <limits>

namespace lumistra {
namespace {

// Values can be copied as plain bytes. Fractions do not turn into whole numbers unasked: Point
// needs an explicit conversion, and Size has none from SizeF.
static_assert(std::is_trivially_copyable_v<RectF>);
static_assert(!std::is_convertible_v<PointF, Point> && !std::is_constructible_v<Size, SizeF>);

// Whether a value is absent is a mark of its own beside the numbers, so a point at zero is
// present. The operator == takes two marked points as equal whatever their numbers, while Equals
// tells them apart.
TEST(MarkedValue, AbsentIsNotZero) {
    EXPECT_TRUE(Point::Null == nullptr);
    EXPECT_TRUE(!Point::Null);
    EXPECT_TRUE(Point(0, 0, 0) != nullptr);
    EXPECT_TRUE(Point::Null != Point());
    EXPECT_EQ(Point(1, 2, 3, true), Point::Null);
    EXPECT_FALSE(Point(1, 2, 3, true).Equals(Point::Null));
    EXPECT_EQ(Point(1, 2, 3).GetHashCode(), Point(1, 2, 3).GetHashCode());

    Rect rect = Rect::Null;
    // Set fills in the numbers but leaves the mark, so the rectangle stays empty and contains no
    // point.
    rect.Set(0, 0, 10, 10);
    EXPECT_TRUE(rect.IsEmpty());
    EXPECT_FALSE(rect.Contains(5, 5));
}

TEST(MarkedValue, HasATextForm) {
    EXPECT_EQ(Point::Null.ToString(), "null");
    EXPECT_EQ(Point(3, -1, 0).ToString(), "( X:3 Y:-1 H:0 )");
    EXPECT_EQ(SizeF(1.5f, 0.25f).ToString(), "( Width:1.5 Height:0.25 )");
    EXPECT_EQ(Padding(1, 2, 3, 4).ToString(), "( Left:1 Top:2 Right:3 Bottom:4 )");
    EXPECT_EQ(Cylinder(1, 2, 3, 4, 5).ToString(), "( X:1 Y:2 H:3 Height:5 Radius:4 )");
}

TEST(MarkedValue, IsStoredAsItsNumbersOnly) {
    ByteArrayOutputStream output;
    // An absent value is refused before a single byte is written, as the size of 0 shows.
    EXPECT_THROW(Rect::Null.Serialize(output), NullReferenceException);
    EXPECT_EQ(output.Size(), 0);
    Cylinder(1, 2, 3, 4, -5).Serialize(output);
    PointF(1, 2, 3).Serialize(output);
    const Bytes data = output.ToByteArray();
    // Each number takes four bytes, the highest first: -5 becomes FF FF FF FB, and 1.0f becomes 3F
    // 80 00 00. The cylinder's radius 4 goes before its height -5.
    EXPECT_EQ(data, (Bytes{0,    0,    0,    1,    0,    0,    0, 2, 0,    0, 0, 3, 0,    0,    0, 4,
                           0xFF, 0xFF, 0xFF, 0xFB, 0x3F, 0x80, 0, 0, 0x40, 0, 0, 0, 0x40, 0x40, 0, 0}));

    ByteArrayInputStream input(data);
    Cylinder cylinder;
    cylinder.Deserialize(input);
    EXPECT_EQ(cylinder, Cylinder(1, 2, 3, 4, -5));
    // Reading replaces the numbers and not the mark, so a target that was absent stays absent.
    PointF absent = PointF::Null;
    absent.Deserialize(input);
    EXPECT_EQ(absent.H, 3);
    EXPECT_TRUE(absent.IsEmpty());
}

// A circle has a mark, and so has the position within it. The operator == ignores that of the
// position, Equals sees it, and the conversion to CircleF drops it.
TEST(Circle, ComparesOnlyItsOwnMark) {
    const Circle circle(Point::Null, 3);
    EXPECT_EQ(circle, Circle(0, 0, 0, 3));
    EXPECT_FALSE(circle.Equals(Circle(0, 0, 0, 3)));
    EXPECT_FALSE(CircleF(circle).Position.IsEmpty());
    EXPECT_EQ(Cylinder(CylinderF(1.5f, 0, 0, 2.5f, 3.5f)), Cylinder(1, 0, 0, 2, 3));
}

TEST(Point, CalculatesFieldByField) {
    constexpr int LEAST = std::numeric_limits<int>::min();
    EXPECT_EQ(Point(1, 2, 3) + Point(4, 5, 6), Point(5, 7, 9));
    // Division cuts toward zero: -7 / 2 gives -3. A zero divisor gives 0 for that field instead of
    // failing.
    EXPECT_EQ(Point(7, -7, 1) / 2, Point(3, -3, 0));
    EXPECT_EQ(Point(7, -3, 0) / 0, Point(0, 0, 0));
    // The least int divided by -1 does not fit an int and is undefined in plain C++; here it stays
    // the least int.
    EXPECT_EQ(Point(LEAST, 0, 0) / Point(-1, 0, 1), Point(LEAST, 0, 0));
    EXPECT_EQ(-PointF(1, 2, 3) * 2, PointF(-2, -4, -6));
    EXPECT_EQ(PointF(1, 2, 3) + Point(1, 1, 1), PointF(2, 3, 4));

    // Operators that change a point in place keep its mark, while those that make a new point give
    // one that is present.
    Point absent = Point::Null;
    EXPECT_TRUE((++absent).IsEmpty());
    EXPECT_EQ(absent.X, 1);
    EXPECT_FALSE((+absent).IsEmpty());
    EXPECT_FALSE((absent + 1).IsEmpty());
}

// The length counts X and Y alone: 3 and 4 give 5. Normalize leaves H as it is, so SetLength(10)
// takes (3, 4, 2) through (0.6, 0.8, 2) to (6, 8, 20).
TEST(Point, HasItsLengthOnTheGround) {
    EXPECT_EQ(Point(3, 4, 7).Normalize(), PointF(3 / 5.0f, 4 / 5.0f, 7));
    EXPECT_TRUE(Point::Null.Normalize().IsEmpty());
    PointF point(3, 4, 2);
    point.SetLength(10);
    EXPECT_NEAR(point.X, 6, 1e-5);
    EXPECT_NEAR(point.Y, 8, 1e-5);
    EXPECT_FLOAT_EQ(point.H, 20);
}

// Fractions are cut toward zero, -1.5 to -1. Going from PointF to Point loses the mark; the other
// conversions here keep it.
TEST(MarkedValue, ConversionsKeepTheMarkExceptFromPointF) {
    EXPECT_EQ(Point(PointF(-1.5f, 2.5f, 0)), Point(-1, 2, 0));
    EXPECT_FALSE(Point(PointF::Null).IsEmpty());
    EXPECT_TRUE(PointF(Point::Null).IsEmpty());
    EXPECT_TRUE(Rect(RectF::Null).IsEmpty());
    EXPECT_TRUE(Padding(PaddingF::Null).IsEmpty());
    EXPECT_TRUE(SizeF(Size::Null).IsEmpty());
    // The second number of the vector becomes H and the third Y.
    EXPECT_EQ(PointF(Vector3D(1, 2, 3)), PointF(1, 3, 2));
}

// The left and top edges belong to the rectangle, the right and bottom ones do not, and a negative
// width contains nothing. The centre adds half the size, cut toward zero: 1 + 5 / 2 = 3, and 0 +
// -5 / 2 = -2.
TEST(Rect, IsHalfOpen) {
    constexpr Rect RECT(0, 0, 10, 5);
    EXPECT_TRUE(RECT.Contains(0, 0));
    EXPECT_FALSE(RECT.Contains(10, 0));
    EXPECT_FALSE(RECT.Contains(0, 5));
    EXPECT_FALSE(Rect(0, 0, -5, 5).Contains(-1, 1));
    EXPECT_EQ(Rect(1, 1, 5, 5).Center(), Point(3, 3, 0));
    EXPECT_EQ(Rect(0, 0, -5, -5).Center(), Point(-2, -2, 0));
}

TEST(Rect, ScalesToFractionsOnlyByFractions) {
    EXPECT_EQ(Rect(1, 2, 3, 5) / 2, Rect(0, 1, 1, 2));
    EXPECT_EQ(Rect(1, 2, 3, 5) / 0, Rect(0, 0, 0, 0));
    EXPECT_EQ(Rect(1, 2, 3, 5) * 0.5f, RectF(0.5f, 1, 1.5f, 2.5f));
    EXPECT_EQ(RectF(1, 2, 3, 5) / 2, RectF(0.5f, 1, 1.5f, 2.5f));

    Rect rect(1, 1, 5, 5);
    // SetLeft moves the rectangle and keeps its width of 5. SetBottom keeps the top at 1 and
    // changes the height to 10 - 1 = 9.
    rect.SetLeft(3);
    rect.SetBottom(10);
    EXPECT_EQ(rect, Rect(3, 1, 5, 9));
}

TEST(Padding, KnowsWhatItAdds) {
    // The width is left plus right, 1 + 3, and the height top plus bottom, 2 + 4.
    EXPECT_EQ(Padding(1, 2, 3, 4).Size(), Size(4, 6));
    EXPECT_EQ(PaddingF(1.5f).Size(), SizeF(3, 3));
}

} // namespace
} // namespace lumistra
