#pragma once
// What the table says about a form of shop: how it takes money, what it costs, which floors it has.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct StoreFormColumns : BaseData {
    static constexpr const char* TABLE = "storeFormData";
    static constexpr int SCALES = 5;                          // sizes of shops
    static constexpr int FLAG_INIT = 1, FLAG_INIT_SELECT = 2; // open from the start; on offer from the start
    static constexpr int FLAG_REGI_COOK_STORE = 4;            // cooks
    static constexpr int FLAG_REGI_COOK_SHELF_STORE = 8;      // and first what its racks are short of
    static constexpr int FLAG_TESTDATA = 16;                  // never for sale
    enum { REGITYPE_REGI, REGITYPE_ADMISSION, REGITYPE_FOODSTAND };

    std::string name_;
    int icon_ = 0;
    int typeName_ = 0; // StoreFormData::TYPENAME
    int regiType_ = 0; // how guests pay
    int xlsInit_starNum_ = 0;
    int customerRate_ = 0; // percent of the usual number of guests
    int openingCost_ = 0;
    int xlsInit_layoutData_ = 0;
    int baseGoods_ = 0;    // the dish that is served when nothing is carried
    int initMaterial_ = 0; // in each store room at the start
    Ints<int, SCALES, std::string> mapFileName_;
    Ints<int, SCALES> mapTownTenant_;   // the building in town
    Array<IntPair> stockShelfTakeRate_; // percent by generation and gender
    int buyCost_ = 0;                   // coins that put the form on offer
    int walletDamageRate_ = 0;          // percent of a price that leaves the guest's purse
    int tresureRate_ = 0;               // percent
    int dropGarbageRate_ = 0;           // of 100000

    COLUMNS(id_, name_, icon_, typeName_, regiType_, xlsInit_starNum_, customerRate_, openingCost_, xlsInit_layoutData_,
            baseGoods_, initMaterial_, mapFileName_[0], mapTownTenant_[0], mapFileName_[1], mapTownTenant_[1], mapFileName_[2],
            mapTownTenant_[2], mapFileName_[3], mapTownTenant_[3], mapFileName_[4], mapTownTenant_[4], stockShelfTakeRate_,
            buyCost_, walletDamageRate_, tresureRate_, dropGarbageRate_, flag_);
};

} // namespace lumistra
