#pragma once
// Float mathematics with angles in degrees, computed in double precision and rounded once, and fixed-point numbers with 12
// binary places.

#include "base/JMath.h"

#include <cmath>

namespace lumistra {

class FastMath {
public:
    static float Sin(float a) { return JMath::Sin(JMath::ToRadians(a)); }
    static float Cos(float a) { return JMath::Cos(JMath::ToRadians(a)); }
    static float Tan(float a) { return std::isfinite(a) ? float(JMath::Tan(JMath::ToRadians(a))) : 0; }
    static float Asin(float a); // outside -1..1 a failure, while Acos gives not-a-number
    static float Acos(float a) { return JMath::ToDegrees(std::acos(double(a))); }
    static float Atan(float a) { return JMath::ToDegrees(std::atan(double(a))); }
    // The first argument is the horizontal one. Downward directions are turned by a half circle, so it stays in 0..180.
    static float Atan2(float a, float b) {
        const float angle = JMath::ToDegrees(std::atan2(double(b), double(a)));
        return b < 0 ? angle + 180 : angle;
    }
    static float Sqrt(float x) { return std::sqrt(x); }

    static constexpr float Abs(float a) { return a < 0 ? -a : a; }
    static constexpr float Add(float x, float y) { return x + y; }
    static constexpr float Sub(float x, float y) { return x - y; }
    static constexpr float Mul(float x, float y) { return x * y; }
    static constexpr float Div(float x, float y) { return x / y; }

    static int FloatToInnerInt(float v); // outside the range it is a failure
    static constexpr float InnerIntToFloat(int v) { return static_cast<float>(v) / 4096; }
};

} // namespace lumistra
