#pragma once
// The arithmetic of all game rules: linear maps, bounds, random picks, curves of movement and the geometry of the ground plane.
// Whole numbers are truncated toward zero; that is part of the game's balance.

#include "base/Graph.h"
#include "base/JRandom.h"
#include "base/Vector3D.h"
#include "core/IntMath.h"

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <span>
#include <type_traits>
#include <vector>

namespace lumistra {

// Types that a computation in T takes as they are.
template <class A, class T>
concept NoWiderThan = std::same_as<std::common_type_t<A, T>, T>;

class RuleMath {
public:
    // The generator of all rules. Drawing never uses it, so that a game does not depend on what was in view.
    inline static JRandom random;

    // Maps x from the range c1 to the range c2, either of which may fall: RateConvert(3, 0, 10, 100, 200) is 130. x outside c1
    // counts as its end, unless ch_limit is off. The type of x decides how it is computed: in 32 bits, in 64 bits or as a
    // fraction. Wider bounds do not compile.
    template <class T>
    static T RateConvert(T x, NoWiderThan<T> auto c1min, NoWiderThan<T> auto c1max, NoWiderThan<T> auto c2min,
                         NoWiderThan<T> auto c2max, bool ch_limit = true) {
        return Converted<T>(x, static_cast<T>(c1min), static_cast<T>(c1max), static_cast<T>(c2min), static_cast<T>(c2max),
                            ch_limit);
    }

    // When the bounds cross, the lower one wins.
    template <class T>
    static constexpr T Clamp(T val, std::type_identity_t<T> min, std::type_identity_t<T> max) {
        return std::max(std::min(val, max), min);
    }

    // 0 to |n| - 1; for 0 any number that is not negative.
    static int Random(int n) { return random.NextInt(n); }
    static std::int64_t Random(std::int64_t n) {
        const std::int64_t drawn = random.NextLong();
        return n == 0 ? drawn : Mod(drawn, n);
    }
    static int GetAryRateIndex2(std::span<const int> weights); // draws one of a list and answers its place

    // The place of the first threshold above the value, or their number.
    static int FirstAbove(int value, std::span<const int> thresholds) {
        return static_cast<int>(std::find_if(thresholds.begin(), thresholds.end(), [value](int t) { return value < t; }) -
                                thresholds.begin());
    }

    // What a step takes of an amount above 0 that is used up in so many steps, or before.
    static int ShareOfStep(int rest, int steps) { return std::min(steps < rest ? rest / steps + 1 : 1, rest); }

    // How a value compares with others: 50 is as much as their mean, 25 and 75 lie a standard deviation off. Where all are
    // alike, everybody has 25.
    static int ScoreAmong(int value, int mean, float deviation) {
        const auto middle = static_cast<float>(mean);
        return ToInt(RateConvert(static_cast<float>(value), middle - deviation, middle + deviation, 25.0F, 75.0F, false));
    }

    // From v0 to v1 as Graph::Easing does, which tells what edging means; the type of v0 decides how it is computed.
    template <class T>
    static T Easing(T v0, NoWiderThan<T> auto v1, NoWiderThan<T> auto length, NoWiderThan<T> auto frame,
                    NoWiderThan<T> auto edging) {
        return Graph::Easing(v0, static_cast<T>(v1), static_cast<T>(length), static_cast<T>(frame), static_cast<T>(edging));
    }

    // The height of a hop of `distance` that lasts about `time` steps.
    static float GetParabolaValue(float distance, int time, int nowCnt);

    // Rectangles that only touch overlap, too. With directUp, y is the lower edge and the rectangle reaches up from it.
    template <class T>
    static constexpr bool ChRectHitRect(T x1, T y1, T w1, T h1, std::type_identity_t<T> x2, std::type_identity_t<T> y2,
                                        std::type_identity_t<T> w2, std::type_identity_t<T> h2, bool directUp) {
        if (x1 + w1 < x2 || x2 + w2 < x1) return false;
        return directUp ? y1 - h1 <= y2 && y2 - h2 <= y1 : y1 + h1 >= y2 && y2 + h2 >= y1;
    }

    // Geometry on the ground: only x and z count.
    static constexpr float Dot(const Vector3D& a, const Vector3D& b) { return a.x_ * b.x_ + a.z_ * b.z_; }
    static constexpr float Cross(const Vector3D& a, const Vector3D& b) { return a.x_ * b.z_ - a.z_ * b.x_; }
    static float Abs(const Vector3D& a, const Vector3D& b) {
        const Vector3D way = a - b;
        return std::sqrt(Dot(way, way));
    }

    // --- Unused so far
    template <class T>
    static constexpr T ClampMin(T val, std::type_identity_t<T> min) {
        return std::max(val, min);
    }
    template <class T>
    static constexpr T ClampMax(T val, std::type_identity_t<T> max) {
        return std::min(val, max);
    }
    static constexpr int Max(int v1, int v2) { return std::max(v1, v2); }
    static constexpr int Min(int v1, int v2) { return std::min(v1, v2); }
    static void Sub(const Vector3D& a, const Vector3D& b, Vector3D& out) { out = a - b; }
    // GetAryRateIndex2 for chances that are rising sums: {5, 8, 10} for 5, 3 and 2.
    static int GetAryRateIndex(std::span<const int> thresholds);
    // The way covered after each step of a move that slows down to rest.
    static std::vector<float> SetMoveData1(float distance, int time);
    // From c to the line between a and b.
    static float GetDistanceFromPos(const Vector3D& a, const Vector3D& b, const Vector3D& c);
    // The point of the line through a and b that is nearest to c; with limit, between a and b.
    static Vector3D GetCrossPoint(const Vector3D& a, const Vector3D& b, const Vector3D& c, bool limit);

private:
    template <class T>
    static T Converted(T x, T c1min, T c1max, T c2min, T c2max, bool ch_limit) {
        if (c1max == c1min) return c2min;
        if (ch_limit) {
            const bool rises = c1min < c1max;
            if (rises ? x < c1min : x > c1min) return c2min;
            if (rises ? x > c1max : x < c1max) return c2max;
        }
        return c2min + ((x - c1min) * (c2max - c2min)) / (c1max - c1min);
    }
};

} // namespace lumistra
