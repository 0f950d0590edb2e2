// Powers and roots, the circles of a triangle, throws, grid lines and tables.

#include "base/ArrayUtil.h"
#include "base/ZelunMath.h"

#include <cmath>
#include <limits>

namespace lumistra {

namespace {

// Keeps the corners together with the side lengths measured from them. Area works from the corners
// and TouchingCircle weights by the stored lengths, so GetEscribedCircle can negate a length
// without changing the area.
struct Triangle {
    PointF A, B, C;
    float a, b, c; // the sides opposite the corners

    Triangle(float ax, float ay, float bx, float by, float cx, float cy)
        : A(ax, ay, 0), B(bx, by, 0), C(cx, cy, 0), a((C - B).Length()), b((A - C).Length()), c((B - A).Length()) {}

    float Area() const { return ZelunMath::GetTriangleArea(A.X, A.Y, B.X, B.Y, C.X, C.Y); }
    PointF WeightedSum(float weightA, float weightB, float weightC) const { return A * weightA + B * weightB + C * weightC; }

    // Inside the triangle; with one side taken as negative, beyond that side.
    std::array<float, 3> TouchingCircle() const {
        // Each corner is weighted by the side opposite to it. For (0, 0), (4, 0), (0, 3) the sides
        // are 5, 3, 4 and around is 12, which gives the centre (1, 1) and the radius 6 * 2 / 12 =
        // 1.
        const float around = a + b + c;
        const PointF centre = WeightedSum(a, b, c) / around;
        return {centre.X, centre.Y, Area() * 2 / around};
    }
};

} // namespace

int ZelunMath::Pow(int x, int y) {
    int power = 1;
    // The product has to fit in an int at every step.
    for (int i = 0; i < y; ++i) power *= x;
    return power;
}

std::int64_t ZelunMath::Sqrt(std::int64_t c) {
    if (c <= 0) return 0;
    // Unsigned, because for the largest c both c + 1 and the square of the next root exceed the
    // signed range.
    const auto square = [](std::int64_t a) { return static_cast<std::uint64_t>(a) * static_cast<std::uint64_t>(a); };
    const std::uint64_t target = static_cast<std::uint64_t>(c) + 1;
    auto a = static_cast<std::int64_t>(std::sqrt(static_cast<double>(c))); // a double is not exact for large numbers
    while (square(a + 1) <= target) ++a;
    while (square(a) > target) --a;
    return a;
}

float ZelunMath::Cbrt(float c) {
    return static_cast<float>(std::cbrt(static_cast<double>(c)));
}

float ZelunMath::GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy) {
    return std::abs((bx - ax) * (cy - ay) - (by - ay) * (cx - ax)) * 0.5f;
}

std::array<float, 3> ZelunMath::GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
    return Triangle(ax, ay, bx, by, cx, cy).TouchingCircle();
}

std::array<float, 3> ZelunMath::GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy, int side) {
    Triangle t(ax, ay, bx, by, cx, cy);
    // In the triangle (0, 0), (4, 0), (0, 3) this makes c = -4 and the sum 4: the centre moves to
    // (3, -3), beyond AB, with the radius 3.
    if (side == 0) t.c = -t.c;
    if (side == 1) t.a = -t.a;
    if (side == 2) t.b = -t.b;
    return t.TouchingCircle();
}

std::array<float, 3> ZelunMath::GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
    const Triangle t(ax, ay, bx, by, cx, cy);
    const float a2 = t.a * t.a, b2 = t.b * t.b, c2 = t.c * t.c, area = t.Area();
    // The three weights add up to 16 * area * area, so this is an average of the corners. It needs
    // an area other than 0. For (0, 0), (4, 0), (0, 3) the weights are 0, 288, 288 and the divisor
    // is 576, which gives (2, 1.5).
    const PointF centre = t.WeightedSum(a2 * (b2 + c2 - a2), b2 * (c2 + a2 - b2), c2 * (a2 + b2 - c2)) / (16 * area * area);
    return {centre.X, centre.Y, t.a * t.b * t.c / (4 * area)};
}

float ZelunMath::GetArrivalAngle(float speed, float gravity, float distance) {
    const float q = gravity * distance / (speed * speed);
    if (q > 1) return std::numeric_limits<float>::quiet_NaN();
    // q is the sine of twice the angle, so the result is the flatter of two possible throws: speed
    // 10, gravity 10 and distance 5 give q = 0.5 and 15 degrees, though 75 would reach as far.
    return FastMath::Asin(q) * 0.5f;
}

float ZelunMath::GetArrivalDistance(float speed, float gravity, float angle) {
    // The speed along the ground times the time in the air, for a landing at the height of the
    // start.
    return FastMath::Cos(angle) * speed * (FastMath::Sin(angle) * speed) * 2 / gravity;
}

float ZelunMath::GetArrivalSpeed(float gravity, float angle, float distance) {
    return FastMath::Sqrt(distance / (FastMath::Sin(2 * angle) / gravity));
}

std::vector<Point> ZelunMath::GetLine(int x1, int y1, int x2, int y2, bool& isXInc) {
    const int dx = std::abs(x2 - x1), dy = std::abs(y2 - y1);
    const int stepX = x1 <= x2 ? 1 : -1, stepY = y1 <= y2 ? 1 : -1;
    isXInc = dx >= dy;
    const int longer = isXInc ? dx : dy, shorter = isXInc ? dy : dx;

    std::vector<Point> cells;
    int x = x1, y = y1;
    // The sign of error decides when the shorter direction also moves. From (0, 0) to (3, 1) it
    // runs -1, 1, -3, -1, so y moves only after the second cell: (0, 0), (1, 0), (2, 1), (3, 1).
    int error = 2 * shorter - longer;
    for (int i = 0; i <= longer; ++i) {
        cells.emplace_back(x, y, 0);
        const bool isSideStep = error >= 0;
        error += 2 * shorter - (isSideStep ? 2 * longer : 0);
        if (isXInc || isSideStep) x += stepX;
        if (!isXInc || isSideStep) y += stepY;
    }
    return cells;
}

std::vector<Point> ZelunMath::GetLine(int x1, int y1, int x2, int y2) {
    bool isXInc;
    return GetLine(x1, y1, x2, y2, isXInc);
}

void ZelunMath::Sort(std::span<int> list) {
    ArrayUtil::Sort(list);
}

Array<Array<int>> ZelunMath::QSort(Array<Array<int>>& data, int target, bool upOrDown) {
    using Row = Array<int>;
    // Comparing instead of subtracting keeps the order right for values whose difference would
    // overflow.
    ArrayUtil::QuickSort(data,
                         [target](const Row& a, const Row& b) { return (a[target] > b[target]) - (a[target] < b[target]); });
    Array<Row> rows = data;
    if (!upOrDown) std::ranges::reverse(rows);
    return rows;
}

} // namespace lumistra
