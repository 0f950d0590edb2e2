#pragma once
// The inside of one of the player's shops: tiles with their walls, a finer grid on which people walk and things stand, and
// everything that lives there.

#include "base/FastVector.h"
#include "base/Vector3D.h"
#include "core/Ref.h"
#include "world/shop/AutoDoor.h"
#include "world/shop/EffHeart.h"
#include "world/shop/Mapchip.h"
#include "world/shop/MiniNode.h"
#include "world/tables/Grid.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>
#include <span>
#include <string_view>
#include <vector>

namespace lumistra {

struct ShopMapEntry;

// Where guests appear; the cells of one area of the map file share its number.
struct AppearPlace : HalfTile {
    int area = 0;
};

class Map : public Object {
public:
    enum { LAYOUT_ROOF, LAYOUT_GROUND, LAYOUT_WALL, LAYOUT_WALLIN, LAYOUT_MAX };
    static constexpr std::array<const char*, LAYOUT_MAX> LAYOUT_NAME = {"屋根", "床", "外壁", "内壁"};
    using Layout = std::array<int, LAYOUT_MAX>; // chips
    inline static Layout LAYOUT_CHANGEP{};      // what the layout screen is trying out
    inline static Weak<Map> LAYOUT_CHANGE_MAP;  // and for which shop
    static constexpr int CLERK_SLOTS = 12;
    static constexpr int STEP_W = 80, STEP_H = 40; // a tile on the screen
    static constexpr int BASECOST_SHELF = 1000000, BASECOST_TRASH = 5000, BASECOSTMULTI_ARROW_REVERSE = 600; // of ways
    static constexpr int STOREBUILD_COST_MIN = 50, STOREBUILD_COST_MAX1 = 100, STOREBUILD_COST_MAX2 = 150;
    static constexpr int STORECLERK_COST_MIN = 9, STORECLERK_COST_MAX1 = 150, STORECLERK_COST_MAX2 = 300;
    static constexpr int MATERIAL_SHORT_TIME_DISP = 180;
    static constexpr std::array<const char*, 3> CH_AUTODOOR_MODE_NAME = {"普通", "open", "close"};
    inline static int CH_AUTODOOR_MODE = 0; // for development: 1 draws all doors open, 2 shut

    Map(int mapIndex, int mapDataIndex);
    ~Map() override;
    void Init();

    // --- Identity
    int mapIndex_ = 0;     // place in World::maps_
    int mapDataIndex_ = 0; // which of the shop form's map files it was built from
    Weak<Store> store_;    // the plot in the town; none until the map is bound

    // --- Floor
    Grid<Mapchip> mapchip_;
    Grid<MiniNode> miniNode_;
    int MAPCHIP_WNUM = 0, MAPCHIP_HNUM = 0, MAPCHIP_WNUM2 = 0, MAPCHIP_HNUM2 = 0;
    Layout layout_{};
    int doorInData_ = -1; // chip of the doors between rooms, which goes with the inner wall

    // --- Contents
    FastVector<Ref<Human>> humans_;
    FastVector<Weak<Human>> clerkList_; // the staff among them
    FastVector<Ref<Group>> groups_;
    FastVector<Ref<Shelf>> shelfList_; // changed by AddShelf and RemoveShelf only
    FastVector<Ref<Item>> itemList_;
    std::vector<EffHeart> effHeartList_;
    std::vector<AutoDoor> autoDoorList_;
    std::array<Weak<GuestData>, CLERK_SLOTS> clerkDatas_{};

    // --- Appearance of guests
    int appear_rate = 0;        // steps until the next arrival
    int appear_interval_ = 0;   // between two, as this shop's figures make it
    int appear_limitGuest_ = 0; // people on the map at most
    std::vector<AppearPlace> appearAddressList_;
    std::vector<HalfTile> appearAddressList_clerk_;

    // --- Where staff may stand, and what the shop has. Follows from the objects.
    std::vector<MiniNode*> clerkWorkAddressList_, clerkWorkAddressListAll_, backyardAddressList_, backyardAddressListAll_;
    std::vector<HalfTileRect> clerkOutWorkAddressList_;
    bool isExistKitchenShelf_ = false, isKitchenShelfOne_ = false, isExistBackyardShelf_ = false, isExistStockShelf_ = false,
         isExistBicycleShed_ = false, isExistKichenStock_ = false, isExistWaitingPlace_ = false;
    // Refreshed by the simulation step.
    bool isExistKitchenShelf_nonCook_ = false, isExistShlefCook_ = false, isExistCookShelfNonClerk_ = false;
    int shelfNum_ = 0, customerGuestNum_ = 0;
    int provideMenuNum_ = 0;
    int teamWorkValue = 0, teamWorkMaxValue = 0, teamWorkBonusParamRate = 0;

