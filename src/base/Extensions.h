#pragma once
// Fractions with a fixed count of decimals, as the profiler shows times.

#include <cmath>
#include <string>

namespace lumistra {

class Extensions {
public:
    // What is behind the point, with the sign of the value.
    static float GetDecimals(float value) { return value - std::trunc(value); }
    static double GetDecimals(double value) { return value - std::trunc(value); }

    // The part before the point is padded with blanks to so many figures; the decimals are cut off, not rounded.
    static std::string ToString(double value, int figures, int decimals);
};

} // namespace lumistra
