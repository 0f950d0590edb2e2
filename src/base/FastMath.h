#pragma once
// Float mathematics with angles in degrees, computed in double precision and rounded once, and fixed-point numbers with 12
// binary places.

#include <cmath>

namespace lumistra {

class FastMath {
public:
    static float Sin(float a) { return static_cast<float>(std::sin(ToRadians(a))); }
    static float Cos(float a) { return static_cast<float>(std::cos(ToRadians(a))); }
    static float Tan(float a) { return std::isfinite(a) ? static_cast<float>(std::tan(ToRadians(a))) : 0; }
    static float Asin(float a); // outside -1..1 it is a failure
    static float Acos(float a) { return ToDegrees(std::acos(static_cast<double>(a))); }
    static float Atan(float a) { return ToDegrees(std::atan(static_cast<double>(a))); }
    // The first argument is the horizontal one. Downward directions are turned by a half circle, so it stays in 0..180.
    static float Atan2(float a, float b) {
        const float angle = ToDegrees(std::atan2(static_cast<double>(b), static_cast<double>(a)));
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

private:
    static constexpr double PI = 3.141592653589793;
    static constexpr double ToRadians(float degrees) { return degrees * PI / 180; }
    static constexpr float ToDegrees(double radians) { return static_cast<float>(radians * 180 / PI); }
};

} // namespace lumistra
