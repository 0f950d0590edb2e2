// The meter of interest: when it fills, and when that excites somebody.

#include "world/person/Interest.h"

#include "world/RuleMath.h"
#include "world/person/HumanTables.h"

#include <utility>

namespace lumistra {

bool Interest::Regist(int uid, int addValue, bool dispMeter) {
    shelfUid = uid;
    // Has to run before from and to are overwritten, as it takes value to the old goal.
    const bool isExcited = state != BUYINTERESTMETERSTATE_NONE && Set(to); // what still fills the meter counts at once
    state = dispMeter ? BUYINTERESTMETERSTATE_MAIN : BUYINTERESTMETERSTATE_MAIN_NOTMETER;
    stateCount = 0;
    from = value;
    to = value + addValue;
    return isExcited;
}

bool Interest::Update() {
    if (state == BUYINTERESTMETERSTATE_NONE) return false;
    const auto [begin, full, end] = HumanTables::BUYINTERESTMETER_ANIME;
    if (++stateCount >= end) {
        state = BUYINTERESTMETERSTATE_NONE;
        stateCount = 0;
        return Set(to);
    }
    // From full on the meter rests until end, where Set(to) supplies the exact goal.
    if (stateCount < begin || stateCount >= full) return false;
    return Set(RuleMath::RateConvert(stateCount, begin, full, from, to));
}

// A change of the hundred excites: 180 to 210 does, 210 to 260 does not. The value is stored
// first, so it goes on growing beyond KEEN.
bool Interest::Set(int now) {
    constexpr int STEP = 100;
    const int old = std::exchange(value, now);
    if (old >= KEEN || old / STEP == now / STEP) return false;
    joy = BUYINTERESTMETERUKIUKISTATE_PRI_USE;
    return true;
}

} // namespace lumistra
