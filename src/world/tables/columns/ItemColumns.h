#pragma once
// What the table says about an item: what it is for, what it costs, what it is worth in research and training.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct ItemColumns : BaseData {
    static constexpr const char* TABLE = "item";
    static constexpr int FLAG_INIT = 1; // found from the start
    enum { TYPE_BUSINESS, TYPE_EQUIP, TYPE_STRENGTHEN, TYPE_SELL };
    enum { CURRENCYTYPE_MONEY, CURRENCYTYPE_HEART, CURRENCYTYPE_COIN };
    enum {
        USETYPE_NONE,
        USETYPE_SALE,
        USETYPE_CHANGE_GROWTYPE, // to the growth type of this number
        USETYPE_DISPLAY_UP,
        USETYPE_DISPLAY_MAX,
        USETYPE_BARKER_SPEED_UP,
        USETYPE_REST_ALL,
        USETYPE_STREN_SATISFACTION = 10,
        USETYPE_STREN_RECOVER,
        USETYPE_STREN_AURA,
        USETYPE_EQUIP_SATISFY = 20, // while it is worn
        USETYPE_EQUIP_UNIFORM,      // a uniform of this number
    };

    std::string name_;
    int icon_ = 0;
    int type_ = 0;
    int currencyType_ = 0; // of the price
    int useType_ = 0, useValue_ = 0;
    Array<Range> xlsInitParam_; // what equipment adds to each parameter at level 1 and 99
    int initSellNum_ = 0, initHaveNum_ = 0;
    int sellGroup_ = 0;    // the item shop begins to sell a group together
    int rankItem_ = 0;     // among treasures; -1: is none
    int dropItemRate_ = 0; // its weight among them
    int price_ = 0;
    Ints<int, 3> tenantItemUp_; // price, charm and quality up to which it lifts what is researched with it
    Range researchGetExp_;      // at evaluation 0 and 1000
    int researchCost_ = 0;
    int clerkPupType_ = 0;                       // its size on the training cart, best after a smaller one
    Array<int> clerkPupData_, clerkPupWeakType_; // items that go best after it; sizes that go badly
    int clerkPupCost_ = 0, clerkPupGetExp_ = 0;
    int dropItemCategory_ = 0; // goods name the one that their buyers drop
    std::string explain_;
    Array<int> combiStoreForm_; // how well it suits each shop form

    COLUMNS(id_, name_, icon_, type_, currencyType_, useType_, useValue_, xlsInitParam_, initSellNum_, initHaveNum_, sellGroup_,
            rankItem_, dropItemRate_, price_, tenantItemUp_, researchGetExp_, researchCost_, clerkPupType_, clerkPupData_,
            clerkPupWeakType_, clerkPupCost_, clerkPupGetExp_, dropItemCategory_, explain_, combiStoreForm_, flag_);
};

} // namespace lumistra
