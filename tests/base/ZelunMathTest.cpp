/*
 * Checks plane geometry, projection, integer and float arithmetic, grid lines and sorting with
 * numbers small enough to verify by hand. The cases concentrate on borders: touching shapes,
 * parallel lines, shapes without extent and input without a direction. Vector3D arguments are
 * generally measured in x and z, PointF arguments in their first two coordinates, so the same
 * figures can mean different places in the two forms.
 */
#include "base/ZelunMath.h"
#include "base/Transform.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace lumistra {
namespace {

constexpr float NONE = std::numeric_limits<float>::quiet_NaN();

TEST(ZelunMath, RectangleEdgesAreOutsideForPointsAndTouchForRectangles) {
    // The point's x equals the left edge at 5, which is outside; 6 is inside.
    EXPECT_FALSE(ZelunMath::CheckHitPointRect(5, 5, 5, 0, 10, 10));
    EXPECT_TRUE(ZelunMath::CheckHitPointRect(6, 5, 5, 0, 10, 10));
    EXPECT_TRUE(ZelunMath::CheckHitPointRect(PointF(5.5f, 5, 0), RectF(5, 0, 10, 10)));
    EXPECT_TRUE(ZelunMath::CheckHitRect(0, 0, 10, 10, 10, 0, 5, 5));
    EXPECT_FALSE(ZelunMath::CheckHitRect(RectF(0, 0, 10, 10), RectF(10.5f, 0, 5, 5)));
    // Comparisons with NaN are false, so a hit decided as "not a miss" would wrongly come out true
    // here.
    EXPECT_FALSE(ZelunMath::CheckHitRect(RectF(0, 0, 10, 10), RectF(NONE, 0, 5, 5)));
}

TEST(ZelunMath, RimsAndVerticesAreInside) {
    // The height 99 is ignored: 3 * 3 + 4 * 4 = 25 lies exactly on the rim of radius 5. The PointF
    // below gives 9 + 16.81, just beyond it.
    EXPECT_TRUE(ZelunMath::CheckHitPointCircle(Vector3D(3, 99, 4), Vector3D(), 5));
    EXPECT_FALSE(ZelunMath::CheckHitPointCircle(PointF(3, 4.1f, 0), CircleF(0, 0, 0, 5)));
    EXPECT_TRUE(ZelunMath::CheckHitCircle(CircleF(0, 0, 0, 2), CircleF(5, 0, 0, 3)));
    EXPECT_TRUE(ZelunMath::CheckHitPointBox(Vector3D(1, 2, 3), {1, 1, 1}, {3, 3, 3}));
    EXPECT_FALSE(ZelunMath::CheckHitPointBox(Vector3D(1, 4, 3), {1, 1, 1}, {3, 3, 3}));

    const PointF a(0, 0, 0), b(4, 0, 0), c(0, 4, 0);
    // The slanted side is x + y = 4, so (2, 2) lies on it and (3, 2) is outside. Swapping b and c
    // in the next check shows that the winding does not matter.
    EXPECT_TRUE(ZelunMath::CheckHitPointTriangle(PointF(2, 2, 0), a, b, c));
    EXPECT_TRUE(ZelunMath::CheckHitPointTriangle(b, a, c, b));
    EXPECT_FALSE(ZelunMath::CheckHitPointTriangle(PointF(3, 2, 0), a, b, c));
    EXPECT_TRUE(ZelunMath::CheckHitPointTriangle(c, a, a, a));
}

TEST(ZelunMath, PolygonLeavesOutItsFirstEdge) {
    // The first edge runs from (0, 0) to (4, 0), so (2, 0) is out although (4, 2) on the second
    // edge is in. An empty polygon contains the point.
    const PointF square[] = {{0, 0, 0}, {4, 0, 0}, {4, 4, 0}, {0, 4, 0}};
    EXPECT_TRUE(ZelunMath::IsContainPoint(square, 2, 2));
    EXPECT_TRUE(ZelunMath::IsContainPoint(square, 4, 2));
    EXPECT_FALSE(ZelunMath::IsContainPoint(square, 2, 0));
    EXPECT_FALSE(ZelunMath::IsContainPoint(square, 5, 2));
    EXPECT_TRUE(ZelunMath::IsContainPoint(std::span<const Vector3D>(), 5, 2));
}

TEST(ZelunMath, SegmentsCrossInAPoint) {
    int cross[2];
    EXPECT_TRUE(ZelunMath::CheckHitLine(0, 0, 10, 0, 5, -5, 5, 5, cross));
    EXPECT_EQ(cross[0], 5);
    EXPECT_EQ(cross[1], 0);
    EXPECT_TRUE(ZelunMath::CheckHitLine(0, 0, 10, 0, 10, 0, 10, 5));
    // Segments on one line have no single crossing point and count as a miss here, unlike in
    // CheckHitLinePlane.
    EXPECT_FALSE(ZelunMath::CheckHitLine(0, 0, 10, 0, 5, 0, 15, 0));
    EXPECT_FALSE(ZelunMath::CheckHitLine(0, 0, 10, 0, 5, 1, 5, 5));

    const Hit hit = ZelunMath::CheckHitLine(PointF(0, 0, 7), PointF(4, 4, 0), PointF(0, 4, 0), PointF(4, 0, 0));
    EXPECT_TRUE(hit.IsHit());
    // The third coordinate is taken over from the first point; halfway between 7 and 0 it would be
    // 3.5.
    EXPECT_EQ(hit.CrossPoint, PointF(2, 2, 7));
    EXPECT_FALSE(Hit() || Hit(false));

    float tooLong[3];
    EXPECT_THROW(ZelunMath::CheckHitLine(0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 0.f, 1.f, tooLong), OutOfRangeException);
}

TEST(ZelunMath, SegmentsOnOneLineMeetWhereTheyOverlap) {
    struct Case {
        float b1x, b1y, b2x, b2y;
        bool expected;
    };
    for (const Case& c :
         {Case{5, 0, 15, 0, true}, {10, 0, 15, 0, true}, {11, 0, 15, 0, false}, {5, 1, 5, 5, false}, {5, 0, 5, 5, true}})
        EXPECT_EQ(ZelunMath::CheckHitLinePlane(0, 0, 10, 0, c.b1x, c.b1y, c.b2x, c.b2y), c.expected) << c.b1x << " " << c.b1y;
}

TEST(ZelunMath, SegmentMeetsRectangle) {
    // The rectangle spans x and z from 0 to 10. A segment wholly inside it meets it, as does one
    // through the corner (0, 0) or along an edge.
    const auto meets = [](const Vector3D& p1, const Vector3D& p2) { return ZelunMath::CheckHitLineRect(p1, p2, 0, 0, 10, 10); };
    EXPECT_TRUE(meets({2, 0, 2}, {3, 0, 3}));
    EXPECT_TRUE(meets({-1, 0, 1}, {1, 0, -1}));
    EXPECT_TRUE(meets({2, 0, 0}, {5, 0, 0}));
    EXPECT_FALSE(meets({-1, 0, 0}, {0, 0, -1}));
}

TEST(ZelunMath, SegmentEntersCircle) {
    struct Case {
        float x, way;
        bool expected;
    };
    // The second argument is the way to go, not the end: from -10 a way of 4 stops at -6, short of
    // the rim at -5. Starting inside is no entry, but starting on the rim and moving inwards is.
    for (const Case& c : {Case{-10, 20, true}, {-10, 4, false}, {0, 20, false}, {-5, 1, true}, {-10, 0, false}})
        EXPECT_EQ(ZelunMath::CheckHitLineCircle({c.x, 0, 0}, {c.way, 0, 0}, {0, 0, 0}, 5), c.expected) << c.x << " " << c.way;

    Vector3D cross;
    // The path keeps z at 5 and so only grazes the rim, at x 0.
    EXPECT_TRUE(ZelunMath::CheckHitLineCircle({-10, 3, 5}, {20, 0, 0}, {0, 0, 0}, 5, &cross));
    EXPECT_EQ(PointF(cross), PointF(0, 5, 0));
    // This form takes the end point instead. The rim at -5 comes after 5 of 20 units, so DeltaTime
    // is 0.25 and the third coordinate 0.25 * 20 = 5.
    const Hit hit = ZelunMath::CheckHitLineCircle(PointF(-10, 0, 0), PointF(10, 0, 20), CircleF(0, 0, 0, 5));
    EXPECT_EQ(hit.CrossPoint, PointF(-5, 0, 5));
    EXPECT_EQ(hit.DeltaTime, 0.25f);
}

TEST(ZelunMath, LinesCrossBeyondTheirPoints) {
    EXPECT_EQ(ZelunMath::GetCrossLine(PointF(0, 0, 0), PointF(1, 1, 0), PointF(9, 5, 0), PointF(8, 5, 0)), PointF(5, 5, 0));
    // Parallel lines yield a coordinate that is not finite instead of an exception, so callers
    // must check for it.
    EXPECT_FALSE(std::isfinite(ZelunMath::GetCrossLine(0, 0, 1, 0, 0, 1, 1, 1).x_));
    // The result is the foot of the perpendicular from (3, 7) to the line. The third coordinate
    // rises by 2 per unit of x, giving 6.
    EXPECT_EQ(ZelunMath::GetCrossPlane(PointF(0, 0, 0), PointF(1, 0, 2), PointF(3, 7, 0)).CrossPoint, PointF(3, 0, 6));
    EXPECT_FALSE(ZelunMath::GetCrossPlane(Vector3D(1, 2, 3), Vector3D(1, 9, 3), Vector3D()));
    EXPECT_EQ(ZelunMath::GetLineSide(0, 1, 0, 0, 1, 0), 1);
    EXPECT_EQ(ZelunMath::GetLineSide(5, 0, 0, 0, 1, 0), 0);
}

TEST(ZelunMath, MeasuresAngles) {
    struct Case {
        float x, z, expected;
    };
    // Angle 0 points along positive z and grows towards positive x.
    for (const Case& c : {Case{0, 0, 0},
                          {0, 1, 0},
                          {1, 0, 90},
                          {0, -1, 180},
                          {-1, 0, 270},
                          {1, 1, 45},
                          {-1, 1, 315},
                          {-1, -1, 225},
                          {1, -1, 135}})
        EXPECT_FLOAT_EQ(ZelunMath::VecToAngle(c.x, c.z), c.expected) << c.x << " " << c.z;
    // The angle of the second vector is taken from that of the first: 90 - 0 = 90, and 0 - 90
    // wraps to 270. A zero vector has no direction and gives NaN here, where the form for one
    // vector gives 0.
    EXPECT_FLOAT_EQ(ZelunMath::VecToAngle(5, 0, 0, 2), 90);
    EXPECT_FLOAT_EQ(ZelunMath::VecToAngle(0, 2, 5, 0), 270);
    EXPECT_TRUE(std::isnan(ZelunMath::VecToAngle(0, 0, 5, 0)));
    EXPECT_EQ(ZelunMath::GetDifferenceAngle(350, 10), 20);
    EXPECT_EQ(ZelunMath::GetDifferenceAngle(10, 350), 20);
    // The result is not reduced to a single turn, so the angles should lie within one turn of each
    // other.
    EXPECT_EQ(ZelunMath::GetDifferenceAngle(10, 730), 360);
}

TEST(ZelunMath, FindsNormals) {
    EXPECT_EQ(ZelunMath::GetNormalVector({0, 0, 0}, {2, 0, 0}, {0, 2, 0}).z_, 1);
    EXPECT_THROW(ZelunMath::GetNormalVector({0, 0, 0}, {1, 1, 1}, {2, 2, 2}), ArithmeticException);
    EXPECT_EQ(ZelunMath::GetNormalVector2D(PointF(0, 0, 0), PointF(5, 0, 0)), PointF(0, -1, 0));
}

TEST(ZelunMath, ProjectionMovesItsMatrix) {
    Transform view;
    const auto first = ZelunMath::TransPoint(1, 2, 10, view, 90);
    EXPECT_FLOAT_EQ(first[0], 132);
    EXPECT_FLOAT_EQ(first[1], 144);
    EXPECT_EQ(first[2], 10);
    // TransPoint moves the view it is given by the point, so the second call starts at depth 10
    // and ends at 20. A caller that wants independent points must reset the view.
    EXPECT_EQ(ZelunMath::TransPoint(1, 2, 10, view, 90)[2], 20);
}

TEST(ZelunMath, PowersAndRoots) {
    EXPECT_EQ(ZelunMath::Pow(7, 0), 1);
    EXPECT_EQ(ZelunMath::Pow(7, -3), 1);
    EXPECT_EQ(ZelunMath::Pow(2, 31), std::numeric_limits<int>::min());

    // Roots are rounded down, except that the number just below a square already gives the next
    // root: 3 gives 2, 8 gives 3 and 15 gives 4.
    const std::int64_t roots[] = {0, 1, 1, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 3, 3, 4};
    for (int c = 0; c < 16; ++c) EXPECT_EQ(ZelunMath::Sqrt(c), roots[c]) << c;
    EXPECT_EQ(ZelunMath::Sqrt(std::numeric_limits<std::int64_t>::max()), 3037000499);

    EXPECT_FLOAT_EQ(ZelunMath::Cbrt(27), 3);
    EXPECT_FLOAT_EQ(ZelunMath::Cbrt(1e21f), 1e7f);
    EXPECT_FLOAT_EQ(ZelunMath::Cbrt(-2), -1.259921f);
    EXPECT_EQ(ZelunMath::Cbrt(0), 0);
}

TEST(ZelunMath, DescribesTriangles) {
    using Circle3 = std::array<float, 3>;
    EXPECT_EQ(ZelunMath::GetTriangleArea(0, 0, 4, 0, 0, 3), 6);
    // The sides are 4, 3 and 5, so area 6 over half the perimeter 6 gives radius 1. An escribed
    // radius is 6 / (6 - side): 3 for the side of 4, and 6 for the side of 5, which index 1
    // selects. Index 3 yields the inscribed circle again.
    EXPECT_EQ(ZelunMath::GetInscribedCircle(0, 0, 4, 0, 0, 3), (Circle3{1, 1, 1}));
    EXPECT_EQ(ZelunMath::GetCircumscribedCircle(0, 0, 4, 0, 0, 3), (Circle3{2, 1.5f, 2.5f}));
    EXPECT_EQ(ZelunMath::GetEscribedCircle(0, 0, 4, 0, 0, 3), (Circle3{3, -3, 3}));
    EXPECT_EQ(ZelunMath::GetEscribedCircle(0, 0, 4, 0, 0, 3, 1), (Circle3{6, 6, 6}));
    EXPECT_EQ(ZelunMath::GetEscribedCircle(0, 0, 4, 0, 0, 3, 3), (Circle3{1, 1, 1}));
}

TEST(ZelunMath, ThrowsReachAsFarAsTheyCan) {
    // The sine of twice the angle is 10 * 10 / (10 * 10) = 1, hence 45 degrees. With 11 it would
    // be 1.1, which no angle has, so the result is NaN.
    EXPECT_FLOAT_EQ(ZelunMath::GetArrivalAngle(10, 10, 10), 45);
    EXPECT_TRUE(std::isnan(ZelunMath::GetArrivalAngle(10, 10, 11)));
    EXPECT_THROW(ZelunMath::GetArrivalAngle(10, 10, -11), ArithmeticException);
    EXPECT_FLOAT_EQ(ZelunMath::GetArrivalDistance(10, 10, 45), 10);
    EXPECT_FLOAT_EQ(ZelunMath::GetArrivalSpeed(10, 45, 10), 10);
}

TEST(ZelunMath, WalksAlongGridLines) {
    bool isXInc;
    // The walk takes one step per cell along the longer axis and rounds the other; a tie walks
    // along x. From (0, 0) to (1, 3), x is 0.33 and then 0.67, rounded to 0 and 1.
    EXPECT_EQ(ZelunMath::GetLine(0, 0, 3, 3, isXInc), (std::vector<Point>{{0, 0, 0}, {1, 1, 0}, {2, 2, 0}, {3, 3, 0}}));
    EXPECT_TRUE(isXInc);
    EXPECT_EQ(ZelunMath::GetLine(0, 0, 1, 3, isXInc), (std::vector<Point>{{0, 0, 0}, {0, 1, 0}, {1, 2, 0}, {1, 3, 0}}));
    EXPECT_FALSE(isXInc);
    EXPECT_EQ(ZelunMath::GetLine(2, 2, 2, 2).size(), 1u);
    EXPECT_EQ(ZelunMath::GetLine(5, 1, -4, 3).back(), Point(-4, 3, 0));
}

TEST(ZelunMath, SortsTablesByAColumn) {
    Array<int> list{3, 1, 2, 1};
    ZelunMath::Sort(list);
    EXPECT_EQ(list, (Array<int>{1, 1, 2, 3}));

    using Table = Array<Array<int>>;
    Table data{{7, 3}, {8, 1}, {9, 2}};
    const Table ascending{{8, 1}, {9, 2}, {7, 3}};
    EXPECT_EQ(ZelunMath::QSort(data, 1, true), ascending);
    EXPECT_EQ(ZelunMath::QSort(data, 1, false), (Table{{7, 3}, {9, 2}, {8, 1}}));
    // Asking for descending order reverses only the returned table; the one passed in stays
    // ascending.
    EXPECT_EQ(data, ascending);
}

} // namespace
} // namespace lumistra
