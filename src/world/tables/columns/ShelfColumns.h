#pragma once
// What the table says about a kind of object for a shop: where it stands, who uses it and how, what it does around it.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct ShelfColumns : BaseData {
    static constexpr const char* TABLE = "shelfData";
    static constexpr int FLAG_INIT = 1, FLAG_INIT_KEY = 2;                // available from the start; found, but to be unlocked
    static constexpr int FLAG_2DIRECT = 4;                                // faces 0 or 3 only
    static constexpr int FLAG_STOCKSHELF = 8;                             // a rack that staff fill up
    static constexpr int FLAG_KITCHENSHELF = 16, FLAG_KITCHEN_STOCK = 64; // dishes are cooked there; wait there
    static constexpr int FLAG_BACKYARD_SHELF = 32, FLAG_WAREHOUSE_SHELF = 128;  // staff rest there; keeps one material
    static constexpr int FLAG_ARROW_SHELF = 256, FLAG_WAITINGPLACE_SHELF = 512; // guests follow it; rest and talk there
    static constexpr int FLAG_OLDER_COUNT = 1024, FLAG_USE_STOP = 2048;         // in the shop's ranking; is only looked at
    static constexpr int FLAG_SHELF_NUMBER = 4096;                              // only as many can be placed as are held
    static constexpr int FLAG_BONUS_NONE = 8192;                                // neither gives nor takes effects of neighbours
    static constexpr int FLAG_JUDGE_DIFFICULT_PASSES = 16384;                   // a mark shows when all ways to it are blocked
    static constexpr int FLAG_NOTUSE_EXIST_USER = 32768;                        // for one party at a time
    // After its use guests always go on: to any object, or to one with the third flag.
    static constexpr int FLAG_AFTERUSE_TOALLSHELF = 65536, FLAG_AFTERUSE_TOGOODSSHELF = 131072,
                         FLAG_AFTERUSE_TOGOODSSHELF_DATA = 262144;
    static constexpr int FLAG_DISP_PRICE0 = 524288, FLAG_KEYSHELF_DOCUMENT = 1048576; // has no price to raise; unused

    enum { SETPLACE_INSTORE, SETPLACE_BACKYARD, SETPLACE_OUTSTORE };
    enum { SETTYPE_SHELF, SETTYPE_WALLHANGING, SETTYPE_ROAD };
    enum { MAPCHIPPATTERN_1MATH, MAPCHIPPATTERN_2MATH, MAPCHIPPATTERN_4MATH };
    // Of mapchipPatternDraw_, unused
    static constexpr int MAPTHIPPATTERNDRAW_1_BASE = 0, MAPTHIPPATTERNDRAW_2_BASE = 1, MAPTHIPPATTERNDRAW_4_BASE = 2,
                         MAPTHIPPATTERNDRAW_1_NON_DIRECT = 3, MAPTHIPPATTERNDRAW_1_WALL = 4, MAPTHIPPATTERNDRAW_2_WALL = 5,
                         MAPTHIPPATTERNDRAW_1_WALL2 = 6, MAPTHIPPATTERNDRAW_1_ROAD = 7, MAPTHIPPATTERNDRAW_1_WAREHOUSE = 8;
    enum {
        USE_ATTITUDE_GET,
        USE_ATTITUDE_SIT,
        USE_ATTITUDE_EAT,
        USE_ATTITUDE_SEE,
        USE_ATTITUDE_STAND,
        USE_ATTITUDE_NOTUSE,
        USE_ATTITUDE_TOILET,
        USE_ATTITUDE_ATM,
    };
    enum {
        USE_DIRECT_SHELF,
        USE_DIRECT_REVERSE,
        USE_DIRECT_SP1_LEFT,
        USE_DIRECT_SP1_RIGHT,
        USE_DIRECT_SYMMETRY_LEFT,
    };
    enum {
        USE_PTYPE_NOTHING,
        USE_PTYPE_MONEY,
        USE_PTYPE_EXP,
        USE_PTYPE_NOTE,
        USE_PTYPE_NOTE_ONESELF,
        USE_PTYPE_CLERK_RECOVER,
        USE_PTYPE_SHELF_METER,
    };
    enum {
        KITCHENTYPE_GET,
        KITCHENTYPE_FLYPAN,
        KITCHENTYPE_POT,
        KITCHENTYPE_KNIFE,
        KITCHENTYPE_MICROWAVE,
        KITCHENTYPE_REFRIGERATOR,
    };
    enum {
        NOTECHARGETYPE_EAT,
        NOTECHARGETYPE_BUY,
        NOTECHARGETYPE_ENJOY,
        NOTECHARGETYPE_SLOW,
        NOTECHARGETYPE_STOP,
        NOTECHARGETYPE_GOENTRANCE,
    };
    enum {
        SETICON_AROUNDUP,
        SETICON_BACKYARD,
        SETICON_HOME,
        SETICON_COOK_KILN,
        SETICON_COOK_FLY,
        SETICON_COOK_FIRE,
        SETICON_COOK_WATER,
        SETICON_COOK_KNIFE,
        SETICON_COOK_RANGE,
        SETICON_COOK_DRINK,
        SETICON_COOK_STOVE,
        SETICON_REGI,
        SETICON_COOK_REFRIGERATOR,
        SETICON_ETC = 14,
    };
    enum {
        EFFRANGE_TYPE_FRONT,
        EFFRANGE_TYPE_FRONT_3LINE,
        EFFRANGE_TYPE_SURROUND,
        EFFRANGE_TYPE_SURROUND_OUT,
        EFFRANGE_TYPE_PYRAMID,
        EFFRANGE_TYPE_CROSS,
        EFFRANGE_TYPE_DIAGONAL,
        EFFRANGE_TYPE_DIAGONAL_FRONT,
        EFFRANGE_TYPE_FRONT_PYRAMID,
        EFFRANGE_TYPE_FRONT_PYRAMID_OUT,
    };
    enum { PARAM_PRICE, PARAM_CHARM, PARAM_QUALITY, PARAM_UPKEEP, PARAM_RB_PHYSICAL, PARAM_MAX };
    static constexpr int LISTUPID_ALL = 99; // takes goods of every group
    static constexpr int SURROUNDIMPACTTYPE_NONE = -1;

    int dispOlderNo_ = 0; // place in the build menu
    std::string name_;
    int category_ = 0; // tab of the build menu
    Array<int> setIcon_;
    int setPlace_ = 0, setType_ = 0;
    int setGoodsType_ = 0; // GoodsData::SETGOODSTYPE_... that it shows
    int kitchenType_ = 0;
    Array<int> belongStoreFormData_;                     // that have it; none: all
    Array<int> listUpId_;                                // for each of these the group of goods that it takes
    Array<Range> xlsInitParam_;                          // by PARAM_...: at level 1 and 99
    Array<int> xlsInitLandP_;                            // town points
    int useAttitude_ = 0, useDirect_ = 0, usePType_ = 0; // how; which way people face; what it yields
    int useCapacity_ = 0;                                // people at a time
    int effRangeType_ = 0, effRangeValue_ = 0;           // shape and size of its reach
    int effRangeIntervalIndex_ = 0;                      // steps by which hearts fly more often
    int noteChargeType_ = 0;                             // the colour of its hearts, and what they make people do
    int shelfRank_ = 0;
    int buildCostPt_ = 0;        // room that it takes in a shop's budget of objects
    int mapchipDataId_ = 0;      // its picture; -1: none
    int mapchipPattern_ = 0;     // half-tiles that it covers
    int mapchipPatternDraw_ = 0; // unused
    Array<int> addDepth_;        // by facing
    int buildCost_ = 0, unlockCost_ = 0;
    int buildTime_ = 0; // steps
    int stockMax_ = 0;
    int surroundEff_chainType_ = 0;                            // neighbours of one kind form chains
    Array<int> surroundEff_type_;                              // what it does to its neighbours
    Array<int> surroundEff_value_min_, surroundEff_value_max_; // how much of each, at level 1 and 99
    ZippedPairs discoverAddGoods2_;                            // shop form or -1, and the goods that stand on it in a new shop
    int xlsInitHaveNum_ = 0;
    int seeRate_ = 0; // percent of the passers-by who look at it
    std::string explain_;

    COLUMNS(id_, dispOlderNo_, name_, category_, setIcon_, setPlace_, setType_, setGoodsType_, kitchenType_, belongStoreFormData_,
            listUpId_, xlsInitParam_, xlsInitLandP_, useAttitude_, useDirect_, usePType_, useCapacity_, effRangeType_,
            effRangeValue_, effRangeIntervalIndex_, noteChargeType_, shelfRank_, buildCostPt_, mapchipDataId_, mapchipPattern_,
            mapchipPatternDraw_, addDepth_, buildCost_, unlockCost_, buildTime_, stockMax_, surroundEff_chainType_,
            surroundEff_type_, surroundEff_value_min_, surroundEff_value_max_, discoverAddGoods2_, xlsInitHaveNum_, seeRate_,
            explain_, flag_);
};

} // namespace lumistra
