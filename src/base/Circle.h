/*
 * Describes a circle by centre, radius and a mark for empty. Fields and Marks lay its parts open
 * to the MarkedValue base, which it names itself to. Nothing checks the radius.
 */
#pragma once
// Circles that lie parallel to the ground: Circle in whole numbers, CircleF in fractions.

#include "base/MarkedValue.h"
#include "base/Point.h"

#include <concepts>

namespace lumistra {

template <class T>
struct BasicCircle : MarkedValue<BasicCircle<T>> {
    BasicPoint<T> Position; // the centre, with a mark of its own that only Equals looks at
    T Radius = 0;
    bool empty_ = false;

    constexpr BasicCircle() = default;
    constexpr BasicCircle(T x, T y, T h, T radius, bool empty = false) : Position(x, y, h), Radius(radius), empty_(empty) {}
    constexpr BasicCircle(const BasicPoint<T>& position, T radius) : Position(position), Radius(radius) {}
    // Whole numbers convert implicitly, fractions only on request. The circle's own mark is
    // carried over, but the centre is built from its coordinates alone, without its mark.
    template <class U>
    explicit(std::floating_point<U>) constexpr BasicCircle(const BasicCircle<U>& circle)
        : BasicCircle(ConvertTo<T>(circle.X()), ConvertTo<T>(circle.Y()), ConvertTo<T>(circle.H()), ConvertTo<T>(circle.Radius),
                      circle.empty_) {}

    constexpr void Set(T x, T y, T h, T radius) { Set(BasicPoint<T>(x, y, h), radius); }
    // Takes over the centre with its mark and leaves empty_ as it was.
    constexpr void Set(const BasicPoint<T>& position, T radius) {
        Position = position;
        Radius = radius;
    }

    constexpr T X() const { return Position.X; }
    constexpr T Y() const { return Position.Y; }
    constexpr T H() const { return Position.H; }
    constexpr void SetX(T x) { Position.X = x; }
    constexpr void SetY(T y) { Position.Y = y; }
    constexpr void SetH(T h) { Position.H = h; }

    static constexpr const char* FIELD_NAMES[] = {"X", "Y", "H", "Radius"};
    static constexpr auto Fields(auto& circle) {
        // References into the circle, valid as long as it lives. Their order must match
        // FIELD_NAMES.
        return std::tie(circle.Position.X, circle.Position.Y, circle.Position.H, circle.Radius);
    }
    // The circle's mark is the lowest bit and the centre's marks sit above it: an empty circle
    // whose centre returns 1 gives 3.
    constexpr int Marks() const { return empty_ + 2 * Position.Marks(); }
};

using Circle = BasicCircle<int>;
using CircleF = BasicCircle<float>;

} // namespace lumistra
