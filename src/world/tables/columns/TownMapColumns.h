#pragma once
// What the table says about a town that a game can be played in.

#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct TownMapColumns : BaseData {
    static constexpr const char* TABLE = "townMapData";
    static constexpr int FLAG_INIT = 1; // found from the start

    std::string name_;
    std::string fileName_;        // of its map
    int initBuildLoadNum_ = 0;    // months that the town grows before play
    Script execsScript1_;         // when the town is first seen
    Script execsScript2_;         // when the first shop stands
    int rivalAppearEva_ = 0;      // 0 to 100: how readily rivals come
    int rivalAppearSecurity_ = 0; // months without a new one
    int mainBgmId_ = 0;
    int initHaveMoney_ = 0;
    std::string explain_;

    COLUMNS(id_, name_, fileName_, initBuildLoadNum_, execsScript1_, execsScript2_, rivalAppearEva_, rivalAppearSecurity_,
            mainBgmId_, initHaveMoney_, explain_, flag_);
};

} // namespace lumistra
