#pragma once
// One person on the map of a shop: a guest, a member of the staff or somebody who only passes by. Whatever takes time is a
// command in its queue; Control decides what comes next, Update carries it on. Commands_Visit.cpp begins with the course of a
// visit, StaffWork.h with that of the staff's work.

#include "base/Vector3D.h"
#include "core/Ref.h"
#include "world/person/CommandQueue.h"
#include "world/person/Experience.h"
#include "world/person/HumanTables.h"
#include "world/person/HumanTypes.h"
#include "world/person/Interest.h"
#include "world/person/PersonWork.h"
#include "world/person/Wallet.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>
#include <optional>
#include <vector>

namespace lumistra {

class Human : public Object, public HumanTypes, public HumanTables {
public:
    inline static bool DROPTRESURE_FORCEFALL = false; // for development: every chance of a treasure comes true

    // --- What each step reads
    int flag_ = 0;                                 // FLG_...
    int charaType_ = 0;                            // GuestData::CHARATYPE_...
    int state_ = 0, stateCnt_ = 0;                 // people have one state only; the count paces what happens now and then
    int goState_ = 0, goStateCnt_ = 0;             // GOSTATE_... of the present way, and steps
    int shoppingState_ = 0, shoppingStateCnt_ = 0; // SHOPPINGSTATE_..., and steps since it began
    int animeIndex_ = 0;                           // the frame of people in windows
    int direct_ = 0;                               // facing
    int seb_ = 0, sebCnt_ = 0;                     // SEB_H_... and the steps for which it has been shown
    int smileCnt_ = 0;
    Vector3D pos_, goalPos_;
    Vector3D old_pos; // at the begin of the current move
    Tile address_;    // these three follow from pos_
    HalfTile address2_;
    ScreenPoint screen_pos_, old_screen_pos_;
    CommandQueue queue_;
    Weak<Map> map_;
    Ref<Group> group_;
    int groupOlder_ = 0; // place in the group, 0 the leader

    // --- Identity
    int uid_ = 0;
    int charaDataId_ = -1;     // row of guestData_; -1 for staff
    Ref<GuestData> clerkData_; // record of a member of the staff
    int gender_ = 0;
    int faceImg_ = 0, bodyImg_ = 0; // of people in windows
    int scale_ = 100;

    // --- The way
    std::vector<HalfTile> routeData_;
    int routeIndex_ = 0;
    HalfTile routeLastAddress_;
    TargetShelf useShelf_;                      // the destination
    bool isUseOtherSide_ = false;               // of shelves with two sides
    std::optional<HalfTile> passerGoalAddress_; // where a passer-by leaves
    int moveSlowCnt_ = 0;

    // --- The visit
    Wallet wallet_;
    int haveObj_ = HAVEOBJ_NONE;
    std::vector<HaveIcon> haveIconList_; // goods in its hands or cart
    Experience exp_;
    int inShopGetExp_ = 0; // all that this visit has given; it tells how content the guest is
    Interest interest_;
    std::optional<InviteHeart> inviteHeart_; // of an invited guest
    int windowShoppingNum_ = 0;              // only for saved games

    // --- Work
    PersonWork work_;
    std::optional<HalfTileRect> clerk_outWorkArea_;
    Weak<Human> clerk_barkerTarget_;     // whom it calls or greets
    std::optional<CookBring> cookBring_; // of staff
    Recovery recovery_;

    // --- What is seen at the person
    std::vector<Bubble> fukidashiList_;
    std::vector<HumanEffect> effect_;
    mutable CameraPoint effect_pos; // where it was painted last

    // --- Who it is (Human.cpp)
    Human();
    void Init();
    void Init(int objType, int objIndex, int charaDataId, const Ref<Map>& map);
    static int GetHumanUniqueId(); // among the people of all shops
    GuestData& GetGuestData() const { return *ShareGuestData(); }
    const Ref<GuestData>& ShareGuestData() const;
    Ptr<StoreFormData> GetStoreFormData() const; // of the shop it is in; none while that has no plot
    bool IsGuest() const;
    bool IsClerk() const;
    bool IsPasser() const;
    bool IsLeader() const; // of its group
    void ChangeState(int next_state) { state_ = next_state, stateCnt_ = 0, animeIndex_ = 0; }
    void ChangeSeb(int seb) { seb_ = seb, sebCnt_ = 0; }
    void ChangeGoState(int nextState) { goState_ = nextState, goStateCnt_ = 0; }
    void ChangeShoppingState(int nextState) { shoppingState_ = nextState, shoppingStateCnt_ = 0; }
    void SetHaveObj(int haveObjId);
    int GetHaveObj() const { return haveObj_; }         // unused
    void ChangeDirect(int direct) { direct_ = direct; } // unused

