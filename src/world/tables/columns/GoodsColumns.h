#pragma once
// What the table says about goods and dishes: where they are sold, what they are made of, how good they are.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct GoodsColumns : BaseData {
    static constexpr const char* TABLE = "goods";
    static constexpr int FLAG_INIT = 1, FLAG_INIT_HIDE = 2; // known from the start; at least heard of
    static constexpr int FLAG_STOCKMATERIAL_COOK = 4;       // cooked from stocked material
    static constexpr int FLAG_DISP_PRICE0 = 8;              // an exhibit: nobody pays for it, and its price is called value
    static constexpr int FLAG_NOTUSE_CONTEST = 16;
    enum {
        SETGOODSTYPE_NONE,
        SETGOODSTYPE_DISPLAY,
        SETGOODSTYPE_PAINTING,
        SETGOODSTYPE_STONESTATUE,
        SETGOODSTYPE_GLASSCASE,
        SETGOODSTYPE_STANDFOOD,
        SETGOODSTYPE_COOKING,
        SETGOODSTYPE_CLOTHES,
        SETGOODSTYPE_BOOK,
    };
    enum { ICONIDX_MAINTYPE, ICONIDX_MAININDEX, ICONIDX_WINTYPE, ICONIDX_WININDEX };
    enum {
        ICONTYPE_MAIN_GAMESHOP,
        ICONTYPE_MAIN_BREAD,
        ICONTYPE_MAIN_GLASSCASE,
        ICONTYPE_MAIN_PAINTING,
        ICONTYPE_MAIN_STONESTATUE,
        ICONTYPE_MAIN_CLOTHING,
        ICONTYPE_MAIN_BOOK,
        ICONTYPE_MAIN_CLOTHING2,
        ICONTYPE_WIN_GAMESHOP = 100,
        ICONTYPE_WIN_BREAD,
        ICONTYPE_WIN_MUSEUM,
        ICONTYPE_WIN_CLOTHING,
        ICONTYPE_WIN_BOOK,
        ICONTYPE_WIN_STANDFOOD,
        ICONTYPE_COM_BERGER = 200,
        ICONTYPE_COM_RAMEN,
    };
    enum { DISCOVERTYPE_GOODSCOMBI = 1, DISCOVERTYPE_LVUP };

    std::string name_;
    int setGoodsType_ = 0;                          // which kind of object shows them
    Array<int> icon_;                               // by ICONIDX_...
    Array<int> storeForm_;                          // that sell them; none: all
    Array<int> listUpId_;                           // for each of these the group of shelves that takes them
    int typeName_ = 0;                              // GoodsData::TYPENAME
    Array<int> material_data_, material_num_;       // for one unit
    Array<int> needCookIcon_;                       // ShelfData::SETICON_COOK_... of the kitchens needed
    int cookHp_ = 0;                                // work for one dish
    Array<Range> xlsInitParam_;                     // by ShelfData::PARAM_...: at level 1 and 99
    Array<int> xlsInitLandP_;                       // town points
    int lvUpDifficult_ = 0;                         // 0 to 1000
    int discoverType_ = 0, discoverGoodsCombi_ = 0; // how they become known; by which recipe
    ZippedPairs hideTermGoods_;                     // goods and the level at which they make these known
    int xlsInitHaveNum_ = 0;                        // in stock at the start; without any, no rack can take the goods yet
    Array<int> visitRate_;                          // percent of the attraction that is left for each gender
    Array<int> surroundEff_;                        // what neighbours gain: kind of chain, effect, value
    int dropItemCategory_ = 0;                      // of the items that guests may find with them
    int noteChargeType_ = 0;                        // ShelfData::NOTECHARGETYPE_...
    std::string explain_;

    COLUMNS(id_, name_, setGoodsType_, icon_, storeForm_, listUpId_, typeName_, material_data_, material_num_, needCookIcon_,
            cookHp_, xlsInitParam_, xlsInitLandP_, lvUpDifficult_, discoverType_, discoverGoodsCombi_, hideTermGoods_,
            xlsInitHaveNum_, visitRate_, surroundEff_, dropItemCategory_, noteChargeType_, explain_, flag_);
};

} // namespace lumistra
