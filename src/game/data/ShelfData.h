#pragma once
// A kind of object for a shop: shelves, tables, kitchens, registers, fountains, paths. Also what such objects do to their
// neighbours, and the building work that the player is at.

#include "core/Ref.h"
#include "game/data/Names.h"
#include "game/data/Places.h"
#include "game/data/SavedFields.h"
#include "game/data/columns/ShelfColumns.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class ShelfData : public ShelfColumns, public SavedRecord<ShelfData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED_KEY, STATE_FINDED }; // found, but to be unlocked; available
    static constexpr int LV_MIN = 1, LV_MAX = 99, HAVE_MAX = 99, LANDP_MAX = 8;
    static constexpr int PARAM_EVAMAX_PRICE = 75000;
    static constexpr std::array<const char*, PARAM_MAX> PARAM_NAME = {"単価", "魅力", "品質", "維持/月", "経営体力"};
    static constexpr const char *PARAM_NAME_ENVIRONMENT = "環境", *PARAM_NAME_EFFICIENCY = "効率";
    // How many hearts a guest takes, 1 to 5: weights at the lowest and the highest quality.
    static constexpr std::array<std::array<int, 5>, 2> USE_GETNOTENUM_DATA = {{{30, 40, 30, 0, 0}, {10, 20, 30, 20, 10}}};
    static constexpr std::array<int, 2> BUILDCOMMON_JAMPTIME = {15, 27}; // steps of the scene when something is built
    static constexpr std::array<int, 10> SETICON_COOKLIST = {-1, 3, 4, 5, 6, 7, 8, 9, 10, 12};
    inline static int data_priceMax = 0; // the highest first price of all objects and goods

    ShelfData() = default;
    explicit ShelfData(std::string_view line);

    int lv_ = LV_MIN;
    int guestUseNum_ = 0;   // towards the next level
    bool isNewSet_ = false; // was built in this game
    int haveNum_ = 0;       // of a kind that is counted

    void Init();
    void NewGame();
    void ChangeState(int state, bool isHaveNumUp = true);
    void AddShelf(int addNum);
    void UpdateNetSet(); // the first one that is built brings fame
    static void SavedFields(auto& io, auto& self) {
        io.Short(self.state_), io.Int(self.stateCnt_), io.Bool(self.new_), io.Short(self.lv_), io.Int(self.guestUseNum_);
        io.Bool(self.isNewSet_), io.Short(self.haveNum_);
    }

    // --- What it is
    Ptr<MapchipData> GetMapchipData() const; // none for a kind without a picture
    bool IsDisplayShelfData() const;         // it shows goods
    bool IsCanAppear(const StoreFormData& storeFormData) const;
    static bool IsExistNewAll(int ch_category); // -1: of any tab
    static bool IsExistGoodsNew(const ShelfData& shelfData, const StoreFormData& storeFormData);
    CameraPoint GetWindowDrawOffPos() const;
    Ptr<GoodsData> GetLoadMapSetGoods(const StoreFormData& storeFormData) const; // on it in a new shop, or none
    int GetBuildCost() const { return buildCost_; }

    // --- Levels
    static int GetLvUpExp(int nowLv, const ShelfData& shelfData);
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
    // What an effect changes: 1 the price, 2 the quality, 3 the charm.
    static constexpr std::array<int, SURROUNDEFFTYPE_MAX> SURROUNDEFFTYPE_VALUETYPE = {1, 1, 2, 3, 2, 3, 1, 2, 2, 3, 3, 3, 12};
    static constexpr int SURROUNDEFFTYPE_VALUE_CHAIN = 2; // percent for each object of the chain
    static constexpr int SURROUNDEFFTYPE_VALUE_BONUS_CONTESTWIN = 20, SURROUNDEFFTYPE_VALUE_BONUS_MAYOR = 30,
                         SURROUNDEFFTYPE_VALUE_NOT_ROUTE = -30, SURROUNDEFFTYPE_VALUE_BONUS_POPULAR = 20,
                         SURROUNDEFFTYPE_VALUE_NOT_POPULAR = -20;
    static constexpr std::array<const char*, 9> SURROUNDIMPACTTYPE_NAME = {
        "A", "装飾ｺﾝﾎﾞ", "ｹﾞｰﾑ系ｺﾝﾎﾞ", "ﾌｧｯｼｮﾝｺﾝﾎﾞ", "書籍ｺﾝﾎﾞ", "ﾊﾟﾝ屋ｺﾝﾎﾞ", "露店ｺﾝﾎﾞ", "博物館ｺﾝﾎﾞ", "ｼﾞｭｰｽｺﾝﾎﾞ"};
    // An effect that an object has received: from whom, of which kind of chain, what, how much, from how far.
    enum {
        SURROUNDEFFIDX_SHELFUID,
        SURROUNDEFFIDX_IMPACTTYPE,
        SURROUNDEFFIDX_EFFTYPE,
        SURROUNDEFFIDX_VALUE,
        SURROUNDEFFIDX_DIS,
        SURROUNDEFFIDX_MAX,
    };
    // What an object gives: up to three effects.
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
    static void Update_shelfSurroundEff(Map& map, bool effect);
    // The name of an effect that `shelf` gives.
    static std::string GetSurroundElementName(const Shelf& shelf, const Ints<int, SURROUNDEFFIDX_MAX>& ary);

    // --- Building: the work that the player is at
    enum {
        TBMODE_B_TENANT,
        TBMODE_B_ROAD1,
        TBMODE_B_ROAD2,
        TBMODE_D_TENANT,
        TBMODE_D_ROAD1,
        TBMODE_D_ROAD2,
        TBMODE_M_TENANT1,
        TBMODE_M_TENANT2,
        TBMODE_SALE,
        TBMODE_ITEMUSE,
        TBMODE_B_TOWNTENANT,
        TBMODE_B_FIRST_MYSTORE,
        TBMODE_MAX,
    };
    static constexpr int TENANTID_DESTRUCT = -1, TENANTID_MOVE = -2;
    static constexpr int COST_DESTRUCT = 0, COST_MOVE = 300;
    inline static int buildGameDataIndex = 0; // the kind that is built, or TENANTID_...
    inline static int buildMode = 0;          // TBMODE_...
    inline static int buildMapchipDirect = 0;
    inline static HalfTile firstSelectAddress2;        // where a road begins, or what is moved stands
    inline static Weak<Shelf> buildSelectShelf;        // that is moved
    inline static Ptr<GoodsData> buildGoodsData;       // that the new object will show
    inline static Ptr<MaterialData> buildMaterialData; // that it will keep
    inline static CameraPoint effect_pos;              // of the preview
    inline static int effect_direct = 0;

    static void BuildRoadFirstSelect(HalfTile address2) { firstSelectAddress2 = address2; }
    static void DestructRoadFirstSelect(HalfTile address2) { firstSelectAddress2 = address2; }
    static void MoveTenantFirstSelect(HalfTile address2) { firstSelectAddress2 = address2; }
    static Ref<Shelf> Build(Map& map, Tile address, HalfTile address2, const ShelfData& shelfData, int mapchipFrame,
                            bool mapRefresh, bool processBuild);
    static void DestructShelf(const Ref<Shelf>& shelf, bool effect, Map& map, bool moveShelf);
    // Roads run from firstSelectAddress2 along the longer way to address_end. These answer how many pieces change.
    static int BuildRoad(HalfTile address_end, const ShelfData& shelfData, Map& map, bool chBuildRoadNum);
    static int DestructRoad(Map& map, HalfTile address_end);
    static void Draw_roadDestructLine(Graphics& g, HalfTile address_end);

    // --- Building: the line that tells the player what to do
    static constexpr std::array<const char*, TBMODE_MAX> TBMODE_HELPMSGS = {
        "どこに建設しますか",   "どこから敷きますか",   "どこまで敷きますか", "どこを撤去しますか",
        "どこから撤去しますか", "どこまで撤去しますか", "どれを移動しますか", "どこに移動しますか",
        "どの棚をSALEしますか", "どの棚に使いますか",   "どこに誘致しますか", "出店場所を選択してください"};
    static constexpr const char *TBMODE_HELPMSG_OUTTOWN = "街内を選択してください",
                                *TBMODE_HELPMSG_NOTSELECT = "そこは設置できません", *TBMODE_HELPMSG_DESTRUCT = "撤去しました",
                                *TBMODE_HELPMSG_BUILD = "設置しました",
                                *TBMODE_HELPMSG_BUILD_IN = "<co=000DFF>店内</co>に設置しましょう",
                                *TBMODE_HELPMSG_BUILD_BACKYARD = "<co=000DFF>ﾊﾞｯｸﾔｰﾄﾞ</co>に設置しましょう",
                                *TBMODE_HELPMSG_BUILD_OUT = "<co=000DFF>店外</co>に設置しましょう",
                                *TBMODE_HELPMSG_NOBUILD_TOWNTENANT = "そこには誘致できません",
                                *TBMODE_HELPMSG_OVERCOST = "設置コストが満杯です",
                                *TBMODE_HELPMSG_NEAR_DOOR = "ドア付近は設置できません";
    // Why nothing can stand there
    enum {
        TMMODE_HELPMSG_NOTBUILD_SHELF,
        TMMODE_HELPMSG_NOTBUILD_INSTORE,
        TMMODE_HELPMSG_NOTBUILD_BACKYARD,
        TMMODE_HELPMSG_NOTBUILD_OUTSTORE,
        TMMODE_HELPMSG_NOTBUILD_OUTSTORE_WALK,
    };
    static constexpr std::array<const char*, 5> TBMODE_HELPMSG_NOTBUILD = {TBMODE_HELPMSG_NOTSELECT, TBMODE_HELPMSG_BUILD_IN,
                                                                           TBMODE_HELPMSG_BUILD_BACKYARD,
                                                                           TBMODE_HELPMSG_BUILD_OUT, "歩道に設置してください"};
    inline static std::string tbmode_helpMsg;
    inline static int tbmode_helpMsgCnt = 0, tbmode_helpMsgCnt_force = 0; // steps that it stays

    // The kind of object is none where nothing is built.
    static void ChangeTBMode(int nextMode, Ptr<const ShelfData> shelfData);
    static void SetHelpMsgInit(Ptr<const ShelfData> shelfData); // what the step always says
    static void SetHelpMsgForce(std::string_view helpMsg);      // for a while, whatever happens
    static void SetHelpMsg(std::string_view helpMsg);           // for a moment, unless the one above stays
    static void UpdateHelpMsg(Ptr<const ShelfData> shelfData);
};

} // namespace lumistra
