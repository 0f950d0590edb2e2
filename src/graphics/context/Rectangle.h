/*
 * Holds a rectangle as four edges, from which width and height are computed on demand.
 */
#pragma once
// Rectangles given by their edges: Rectangle in whole numbers, RectangleF in fractions. Nothing keeps the edges in order.

#include "core/Box.h"

#include <concepts>

namespace lumistra {

template <class T>
struct BasicRectangle {
    T left = 0, top = 0, right = 0, bottom = 0;

    constexpr BasicRectangle() = default;
    constexpr BasicRectangle(T left, T top, T right, T bottom) : left(left), top(top), right(right), bottom(bottom) {}
    // Whole numbers turn into fractions implicitly; there is no conversion back, which would lose
    // the fraction.
    template <std::same_as<int> U>
    constexpr BasicRectangle(const BasicRectangle<U>& rc) requires(!std::same_as<T, U>)
        : BasicRectangle(static_cast<T>(rc.left), static_cast<T>(rc.top), static_cast<T>(rc.right), static_cast<T>(rc.bottom)) {}

    constexpr void Set(T left, T top, T right, T bottom) { *this = {left, top, right, bottom}; }
    constexpr void Set(const BasicRectangle& rc) { *this = rc; }
    // Negative where the edges are swapped: left 30 and right 10 give -20.
    constexpr T Width() const { return right - left; }
    constexpr T Height() const { return bottom - top; }
    // From edges to corner and size: 10, 20, 30, 50 becomes 10, 20, 20, 30.
    constexpr BoxF ToRect() const {
        return {static_cast<float>(left), static_cast<float>(top), static_cast<float>(Width()), static_cast<float>(Height())};
    }

    friend constexpr bool operator==(const BasicRectangle&, const BasicRectangle&) = default;
};

using Rectangle = BasicRectangle<int>;
using RectangleF = BasicRectangle<float>;

} // namespace lumistra
