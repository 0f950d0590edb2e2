#pragma once
// What the table says about a tenant, a kind of building in town.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct TownTenantColumns : BaseData {
    static constexpr const char* TABLE = "townTenant";
    static constexpr int FLAG_INIT = 1, FLAG_EXTENSION = 2; // found from the start; grows into the next rank
    static constexpr int FLAG_ROAD = 4, FLAG_MAYORBUILD = 8, FLAG_SEA = 128;
    static constexpr int FLAG_TENANT_ROADBUILD = 16, FLAG_EXIST_BUILDTIME = 32; // wants a road nearby; takes time to build
    static constexpr int FLAG_BUILD_ATTRACTION = 64; // may give way to a shop or to a building that the player invites

    std::string name_;
    int type_ = 0;          // its category
    int typeRank_ = 0;      // among the buildings of the category, each of which can replace the one before
    int mapchip_ = 0;       // its first town chip
    Array<int> initP_;      // points of a new building's tiles
    Array<int> effAroundP_; // that it spreads
    Array<int> buildTermP_; // weights when its place is judged for a better building
    int attractionCost_ = 0, attractionDifficult_ = 0;
    int attractionTime_ = 0; // hours
    int xlsInitHaveNum_ = 0;
    Range tax_, population_, landPrice_; // at the least and the most points of its place
    int buildCost_ = 0;                  // that the mayor pays
    Array<int> popularGeneration_;       // its pull on each generation of visitors

    COLUMNS(id_, name_, type_, typeRank_, mapchip_, initP_, effAroundP_, buildTermP_, attractionCost_, attractionDifficult_,
            attractionTime_, xlsInitHaveNum_, tax_, population_, landPrice_, buildCost_, popularGeneration_, flag_);
};

} // namespace lumistra
