#pragma once
// What grows with a person's level, evenly from level 1 to 99.

#include "world/tables/GuestData.h"
#include "world/tables/columns/Range.h"

namespace lumistra {

inline int ByLevel(int lv, const Range& range) {
    return range.At(lv, GuestData::LV_MIN, GuestData::LV_MAX);
}
inline int ByLevel(int lv, int first, int last) {
    return ByLevel(lv, {first, last});
}

} // namespace lumistra
