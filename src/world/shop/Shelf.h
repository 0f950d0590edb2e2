#pragma once
// One object that stands in a shop: a rack, a register, a table, a kitchen, a staff room, a painting. What kind it is comes
// from its type; here is what belongs to this one object.

#include "base/FastVector.h"
#include "base/Vector3D.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "world/shop/CookEntry.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"
#include "world/tables/TownPoints.h"

#include <array>
#include <optional>
#include <vector>

namespace lumistra {

class Shelf : public Object {
public:
    enum {
        STATE_BUILD,
        STATE_NORMAL,
        STATE_MINICLASSROOM_RECRUIT,
        STATE_MINICLASSROOM_TOSTART,
        STATE_MINICLASSROOM_MAIN,
        STATE_MINICLASSROOM_WAIT,
    };
    static constexpr int FLG_SALE = 1, FLG_IS_DIFFICULTPASSES = 2;
    static constexpr int PARAM_NUM = 5, LANDP_MAX = TownPoints::Length();

    struct Stock { // saved in this order
        int id = 0, count = 0;
        int bonus = 0; // room for so many more than the type has
        bool operator==(const Stock&) const = default;
    };
    struct Material { // saved in this order
        int id = 0, count = 0;
    };
    // What lies on a table or a register, for one guest or two.
    struct UsedItem { // saved in this order
        int type = 0, hasFirst = 0, hasSecond = 0, firstCount = 0, secondCount = 0, goods = 0;
    };
    enum { ITEMTYPE_COOK, ITEMTYPE_REGI_BASKET, ITEMTYPE_SETNONE, ITEMTYPE_SETNONE_REGISTCOOK };
    // Work at an object of the back yard. Its points rise on a meter, from the present ones to those with what was added.
    struct Backyard { // saved in this order
        int state = 0, stateCount = 0, point = 0, shownFrom = 0, shownTo = 0;
        int dish = 0; // that is being cooked, or -1
    };
    enum { BYDPSTATE_NONE, BYDPSTATE_EFF };
    struct ThrowHeart { // saved in this order
        int state = 0, stateCount = 0, endTime = 0;
    };
    enum { THSTATE_NORMAL, THSTATE_CHARGE };
    // Like objects side by side.
    struct Chain { // saved in this order
        int isChecked = 0, count = 0, countBefore = 0;
    };
    struct Use { // saved in this order
        int monthUses = 0;
        int monthRank = 0; // among the objects of the shop, 0 the most used
        int monthsHere = 0, popularMonths = 0, unpopularMonths = 0;
    };
    struct Bubble { // saved in this order
        int id = 0, count = 0, value = 0;
    };
    enum {
        FUKIDASHIID_LVUP,
        FUKIDASHIID_CHAIN,
        FUKIDASHIID_UP_PRICE,
        FUKIDASHIID_UP_QUALITY,
        FUKIDASHIID_UP_CHARM,
        FUKIDASHIID_STOCK_UP,
        FUKIDASHIID_STOCK_MAX,
        FUKIDASHIID_FIREWORK00,
        FUKIDASHIID_FIREWORK01,
        FUKIDASHIID_END,
    };

