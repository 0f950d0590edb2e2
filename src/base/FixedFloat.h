#pragma once
// A decimal number with exactly two places, held as the number times 100. Ints are scaled in 32 bits, longs in 64; both
// wrap. Divisions truncate, and a zero divisor gives 0. This game stores no such numbers.

#include "base/JMath.h"
#include "core/IntMath.h"
#include "core/Utf8.h"

#include <compare>
#include <concepts>
#include <cstdint>
#include <string>
#include <type_traits>

namespace lumistra {

class InputStream;
class OutputStream;

class FixedFloat {
    template <std::integral N>
    using Whole = std::conditional_t<sizeof(N) <= 4, std::int32_t, std::int64_t>;

public:
    std::int64_t value_ = 0;

    constexpr FixedFloat() = default;
    constexpr FixedFloat(std::int32_t value) : value_(Scaled(value)) {}
    // Negative when either part is: (0, -5) is -0.05.
    constexpr FixedFloat(std::int32_t intValue, std::int32_t decimalValue)
        : value_(Signed(JMath::Abs(intValue) * 100 + JMath::Abs(decimalValue) % 100, intValue < 0 || decimalValue < 0)) {}

    // FixedFloat(0.53f) cuts off what a float is short of, and gives 0.52. A float that is converted unasked, as in an
    // argument or an assignment, is raised a little first, and gives 0.53. Places that reach 100 so are lost: 0.999f gives 0.
    explicit constexpr FixedFloat(float value) : value_(Scaled(value)) {}
    constexpr FixedFloat(std::floating_point auto value) : value_(FromFloat(value).value_) {} // the other one is explicit

    static constexpr FixedFloat FromRaw(std::int64_t raw) {
        FixedFloat result;
        result.value_ = raw;
        return result;
    }

    explicit constexpr operator std::int32_t() const { return Integer(); }
    constexpr operator float() const { return static_cast<float>(value_) / 100; }

    constexpr std::int64_t Value() const { return value_; }
    constexpr void SetValue(std::int64_t value) { value_ = value; }
    // Both parts carry the sign of the number. Setting one gives the number its sign and keeps the size of the other part. A
    // decimal part of 100 or more adds to the whole one, while the constructor above drops that.
    constexpr std::int32_t Integer() const { return static_cast<std::int32_t>(value_ / 100); }
    constexpr std::int32_t Decimal() const { return static_cast<std::int32_t>(value_ % 100); }
    constexpr void SetInteger(std::int32_t v) { value_ = Signed(JMath::Abs(value_) % 100 + JMath::Abs(v) * 100, v < 0); }
    constexpr void SetDecimal(std::int32_t v) { value_ = Signed(JMath::Abs(value_) / 100 * 100 + JMath::Abs(v), v < 0); }

    // The result is of the kind of the left number. A whole one there adds and subtracts only the whole part:
    // 3 + FixedFloat(1, 50) is 4.
    friend constexpr FixedFloat operator+(FixedFloat z, FixedFloat w) { return FromRaw(z.value_ + w.value_); }
    friend constexpr FixedFloat operator-(FixedFloat z, FixedFloat w) { return FromRaw(z.value_ - w.value_); }
    friend constexpr FixedFloat operator*(FixedFloat z, FixedFloat w) { return FromRaw(z.value_ * w.value_ / 100); }
    friend constexpr FixedFloat operator/(FixedFloat z, FixedFloat w) { return FromRaw(DivOrZero(z.value_ * 100, w.value_)); }

    friend constexpr FixedFloat operator+(FixedFloat z, std::integral auto w) { return FromRaw(z.value_ + Scaled(w)); }
    friend constexpr FixedFloat operator-(FixedFloat z, std::integral auto w) { return FromRaw(z.value_ - Scaled(w)); }
    friend constexpr FixedFloat operator*(FixedFloat z, std::integral auto w) { return FromRaw(z.value_ * w); }
    friend constexpr FixedFloat operator/(FixedFloat z, std::integral auto w) {
        return FromRaw(DivOrZero(z.value_, Whole<decltype(w)>(w)));
    }

