/*
 * Builds a cylinder from a base circle and a height, and passes most calls on to that circle.
 * Marks nest the same way, each level adding its own bit below those of the part it contains.
 * Fields and TextFields list the same five numbers in different orders.
 */
#pragma once
// Upright cylinders: Cylinder in whole numbers, CylinderF in fractions.

#include "base/Circle.h"
#include "base/MarkedValue.h"

#include <concepts>

namespace lumistra {

template <class T>
struct BasicCylinder : MarkedValue<BasicCylinder<T>> {
    // Inside this struct the name Circle means this member, so the type has to be written as
    // BasicCircle<T>.
    BasicCircle<T> Circle; // the base, with marks of its own that only Equals looks at
    T Height = 0;
    bool empty_ = false;

    constexpr BasicCylinder() = default;
    // The mark given here is the cylinder's alone; the base circle starts without one.
    constexpr BasicCylinder(T x, T y, T h, T radius, T height, bool empty = false)
        : Circle(x, y, h, radius), Height(height), empty_(empty) {}
    constexpr BasicCylinder(const BasicCircle<T>& circle, T height) : Circle(circle), Height(height) {}
    template <class U>
    explicit(std::floating_point<U>) constexpr BasicCylinder(const BasicCylinder<U>& cylinder)
        : BasicCylinder(ConvertTo<T>(cylinder.X()), ConvertTo<T>(cylinder.Y()), ConvertTo<T>(cylinder.H()),
                        ConvertTo<T>(cylinder.Radius()), ConvertTo<T>(cylinder.Height), cylinder.empty_) {}

    // Replaces the base by a new circle and so drops the old one's mark, which SetX, SetY, SetH
    // and SetRadius keep. empty_ stays.
    constexpr void Set(T x, T y, T h, T radius, T height) { Set(BasicCircle<T>(x, y, h, radius), height); }
    constexpr void Set(const BasicCircle<T>& circle, T height) {
        Circle = circle;
        Height = height;
    }

    constexpr T X() const { return Circle.X(); }
    constexpr T Y() const { return Circle.Y(); }
    constexpr T H() const { return Circle.H(); }
    constexpr T Radius() const { return Circle.Radius; }
    constexpr void SetX(T x) { Circle.SetX(x); }
    constexpr void SetY(T y) { Circle.SetY(y); }
    constexpr void SetH(T h) { Circle.SetH(h); }
    constexpr void SetRadius(T radius) { Circle.Radius = radius; }

    static constexpr auto Fields(auto& cylinder) {
        return std::tuple_cat(BasicCircle<T>::Fields(cylinder.Circle), std::tie(cylinder.Height));
    }
    // The text names the height before the radius.
    static constexpr const char* FIELD_NAMES[] = {"X", "Y", "H", "Height", "Radius"};
    // Must follow the order of FIELD_NAMES, while Fields ends with radius, then height.
    static constexpr auto TextFields(const BasicCylinder& cylinder) {
        const BasicPoint<T>& base = cylinder.Circle.Position;
        return std::tie(base.X, base.Y, base.H, cylinder.Height, cylinder.Circle.Radius);
    }
    // Bit 0 is the cylinder's mark, bit 1 the circle's, and the centre's start at bit 2.
    constexpr int Marks() const { return empty_ + 2 * Circle.Marks(); }
};

using Cylinder = BasicCylinder<int>;
using CylinderF = BasicCylinder<float>;

} // namespace lumistra
