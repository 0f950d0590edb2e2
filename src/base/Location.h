#pragma once
// The address of a cell on a grid map: column, row and height level. Rows grow downward.

#include "base/MarkedValue.h"
#include "base/Point.h"

namespace lumistra {

struct Location : MarkedTriple<Location, int> {
    int Xi = 0, Yi = 0, Hi = 0;
    bool empty_ = false;

    constexpr Location() = default;
    constexpr Location(int xi, int yi, int hi, bool empty = false) : Xi(xi), Yi(yi), Hi(hi), empty_(empty) {}
    constexpr Location(const Point& p) : Location(p.X, p.Y, p.H, p.empty_) {}
    constexpr operator Point() const { return {Xi, Yi, Hi, empty_}; }

    constexpr void Set(int xi, int yi, int hi) {
        Xi = xi;
        Yi = yi;
        Hi = hi;
    }

    static constexpr const char* FIELD_NAMES[] = {"Xi", "Yi", "Hi"};
    static constexpr auto Fields(auto& location) { return std::tie(location.Xi, location.Yi, location.Hi); }
};

} // namespace lumistra
