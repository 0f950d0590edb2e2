#pragma once
// What the table says about an outcome of the roulette.

#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct RouletteColumns : BaseData {
    static constexpr const char* TABLE = "rouletteData";
    static constexpr int FLAG_SAD = 1; // bad luck

    std::string name_;
    Script termsScript_, execsScript_; // when it is on the wheel; what it does
    int selectRate_ = 0;               // its weight
    int effValue_ = 0;                 // percent more guests
    std::string explain_;

    COLUMNS(id_, name_, termsScript_, execsScript_, selectRate_, effValue_, explain_, flag_);
};

} // namespace lumistra
