#pragma once
// What the table says about a category of buildings in town.

#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct TownTenantCategoryColumns : BaseData {
    static constexpr const char* TABLE = "townTenantCategory";
    // In use are ROAD, MAYORBUILD, RIVAL_APPEAR (where rivals like to open) and DISP_INFO (in the mayor's lists, and taxed).
    static constexpr int FLAG_INIT = 1, FLAG_EXTENSION = 2, FLAG_ROAD = 4, FLAG_MAYORBUILD = 8, FLAG_TENANT_ROADBUILD = 16,
                         FLAG_EXIST_BUILDTIME = 32, FLAG_RIVAL_APPEAR = 64, FLAG_DISP_INFO = 128;
    enum {
        ID_HOUSE,
        ID_FACTORY,
        ID_COMPANY,
        ID_SHOP,
        ID_PUBLIC,
        ID_NATURE,
        ID_PARK,
        ID_ELSE,
        ID_ROAD,
        ID_VACANT,
        ID_MYSTORE,
        ID_ATTRACTION,
    };
    enum { TYPEOBJ_TENANT, TYPEOBJ_OBJ, TYPEOBJ_ROAD, TYPEOBJ_VACANT };

    std::string name_;
    int type_ = 0; // the same as id_
    int typeObj_ = 0;
    int init_buildDemand_ = 0;
    int buildCost_ = 0; // unused: each tenant has its own

    COLUMNS(id_, name_, type_, typeObj_, init_buildDemand_, buildCost_, flag_);
};

} // namespace lumistra
