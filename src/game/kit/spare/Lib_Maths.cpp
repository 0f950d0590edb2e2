/*
 * Computes angles, distances and hits from plain numbers and points, and keeps no state between
 * calls. Several hit tests are thin layers that rearrange their input for ZelunMath, while the
 * tests for arcs, endless lines and exact points are worked out here. Input without a result, such
 * as a line without length, gives 0, false or an empty optional instead of a division by 0. The
 * arc given by angles is turned into two end points and handed to the overload that takes points.
 */
#include "game/kit/spare/Lib_Maths.h"

#include "base/FastMath.h"
#include "base/ZelunMath.h"
#include "game/kit/Lib_Random.h"
#include "graphics/context/Matrix.h"
#include "graphics/sprite/Seb.h"

#include <array>
#include <numbers>

namespace lumistra::Lib {

// COL_RND alone ignores the original, and an unknown operator returns it unchanged.
int Col(int ope, int original, int value) {
    switch (ope) {
    case COL_RND: return Random(value);
    case COL_ADD: return original + value;
    case COL_SUB: return original - value;
    case COL_MUL: return original * value;
    case COL_DIV: return value == 0 ? 0 : original / value;
    case COL_MOD: return value == 0 ? 0 : original % value;
    default: return original;
    }
}

// In ten thousandths, so that whole quarters have whole results.
float Sin(int angle) {
    // Folds the angle into 0 to 90, so that angles which mirror each other give exactly the same
    // digits. For 210, half and steep are 30, the value is 0.5 and the lower half turn makes it
    // -0.5; 150 folds to 30 as well and stays positive.
    const int turned = AdjustAngle(angle), half = turned % 180, steep = half <= 90 ? half : 180 - half;
    const float value = std::round(FastMath::Sin(static_cast<float>(steep)) * 10000) / 10000;
    return turned < 180 ? value : -value;
}
double GetDegree(double x, double y, double x2, double y2) {
    // The x difference comes first, which puts 0 on +y. The result runs from -180 to 180: a step
    // of (1, 1) gives 45, one of (-1, 0) gives -90.
    return std::atan2(x2 - x, y2 - y) * 180 / std::numbers::pi;
}
PointF RotatePoint(float x, float y, float angle) {
    const float cos = FastMath::Cos(angle), sin = FastMath::Sin(angle);
    return {cos * x - sin * y, cos * y + sin * x, 0};
}
float VecToAngle(const Vector3D& a, const Vector3D& b) {
    constexpr float NO_LENGTH = 0.001f;
    const float lengthA = Vector3D::Dot(a, a), lengthB = Vector3D::Dot(b, b);
    // Both lengths are still squared here, so the limit stands for a real length of about 0.03.
    // The negated comparison also catches NaN, which an ordinary "less than" would let through.
    if (!(lengthA >= NO_LENGTH) || !(lengthB >= NO_LENGTH)) return 0;
    const float cos = Vector3D::Dot(a, b) / (std::sqrt(lengthA) * std::sqrt(lengthB));
    // Rounding can push the cosine of parallel vectors slightly past 1, where an arc cosine has no
    // result.
    return std::isnan(cos) ? 0 : FastMath::Acos(std::clamp(cos, -1.0f, 1.0f));
}

float GetVectorScaleSq(std::span<const float> vec) {
    float sum = 0;
    for (const float part : vec) sum += part * part;
    return sum;
}
float GetVectorScale(std::span<const float> vec) {
    return std::sqrt(GetVectorScaleSq(vec));
}

// The ground is painted twice as wide as high: with half of x it is square.
std::optional<Point> GetCrossIsometriPlane(const Point& a1, const Point& a2, const Point& p) {
    // From (0, 0) to (40, 20) with p at (40, 0), the halved line runs by (20, 20), t is 400 / 800
    // = 0.5 and the result is (20, 10). Since t is not limited, the point may lie beyond both
    // ends.
    const int x = a1.X / 2, dx = a2.X / 2 - x, dy = a2.Y - a1.Y;
    const int square = dx * dx + dy * dy;
    if (square == 0) return std::nullopt;
    const float t = static_cast<float>((p.X / 2 - x) * dx + (p.Y - a1.Y) * dy) / static_cast<float>(square);
    const auto along = [t](int way) { return static_cast<int>(t * static_cast<float>(way)); };
    return Point((x + along(dx)) * 2, a1.Y + along(dy), 0);
}

bool CheckHitLinePoint(int x, int y, int x1, int y1, int x2, int y2) {
    // Ordering the ends by x lets one range test serve both directions; y has to move along, or
    // the slope would be reversed.
    if (x1 > x2) {
        std::swap(x1, x2);
        std::swap(y1, y2);
    }
    const auto [top, bottom] = std::minmax(y1, y2);
    return x1 <= x && x <= x2 && top <= y && y <= bottom && (x2 - x1) * (y - y1) == (x - x1) * (y2 - y1);
}
bool CheckHitLinePlane(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x, float b2y) {
    return ZelunMath::CheckHitLinePlane(a1x, a1y, a2x, a2y, b1x, b1y, b2x, b2y);
}
bool CheckHitLines(std::span<const PointF> points1, std::span<const PointF> points2) {
    // Steps by two because each pair is a line of its own; a single point left at the end is
    // ignored.
    for (std::size_t i = 1; i < points1.size(); i += 2)
        for (std::size_t j = 1; j < points2.size(); j += 2)
            if (ZelunMath::CheckHitLinePlane(points1[i - 1], points1[i], points2[j - 1], points2[j])) return true;
    return false;
}
bool CheckContainPolygons(std::span<const PointF> points1, std::span<const PointF> points2) {
    for (std::size_t i = 1; i < points1.size(); ++i)
        for (std::size_t j = 1; j < points2.size(); ++j)
            if (ZelunMath::CheckHitLinePlane(points1[i - 1], points1[i], points2[j - 1], points2[j])) return true;
    // A polygon wholly within the other crosses none of its edges, so the corners are tested too,
    // both ways round. Fewer than three points enclose nothing.
    const auto isInside = [](std::span<const PointF> points, std::span<const PointF> polygon) {
        return polygon.size() > 2 &&
               std::ranges::any_of(points, [polygon](const PointF& point) { return IsContainPoint(polygon, point.X, point.Y); });
    };
    return isInside(points1, points2) || isInside(points2, points1);
}
bool IsContainPoint(std::span<const PointF> points, float x, float z) {
    return ZelunMath::IsContainPoint(points, x, z);
}
bool CheckHitCylinder(float x, float y, float vx, float vy, float r, float px, float py) {
    const float square = vx * vx + vy * vy;
    if (square == 0) return false;
    // The share of the vector at which the line passes closest to the point. It is not limited to
    // 0 to 1, which makes the line endless.
    const float t = ((px - x) * vx + (py - y) * vy) / square;
    return GetDistanceSq(x + t * vx, y + t * vy, px, py) <= r * r;
}
bool CheckHitCircle(float x1, float y1, float vx1, float vy1, float radius1, float x2, float y2, float vx2, float vy2,
                    float radius2, Ptr<Vector3D> cross) {
    // Only the relative movement matters: the second circle stands still as a point with both
    // radii, and the first one's centre moves by the difference of the vectors. The plane's y goes
    // into z.
    return ZelunMath::CheckHitLineCircle({x1, 0, y1}, {vx1 - vx2, 0, vy1 - vy2}, {x2, 0, y2}, radius1 + radius2, cross);
}

std::optional<PointF> CheckHitLineArc(const PointF& p1, const PointF& p2, const PointF& center, float radius, float startAngle,
                                      float arcAngle) {
    // A negative arc is the same piece begun at its other end: start 90 with arc -30 becomes 60
    // with a span of 30.
    if (arcAngle < 0) startAngle += arcAngle;
    const float span = std::min(std::abs(arcAngle), 360.0f);
    const auto onCircle = [&](float angle) {
        return PointF(center.X + FastMath::Sin(angle) * radius, center.Y - FastMath::Cos(angle) * radius, 0);
    };
    if (span == 360) return CheckHitLineArc(p1, p2, center, radius, center, center); // every side lies between these ends
    return CheckHitLineArc(p1, p2, center, radius, onCircle(startAngle), onCircle(startAngle + span));
}
std::optional<PointF> CheckHitLineArc(const PointF& p1, const PointF& p2, const PointF& center, float radius, const PointF& arc1,
                                      const PointF& arc2) {
    const PointF way(p2.X - p1.X, p2.Y - p1.Y, 0), from(p1.X - center.X, p1.Y - center.Y, 0);
    // Putting the line into the equation of the circle gives a quadratic in t, the share of the
    // way from p1 to p2. A negative inner means that the line misses the circle.
    const float a = way.Dot(way), b = 2 * way.Dot(from), c = from.Dot(from) - radius * radius;
    const float inner = b * b - 4 * a * c;
    if (inner < 0 || a == 0) return std::nullopt;

    const PointF start(arc1.X - center.X, arc1.Y - center.Y, 0), end(arc2.X - center.X, arc2.Y - center.Y, 0);
    // The smaller root comes first, so where both points lie on the arc, the one nearer to p1 is
    // returned.
    for (const float root : {-std::sqrt(inner), std::sqrt(inner)}) {
        const float t = (-b + root) / (2 * a);
        if (t < 0 || t > 1) continue;
        const PointF hit(p1.X + t * way.X, p1.Y + t * way.Y, 0), side(hit.X - center.X, hit.Y - center.Y, 0);
        const bool isBehindStart = start.Cross(side) >= 0, isBeforeEnd = end.Cross(side) <= 0;
        // An arc of up to half a circle needs the hit to be both behind its start and before its
        // end. For a longer one either is enough, as only the gap fails both.
        if (start.Cross(end) >= 0 ? isBehindStart && isBeforeEnd : isBehindStart || isBeforeEnd) return hit;
    }
    return std::nullopt;
}

Rect GetBoundingRect(const Seb& seb, int frame) {
    return frame == -1 ? seb.GetBoundingRect() : seb.GetBoundingRect(frame);
}

// By elimination, column by column, without changing their order: a 0 on the diagonal makes numbers that are infinite or none.
Matrix GetInvertMatrix(const Matrix& mtx) {
    constexpr int SIZE = 3;
    std::array<float, SIZE * SIZE> work, inverse;
    mtx.GetValues(work);
    Matrix().GetValues(inverse);
    const auto at = [](int row, int column) { return static_cast<std::size_t>(SIZE * row + column); };
    // Each step on a column is done to both arrays: what turns work into the identity turns the
    // identity into the inverse. A diagonal of 2 is divided down to 1, and the 1 beside it becomes
    // 0.5.
    for (int j = 0; j < SIZE; ++j) {
        const float diagonal = work[at(j, j)];
        for (int row = 0; row < SIZE; ++row) work[at(row, j)] /= diagonal, inverse[at(row, j)] /= diagonal;
        for (int k = 0; k < SIZE; ++k) {
            if (k == j) continue;
            // Copied before the loop, since the loop itself overwrites this element when row
            // reaches j.
            const float factor = work[at(j, k)];
            for (int row = 0; row < SIZE; ++row) {
                work[at(row, k)] -= factor * work[at(row, j)];
                inverse[at(row, k)] -= factor * inverse[at(row, j)];
            }
        }
    }
    Matrix result;
    result.SetValues(inverse);
    return result;
}

} // namespace lumistra::Lib
