// Points, circles, rectangles, polygons and segments that meet.

#include "base/ZelunMath.h"

namespace lumistra {

namespace {

constexpr float SquaredDistance(const PointF& a, const PointF& b) {
    return (b - a).Length2();
}

// The point has to lie on the same side of every edge as of the first one.
template <class Vertex>
bool IsInPolygon(std::span<const Vertex> vertices, const PointF& p) {
    float first = 0;
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const PointF toPoint = p - PointF(vertices[i]);
        // This corner minus the next one; by way of p it rounds alike for points on an edge.
        const PointF edge = p - PointF(vertices[(i + 1) % vertices.size()]) - toPoint;
        const float side = toPoint.Cross(edge);
        if (i == 0) first = side;
        // A 0 in first agrees only with more zeros, so a point on the line of the first edge drops
        // out at the next side that is not 0. A 0 at a later edge passes.
        const bool isOtherSide = (first >= 0 && side < 0) || (first <= 0 && side > 0);
        if (isOtherSide) return false;
    }
    return true;
}

// A vertical or horizontal segment gives its own coordinate exactly.
template <class T>
T CrossCoordinate(T a, T b, T c, T d, float partOfAB) {
    // With AB from (0, 0) to (10, 4) and CD from (5, 0) to (5, 4), partOfAB is 0.5: x is 5,
    // straight from CD, and y is interpolated as 0 + 0.5 * 4 = 2.
    if (c == d) return c;
    if (a == b) return a;
    return ConvertTo<T>(a + partOfAB * (b - a));
}

// Finds how far along each segment the two lines cross; both parts must lie in 0..1. Without a
// crossing, cross stays untouched.
template <class T>
bool FindCrossing(T ax, T ay, T bx, T by, T cx, T cy, T dx, T dy, std::span<T> cross) {
    // The cross product of both directions, 0 for parallel segments and for one without length. It
    // is worked out in T, so whole numbers stay exact, but their products must fit in an int.
    const T denominator = (bx - ax) * (dy - cy) - (by - ay) * (dx - cx);
    if (denominator == 0) return false;
    const auto part = [denominator](T numerator) { return static_cast<float>(numerator) / static_cast<float>(denominator); };
    const float partOfCD = part((by - ay) * (cx - ax) - (bx - ax) * (cy - ay));
    if (partOfCD < 0 || partOfCD > 1) return false;
    const float partOfAB = part((cx - ax) * (dy - cy) - (cy - ay) * (dx - cx));
    if (partOfAB < 0 || partOfAB > 1) return false;

    const T point[] = {CrossCoordinate(ax, bx, cx, dx, partOfAB), CrossCoordinate(ay, by, cy, dy, partOfAB)};
    // An empty cross asks only for yes or no. The copy takes as many numbers as cross has room
    // for, so a size above the two in point must be stopped first.
    CheckRange(0, cross.size(), 2);
    std::copy_n(point, cross.size(), cross.begin());
    return true;
}

// The comparisons are strict, so ranges that share just an end are not apart: 0..2 meets 2..5, but
// not 3..5.
bool AreApart(float a1, float a2, float b1, float b2) {
    const auto [low, high] = std::minmax(a1, a2);
    return (high < b1 && high < b2) || (low > b1 && low > b2);
}

// The part of the way at which somebody who starts outside the circle enters it.
std::optional<float> FirstMeeting(const PointF& start, const PointF& way, const PointF& centre, float radius) {
    if (way.X == 0 && way.Y == 0) return std::nullopt;
    const PointF d = start - centre;
    const float a = way.Dot(way);
    const float b = 2 * way.Dot(d);
    const float c = d.Dot(d) - radius * radius;
    // Setting the squared distance from the centre equal to the squared radius gives a quadratic
    // in t. Start (0, 0), way (10, 0), centre (5, 0) and radius 3 make a = 100, b = -100, c = 16,
    // a discriminant of 3600 and t = (100 - 60) / 200 = 0.2.
    const float discriminant = b * b - 4 * a * c;
    if (discriminant < 0) return std::nullopt;
    const float t = (-b - FastMath::Sqrt(discriminant)) / (2 * a);
    // From inside the circle c is negative, so the roots differ in sign, and the smaller one,
    // taken above, is rejected here.
    if (t < 0 || t > 1) return std::nullopt;
    return t;
}

} // namespace

bool ZelunMath::CheckHitPointCircle(const PointF& p, const CircleF& circle) {
    return SquaredDistance(p, circle.Position) <= circle.Radius * circle.Radius;
}

