#pragma once
// The lamps and lit windows of the night: they come up soon after it begins and go out before the morning.

#include <array>

namespace lumistra {

class NightLight {
public:
    // Steps from the begin of the night, and from the begin of the dawn: the sky has changed, the light begins, it is full.
    static constexpr std::array NIGHTEFFECT_TIME = {20, 30, 50}, NIGHTEFFECT_FADEOUT_TIME = {20, 30, 50};

    static int GetStrength(); // 0 by day to 255
};

} // namespace lumistra
