#pragma once
// What the table says about a prize for a better rank of the shop.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct RankUpPrizeColumns : BaseData {
    static constexpr const char* TABLE = "rankUpPrize";
    static constexpr int FLAG_INITPRIZE = 1; // the first one of a new game
    enum { APPEARTYPE_RANDOM, APPEARTYPE_FIX };

    std::string name_;
    int appearType_ = 0;
    Array<int> appearGoalRank_; // the first and the last rank that may bring it; of a fixed prize the one rank
    int appearPoint_ = 0;       // unused
    Ints<int, 2, Dropped> dropped_;
    Script execsScript_; // gives the prize
    std::string explain_;

    COLUMNS(id_, name_, appearType_, appearGoalRank_, appearPoint_, dropped_, execsScript_, explain_, flag_);
};

} // namespace lumistra
