/*
 * Checks curves between two values, trigonometry in degrees and vectors against results worked out
 * by hand. Integer curves and angles have fixed limits, so the cases sit at the ends and just
 * beyond them. Where no result exists, some functions throw and others return a plain number, and
 * callers have to know which.
 */
#include "base/Graph.h"
#include "base/FastMath.h"
#include "base/Vector3D.h"
#include "core/Errors.h"

#include <gtest/gtest.h>

#include <limits>

namespace lumistra {
namespace {

TEST(Graph, EasingStaysBetweenItsEnds) {
    struct Case {
        int v0, v1, length, frame, edging, expected;
    };
    // Frames before 0 or after the length are held at the ends. A length of 0 gives the second
    // value at once.
    for (const Case& c : {Case{0, 100, 10, 5, 0, 50},
                          {0, 100, 10, 5, 100, 81},
                          {0, 100, 10, -1, 0, 0},
                          {0, 100, 10, 10, 0, 100},
                          {0, 100, 10, 11, 0, 100},
                          {100, 0, 10, 5, 0, 50},
                          {0, 100, 10, 5, 300, 100},
                          {5, 9, 0, 0, 0, 9}})
        EXPECT_EQ(Graph::Easing(c.v0, c.v1, c.length, c.frame, c.edging), c.expected) << c.frame << " " << c.edging;

    // The result has the type of the values: a quarter of 1.0 is not cut to 0, and a quarter of 2
    // to the 40th does not overflow.
    EXPECT_EQ(Graph::Easing(0, 1.0f, 4, 1, 0), 0.25f);
    EXPECT_EQ(Graph::Easing(0, 1LL << 40, 4, 1, 0), 1LL << 38);
}

TEST(Graph, CurvesGoThroughTheirEnds) {
    using IntPoint = std::array<int, 2>;
    // The parameter runs from 0 to 4096. At 2048 the weights are 1/4, 1/2 and 1/4, so y is half of
    // 4096.
    const auto curve = [](int t) { return Graph::Bezier(0, 0, 2048, 4096, 4096, 0, t); };
    EXPECT_EQ(curve(0), (IntPoint{0, 0}));
    EXPECT_EQ(curve(2048), (IntPoint{2048, 2048}));
    EXPECT_EQ(curve(4096), (IntPoint{4096, 0}));
    EXPECT_EQ(Graph::BezierF(0, 0, 2048, 4096, 4096, 0, 2048), (std::array<float, 2>{2048, 2048}));

    struct Case {
        int frame, expected;
    };
    // The values fit steps that shrink from 10 to 1 parts of 55: the first is 550 * 10 / 55 = 100,
    // and after nine it is 550 * 54 / 55 = 540.
    for (const Case& c : {Case{-1, 0}, {0, 0}, {1, 100}, {9, 540}, {10, 550}})
        EXPECT_EQ(Graph::Lerp(0, 550, 10, c.frame), c.expected);
}

TEST(FastMath, ReportsWhatHasNoResult) {
    EXPECT_FLOAT_EQ(FastMath::Sin(30), 0.5f);
    EXPECT_EQ(FastMath::Tan(std::numeric_limits<float>::infinity()), 0);
    EXPECT_FLOAT_EQ(FastMath::Asin(0.5f), 30);
    // NaN counts as a bad argument, a number outside the range as an arithmetic error.
    EXPECT_THROW(FastMath::Asin(std::numeric_limits<float>::quiet_NaN()), ArgumentException);
    try {
        FastMath::Asin(1.5f);
        FAIL();
    } catch (const ArithmeticException& e) {
        EXPECT_EQ(e.Message(), "asin OutOfRange:1.5 / [-1, 1]");
    }
    EXPECT_EQ(FastMath::FloatToInnerInt(-0.5f), -2048);
    // 1.0 is 4096, so this would be 2 to the 31st, one too many for an int; it is held at the
    // greatest one. 600000 is too far out and throws.
    EXPECT_EQ(FastMath::FloatToInnerInt(524288), 2147483647);
    EXPECT_THROW(FastMath::FloatToInnerInt(600000), ArgumentException);
    EXPECT_EQ(FastMath::InnerIntToFloat(6144), 1.5f);
    struct Case {
        float a, b, expected;
    };
    for (const Case& c : {Case{0, 1, 90}, {0, -1, 90}, {-1, 0, 180}, {-1, -1, 45}})
        EXPECT_EQ(FastMath::Atan2(c.a, c.b), c.expected);
}

TEST(Vector3D, CrossesAndNormalizesInPlace) {
    Vector3D v(1, 0, 0);
    // The target is also an operand, so its old x is needed for z after the new x is known.
    v.Cross(v, {0, 1, 0});
    EXPECT_EQ(v.GetZ(), 1);
    v.Set(3, 0, 4);
    // The length is 5, so the parts become 3/5 and 4/5.
    v.Normalize();
    EXPECT_FLOAT_EQ(v.x_, 0.6f);
    EXPECT_FLOAT_EQ(v.z_, 0.8f);
    Vector3D zero;
    EXPECT_THROW(zero.Normalize(), ArithmeticException);
}

} // namespace
} // namespace lumistra
