#pragma once
// What a crossing test found: where, and at which part of the tested segment (1 where the test does not tell).

#include "base/Point.h"

#include <cmath>
#include <concepts>
#include <limits>

namespace lumistra {

struct Hit {
    PointF CrossPoint;
    float DeltaTime = 0;  // not-a-number when a test has missed
    bool assign_ = false; // whether a test has filled it

    constexpr Hit() = default; // not tested, which counts as a miss
    constexpr Hit(std::same_as<bool> auto isHit) : Hit(NONE, NONE, NONE, isHit ? 1 : NONE) {}
    constexpr Hit(const PointF& cross, float deltaTime) : CrossPoint(cross), DeltaTime(deltaTime), assign_(true) {}
    constexpr Hit(float x, float y, float h, float deltaTime) : Hit(PointF(x, y, h), deltaTime) {}

    bool IsHit() const { return assign_ && !std::isnan(DeltaTime); }
    explicit operator bool() const { return IsHit(); }

private:
    static constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
};

} // namespace lumistra