    // --- Places
    // The drawing point of a tile, at the left corner of its diamond's middle line.
    static constexpr ScreenPoint MAPCHIP_SPOS(Tile tile) {
        return {STEP_W / 2 * (tile.x + tile.y), STEP_H / 2 * (tile.y - tile.x + 1)};
    }
    // The drawing point of a half-tile, also of one outside the low edges.
    static constexpr ScreenPoint PointOf(HalfTile place) {
        const ScreenPoint tile = MAPCHIP_SPOS({place.x >> 1, place.y >> 1});
        const int oddX = place.x & 1, oddY = place.y & 1;
        return {tile.x + STEP_W / 4 * (oddX + oddY), tile.y + STEP_H / 4 * (oddY - oddX)};
    }
    // Between their y the sky changes its colour.
    ScreenPoint MAPCHIP_TOP_SPOS() const { return {0, MAPCHIP_SPOS({0, MAPCHIP_HNUM - 1}).y + 100}; }
    ScreenPoint MAPCHIP_BTM_SPOS() const { return {0, MAPCHIP_SPOS({MAPCHIP_WNUM - 1, 0}).y - 100}; }
    bool IsInMap(int xi, int yi) const { return mapchip_.Contains(xi, yi); }
    bool IsInMap(Tile tile) const { return mapchip_.Contains(tile); }
    bool IsInMap2(int x2, int y2) const { return x2 >= 0 && x2 < MAPCHIP_WNUM2 && y2 >= 0 && y2 < MAPCHIP_HNUM2; }
    bool IsInMap2(HalfTile place) const { return IsInMap2(place.x, place.y); }
    Mapchip* GetMapchip(int xi, int yi) { return mapchip_.Find(xi, yi); }
    const Mapchip* GetMapchip(int xi, int yi) const { return mapchip_.Find(xi, yi); }
    Mapchip* GetMapchip(Tile tile) { return mapchip_.Find(tile); }
    const Mapchip* GetMapchip(Tile tile) const { return mapchip_.Find(tile); }
    MapchipData* GetMapchipData(Tile tile) const; // none outside the map and where there is no chip
    int GroundAt(Tile tile) const;                // MapchipData::SETPLACE_..., -1 where there is none

    // Unused: the lists are public.
    FastVector<Ref<Human>>& GetHumans() { return humans_; }
    FastVector<Weak<Human>>& GetClerkList() { return clerkList_; }
    FastVector<Ref<Group>>& GetGroups() { return groups_; }
    FastVector<Ref<Shelf>>& GetShelfList() { return shelfList_; }

    // --- Objects
    void AddShelf(Ref<Shelf> shelf);
    void RemoveShelf(const Shelf& shelf); // the very object; its uid may live on in a moved one
    Ref<Shelf> GetShlefFormUid(int uid) const;
    // The objects that cover a half-tile: those that stand first, then those that hang on a wall.
    std::span<Shelf* const> ShelvesAt(HalfTile place) const;
    bool Blocks(HalfTile place) const; // something stands there, not just hangs on the wall or lies on the ground

    // --- Life of a shop (Map.cpp, Map_Load.cpp, Map_Save.cpp)
    static void CreateMap(int mapIndex, StoreFormData& storeFormData, int mapDataIndex); // into World::maps_[mapIndex]
    void LoadMap(std::string_view text, StoreFormData& storeFormData);
    void LoadMapAfterCommonProc();
    void SetStore(const Ref<Store>& store, StoreFormData& storeFormData);
    void ChangeLayout(const Layout& layout);
    static void DeleteMap(Ref<Map> map);
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
    void DeserializeFinal();

    // --- Staff
    bool SetClerkData(const Ref<GuestData>& clerkData); // false when all slots are taken
    void RefreshClerkList();
    GuestData* GetClerkManagerData() const;

    // --- How much the shop can hold: points that its objects take, and the most that objects and staff may take
    int GetStoreBuildCost() const;
    int GetStoreBuildCostMax() const;
    int GetStoreClerkCostMax() const;

    // --- The view when the shop was left; the zoom is one for all shops
    Vector3D saveCameraPos_, saveCursorPos_;
    void SetSaveCameraPos(const Vector3D& pos) { saveCameraPos_ = pos; }
    void SetSaveCursorPos(const Vector3D& pos) { saveCursorPos_ = pos; }
    const Vector3D& BackSaveCameraPos() const { return saveCameraPos_; }
    const Vector3D& BackSaveCursorPos() const { return saveCursorPos_; }
    int BackSaveScale() const;

