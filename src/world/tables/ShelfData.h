#pragma once
// A kind of object for a shop: shelves, tables, kitchens, registers, fountains, paths. Also what such objects do to their
// neighbours.

#include "core/Array.h"
#include "core/Ref.h"
#include "world/shop/BuildingWork.h"
#include "world/tables/FoundRow.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"
#include "world/tables/columns/ShelfColumns.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class ShelfData : public FoundRow<ShelfColumns, ShelfData>, public BuildingWork {
public:
    enum { STATE_UNFINDED, STATE_FINDED_KEY, STATE_FINDED }; // found, but to be unlocked; available
    static constexpr int LV_MIN = 1, LV_MAX = 99, HAVE_MAX = 99, LANDP_MAX = 8;
    static constexpr int PARAM_EVAMAX_PRICE = 75000;
    static constexpr std::array<const char*, PARAM_MAX> PARAM_NAME = {"単価", "魅力", "品質", "維持/月", "経営体力"};
    static constexpr const char *PARAM_NAME_ENVIRONMENT = "環境", *PARAM_NAME_EFFICIENCY = "効率";
    // How many hearts a guest takes, 1 to 5: weights at the lowest and the highest quality.
    static constexpr std::array<std::array<int, 5>, 2> USE_GETNOTENUM_DATA = {{{30, 40, 30, 0, 0}, {10, 20, 30, 20, 10}}};
    static constexpr std::array<int, 2> BUILDCOMMON_JAMPTIME = {15, 27}; // steps of the scene when something is built
    // The tabs of the menu of dishes; -1: all dishes.
    static constexpr std::array<int, 10> SETICON_COOKLIST = {-1,
                                                             SETICON_COOK_KILN,
                                                             SETICON_COOK_FLY,
                                                             SETICON_COOK_FIRE,
                                                             SETICON_COOK_WATER,
                                                             SETICON_COOK_KNIFE,
                                                             SETICON_COOK_RANGE,
                                                             SETICON_COOK_DRINK,
                                                             SETICON_COOK_STOVE,
                                                             SETICON_COOK_REFRIGERATOR};
    inline static int data_priceMax = 0; // the highest first price of all objects and goods

    ShelfData() = default;
    explicit ShelfData(std::string_view line) : FoundRow(line) { Init(); }

    int lv_ = LV_MIN;
    int guestUseNum_ = 0;   // towards the next level
    bool isNewSet_ = false; // was built in this game
    int haveNum_ = 0;       // of a kind that is counted

    void Init();
    void NewGame();
    void ChangeState(int state, bool isHaveNumUp = true);
    void AddShelf(int addNum) { haveNum_ = RuleMath::Clamp(haveNum_ + addNum, 0, HAVE_MAX); }
    void UpdateNetSet(); // "new set": the first one that is built brings fame
    static void SavedFields(auto& io, auto& self) {
        io.Short(self.state_), io.Int(self.stateCnt_), io.Bool(self.new_), io.Short(self.lv_), io.Int(self.guestUseNum_);
        io.Bool(self.isNewSet_), io.Short(self.haveNum_);
    }

    // --- What it is
    Ptr<MapchipData> GetMapchipData() const; // none for a kind without a picture
    bool IsDisplayShelfData() const;         // it shows goods
    bool HasCard() const;                    // the player can look at it; decoration of the street is only decoration
    bool IsCanAppear(const StoreFormData& storeFormData) const;
    static bool IsExistNewAll(int ch_category); // -1: of any tab
    static bool IsExistGoodsNew(const ShelfData& shelfData, const StoreFormData& storeFormData);
    Ptr<GoodsData> GetLoadMapSetGoods(const StoreFormData& storeFormData) const; // on it in a new shop, or none
    int GetBuildCost() const { return buildCost_; }

    static int RatingOf(int paramId, int value); // 0 to 1000

    // --- Levels
    static int GetLvUpExp(int nowLv, const ShelfData& shelfData); // uses by guests; the longer it takes to build, the more
    void CountGuestUse(const Human& human);
    void LvUp(int lvUpNum);
    int GetSurroundEffValue(int index) const;

    // --- Reach of an object that faces `shelfDirect`, with its first half-tile at `address2`. Nothing lies outside the map.
    static std::vector<HalfTile> GetFootprint(const ShelfData& shelfData, int shelfDirect, HalfTile address2);
    static std::vector<MiniNode*> GetEffRangeList(const ShelfData& shelfData, int shelfDirect, HalfTile address2, Map& map);
    // The half-tiles right in front of it.
    static std::vector<MiniNode*> GetDifficultPassesList(const ShelfData& shelfData, int shelfDirect, HalfTile address2,
                                                         Map& map);
    // The half-tiles that touch it.
    static std::vector<HalfTile> GetNeighbours(const ShelfData& shelfData, int shelfDirect, HalfTile address2, const Map& map);

    // --- What objects do to their neighbours
    enum {
        SURROUNDEFFTYPE_NONE,
        SURROUNDEFFTYPE_PRICE,
        SURROUNDEFFTYPE_QUALITY,
        SURROUNDEFFTYPE_CHARM,
        SURROUNDEFFTYPE_EFFICIENCY,
        SURROUNDEFFTYPE_ENVIRONMENT,
        SURROUNDEFFTYPE_CHAIN,
        SURROUNDEFFTYPE_BONUS_CONTESTWIN,
        SURROUNDEFFTYPE_BONUS_MAYOR,
        SURROUNDEFFTYPE_NOT_ROUTE,
        SURROUNDEFFTYPE_BONUS_POPULAR,
        SURROUNDEFFTYPE_NOT_POPULAR,
        SURROUNDEFFTYPE_SALE,
        SURROUNDEFFTYPE_MAX,
    };
    static constexpr std::array<const char*, SURROUNDEFFTYPE_MAX> SURROUNDEFFTYPE_NAME = {
        "", "単価", "品質", "魅力", "効率", "環境", "ALL", "効率", "効率", "環境", "魅力", "魅力", "魅力"};
    // Which value each effect changes: that of the price, the quality or the charm effect.
    static constexpr std::array<int, SURROUNDEFFTYPE_MAX> SURROUNDEFFTYPE_VALUETYPE = {
        SURROUNDEFFTYPE_PRICE,   // NONE: is never given
        SURROUNDEFFTYPE_PRICE,   // PRICE
        SURROUNDEFFTYPE_QUALITY, // QUALITY
        SURROUNDEFFTYPE_CHARM,   // CHARM
        SURROUNDEFFTYPE_QUALITY, // EFFICIENCY
        SURROUNDEFFTYPE_CHARM,   // ENVIRONMENT
        SURROUNDEFFTYPE_PRICE,   // CHAIN: raises all three
        SURROUNDEFFTYPE_QUALITY, // BONUS_CONTESTWIN
        SURROUNDEFFTYPE_QUALITY, // BONUS_MAYOR
        SURROUNDEFFTYPE_CHARM,   // NOT_ROUTE
        SURROUNDEFFTYPE_CHARM,   // BONUS_POPULAR
        SURROUNDEFFTYPE_CHARM,   // NOT_POPULAR
        SURROUNDEFFTYPE_SALE,    // SALE: none of them
    };
    static constexpr int SURROUNDEFFTYPE_VALUE_CHAIN = 2; // percent for each object of the chain
    static constexpr int SURROUNDEFFTYPE_VALUE_BONUS_CONTESTWIN = 20, SURROUNDEFFTYPE_VALUE_BONUS_MAYOR = 30,
                         SURROUNDEFFTYPE_VALUE_NOT_ROUTE = -30, SURROUNDEFFTYPE_VALUE_BONUS_POPULAR = 20,
                         SURROUNDEFFTYPE_VALUE_NOT_POPULAR = -20;
    static constexpr std::array<const char*, 9> SURROUNDIMPACTTYPE_NAME = {
        "A", "装飾ｺﾝﾎﾞ", "ｹﾞｰﾑ系ｺﾝﾎﾞ", "ﾌｧｯｼｮﾝｺﾝﾎﾞ", "書籍ｺﾝﾎﾞ", "ﾊﾟﾝ屋ｺﾝﾎﾞ", "露店ｺﾝﾎﾞ", "博物館ｺﾝﾎﾞ", "ｼﾞｭｰｽｺﾝﾎﾞ"};
    // An effect that an object has received.
    enum {
        SURROUNDEFFIDX_SHELFUID,   // from whom
        SURROUNDEFFIDX_IMPACTTYPE, // of which kind of chain
        SURROUNDEFFIDX_EFFTYPE,    // what
        SURROUNDEFFIDX_VALUE,      // how much
        SURROUNDEFFIDX_DIS,        // from how far
        SURROUNDEFFIDX_MAX,
    };
    // What a kind of object gives: up to three effects.
    enum {
        XLSSURROUNDEFFIDX_IMPACTTYPE,
        XLSSURROUNDEFFIDX_EFFTYPE1,
        XLSSURROUNDEFFIDX_EFFTYPE2,
        XLSSURROUNDEFFIDX_EFFTYPE3,
        XLSSURROUNDEFFIDX_VALUE1,
        XLSSURROUNDEFFIDX_VALUE2,
        XLSSURROUNDEFFIDX_VALUE3,
        XLSSURROUNDEFFIDX_MAX,
    };
    // Finds out anew what the objects of a shop do to each other. With effect, bubbles show what has improved.
    static void Update_shelfSurroundEff(Map& map, bool effect = false);
    // The name of an effect that `shelf` gives.
    static std::string GetSurroundElementName(const Shelf& shelf, const Ints<int, SURROUNDEFFIDX_MAX>& ary);
};

} // namespace lumistra
