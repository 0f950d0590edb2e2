#pragma once
// Division for divisors that data can make zero, and conversions that never leave the defined range.

#include "core/Errors.h"

#include <concepts>
#include <cstdint>
#include <limits>
#include <type_traits>

namespace lumistra {

// The unsigned number of the same size, for work on the bits of a value.
template <class T>
using BitsOf = std::conditional_t<
    sizeof(T) == 1, std::uint8_t,
    std::conditional_t<sizeof(T) == 2, std::uint16_t, std::conditional_t<sizeof(T) == 4, std::uint32_t, std::uint64_t>>>;

// a / b, truncated. A zero divisor is a failure; the most negative number by -1 stays as it is.
template <std::integral A, std::integral B>
constexpr auto Div(A a, B b) {
    using T = std::common_type_t<A, B>;
    if (b == 0) ThrowDivisionByZero();
    if constexpr (std::is_signed_v<T>) {
        if (T(b) == -1) return static_cast<T>(0 - std::make_unsigned_t<T>(a));
    }
    return static_cast<T>(T(a) / T(b));
}

// The remainder with the sign of a. A zero divisor is a failure.
template <std::integral A, std::integral B>
constexpr auto Mod(A a, B b) {
    using T = std::common_type_t<A, B>;
    if (b == 0) ThrowDivisionByZero();
    if constexpr (std::is_signed_v<T>) {
        if (T(b) == -1) return T(0);
    }
    return static_cast<T>(T(a) % T(b));
}

// The same for the value types, in which a zero divisor gives zero instead of a failure.
template <std::integral A, std::integral B>
constexpr auto DivOrZero(A a, B b) {
    return b == 0 ? std::common_type_t<A, B>() : Div(a, b);
}

// Truncates toward zero. Not-a-number gives 0, everything outside the range its nearest end.
template <std::signed_integral T, std::floating_point F>
constexpr T Truncate(F value) {
    if (value != value) return 0;
    if (value >= static_cast<F>(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
    if (value <= static_cast<F>(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
    return static_cast<T>(value);
}

constexpr int ToInt(float value) {
    return Truncate<int>(value);
}
constexpr int ToInt(double value) {
    return Truncate<int>(value);
}
constexpr long long ToLong(double value) {
    return Truncate<long long>(value);
}

} // namespace lumistra
