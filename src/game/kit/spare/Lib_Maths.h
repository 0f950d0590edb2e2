#pragma once
// Small arithmetic, curves and tests of points, lines and circles in a plane, for screens and effects. What the framework has
// already is in ZelunMath, Graph and RuleMath. Angles are degrees.

#include "base/ArrayUtil.h"
#include "base/Graph.h"
#include "base/Point.h"
#include "base/Rect.h"
#include "base/Vector3D.h"
#include "core/IntMath.h"
#include "core/Ref.h"
#include "world/ExchangeSort.h"

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>

namespace lumistra {
class Matrix;
class Seb;
} // namespace lumistra

namespace lumistra::Lib {

// --- Operators that data choose

// Named for the second number: it lies over the first one, and so on.
enum { COMPARA_OVER_UP, COMPARA_OVER, COMPARA_UNDER, COMPARA_LESS, COMPARA_EQUAL, COMPARA_NOT_EQUAL };
inline constexpr const char* COMPARA_LIST[] = {"<", "<=", ">=", ">", "==", "!="};
constexpr bool Comp(std::int64_t num1, int sign, std::int64_t num2) {
    switch (sign) {
    case COMPARA_OVER_UP: return num1 < num2;
    case COMPARA_OVER: return num1 <= num2;
    case COMPARA_UNDER: return num1 >= num2;
    case COMPARA_LESS: return num1 > num2;
    case COMPARA_EQUAL: return num1 == num2;
    case COMPARA_NOT_EQUAL: return num1 != num2;
    default: return false;
    }
}
enum { COL_RND, COL_ADD, COL_SUB, COL_MUL, COL_DIV, COL_MOD };
int Col(int ope, int original, int value); // 0 where it would divide by 0

// --- Numbers

constexpr int Pow(int loop, int value) { // value to the power of loop; value itself for a negative one
    if (loop == 0) return 1;
    int power = value;
    for (int i = 1; i < loop; ++i) power *= value;
    return power;
}
constexpr int Around(float v) { // to the nearest whole number
    return static_cast<int>(v > 0 ? v + 0.5f : v - 0.5f);
}
constexpr int GetPageMax(int size, int onePageMax) {
    return size < 1 || onePageMax < 1 ? 1 : (size + onePageMax - 1) / onePageMax;
}
constexpr int GetRatio(std::int64_t now, std::int64_t max, int range = 100) { // of a whole that counts as range
    if (now < 1 || max < 1 || range < 1) return 0;
    return static_cast<int>(std::clamp<std::int64_t>(now * range / max, 0, range));
}
constexpr int GetCircularDifference(int v1, int v2, int max) { // the shorter way around
    int way = max == 0 ? v2 - v1 : Mod(v2 - v1, max);
    if (way > max / 2) way -= max;
    return way < -(max / 2) ? way + max : way; // Mod keeps the sign
}
inline float GetCircularDifference(float v1, float v2, float max) {
    float way = std::fmod(v2 - v1, max);
    if (way > max * 0.5f) way -= max;
    return way < -max * 0.5f ? way + max : way;
}

// --- Curves

constexpr int Bezier(std::int64_t x1, std::int64_t x2, std::int64_t x3, int t) { // from x1 toward x2 to x3; t from 0 to 4096
    constexpr std::int64_t ONE = 4096;
    const std::int64_t there = std::clamp<std::int64_t>(t, 0, ONE), left = ONE - there;
    return static_cast<int>(((x1 * left + 2 * x2 * there) * left + x3 * there * there) / (ONE * ONE));
}
template <class T>
T Easing2(T v0, std::type_identity_t<T> v1, std::type_identity_t<T> length, std::type_identity_t<T> frame,
          std::type_identity_t<T> edging) { // there and back
    const T half = length / 2;
    return frame <= half ? Graph::Easing(v0, v1, half, frame, edging)
                         : Graph::Easing(v1, v0, length - half, frame - half, -edging);
}

// --- Angles and directions

float Sin(int angle);
inline float Cos(int angle) {
    return Sin(angle + 90);
}
double GetDegree(double x, double y, double x2, double y2); // 0 along +y, 90 along +x
inline float AdjustAngle(float angle) {                     // 0 to below 360
    const float rest = std::fmod(angle, 360.0f);
    return rest < 0 ? rest + 360 : rest;
}
constexpr int AdjustAngle(int angle) {
    return (angle % 360 + 360) % 360;
}
PointF RotatePoint(float x, float y, float angle);
float VecToAngle(const Vector3D& a, const Vector3D& b); // between two directions in space
enum { DIR_UP, DIR_RIGHT, DIR_DOWN, DIR_LEFT };
enum { DIR_EX_RIGHT_UP, DIR_EX_RIGHT_DOWN, DIR_EX_LEFT_DOWN, DIR_EX_LEFT_UP };
inline constexpr int DIR_LIST[4][2] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}},
                     DIR_EX_LIST[4][2] = {{1, -1}, {1, 1}, {-1, 1}, {-1, -1}};
