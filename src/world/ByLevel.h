#pragma once
// What grows with a person's level, evenly from level 1 to 99.

#include "world/RuleMath.h"
#include "world/tables/GuestData.h"

namespace lumistra {

inline int ByLevel(int lv, int first, int last) {
    return RuleMath::RateConvert(lv, GuestData::LV_MIN, GuestData::LV_MAX, first, last, true);
}

} // namespace lumistra
