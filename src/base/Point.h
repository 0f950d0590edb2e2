#pragma once
// Points with a height H above the ground plane: Point in whole numbers, PointF in fractions.

#include "base/FastMath.h"
#include "base/MarkedValue.h"
#include "base/Vector3D.h"

#include <concepts>

namespace lumistra {

template <class T>
struct BasicPoint : MarkedTriple<BasicPoint<T>, T> {
    T X = 0, Y = 0, H = 0;
    bool empty_ = false;

    constexpr BasicPoint() = default;
    constexpr BasicPoint(T x, T y, T h, bool empty = false) : X(x), Y(y), H(h), empty_(empty) {}
    explicit constexpr BasicPoint(const Vector3D& v) requires std::floating_point<T> : BasicPoint(v.x_, v.z_, v.y_) {}
    // Whole numbers become fractions as they are, mark included; the way back must be asked for and clears the mark.
    template <class U>
    explicit(std::floating_point<U>) constexpr BasicPoint(const BasicPoint<U>& p)
        : BasicPoint(ConvertTo<T>(p.X), ConvertTo<T>(p.Y), ConvertTo<T>(p.H), std::integral<U> && p.empty_) {}

    constexpr void Set(T x, T y, T h) {
        X = x;
        Y = y;
        H = h;
    }

    // On the ground plane; the height takes no part.
    float Length() const { return FastMath::Sqrt(Length2()); }
    constexpr float Length2() const { return static_cast<float>(Dot(*this)); }
    constexpr T Cross(const BasicPoint& v) const { return X * v.Y - Y * v.X; }
    constexpr T Dot(const BasicPoint& v) const { return X * v.X + Y * v.Y; }

    // Length 1 on the ground plane, with the height as it is. A point of length 0 stays as it is, mark included.
    BasicPoint<float> Normalize() const {
        const float length = Length();
        if (length > 0) return {X / length, Y / length, static_cast<float>(H)};
        return *this;
    }
    void SetLength(float length) requires std::floating_point<T> {
        *this = Normalize() * length; // the height grows with it
    }

    static constexpr const char* FIELD_NAMES[] = {"X", "Y", "H"};
    static constexpr auto Fields(auto& p) { return std::tie(p.X, p.Y, p.H); }
};

using Point = BasicPoint<int>;
using PointF = BasicPoint<float>;

} // namespace lumistra
