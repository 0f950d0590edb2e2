#pragma once
// What the table says about a layout, the look of a shop: its roof, floor and walls.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct LayoutColumns : BaseData {
    static constexpr const char* TABLE = "layoutData";
    static constexpr int FLAG_INIT = 1;      // found from the start
    static constexpr int FLAG_FOODSTAND = 2; // for stalls, and only for them

    std::string name_;
    Array<int> mapchipDataList_; // by Map::LAYOUT_...
    std::string explain_;

    COLUMNS(id_, name_, mapchipDataList_, explain_, flag_);
};

} // namespace lumistra