bool ZelunMath::CheckHitPointBox(const PointF& point, const PointF& min, const PointF& max) {
    return min.X <= point.X && point.X <= max.X && min.Y <= point.Y && point.Y <= max.Y && min.H <= point.H && point.H <= max.H;
}

bool ZelunMath::CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3) {
    // With p as the origin, each cross product tells on which side of an edge it lies. Accepting
    // either common sign makes the direction in which the corners run irrelevant.
    const PointF a = v1 - p, b = v2 - p, c = v3 - p;
    const float ab = a.Cross(b), bc = b.Cross(c), ca = c.Cross(a);
    return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

bool ZelunMath::IsContainPoint(std::span<const PointF> v, float x, float z) {
    return IsInPolygon(v, PointF(x, z, 0));
}

bool ZelunMath::IsContainPoint(std::span<const Vector3D> v, float x, float z) {
    return IsInPolygon(v, PointF(x, z, 0));
}

bool ZelunMath::CheckHitCircle(const CircleF& c1, const CircleF& c2) {
    const float reach = c1.Radius + c2.Radius;
    return SquaredDistance(c1.Position, c2.Position) <= reach * reach;
}

bool ZelunMath::CheckHitRect(std::span<const int> rect1, std::span<const int> rect2) {
    CheckIndex(3, rect1.size());
    CheckIndex(3, rect2.size());
    return CheckHitRect(rect1[0], rect1[1], rect1[2], rect1[3], rect2[0], rect2[1], rect2[2], rect2[3]);
}

bool ZelunMath::CheckHitLine(int ax, int ay, int bx, int by, int cx, int cy, int dx, int dy, std::span<int> cross) {
    return FindCrossing(ax, ay, bx, by, cx, cy, dx, dy, cross);
}

bool ZelunMath::CheckHitLine(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy,
                             std::span<float> cross) {
    return FindCrossing(ax, ay, bx, by, cx, cy, dx, dy, cross);
}

Hit ZelunMath::CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d) {
    float cross[2];
    if (!CheckHitLine(a.X, a.Y, b.X, b.Y, c.X, c.Y, d.X, d.Y, cross)) return false;
    return Hit(cross[0], cross[1], a.H, 1);
}

bool ZelunMath::CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
    return !AreApart(a1.X, a2.X, b1.X, b2.X) && !AreApart(a1.Y, a2.Y, b1.Y, b2.Y);
}

bool ZelunMath::CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
    const PointF a = a2 - a1, b = b2 - b1;
    // A product above 0 means that both ends of b lie on the same side of a. Segments on one line
    // give 0 and pass even when they are apart, as (0, 0)-(1, 0) and (2, 0)-(3, 0) do, which is
    // why CheckHitLinePlane also asks CheckLineCrossRough.
    if (a.Cross(b1 - a1) * a.Cross(b2 - a1) > 0) return false;
    if (b.Cross(a1 - b1) * b.Cross(a2 - b1) > 0) return false;
    return true;
}

bool ZelunMath::CheckHitLineRect(const PointF& p1, const PointF& p2, float rcx, float rcy, float rcw, float rch) {
    const RectF rect(rcx, rcy, rcw, rch);
    // A segment wholly inside crosses no side, so the ends are tested first. An end exactly on an
    // edge fails here and is found by the sides below.
    if (CheckHitPointRect(p1, rect) || CheckHitPointRect(p2, rect)) return true;
    const PointF topLeft(rcx, rcy, 0), topRight(rect.Right(), rcy, 0);
    const PointF bottomLeft(rcx, rect.Bottom(), 0), bottomRight(rect.Right(), rect.Bottom(), 0);
    return CheckHitLinePlane(p1, p2, topLeft, topRight) || CheckHitLinePlane(p1, p2, bottomLeft, bottomRight) ||
           CheckHitLinePlane(p1, p2, topLeft, bottomLeft) || CheckHitLinePlane(p1, p2, topRight, bottomRight);
}

Hit ZelunMath::CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle) {
    const PointF way = p2 - p1;
    const std::optional<float> t = FirstMeeting(p1, way, circle.Position, circle.Radius);
    return t ? Hit(p1 + way * *t, *t) : Hit(false);
}

bool ZelunMath::CheckHitLineCircle(const Vector3D& pos1, const Vector3D& vec1, const Vector3D& pos2, float r,
                                   Ptr<Vector3D> cross) {
    const std::optional<float> t = FirstMeeting(PointF(pos1), PointF(vec1), PointF(pos2), r);
    if (t && cross) cross->Set(pos1.x_ + *t * vec1.x_, 0, pos1.z_ + *t * vec1.z_);
    return t.has_value();
}

} // namespace lumistra