inline constexpr int DIR_BITS[4] = {1, 2, 4, 8};
inline constexpr const char* DIR_STR[4] = {"UP", "RIGHT", "DOWN", "LEFT"};
constexpr const char* GetDIRString(int dir) {
    return DIR_STR[dir];
}
constexpr int GetDir(int x, int y) { // -1: no step in one of the four directions
    for (int dir = 0; dir < 4; ++dir)
        if (DIR_LIST[dir][0] == x && DIR_LIST[dir][1] == y) return dir;
    return -1;
}

// --- Distances and centres

constexpr std::int64_t Length(std::integral auto x1, std::integral auto y1, std::integral auto x2,
                              std::integral auto y2) { // squared, which leaves the range of an int
    const std::int64_t x = std::int64_t{x1} - x2, y = std::int64_t{y1} - y2;
    return x * x + y * y;
}
constexpr float Length(float x1, float y1, float x2, float y2) {
    return (x1 - x2) * (x1 - x2) + (y1 - y2) * (y1 - y2);
}
constexpr float GetDistanceSq(float x1, float y1, float x2, float y2) {
    return Length(x1, y1, x2, y2);
}
float GetVectorScaleSq(std::span<const float> vec);
float GetVectorScale(std::span<const float> vec); // its length
inline PointF GetNormalVector(float x1, float y1, float x2, float y2) {
    return {y2 - y1, x1 - x2, 0};
}
inline PointF GetTriangleCenter(const PointF& a, const PointF& b, const PointF& c) {
    return {(b.X - a.X + (c.X - a.X)) / 3 + a.X, (b.Y - a.Y + (c.Y - a.Y)) / 3 + a.Y, 0};
}
std::optional<Point> GetCrossIsometriPlane(const Point& a1, const Point& a2, const Point& p); // the nearest point of the line

// --- Hits. Whatever touches, hits.

constexpr bool CheckHitPointRect2(int x, int y, int rcx, int rcy, int rcw, int rch) {
    return rcx <= x && x <= rcx + rcw && rcy <= y && y <= rcy + rch;
}
bool CheckHitLinePoint(int x, int y, int x1, int y1, int x2, int y2);                                           // exactly on it
bool CheckHitLinePlane(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x, float b2y); // two lines
bool CheckHitLines(std::span<const PointF> points1, std::span<const PointF> points2); // each two points are a line
bool CheckContainPolygons(std::span<const PointF> points1, std::span<const PointF> points2);
bool IsContainPoint(std::span<const PointF> points, float x, float z);                    // in a polygon without dents
bool CheckHitCylinder(float x, float y, float vx, float vy, float r, float px, float py); // a point near an endless line
// Two circles that move by their vectors, and where.
bool CheckHitCircle(float x1, float y1, float vx1, float vy1, float radius1, float x2, float y2, float vx2, float vy2,
                    float radius2, Ptr<Vector3D> cross = nullptr);
// A line and a part of a circle: from an angle on (0 is up, 90 right), or between two points on the circle.
std::optional<PointF> CheckHitLineArc(const PointF& p1, const PointF& p2, const PointF& center, float radius, float startAngle,
                                      float arcAngle);
std::optional<PointF> CheckHitLineArc(const PointF& p1, const PointF& p2, const PointF& center, float radius, const PointF& arc1,
                                      const PointF& arc2);

Matrix GetInvertMatrix(const Matrix& mtx);
Rect GetBoundingRect(const Seb& seb, int frame); // -1: around all frames

// --- Sorting by a score

// The first `size` keys, the lowest first; what belongs to them follows. Equals come in no certain order.
template <class Objects>
void QuickSort(std::span<std::int64_t> buf, int size, Objects& obj) {
    ArrayUtil::QuickSort(buf, 0, size, nullptr, [&](int a, int b) {
        ArrayUtil::Change(buf, a, b);
        ArrayUtil::Change(obj, a, b);
    });
}

template <class List, class Judge> // upsort 0: the lowest first
List& Sort(int upsort, List& list, Judge judge) {
    ExchangeSort(list, [&](const auto& a, const auto& b) {
        const double first = judge(a), second = judge(b);
        return upsort == 0 ? first < second : first > second;
    });
    return list;
}

} // namespace lumistra::Lib
