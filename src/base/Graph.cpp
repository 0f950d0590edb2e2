/*
 * Computes points on a quadratic curve and a slowing interpolation; each result depends on the
 * arguments alone.
 */
#include "base/Graph.h"

namespace lumistra {

constexpr int CURVE_END = 4096; // of t

std::array<int, 2> Graph::Bezier(int x1, int y1, int x2, int y2, int x3, int y3, int t) {
    // The weights t², 2td and d² add up to 4096², which the division takes out again: from 0 over
    // 100 to 0, t = 2048 gives 50. The products need 64 bits, as a coordinate of 128 already
    // reaches 2^31.
    const auto point = [t = std::int64_t(t), d = std::int64_t(CURVE_END) - t](int v1, int v2, int v3) {
        return static_cast<int>((t * t * v3 + (d * v1 + 2 * t * v2) * d) / (CURVE_END * CURVE_END));
    };
    return {point(x1, x2, x3), point(y1, y2, y3)};
}

std::array<float, 2> Graph::BezierF(float x1, float y1, float x2, float y2, float x3, float y3, int t) {
    const auto point = [t = static_cast<float>(t), d = static_cast<float>(CURVE_END - t)](float v1, float v2, float v3) {
        return (t * v3 * t + (2 * v2 * t * d + d * v1 * d)) / (CURVE_END * CURVE_END);
    };
    return {point(x1, x2, x3), point(y1, y2, y3)};
}

int Graph::Lerp(int v1, int v2, int length, int frame) {
    if (frame >= length) return v2;
    if (frame < 1) return v1;
    // The first step is as many units long as there are frames, the last one a single unit.
    constexpr std::int64_t PRECISION = 100000000;
    // Here length is at least 2, so the divisor is never 0. From 0 to 10 in 4 frames makes 10
    // units of 1; frame 2 has passed 4 + 3 of them and gives 7.
    const std::int64_t unit = (std::int64_t(v2) - v1) * PRECISION / (length * (length + 1) / 2);
    const std::int64_t unitsPassed = std::int64_t(frame) * length - std::int64_t(frame) * (frame - 1) / 2;
    return static_cast<int>((v1 * PRECISION + unit * unitsPassed) / PRECISION);
}

} // namespace lumistra
