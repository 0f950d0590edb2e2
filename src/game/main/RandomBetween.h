#pragma once
// How most rules draw a value: one of a hundred, evenly from the first end to the last.

#include "game/main/RuleMath.h"

namespace lumistra {

inline int RandomBetween(int first, int last) {
    return RuleMath::RateConvert(RuleMath::Random(100), 0, 99, first, last, true);
}

} // namespace lumistra