    static constexpr int STOCK_MAX = 99, COOKSTOCKNUM_MAX = 50, BYDP_POINT_MAX = 500, SALE_HOUR_TIME = 36;
    static constexpr int MATERIALNUM_MAX = 100, BICYCLE_HAVEMAX = 300, CHAIR_MOVE_DIS_X = 6;
    static constexpr int HEARTCHARGE_MIN = 20, HEARTCHARGE_MAX = 95, EFFRANGEINTERVAL_MAX = 10;
    static constexpr int LESSON_TIME = 120;                        // steps in a small classroom
    static constexpr int MANAGEP_REPUTAIONUP_MONTHNUM = 6;         // after which other goods may bring fame, see ChangeGoods
    static constexpr int MANAGEP_SURROUNDEFF_POPULAR_MONTHNUM = 3; // unused
    // Below the first part of its stock a rack is refilled by those who like to, below the second by all who do not refuse.
    static constexpr std::array<int, 2> GOODS_TASK_TERMVALUE = {70, 30};
    // Steps after which each picture of an animation ends.
    static constexpr std::array<int, 12> EFF_COOKGENERATE_ANIME = {3, 6, 9, 12, 15, 18, 21, 24, 27, 30, 33, 43};
    static constexpr std::array<int, 12> EFF_COOKGENERATE_SEBF = {0, 1, 0, 1, 0, 1, 0, 1, 0, 2, 3, -1};
    static constexpr int EFF_COOKGENERATE_COOKJAMP_TIME = 10, EFF_COOKGENERATE_COOKJAMP_HEIGHT = 10;
    static constexpr std::array<int, 3> COOK_DISAPPEAR_ANIME = {0, 8, 14};
    static constexpr int COOK_DISAPPEAR_JAMP_TIME = 8;
    static constexpr std::array<int, 4> BYDP_EFF_ANIME = {10, 20, 32, 47};
    static constexpr std::array<int, 3> CHAIR_MOVE_TIME = {4, 6, 10};
    static constexpr std::array<int, 8> FUKIDASHI_TIME_UP = {3, 6, 9, 12, 14, 16, 18, 45};
    static constexpr std::array<int, FUKIDASHIID_END> FUKIDASHI_TIME = {96, 45, 45, 45, 45, 45, 45, 12, 9};

    Shelf();
    ~Shelf() override;
    void Init();
    void Init(const ShelfData& shelfData, Tile baseAddress, HalfTile address2, const Map& map);
    void ChangeState(int nextState) { state_ = nextState, stateCnt_ = 0; }

    // --- What it is and where
    int uid_ = 0;
    int direct_ = 0;
    int state_ = 0, stateCnt_ = 0;
    int flag_ = 0;
    int shelfDataId_ = 0;
    Tile baseAddress_;
    HalfTile address2_;                                 // its first cell
    std::optional<std::array<Vector3D, 4>> connerGPos_; // of a large classroom, see SetConnerGPos
    std::vector<MiniNode*> effRangeList_;               // where people feel its hearts
    std::vector<MiniNode*> difficultPassesList_;        // where people must be able to pass

    // --- Values, by ShelfData::PARAM_... and by town point
    Ints<int, PARAM_NUM> param_, old_param_; // now, and before the neighbours changed last
    TownPoints landP_;
    std::vector<Ints<int, 5>> surroundEffList_; // by ShelfData::SURROUNDEFFIDX_...
    Chain chain_;

    // --- Goods and work
    Stock goods_;
    int tempTakeNum_ = 0;      // how often the present user reaches in, or how many hearts whoever looks at it gets
    int tempTakeCnt_ = 0;      // how often it has
    int tempTakeGoodsNum_ = 0; // what it takes this time
    int tempTakeGoodsSum_ = 0; // and has taken altogether
    int materialShortCnt_ = 0; // steps for which it shows that its goods lack material
    int saleHourCnt_ = 0;      // hours that are left of a sale
    std::optional<UsedItem> itemParam_;
    std::vector<Ref<CookEntry>> cookList_;
    std::optional<Backyard> backyard_;
    bool isCookAble_ = false; // a kitchen on which something of the menu can be cooked now
    Material material_;
    Weak<GuestData> clerkRoomData_; // who rests here
    int doorCnt_ = 0;               // steps for which its door stays open
    int bicycleNum_ = 0;

    // --- People, hearts and popularity
    FastVector<Weak<Group>> userGroupList_; // who use it or wait for it, in order of arrival
    FastVector<Weak<Human>> userList_;      // the pupils of a small classroom, who take their places one by one
    std::vector<Bubble> bubbles_;
    ThrowHeart throwHeart_;
    int itemUseChageSpeedUpCnt_ = 0; // steps for which an item makes it throw hearts faster
    std::array<int, 2> chairCnt_{};  // steps for which each chair still slides
    int olderLenShortRate = 100;     // how close the line at a register stands, in percent
    int selectRateValue = 0;         // how much it draws the person who chooses now
    Use use_;
    int monthCntGuest_ = 0; // steps for which its count of uses still hops

