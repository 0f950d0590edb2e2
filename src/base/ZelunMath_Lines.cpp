// Lines without ends, angles, normals and projection.

#include "base/Transform.h"
#include "base/ZelunMath.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

void ZelunMath::GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x, float v4y, float& cx,
                             float& cy) {
    // a * x + b * y + c = 0
    struct Line {
        float a, b, c;
        Line(float px, float py, float qx, float qy) : a(qy - py), b(px - qx), c(-(a * px) - b * py) {}
    };
    // The lines (0, 0)-(2, 2) and (0, 2)-(2, 0) become 2x - 2y = 0 and -2x - 2y + 4 = 0. The
    // denominator is 8, and cx and cy are both 8 / 8 = 1.
    const Line l1(v1x, v1y, v2x, v2y), l2(v3x, v3y, v4x, v4y);
    const float denominator = l1.b * l2.a - l1.a * l2.b;
    cx = (l1.c * l2.b - l1.b * l2.c) / denominator;
    cy = (l1.a * l2.c - l1.c * l2.a) / denominator;
}

Vector3D ZelunMath::GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x, float v4y) {
    Vector3D cross;
    GetCrossLine(v1x, v1y, v2x, v2y, v3x, v3y, v4x, v4y, cross.x_, cross.z_);
    return cross;
}

PointF ZelunMath::GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4) {
    PointF cross;
    GetCrossLine(v1.X, v1.Y, v2.X, v2.Y, v3.X, v3.Y, v4.X, v4.Y, cross.X, cross.Y);
    return cross;
}

Hit ZelunMath::GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p) {
    const PointF u = a2 - a1;
    if (u.Dot(u) == 0) return false;
    // The quotient is the part of the way from a1 to a2 and is not limited to 0..1: for (0, 0),
    // (4, 0) and p = (6, 3) it is 24 / 16 = 1.5, which gives (6, 0).
    return Hit(a1 + u * (u.Dot(p - a1) / u.Dot(u)), 1);
}

std::optional<Vector3D> ZelunMath::GetCrossPlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& p) {
    const Hit hit = GetCrossPlane(PointF(a1), PointF(a2), PointF(p));
    if (!hit) return std::nullopt;
    return Vector3D(hit.CrossPoint.X, 0, hit.CrossPoint.Y);
}

int ZelunMath::GetLineSide(float px, float py, float x1, float y1, float x2, float y2) {
    const float side = (x2 - x1) * (py - y1) - (y2 - y1) * (px - x1);
    return (side > 0) - (side < 0);
}

float ZelunMath::VecToAngle(float x, float z) {
    if (x == 0 && z == 0) return 0;
    if (x == 0 && z < 0) return 180;           // also for -0, which Atan2 would take for the other side
    const float angle = FastMath::Atan2(z, x); // only 0..180: the same for a direction and its opposite
    // For (-1, 0) angle is 90 and the result 270; fmod turns a sum of 360 into 0.
    return x < 0 ? std::fmod(angle + 180, 360.0f) : angle;
}

float ZelunMath::VecToAngle(float v1x, float v1y, float v2x, float v2y) {
    const auto unit = [](float x, float y) {
        const PointF v(x, y, 0);
        const bool isUnit = v.Length2() > 0.9999f && v.Length2() < 1.0001f;
        return isUnit ? v : v / v.Length();
    };
    const PointF v1 = unit(v1x, v1y), v2 = unit(v2x, v2y);
    // Rounding can push the product of two unit vectors just past 1, where an arc cosine has no
    // value.
    const float angle = FastMath::Acos(std::clamp(v1.Dot(v2), -1.0f, 1.0f));
    // The arc cosine is the same for both turning directions, so the cross product decides:
    // swapping two perpendicular vectors changes 90 into 270 or back.
    return v2.Cross(v1) > 0 ? 360 - angle : angle;
}

float ZelunMath::GetDifferenceAngle(float angle1, float angle2) {
    const float difference = std::abs(angle2 - angle1);
    // Written as a negation so that not-a-number also returns here.
    if (!(difference > 180)) return difference;
    // Moves angle1 by one turn toward angle2: for 350 and 10 it becomes -10, and the difference is
    // 20.
    return std::abs(angle2 - (angle2 >= angle1 ? angle1 + 360 : angle1 - 360));
}

Vector3D ZelunMath::GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3) {
    Vector3D normal;
    // Three points on one line leave a vector of zeros, on which Normalize throws. Swapping p2 and
    // p3 turns the normal around.
    normal.Cross(p2 - p1, p3 - p1);
    normal.Normalize();
    return normal;
}

std::array<float, 2> ZelunMath::GetNormalVector2D(float x1, float y1, float x2, float y2) {
    const float dx = x2 - x1, dy = y2 - y1;
    const float length = GetDistance(x1, y1, x2, y2);
    // Points that coincide give zeros instead of a division by 0.
    if (length == 0) return {dy, -dx};
    return {dy / length, -dx / length};
}

PointF ZelunMath::GetNormalVector2D(const PointF& v1, const PointF& v2) {
    const auto [x, y] = GetNormalVector2D(v1.X, v1.Y, v2.X, v2.Y);
    return PointF(x, y, 0);
}

std::array<float, 3> ZelunMath::TransPoint(float x, float y, float z, Transform& viewMatrix, int viewAngle) {
    constexpr float CENTRE = 120;
    viewMatrix.Translate(x, y, z);
    Vector3D p;
    // p is still all zeros, so the result is the place to which the matrix, already moved by
    // Translate, takes the origin.
    viewMatrix.TransVector(p, p);
    // A viewAngle of 90 gives a scale of 120, so a point whose x equals its depth lands at 120 +
    // 120 = 240, the border of the screen.
    const float scale = 1 / FastMath::Tan(static_cast<float>(viewAngle / 2)) * CENTRE; // half the angle in whole degrees
    return {p.x_ * scale / p.z_ + CENTRE, p.y_ * scale / p.z_ + CENTRE, p.z_};
}

} // namespace lumistra
