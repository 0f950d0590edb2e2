#pragma once
// Rectangles that can be absent, given by a corner and an extent: Rect in whole numbers, RectF in fractions.

#include "base/MarkedValue.h"
#include "base/Point.h"

#include <concepts>

namespace lumistra {

template <class T>
struct BasicRect : MarkedValue<BasicRect<T>> {
    T X = 0, Y = 0, Width = 0, Height = 0;
    bool empty_ = false;

    constexpr BasicRect() = default;
    constexpr BasicRect(T x, T y, T width, T height, bool empty = false)
        : X(x), Y(y), Width(width), Height(height), empty_(empty) {}
    template <class U>
    explicit(std::floating_point<U>) constexpr BasicRect(const BasicRect<U>& rect)
        : BasicRect(ConvertTo<T>(rect.X), ConvertTo<T>(rect.Y), ConvertTo<T>(rect.Width), ConvertTo<T>(rect.Height),
                    rect.empty_) {}

    constexpr void Set(T x, T y, T width, T height) {
        X = x;
        Y = y;
        Width = width;
        Height = height;
    }

    // Setting the left or top edge moves the rectangle; setting the right or bottom edge changes its extent.
    constexpr T Left() const { return X; }
    constexpr T Top() const { return Y; }
    constexpr T Right() const { return X + Width; }
    constexpr T Bottom() const { return Y + Height; }
    constexpr void SetLeft(T left) { X = left; }
    constexpr void SetTop(T top) { Y = top; }
    constexpr void SetRight(T right) { Width = right - X; }
    constexpr void SetBottom(T bottom) { Height = bottom - Y; }

    constexpr BasicPoint<T> Center() const { return {X + Width / 2, Y + Height / 2, 0}; }
    // The left and top edges are inside, the right and bottom edges outside.
    constexpr bool Contains(T x, T y) const { return !empty_ && X <= x && x < Right() && Y <= y && y < Bottom(); }

    // A whole rectangle stays whole only when it is scaled by a whole number.
    friend constexpr auto operator*(const BasicRect& rect, auto n) {
        return rect.Scaled(n, [](auto value, auto by) { return value * by; });
    }
    friend constexpr auto operator/(const BasicRect& rect, auto n) { return rect.Scaled(n, DivideField()); }

    static constexpr const char* FIELD_NAMES[] = {"X", "Y", "Width", "Height"};
    static constexpr auto Fields(auto& rect) { return std::tie(rect.X, rect.Y, rect.Width, rect.Height); }

private:
    template <class N, class Operation>
    constexpr auto Scaled(N n, Operation operation) const {
        using R = std::conditional_t<std::integral<N>, T, float>;
        const R by = static_cast<R>(n);
        return BasicRect<R>(operation(static_cast<R>(X), by), operation(static_cast<R>(Y), by),
                            operation(static_cast<R>(Width), by), operation(static_cast<R>(Height), by));
    }
};

using Rect = BasicRect<int>;
using RectF = BasicRect<float>;

} // namespace lumistra