    // --- Look-ups
    ShelfData& GetShelfData() const;
    const MapchipData& GetMapchipData() const; // of its type
    bool IsKind(int spShelfInfo) const;        // MapchipData::SPSHELFINFO_...
    GoodsData* GetGoodsData() const;           // none without goods
    MaterialData& GetMaterialData() const;
    static Ref<Shelf> GetShelfFromUid(int uid, const Map& map);
    static Ref<Shelf> GetShelfFromTaskShelf(const Human& human, const Map& map);
    static int GetUniqueId(const Map& map);

    // --- Values
    void Update_param(const Map& map);
    static int ValueOfEffect(const Ints<int, 5>& effect); // what one of surroundEffList_ adds; not for chains
    int GetParam(int paramId) const;
    int GetParamEva(int paramId) const; // 0 to 1000
    int GetStockMax() const;
    int GetStockRate() const; // in percent
    bool HasTakeLeft() const { return tempTakeCnt_ + 1 < tempTakeNum_ && GetStockRate() > 0; }
    void AddShopProduct(int num);
    void SubShopProduct(int num);

    // --- What the player puts there (Shelf_Contents.cpp)
    void ChangeGoods(GoodsData& goods, Map& map); // one unit leaves the stock, that of the old goods comes back
    void ChangeMaterial(const MaterialData& material);
    void GiveTo(const Ref<GuestData>& clerk); // a staff room
    // The player has the goods again that stood there, and the object itself where it is of a kind that is counted.
    void GiveBack() const;

    // --- Place
    std::vector<HalfTile> GetBelongAddress2() const;
    static std::vector<HalfTile> GetBelongAddress2_offset(const ShelfData& shelfData, int direct);
    Vector3D GetCenterGPos() const;
    Mapchip* GetNearBelongMapchips(const Human& human) const;
    int GetUseDirect(bool isUseOtherSide) const; // the facing of those who use it
    void SetConnerGPos();
    // In a large classroom. The places of the pupils run from 0 to guestOrderMax.
    Vector3D GetMiniClassroom2Pos(bool isUseClerk, int guestOrder, int guestOrderMax) const;

    // --- Each step
    void Update(Map& map);
    void Update_fukidashi();
    void Update_chairCnt();
    void RegistFukidashi(int id, int value, int wait);
    void Set_chairCnt(int index);
    int GetCookUniqueId() const;
    bool IsExistOnCook() const;
    Human* FirstUser() const; // the first member of the first party, or none
    void CountGuestUse(Human& human);
    void SetHumanSelectRateValue(const Human& human, bool isRateFix); // fixed for those who have no eye for charm

    // --- What it gives neighbours and guests
    void SetSurroundEffAry(Ints<int, 7>& out) const; // by ShelfData::XLSSURROUNDEFFIDX_...
    int GetImpactType() const;                       // with objects of which kind it forms chains, -1: none
    int GetHeartColorIndex() const;
    int GetHeartChargeValue(bool isDisp) const; // as it is shown it ends at 100
    bool GetHeartSizeInfo() const;              // draws whether the next heart is a large one
    int GetEffRangeInterval() const;            // how often it throws hearts, from 0 to EFFRANGEINTERVAL_MAX
    int GetEffRangeIntervalFrame() const;       // the same as steps between two of them

    // --- Building and months
    void BuildFinish(Map& map);
    static void Copy_shelfInfo(const Shelf& src, Shelf& dst, Map& map);
    static void Update_allShelfMangeP();

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream, Map& map);
    void DeserializeFinal(const Map& map);

private:
    struct SavedLinks {
        std::vector<int> groupUids, userUids;
        int clerkRoomUid = -1;
    };
    void CountGoodsUse(GoodsData& goods, const Human& human);
    static void SavedFields(auto& io, auto& self, auto& links);

    SavedLinks savedLinks_; // until everybody is loaded
};

} // namespace lumistra
