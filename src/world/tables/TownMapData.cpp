#include "world/tables/TownMapData.h"

namespace lumistra {

Range TownMapData::GetRivalAppearRate() const {
    // The chance without a rival and that with the most: both grow with rivalAppearEva_ over three fixed points.
    constexpr Range LOW = {3, 1}, MIDDLE = {8, 2}, HIGH = {13, 3};
    constexpr int MIDDLE_EVA = 50, HIGH_EVA = 100;
    const auto between = [this](int eva1, int eva2, const Range& rate1, const Range& rate2) {
        return Range{Range{rate1.low, rate2.low}.At(rivalAppearEva_, eva1, eva2),
                     Range{rate1.high, rate2.high}.At(rivalAppearEva_, eva1, eva2)};
    };
    return rivalAppearEva_ < MIDDLE_EVA ? between(0, MIDDLE_EVA, LOW, MIDDLE) : between(MIDDLE_EVA, HIGH_EVA, MIDDLE, HIGH);
}

} // namespace lumistra
