#pragma once
// What the table says about opening hours that the player can choose.

#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

namespace lumistra {

struct OpeningHoursColumns : BaseData {
    static constexpr const char* TABLE = "openingHours";
    static constexpr int FLAG_INIT = 1;      // found from the start
    static constexpr int FLAG_INIT_TIME = 2; // in force at the start

    int open_hour_ = 0, close_hour_ = 0;

    COLUMNS(id_, open_hour_, close_hour_, flag_);
};

} // namespace lumistra
