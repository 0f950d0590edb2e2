#pragma once
// What the table says about a growth type, the career of a staff member.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct GrowTypeColumns : BaseData {
    static constexpr const char* TABLE = "growTypeData";
    static constexpr int FLAG_INIT = 1, FLAG_INIT_SELECT = 2; // found from the start; the player may begin with it

    std::string name_;
    int termJob_ = 0, termWorkMonthNum_ = 0; // unused
    int termBadgeNum_ = 0;                   // badges that changing to it takes
    Range salary_;                           // a month, at level 1 and 99
    Array<int> xlsInitParam_;                // growth of each parameter over all levels
    Array<Range> mayorParam_;                // strength as a mayor in each field, at level 1 and 99
    int rank_ = 0;                           // new staff with twice as many stars, or one fewer, mostly have it

    COLUMNS(id_, name_, termJob_, termWorkMonthNum_, termBadgeNum_, salary_, xlsInitParam_, mayorParam_, rank_, flag_);
};

} // namespace lumistra
