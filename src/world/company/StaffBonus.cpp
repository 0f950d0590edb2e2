#include "world/company/StaffBonus.h"

#include "world/tables/GuestData.h"

namespace lumistra {

StaffBonus::Step StaffBonus::Reach(GuestData& clerk, int before, int after) {
    const int from = GuestData::GetSatisfyParamUpRate(before) / 10, to = GuestData::GetSatisfyParamUpRate(after) / 10;
    int& highest = clerk.career_.satisfaction;
    if (to <= from || highest >= to) return NONE;
    highest = to;
    return to % 2 == 0 || to - from > 1 ? GREAT : SMALL;
}

} // namespace lumistra
