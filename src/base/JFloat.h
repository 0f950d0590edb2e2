/*
 * Wraps a 32-bit fraction, with its special values, the tests for them and the conversions from
 * and to text.
 */
#pragma once
// A 32-bit fraction as an object, and its text.

#include "base/BoxedNumber.h"

#include <cmath>

namespace lumistra {

class JFloat : public BoxedNumber<float> {
public:
    static constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
    static constexpr float POSITIVE_INFINITY = std::numeric_limits<float>::infinity(), NEGATIVE_INFINITY = -POSITIVE_INFINITY;

    using BoxedNumber::BoxedNumber;
    // Narrows to 32 bits, so digits beyond a float's precision are lost here.
    constexpr JFloat(double value) : BoxedNumber(static_cast<float>(value)) {}
    constexpr float FloatValue() const { return value_; }

    static float ParseFloat(std::string_view text) { return ParseFraction<float>(text); }
    static JFloat ValueOf(std::string_view text) { return ParseFloat(text); }

    using BoxedNumber::ToString;
    // Hides the inherited ToString unless the using line stays.
    static std::string ToString(float value) { return JString::ValueOf(value); }

    // Needed because value == NaN is false for every value.
    static bool IsNaN(float value) { return std::isnan(value); }
    // True for both signs.
    static bool IsInfinite(float value) { return std::isinf(value); }
    bool IsNaN() const { return IsNaN(value_); }
    bool IsInfinite() const { return IsInfinite(value_); }
};

} // namespace lumistra
