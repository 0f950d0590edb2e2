#pragma once
// Elementary functions with the exact results that the program's rules count on, also for numbers that are none.

#include <cmath>
#include <type_traits>

namespace lumistra {

class JMath {
public:
    static constexpr double E = 2.718281828459045, PI = 3.141592653589793;

    // The most negative whole number stays itself, as integers wrap here.
    static constexpr auto Abs(auto a) { return a >= 0 ? a : static_cast<decltype(a)>(-a); }
    // Where the two cannot be compared, the second one.
    template <class A, class B>
    static constexpr std::common_type_t<A, B> Max(A a, B b) {
        return a >= b ? a : b;
    }
    template <class A, class B>
    static constexpr std::common_type_t<A, B> Min(A a, B b) {
        return a <= b ? a : b;
    }
    // min, where that is larger than max.
    static constexpr auto Clamp(auto value, auto min, auto max) { return Max(Min(value, max), min); }

    static double Ceil(double a) { return std::ceil(a); }
    static double Floor(double a) { return std::floor(a); }
    static double Sqrt(double a) { return std::sqrt(a); }

    // Angles in radians.
    static double Sin(double a) { return std::sin(a); }
    static double Cos(double a) { return std::cos(a); }
    static double Tan(double a) { return std::tan(a); }
    static constexpr double ToDegrees(double radians) { return radians * 180 / PI; }
    static constexpr double ToRadians(double degrees) { return degrees * PI / 180; }
};

} // namespace lumistra
