#pragma once
// What points, rectangles and their kin have in common. They are plain values with a mark, empty_, that says "no value";
// T::Null is that value. A default value is all zeros and not empty.

#include "core/IntMath.h"

#include <cstddef>
#include <string>
#include <tuple>
#include <type_traits>

namespace lumistra {

class InputStream;
class OutputStream;

// Base of a value type. Self has the mark and Fields(self), which ties its numbers in the order in which they are stored;
// FIELD_NAMES are their names in the order of the text form.
template <class Self>
struct MarkedValue {
    static const Self Null;

    constexpr bool IsEmpty() const { return This().empty_; }
    constexpr explicit operator bool() const { return !IsEmpty(); }

    std::string ToString() const;
    void Serialize(OutputStream& stream) const; // an empty value is a failure
    void Deserialize(InputStream& stream);      // the mark stays as it was

    // Two empty values are equal, whatever their numbers; nullptr is equal to every empty value.
    friend constexpr bool operator==(const Self& a, const Self& b) {
        return a.empty_ == b.empty_ && (a.empty_ || Self::Fields(a) == Self::Fields(b));
    }
    friend constexpr bool operator==(const Self& a, std::nullptr_t) { return a.empty_; }

    // Equality and hash that look at every field and mark.
    constexpr bool Equals(const Self& other) const {
        return This().Marks() == other.Marks() && Self::Fields(This()) == Self::Fields(other);
    }
    int GetHashCode() const;
    // Types with parts of their own replace these two.
    constexpr int Marks() const { return This().empty_; }
    static constexpr auto TextFields(const Self& self) { return Self::Fields(self); }

private:
    constexpr const Self& This() const { return static_cast<const Self&>(*this); }
};

template <class Self>
constexpr Self MarkedValue<Self>::Null = [] {
    Self value;
    value.empty_ = true;
    return value;
}();

// A number that can be combined with a field of type T without losing its fraction.
template <class Number, class T>
concept FitsInto = std::is_arithmetic_v<Number> &&(std::is_integral_v<Number> || std::is_floating_point_v<T>);

// From whole numbers to fractions and, toward zero, back.
template <class T, class Number>
constexpr T ConvertTo(Number value) {
    if constexpr (std::is_integral_v<T> && std::is_floating_point_v<Number>)
        return Truncate<T>(value);
    else
        return static_cast<T>(value);
}

// Whole numbers give 0 for a zero divisor.
struct DivideField {
    template <class T>
    constexpr T operator()(T a, T b) const {
        if constexpr (std::is_integral_v<T>)
            return DivOrZero(a, b);
        else
            return a / b;
    }
};

// Base of a value type of three numbers of type T, which are calculated with one by one. Results are never empty; only
// ++ and -- keep the mark.
template <class Self, class T>
struct MarkedTriple : MarkedValue<Self> {
    friend constexpr Self operator+(const Self& a, const Self& b) {
        return Combine(a, b, [](T x, T y) { return x + y; });
    }
    friend constexpr Self operator-(const Self& a, const Self& b) {
        return Combine(a, b, [](T x, T y) { return x - y; });
    }
    friend constexpr Self operator*(const Self& a, const Self& b) {
        return Combine(a, b, [](T x, T y) { return x * y; });
    }
    friend constexpr Self operator/(const Self& a, const Self& b) { return Combine(a, b, DivideField()); }

    friend constexpr Self operator+(const Self& a, FitsInto<T> auto n) { return a + All(n); }
    friend constexpr Self operator-(const Self& a, FitsInto<T> auto n) { return a - All(n); }
    friend constexpr Self operator*(const Self& a, FitsInto<T> auto n) { return a * All(n); }
    friend constexpr Self operator/(const Self& a, FitsInto<T> auto n) { return a / All(n); }

    friend constexpr Self operator+(const Self& a) { return a * 1; }
    friend constexpr Self operator-(const Self& a) { return a * -1; }
    friend constexpr Self& operator++(Self& a) { return a = Marked(a + 1, a.empty_); }
    friend constexpr Self& operator--(Self& a) { return a = Marked(a - 1, a.empty_); }

private:
    static constexpr Self Combine(const Self& a, const Self& b, auto operation) {
        const auto [a1, a2, a3] = Self::Fields(a);
        const auto [b1, b2, b3] = Self::Fields(b);
        return Self(operation(a1, b1), operation(a2, b2), operation(a3, b3));
    }
    static constexpr Self All(T n) { return Self(n, n, n); }
    static constexpr Self Marked(Self value, bool empty) {
        value.empty_ = empty;
        return value;
    }
};

} // namespace lumistra
