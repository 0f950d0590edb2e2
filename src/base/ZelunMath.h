#pragma once
// Geometry and whole-number mathematics. Vectors in space are taken on the ground plane (x, z) unless said otherwise, points
// with their X and Y. Angles are degrees.

#include "base/Circle.h"
#include "base/Hit.h"
#include "base/Point.h"
#include "base/Rect.h"
#include "base/Vector3D.h"
#include "core/Array.h"
#include "core/Ref.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace lumistra {

class Transform;

class ZelunMath {
public:
    static constexpr float PI = 3.1415927f;

    // --- A point in a shape. A rectangle's edges are outside, all others inside.

    static constexpr bool CheckHitPointRect(auto x, auto y, auto rcx, auto rcy, auto rcw, auto rch) {
        return rcx < x && x < rcx + rcw && rcy < y && y < rcy + rch;
    }
    static constexpr bool CheckHitPointRect(const PointF& p, const RectF& rc) {
        return CheckHitPointRect(p.X, p.Y, rc.X, rc.Y, rc.Width, rc.Height);
    }
    static constexpr bool CheckHitPointRect(const Point& p, const Rect& rc) {
        return CheckHitPointRect(p.X, p.Y, rc.X, rc.Y, rc.Width, rc.Height);
    }
    static bool CheckHitPointCircle(const PointF& p, const CircleF& circle);
    static bool CheckHitPointCircle(const Vector3D& pos1, const Vector3D& pos2, float r) {
        return CheckHitPointCircle(PointF(pos1), CircleF(PointF(pos2), r));
    }
    // With the height.
    static bool CheckHitPointBox(const PointF& point, const PointF& min, const PointF& max);
    static bool CheckHitPointBox(const Vector3D& point, const Vector3D& min, const Vector3D& max) {
        return CheckHitPointBox(PointF(point), PointF(min), PointF(max));
    }
    static bool CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3);
    static bool CheckHitPointTriangle(const Vector3D& p, const Vector3D& v1, const Vector3D& v2, const Vector3D& v3) {
        return CheckHitPointTriangle(PointF(p), PointF(v1), PointF(v2), PointF(v3));
    }
    // A convex polygon. The line through its first edge counts as outside.
    static bool IsContainPoint(std::span<const PointF> v, float x, float z);
    static bool IsContainPoint(std::span<const Vector3D> v, float x, float z);

    // --- Two shapes. Those that touch overlap.

    static bool CheckHitCircle(const CircleF& c1, const CircleF& c2);
    static bool CheckHitCircle(const Vector3D& pos1, float rad1, const Vector3D& pos2, float rad2) {
        return CheckHitCircle(CircleF(PointF(pos1), rad1), CircleF(PointF(pos2), rad2));
    }
    static constexpr bool CheckHitRect(auto x1, auto y1, auto w1, auto h1, auto x2, auto y2, auto w2, auto h2) {
        return x1 + w1 >= x2 && x2 + w2 >= x1 && y2 + h2 >= y1 && y1 + h1 >= y2;
    }
    static constexpr bool CheckHitRect(const RectF& rect1, const RectF& rect2) {
        return CheckHitRect(rect1.X, rect1.Y, rect1.Width, rect1.Height, rect2.X, rect2.Y, rect2.Width, rect2.Height);
    }
    static bool CheckHitRect(std::span<const int> rect1, std::span<const int> rect2); // x, y, width, height

    // --- Segments. CheckHitLine finds the crossing point of AB and CD, ends included, and puts it into cross, where one is
    // given; parallel segments never cross. CheckHitLinePlane only tells whether two segments meet, and parallel ones can.

    static bool CheckHitLine(int ax, int ay, int bx, int by, int cx, int cy, int dx, int dy, std::span<int> cross = {});
    static bool CheckHitLine(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy,
                             std::span<float> cross = {});
    static Hit CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d);

    static bool CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
        return CheckLineCrossRough(a1, a2, b1, b2) && CheckLineCrossLeftRight(a1, a2, b1, b2);
    }
    static bool CheckHitLinePlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& b1, const Vector3D& b2) {
        return CheckHitLinePlane(PointF(a1), PointF(a2), PointF(b1), PointF(b2));
    }
    static bool CheckHitLinePlane(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x, float b2y) {
        return CheckHitLinePlane(PointF(a1x, a1y, 0), PointF(a2x, a2y, 0), PointF(b1x, b1y, 0), PointF(b2x, b2y, 0));
    }
    // Whether the boxes around the segments meet.
    static bool CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
    static bool CheckLineCrossRough(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x, float b2y) {
        return CheckLineCrossRough(PointF(a1x, a1y, 0), PointF(a2x, a2y, 0), PointF(b1x, b1y, 0), PointF(b2x, b2y, 0));
    }
    // Whether neither segment lies wholly on one side of the other's line.
    static bool CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
    static bool CheckLineCrossLeftRight(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x, float b2y) {
        return CheckLineCrossLeftRight(PointF(a1x, a1y, 0), PointF(a2x, a2y, 0), PointF(b1x, b1y, 0), PointF(b2x, b2y, 0));
    }

    static bool CheckHitLineRect(const PointF& p1, const PointF& p2, float rcx, float rcy, float rcw, float rch);
    static bool CheckHitLineRect(const Vector3D& p1, const Vector3D& p2, float rcx, float rcy, float rcw, float rch) {
        return CheckHitLineRect(PointF(p1), PointF(p2), rcx, rcy, rcw, rch);
    }
    // Where the segment enters the circle: one that starts inside does not. The vector form starts at pos1 and goes by vec1.
    static Hit CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle);
    static bool CheckHitLineCircle(const Vector3D& pos1, const Vector3D& vec1, const Vector3D& pos2, float r,
                                   Ptr<Vector3D> cross = nullptr);

    // --- Lines without ends. Parallel ones cross at infinity or nowhere, which the numbers say.

    static void GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x, float v4y, float& cx,
                             float& cy);
    static Vector3D GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x, float v4y);
    static Vector3D GetCrossLine(const Vector3D& v1, const Vector3D& v2, const Vector3D& v3, const Vector3D& v4) {
        return GetCrossLine(v1.x_, v1.z_, v2.x_, v2.z_, v3.x_, v3.z_, v4.x_, v4.z_);
    }
    static PointF GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4);
    // The point of the line that is nearest to p; none when a1 and a2 are the same.
    static Hit GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p);
    static std::optional<Vector3D> GetCrossPlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& p);
    // 1 or -1 for the two sides of the line, 0 on it.
    static int GetLineSide(float px, float py, float x1, float y1, float x2, float y2);

    // --- Angles, normals and projection

    // 0..360. Without a length the first one gives 0, the second one not-a-number.
    static float VecToAngle(float x, float z);                           // from +z toward +x
    static float VecToAngle(float v1x, float v1y, float v2x, float v2y); // from the first to the second
    static float GetDifferenceAngle(float angle1, float angle2);         // right up to one full turn apart
    static Vector3D GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3); // of a plane in space
    static std::array<float, 2> GetNormalVector2D(float x1, float y1, float x2, float y2);
    static PointF GetNormalVector2D(const PointF& v1, const PointF& v2);
    // The position on a screen of 240 x 240 and the depth. The matrix keeps the translation to the point.
    static std::array<float, 3> TransPoint(float x, float y, float z, Transform& viewMatrix, int viewAngle);

    // --- Numbers

    static constexpr auto DotProduct(auto ax, auto ay, auto bx, auto by, auto cx, auto cy, auto dx, auto dy) {
        return (bx - ax) * (dx - cx) + (by - ay) * (dy - cy);
    }
    static constexpr auto DotProduct(auto ax, auto ay, auto bx, auto by, auto cx, auto cy) {
        return DotProduct(ax, ay, bx, by, ax, ay, cx, cy);
    }
    static constexpr float DotProduct(float v1x, float v1y, float v2x, float v2y) { return v1x * v2x + v1y * v2y; }
    static float GetDistance(float x1, float y1, float x2, float y2) { return FastMath::Sqrt(GetDistanceSq(x1, y1, x2, y2)); }
    static constexpr float GetDistanceSq(float x1, float y1, float x2, float y2) {
        return DotProduct(x2 - x1, y2 - y1, x2 - x1, y2 - y1);
    }
    static int Pow(int x, int y); // 1 for every y below 1
    // The root without its fraction, but one below a square counts as the square: Sqrt(7) is 2, Sqrt(8) is 3.
    static std::int64_t Sqrt(std::int64_t c);
    static float Cbrt(float c);

    // --- Triangles. A circle is its centre's x and y and its radius.

    static float GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy);
    static std::array<float, 3> GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    static std::array<float, 3> GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    // The circle beyond the side AB (0), BC (1) or CA (2); any other number gives the inscribed one.
    static std::array<float, 3> GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy, int side = 0);

    // --- Throws

    static float GetArrivalAngle(float speed, float gravity, float distance); // out of reach: not-a-number, backwards a failure
    static float GetArrivalDistance(float speed, float gravity, float angle);
    static float GetArrivalSpeed(float gravity, float angle, float distance);

    // --- Grids and tables

    // The cells of a straight line, both ends included; isXInc tells whether every step goes to another column.
    static std::vector<Point> GetLine(int x1, int y1, int x2, int y2, bool& isXInc);
    static std::vector<Point> GetLine(int x1, int y1, int x2, int y2);
    static void Sort(std::span<int> list);
    // Sorts the rows by one column, ascending, and returns them in that order, or in the opposite one.
    static Array<Array<int>> QSort(Array<Array<int>>& data, int target, bool upOrDown);
};

} // namespace lumistra
