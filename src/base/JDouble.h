#pragma once
// A 64-bit fraction as an object, and its text.

#include "base/BoxedNumber.h"

#include <cmath>

namespace lumistra {

class JDouble : public BoxedNumber<double> {
public:
    static constexpr double NaN = std::numeric_limits<double>::quiet_NaN();
    static constexpr double POSITIVE_INFINITY = std::numeric_limits<double>::infinity(), NEGATIVE_INFINITY = -POSITIVE_INFINITY;

    using BoxedNumber::BoxedNumber;
    constexpr double DoubleValue() const { return value_; }

    static double ParseDouble(std::string_view text) { return ParseFraction<double>(text); }
    static JDouble ValueOf(std::string_view text) { return ParseDouble(text); }

    using BoxedNumber::ToString;
    static std::string ToString(double value) { return JString::ValueOf(value); }

    static bool IsNaN(double value) { return std::isnan(value); }
    static bool IsInfinite(double value) { return std::isinf(value); }
    bool IsNaN() const { return IsNaN(value_); }
    bool IsInfinite() const { return IsInfinite(value_); }
};

} // namespace lumistra
