#pragma once
// Curves for animations. Easing is the one behind every fade, slide and pop-in.

#include "base/FastMath.h"
#include "core/IntMath.h"

#include <algorithm>
#include <array>
#include <type_traits>

namespace lumistra {

class Graph {
public:
    // From v0 at frame 0 to v1 at frame length. edging 0 is a straight line, 100 starts fast and stops smoothly, -100 starts
    // smoothly and ends fast. Whole numbers are truncated; one fraction among the arguments makes the result a fraction.
    template <class V0, class V1, class Length, class Frame, class Edging>
    static auto Easing(V0 v0, V1 v1, Length length, Frame frame, Edging edging) {
        using Common = std::common_type_t<V0, V1, Length, Frame, Edging>;
        using T = std::conditional_t<std::is_floating_point_v<Common>, float, Common>;
        return Ease<T>(static_cast<T>(v0), static_cast<T>(v1), static_cast<T>(length), static_cast<T>(frame),
                       static_cast<float>(edging));
    }

    // The quadratic curve from the first point toward the second to the third; t runs from 0 to 4096.
    static std::array<int, 2> Bezier(int x1, int y1, int x2, int y2, int x3, int y3, int t);
    static std::array<float, 2> BezierF(float x1, float y1, float x2, float y2, float x3, float y3, int t);

    // From v1 toward v2 in steps that shrink by the same amount each frame: from 0 to 6 in 3 frames it is at 3, 5 and 6.
    static int Lerp(int v1, int v2, int length, int frame);

private:
    template <class T>
    static T Ease(T v0, T v1, T length, T frame, float edging) {
        if (frame < 0) return v0;
        if (frame >= length) return v1;
        // Half a sine wave on top of the straight line. Its terms stay in this order, which decides the last digit.
        constexpr float PI = 3.1415927f, HUNDRED_PI = 314.15927f;
        const float t = static_cast<float>(frame) / static_cast<float>(length);
        const float curve = t + edging / HUNDRED_PI * FastMath::Sin(t * PI * 180 / PI);
        const float eased = curve * static_cast<float>(v1 - v0) + static_cast<float>(v0);
        return v0 < v1 ? Between(eased, v0, v1) : Between(eased, v1, v0);
    }
    template <class T>
    static T Between(float eased, T low, T high) {
        if constexpr (std::is_integral_v<T>)
            return std::clamp(Truncate<T>(eased), low, high);
        else
            return std::clamp(eased, low, high);
    }
};

} // namespace lumistra