    // --- Saved (Human_Save.cpp)
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
    void DeserializeFinal(const Map& map);

    // --- Each step (Human_Update.cpp): first Control of everybody, then Update of everybody. True: take the person off the map.
    bool Control();
    bool Update();
    void Script(); // carries the commands on (Commands.cpp)

    // --- Walking (Human_Walk.cpp)
    int GetMoveSpeedEva() const;       // 0 to 1000
    float StepLength(int speed) const; // at such a speed, for somebody rested
    bool IsRunState() const;           // runs outside
    void Move(const Vector3D& go_pos, int speed_eva);
    bool Proc_move(const Vector3D& goalPos, int speedEva);         // true: near the goal
    bool Proc_move_justPos(const Vector3D& goalPos, int speedEva); // true: on the goal
    bool Proc_moveRoute();                                         // true: at its end
    bool Proc_moveRouteFinish();                                   // queues what follows; false: the destination has gone
    void PlaceFromPos();                                           // what follows from pos_
    void Update_direct();                                          // turns the person the way it has moved
    void FaceToward(const ScreenPoint& point);
    void FaceViewer(); // from the two facings that show the back
    Vector3D KeepInMap(const Vector3D& place) const;
    Vector3D GetShadowPos() const { return {pos_.x_, 0, pos_.z_}; } // on the ground below the person
    void SetMapOutPosFromNowAddress();
    void AddCommandMoveMovablePos(); // off a place on which nobody can walk

    // --- The whole party; staff are parties of one (Human_Party.cpp)
    void GoHome();                                         // what it has taken is paid
    void ChooseAnew();                                     // what it used or went to has gone, or stands elsewhere now
    static void GatherGroup(Human& human1, Human& human2); // the second one's party joins the first one's
    bool Order_entrance();                                 // waits in line before the door; true: may enter
    void GetOffBicycle();
    void RideBicycle();
    static void DeleteClerk(Human& human); // off its map; the record stays

    // --- Destinations (Human_Destination.cpp)
    bool SetGoShelf2(int goState); // true: there is a way
    void SetHumanUseShelfInfo(const HalfTile& goal_address2, const Shelf* shelf);

    // --- At a shelf (Human_AtShelf.cpp)
    Ref<Shelf> GetTargetShelf() const; // of useShelf_; none when it has gone
    const Shelf* ShelfHere() const;    // the first one at its place, or none
    bool ChUseShelf(const Shelf& shelf) const;
    bool IsFull() const; // all that the shop lacks for this guest is a free table
    // The party leaves the shelf's lists. Whoever waits behind it moves up.
    void LeaveShelf(Shelf& shelf);
    // Whether the guest certainly goes on, and to which objects.
    enum Onward { ONWARD_PERHAPS, ONWARD_TO_ALL, ONWARD_TO_GOODS };
    void SetNextUseShelf(Onward onward = ONWARD_PERHAPS);
    void SetNextUseShelfIfIdle(const char* after);  // after what, is for the log
    int GetReUseRate() const;                       // in percent
    HalfTile GetNearCell(const Shelf& shelf) const; // of those that the shelf covers
    static constexpr bool FOR_STAFF = true, FOR_GUESTS = false;
    static Vector3D GetShelfUsePos(bool isClerkPos, const Shelf& shelf, bool isUseOtherSide, int guestOrder = 0);
    static int GetUseShelfNoteNum(const Shelf& shelf); // hearts for one look at it
    static bool IsExistClerk(const Map& map);
    static bool IsExistRegi(const Map& map);

    // --- Using it (Human_UseShelf.cpp). The count of its steps begins at 1; true: the use is over.
    bool UseShelf(Shelf& shelf, int updateCnt);
    void BreakOffUse(Shelf& shelf);          // what it has taken, or was served, goes on the bill
    static int GetFlightInterval(int goods); // steps between as many goods that fly into the hand