    // --- Walls (Walls.cpp) and doors (AutoDoor.cpp)
    void Set_wallInfo(bool isRegistAutoDoor);
    int GetWallDataId(bool isIn) const { return layout_[isIn ? LAYOUT_WALLIN : LAYOUT_WALL]; }
    void SetDoorInData(const MapchipData& wallInData);
    void Update_autoDoor();
    AutoDoor* GetAutoDoorData(int x2, int y2); // a door near the half-tile, or none
    AutoDoor* FindAutoDoor(HalfTile first);    // the door whose first half is there, or none

    // --- What follows from the objects (Map_Cells.cpp)
    void RefreshPlaces();               // all that follows from where they stand, also what the ways cost
    void Update_clerkWorkAddressList(); // and which kinds of objects there are, isExist...
    void Update_difficultPasses();
    void Update_clerkOutWorkAddressList();
    void Update_miniNodeShelfDirectInfo();

    // --- Planners, each 15th step (Map_StaffTasks.cpp, Map_GuestTasks.cpp)
    void Manage_clerk();
    bool IsExistGuestInStore() const;
    void Manage_guest();

    // --- Kitchen (Map_Kitchen.cpp)
    // The warehouse has this one of the materials of the goods. chNum: enough of it, or any.
    bool HoldsMaterial(const GoodsData& goodsData, int index, bool chNum = true) const;
    // Goods that are cooked first are sold from finished dishes. isForceConsumeMaterial: from the materials in the warehouse all
    // the same, as when the dish itself is cooked. chNum: enough of each, or any.
    bool IsExistGoodsMaterial(const GoodsData& goodsData, bool chNum = true, bool isForceConsumeMaterial = false) const;
    int GetProvideMenuInfo(const GoodsData& goodsData) const;
    void Update_provideMenuNum();
    std::vector<GoodsData*> GetCookGoodsList(const Shelf& shelf); // looks at each dish anew, whether it can be served
    void Update_cookAbleShelf();
    void Update_menu(); // both: what can be served, and where it can be cooked
    void LookAtKitchens();
    GoodsData* GetCookGoodsData(const Shelf& shelf); // what the kitchen cooks next, or none
    void ExpendGoodsMaterial(const GoodsData& goodsData, int num, bool isForceConsumeMaterial);
    void SetCookStateDisappear();

    // --- Values of the shop (Map_TeamWork.cpp, Map_Values.cpp)
    int GetTeamWorkMaxValue() const;
    int GetTeamWorkBonusParamRate() const;
    int GetTeamWorkValue() const;
    void Update_teamWorkValue(); // the months of each member of the staff, after some have changed shops
    void Set_teamWorkValue();    // keeps the three figures above, in each step
    int GetIdealAdmissionFees() const;
    int GetAdmissionFees(bool isMonth) const;             // as it holds this month, or as the player has set it for the next one
    int GetAdmissionFeesCustomerRate(bool isMonth) const; // guests at that fee, in percent of those at the ideal one
    int GetStoreYearEva() const;                          // 0 to 1000
    int GetRBPhysical() const;                            // the stamina against rivals

    // --- Flying hearts (Map_Hearts.cpp)
    void AddEffHeart(const Shelf& shelf, Human& human, int effHeartFromInfo);
    void AddEffHeartFromClerk(const Human& clerk, const Human* target_human, const Shelf* shelf, int index, int fromInfo);
    // The people whom a staff member can call now, from inside or outside the shop as the origin says.
    std::vector<Human*> GetBarkerTargets(const Human& clerk, int fromInfo) const;
    void Update_effHeart();

private:
    // What a saved shop names by number until everything is loaded.
    struct SavedLinks {
        int storeType = -1, storeTypeUid = -1;
        std::array<int, CLERK_SLOTS> clerkDatas{};
    };
    // The objects on each half-tile, in one row.
    struct ShelfIndex {
        std::vector<int> first; // of each half-tile, and one behind the last; empty while the index has to be made anew
        std::vector<Shelf*> shelves;
    };

    void Dispose();
    void UpdateShelfIndex() const;
    void UpdateKindsOfObjects(); // isExist...
    void Regist_autoDoor(const ShopMapEntry& half, bool isEntrance);

    std::vector<ShopMapEntry> mapDoorList_; // doors of the map file
    SavedLinks savedLinks_;
    mutable ShelfIndex shelfIndex_;
};

} // namespace lumistra
