#pragma once
// What the number classes share: a fixed value that is compared by class and value, and the reading of numbers in texts.

#include "base/JString.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>

namespace lumistra {

template <class T>
class BoxedNumber {
public:
    // Of fractions the most negative number, not the smallest positive one.
    static constexpr T MAX_VALUE = std::numeric_limits<T>::max(), MIN_VALUE = std::numeric_limits<T>::lowest();

    constexpr BoxedNumber(T value) : value_(value) {}
    constexpr operator T() const { return value_; }

    template <class Other>
    constexpr bool Equals(const Other& other) const {
        if constexpr (std::is_base_of_v<BoxedNumber, Other>)
            return value_ == other.value_;
        else
            return false;
    }
    std::size_t GetHashCode() const {
        if constexpr (std::is_floating_point_v<T>)
            if (value_ != value_) return 0; // not-a-number has many forms
        return std::hash<T>()(value_);
    }
    std::string ToString() const { return JString::ValueOf(value_); }

protected:
    T value_;
};

class JBoolean : public BoxedNumber<bool> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr bool BooleanValue() const { return value_; }
};

// A decimal number with an optional sign and blanks around it. With radix 16, the digits of the number's bit pattern and
// nothing else; any other radix counts as 10. Other texts are a FormatException, numbers that do not fit an OverflowException.
template <class T>
T ParseInteger(std::string_view text, int radix);

// A decimal fraction: blanks around it, the sign in front or behind, "," after digits of the integer part, no exponent.
template <class T>
T ParseFraction(std::string_view text);

// The digits of a number in another base, from 2 to 36.
std::string ToDigits(std::int64_t value, int radix);

} // namespace lumistra
