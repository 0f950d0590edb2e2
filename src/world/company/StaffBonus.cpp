/*
 * Turns a rise in satisfaction into a bonus step, counted in tens of percent of ability, and keeps
 * the highest step in the clerk's career so that none pays twice.
 */
#include "world/company/StaffBonus.h"

#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

StaffBonus::Step StaffBonus::Reach(GuestData& clerk, int before, int after) {
    const int from = GuestData::GetSatisfyParamUpRate(before) / 10, to = GuestData::GetSatisfyParamUpRate(after) / 10;
    int& highest = clerk.career_.satisfaction;
    if (to <= from || highest >= to) return NONE;
    highest = to;
    // Going from 110 to 120 percent is great, from 120 to 130 small, and from 120 to 140 great
    // again.
    return to % 2 == 0 || to - from > 1 ? GREAT : SMALL;
}

StaffBonus::Step StaffBonus::Please(GuestData& clerk, int points) {
    const int before = clerk.GetSatisfaction();
    const Step step = Reach(clerk, before, std::min(before + points, GuestData::SATISFACTION_MAXVALUE));
    clerk.AddSatisfaction(GuestData::SATISFY_CUSTOMERTHANKS, points);
    if (step == GREAT) clerk.SetAura();
    return step;
}

} // namespace lumistra