    friend constexpr FixedFloat operator+(FixedFloat z, float w) { return FromRaw(z.value_ + Raised(w)); }
    friend constexpr FixedFloat operator-(FixedFloat z, float w) { return FromRaw(z.value_ - Raised(w)); }
    friend constexpr FixedFloat operator*(FixedFloat z, float w) { return FromRaw(Truncate<std::int64_t>(z.Hundredths() * w)); }
    friend constexpr FixedFloat operator/(FixedFloat z, float w) { return FromRaw(Truncate<std::int64_t>(z.Hundredths() / w)); }

    friend constexpr FixedFloat& operator++(FixedFloat& z) { return z = z + 1; }
    friend constexpr FixedFloat& operator--(FixedFloat& z) { return z = z - 1; }

    friend constexpr auto operator+(std::integral auto z, FixedFloat w) -> Whole<decltype(z)> { return z + w.Integer(); }
    friend constexpr auto operator-(std::integral auto z, FixedFloat w) -> Whole<decltype(z)> { return z - w.Integer(); }
    friend constexpr auto operator*(std::integral auto z, FixedFloat w) -> Whole<decltype(z)> { return z * w.value_ / 100; }
    friend constexpr auto operator/(std::integral auto z, FixedFloat w) -> Whole<decltype(z)> {
        return DivOrZero(Scaled(z), w.value_);
    }

    friend constexpr float operator+(float z, FixedFloat w) { return w.Hundredths() / 100 + z; }
    friend constexpr float operator-(float z, FixedFloat w) { return z - w.Hundredths() / 100; }
    friend constexpr float operator*(float z, FixedFloat w) { return w.Hundredths() * z / 100; }
    friend constexpr float operator/(float z, FixedFloat w) { return z * 100 / w.Hundredths(); }

    // A float is equal when its first two places are; for the order it counts whole. So FixedFloat(1, 50) == 1.509f, and is less,
    // too.
    friend constexpr bool operator==(FixedFloat, FixedFloat) = default;
    friend constexpr auto operator<=>(FixedFloat, FixedFloat) = default;
    friend constexpr bool operator==(FixedFloat z, float w) { return z.value_ == Scaled(w); }
    friend constexpr auto operator<=>(FixedFloat z, float w) { return z.Hundredths() <=> w * 100; }
    friend constexpr bool operator==(FixedFloat z, std::integral auto w) { return z.value_ == Scaled(w); }
    friend constexpr auto operator<=>(FixedFloat z, std::integral auto w) { return z.value_ <=> Scaled(w); }

    // Whatever is no number is never equal, and has no order: 0.
    template <class T>
    constexpr bool Equals(const T& other) const {
        if constexpr (std::is_arithmetic_v<T> || std::same_as<T, FixedFloat>) return *this == other;
        return false;
    }
    template <class T>
    constexpr int CompareTo(const T& other) const {
        if constexpr (std::is_arithmetic_v<T> || std::same_as<T, FixedFloat>) return (*this > other) - (*this < other);
        return 0;
    }
    constexpr int GetHashCode() const { return static_cast<int>(value_ ^ (value_ >> 32)); }

    std::string ToString() const;
    // The places are a whole number of hundredths: "1.5" is 1.05. The sign of a whole part of 0 is lost: "-0.05" is 0.05.
    static FixedFloat Parse(const OptText& text);
    static bool TryParse(const OptText& text, FixedFloat& result);

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

private:
    static constexpr std::int64_t Scaled(std::integral auto value) { return Whole<decltype(value)>(value) * 100; }
    static constexpr std::int64_t Scaled(float value) { return Truncate<std::int64_t>(value * 100); }
    static constexpr std::int64_t Raised(float value) { return Truncate<std::int64_t>(value * 100 + 0.1f); }
    static constexpr FixedFloat FromFloat(float value) {
        const int sign = value < 0 ? -1 : 1;
        const float size = value * static_cast<float>(sign);
        return FixedFloat(ToInt(size) * sign, ToInt(size * 100 + 0.1f) % 100 * sign);
    }

    static constexpr std::int64_t Signed(std::int64_t size, bool isNegative) { return isNegative ? -size : size; }
    constexpr float Hundredths() const { return static_cast<float>(value_); }
};

} // namespace lumistra
