/*
 * Adds to the boxed numbers what only fractions need: NaN, the infinities, tests for them and a
 * text made by JString. BoxedFraction holds what both widths share, while JFloat and JDouble add
 * the parsing for their own width.
 */
#pragma once
// Fractions of 32 and 64 bits as objects, and their texts.

#include "base/BoxedNumber.h"

#include <cmath>
#include <string>
#include <string_view>

namespace lumistra {

template <class T>
class BoxedFraction : public BoxedNumber<T> {
public:
    static constexpr T NaN = std::numeric_limits<T>::quiet_NaN();
    static constexpr T POSITIVE_INFINITY = std::numeric_limits<T>::infinity(), NEGATIVE_INFINITY = -POSITIVE_INFINITY;

    using BoxedNumber<T>::BoxedNumber;
    using BoxedNumber<T>::ToString;
    // Without the using line above, this overload would hide the ToString of the base class.
    static std::string ToString(T value) { return JString::ValueOf(value); }

    // NaN is unequal even to itself, so comparing with the constant cannot replace this test.
    static bool IsNaN(T value) { return std::isnan(value); }
    static bool IsInfinite(T value) { return std::isinf(value); }
    // The base class depends on T, so its member is found only through this->.
    bool IsNaN() const { return IsNaN(this->value_); }
    bool IsInfinite() const { return IsInfinite(this->value_); }
};

class JFloat : public BoxedFraction<float> {
public:
    using BoxedFraction::BoxedFraction;
    // Lets a double such as 0.1 be passed directly; it is rounded to a float.
    constexpr JFloat(double value) : BoxedFraction(static_cast<float>(value)) {}
    constexpr float FloatValue() const { return value_; }

    static float ParseFloat(std::string_view text) { return ParseFraction<float>(text); }
    static JFloat ValueOf(std::string_view text) { return ParseFloat(text); }
};

class JDouble : public BoxedFraction<double> {
public:
    using BoxedFraction::BoxedFraction;
    constexpr double DoubleValue() const { return value_; }

    static double ParseDouble(std::string_view text) { return ParseFraction<double>(text); }
    static JDouble ValueOf(std::string_view text) { return ParseDouble(text); }
};

} // namespace lumistra
