#pragma once
// Masked numbers of the framework's own records: plain values that are copied with their owner, compare and print like the
// number they hold.

#include "base/JLocale.h"
#include "base/JString.h"
#include "core/IntMath.h"
#include "services/Masked.h"
#include "services/MaskedArrays.h"
#include "services/StreamUtil.h"

#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace lumistra {

// A number in one of these forms: "D5" whole and filled up with zeros to so many places, "X8" the digits of its bit pattern ("x8"
// in small letters), "F2" with so many decimals, "N2" the same with "," between thousands, "G" as it prints. Without a count
// there are 2 decimals and no further zeros. Another form is a FormatException; fractions have only F and N.
std::string FormatNumber(std::int64_t value, int bytes, std::string_view format);
std::string FormatNumber(double value, std::string_view format);

template <class T>
class XNumber : public Masked<T>, public MaskedArrays<XNumber<T>, T> {
    template <class U> // whose numbers become such ones without a cast
    static constexpr bool FITS = std::is_floating_point_v<T> ? sizeof(U) <= 4 : std::is_integral_v<U> && sizeof(U) <= sizeof(T);

public:
    using Plain = T;

    XNumber() = default;
    XNumber(T value) : Masked<T>(value) {}
    template <class U>
    explicit(!FITS<U>) XNumber(const XNumber<U>& other) : XNumber(Converted(other.Get())) {}
    operator T() const { return this->Get(); }

    T Value() const { return this->Get(); }
    void SetValue(T value) { this->Set(value); }
    XNumber& operator++() {
        this->Set(static_cast<T>(this->Get() + 1));
        return *this;
    }
    XNumber& operator--() {
        this->Set(static_cast<T>(this->Get() - 1));
        return *this;
    }
    XNumber operator++(int) {
        const XNumber before = *this;
        ++*this;
        return before;
    }
    XNumber operator--(int) {
        const XNumber before = *this;
        --*this;
        return before;
    }

    // Only a number of the same kind can be equal; not-a-number equals itself.
    template <class U>
    bool Equals(const U& other) const {
        if constexpr (std::is_same_v<U, T>)
            return CompareTo(other) == 0;
        else if constexpr (std::is_same_v<U, XNumber>)
            return CompareTo(other.Get()) == 0;
        else
            return false;
    }
    // Negative, 0 or positive; not-a-number comes before all others.
    int CompareTo(T other) const {
        const T value = this->Get();
        if constexpr (sizeof(T) <= 2)
            return value - other;
        else if (value < other)
            return -1;
        else if (value > other)
            return 1;
        else if (value == other)
            return 0;
        else
            return (other != other) - (value != value);
    }
    int CompareTo(const XNumber& other) const { return CompareTo(other.Get()); }
    int CompareTo(std::nullopt_t) const { return 1; }

    int GetHashCode() const {
        const T value = this->Get();
        if constexpr (std::is_same_v<T, float>)
            return std::bit_cast<int>(Reduced(value));
        else if constexpr (std::is_same_v<T, double>)
            return Fold(std::bit_cast<std::int64_t>(Reduced(value)));
        else if constexpr (sizeof(T) == 1)
            return value ^ value << 8;
        else if constexpr (sizeof(T) == 2)
            return static_cast<std::uint16_t>(value) | value << 16;
        else if constexpr (sizeof(T) == 8)
            return Fold(value);
        else
            return value;
    }
    std::string ToString() const { return JString::ValueOf(this->Get()); }
    std::string ToString(std::string_view format) const {
        if constexpr (std::is_integral_v<T>)
            return FormatNumber(this->Get(), sizeof(T), format);
        else
            return format.empty() || format == "G" ? ToString() : FormatNumber(this->Get(), format);
    }
    // Numbers look the same in every language.
    std::string ToString(const JLocale&) const { return ToString(); }
    std::string ToString(std::string_view format, const JLocale&) const { return ToString(format); }

private:
    // Fractions become the nearest int (or long) toward zero, infinity the smallest. A shorter number keeps the low bits of that.
    template <class U>
    static T Converted(U value) {
        if constexpr (std::is_floating_point_v<T> || std::is_integral_v<U>) {
            return static_cast<T>(value);
        } else {
            using Whole = std::conditional_t<(sizeof(T) > 4), std::int64_t, std::int32_t>;
            return static_cast<T>(value == INFINITY ? std::numeric_limits<Whole>::min() : Truncate<Whole>(value));
        }
    }
    static int Fold(std::int64_t value) { return static_cast<int>(value ^ value >> 32); }
    // All zeros hash alike, and so do all that are not numbers.
    static T Reduced(T value) {
        if (value == 0) return T(0);
        return value != value ? static_cast<T>(INFINITY) : value;
    }
};

using XByte = XNumber<std::int8_t>;
using XShort = XNumber<std::int16_t>;
using XInt = XNumber<std::int32_t>;
using XLong = XNumber<std::int64_t>;
using XFloat = XNumber<float>;
using XDouble = XNumber<double>;

template <std::integral T>
struct Codec<XNumber<T>> {
    static void Write(OutputStream& stream, const XNumber<T>& value) { Codec<T>::Write(stream, value.Get()); }
    static XNumber<T> Read(InputStream& stream) { return Codec<T>::Read(stream); }
};

} // namespace lumistra
