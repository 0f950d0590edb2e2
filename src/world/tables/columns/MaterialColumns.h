#pragma once
// What the table says about a material that dishes are made of.

#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct MaterialColumns : BaseData {
    static constexpr const char* TABLE = "material";
    static constexpr int FLAG_INIT = 1; // found from the start

    std::string name_;
    int icon_ = 0;
    int stockCost_ = 0; // of 100 units
    std::string explain_;

    COLUMNS(id_, name_, icon_, stockCost_, explain_, flag_);
};

} // namespace lumistra