    // --- Money (Human_Money.cpp)
    void AddBuyList(const Shelf& shelf, int goodsId, int goodsNum, bool isLiquidation); // isLiquidation: was paid on the spot
    void AddBuyListCook(const Shelf& shelf, const GoodsData& cookData, int num);
    void AddWalletValue(int value);
    int GetOneTakeNumMax(bool isOrder) const; // goods for the whole party; isOrder: portions of a dish
    int GetDebt() const;                      // what is left to pay; nothing after the checkout
    void Proc_getIncome(int income, int screen_px, int screen_py, bool effMy); // effMy: the sum goes with the person
    void BookIncome(int income) const;                                         // in all books of its shop

    // --- Interest (Human_Interest.cpp)
    int GetUseInterestShelfMode(const Shelf& shelf) const;
    void AddShelfHeartNum(const Shelf* shelf, const EffHeart& heart); // a heart arrives; that of staff outside has no shelf
    void Regist_buyInterestMeter(const Shelf* shelf, int addValue, bool dispMeter);
    void GetExcited(); // by the shelf that has filled the meter
    void Passer_useShelf_interest();

    // --- Experience and favour (Human_Experience.cpp)
    static int GetShelfStockExp(int eva_quality, bool addRand); // for a finished use
    static int GetShelfStockExp(const Shelf& shelf);
    void StockExp(int addExp);
    void StockExp(const Shelf& shelf);
    int StockExp_miniStatisfyPt(int eva); // the smaller extra for service, comfort and meals; answers how much
    int StockExp_miniStatisfyPt(const Shelf& shelf);
    void StartExp(int start_wait);
    void AddFavor(int addFavor);
    int GetNicoIconIndex() const; // the face that tells how content it is
    bool IsUsingStoreFavor() const;

    // --- Becoming a regular of the street (Human_Regulars.cpp)
    bool IsInviteGuestData() const;
    void Regist_inviteHeart(int addInviteExp);
    void Update_inviteHeart();
    void Finish_inviteStore();

    // --- Staff: tasks (StaffTasks.cpp), what they do without one (StaffIdle.cpp), and what both share (StaffWork.cpp)
    void Update_taskWork();
    void SetWorkId(int workId);
    void AddCommandRestClerkRoom();
    std::array<int, 5> GetClerkRoomRecoverTime() const; // the ends of the phases of a rest
    int GetBakerChargeNum() const;                      // hearts that it throws at once
    int GetBarkerAddress(int scrId) const;              // how far its calls reach, in half-tiles
    void Update_normalWork();
    void SetNormalWorkRandom(bool isNotClerkReturn = false);
    void DropTask(); // and draws something to do without one

    // --- Things in hand, bubbles, effects (Human_Bubbles.cpp)
    bool IsHaveObject() const;                                               // something that fits the pose
    void Update_haveObj();                                                   // takes and drops what the pose needs
    void SetHaveIconValue(int haveIconId, int haveIconIndex, bool haveTray); // id -1: drops them all
    void SetSmileCnt(int smileCnt) { smileCnt_ = smileCnt; }                 // unused
    void DropIcon() { SetHaveIconValue(-1, 0, false); }
    void Regist_charaFukidashi(int charaFukidashiId, int wait = 0, int jampMode = FUKIDASHI_JAMP_MODE_NONE);
    void Regist_charaFukidashiIcon(int charaFukidashiId, int wait, bool isJamp);
    void AddEffectFukidashi(int fukidashiTime, int fukidashiId, int fukidashiIndex, int wait, int jampMode);
    void AddEffectFukidashiIcon(int fukidashiTime, int fukidashiId, int fukidashiIndex, int wait, int jampMode);
    int GetFukidashiTime() const; // enough for all bubbles, as if one followed the other
    void Update_fukidashi();
    void AddEffectHeart(int id, int sx, int sy, int wait, int type);
    void AddEffectVStop(int id, int sx, int sy, int wait, int value, int value2 = 0, int value3 = 0);
    void AddEffectAnime(int id, int wait, int sx, int sy, int value);
    void AddEffectAnimeValue2(int id, int wait, int sx, int sy, int value1, int value2);
    void UpdateEffect();
    void RemoveeEffect() { effect_.clear(); } // unused

private:
    void LookForSomethingToDo();
    void StopEverything(); // of the whole party

    struct SavedLinks {
        int shelf = -1, human = -1, item = -1, barkerTarget = -1, clerkData = -1;
        int map = -1; // only for saved games; DeserializeFinal is told the map
        int group = -1;
    };

    static void SavedFields(auto& io, auto& self, auto& links);

    SavedLinks savedLinks_;              // until everybody is loaded
    int script0Cnt_ = 0, script0Num = 0; // steps without a command, and how often that took too long
};

} // namespace lumistra
