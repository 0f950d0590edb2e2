#pragma once
// A kind of person: guests who come to buy, passers-by, and models for staff. Hiring copies a model into a record of its own,
// which has the same class and lives in the player's list of staff.

#include "core/Array.h"
#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/columns/GuestColumns.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class GuestData : public GuestColumns, public Object {
public:
    enum { STATE_UNFINDED, STATE_UNFINDED_ADVERTISE, STATE_FINDED }; // heard of by an advertisement; comes
    enum ParamIndex { PARAM_PHYSICAL, PARAM_SPEED, PARAM_DEFT, PARAM_SERVICE, PARAM_COOKING, CLERKP_MAX };
    enum WorkIndex { CLERKW_CUSTOMER, CLERKW_STOCK, CLERKW_SERVICE, CLERKW_REGI, CLERKW_COOKING, CLERKW_MAX };
    enum { CLERKW_POLICY_NONE, CLERKW_POLICY_NORMAL, CLERKW_POLICY_TOP };
    // How often a kind of work was done: the practice, which fades while other work is done; in all; this year.
    enum WorkCountIndex { CLERKWPOLICYIDX_CNT, CLERKWPOLICYIDX_SUM, CLERKWPOLICYIDX_CNT_YEAR, CLERKWPOLICYIDX_MAX };
    static constexpr int EQUIP_SLOTS = 5, CLERK_EQUIP_NONE = -1, CLERK_EQUIP_LOCK = -2, CLERK_EQUIP_NOTSEE = -3;
    static constexpr int LIMIT_MANAGER = 15, LIMIT_PARTTIMEJOB = 33; // of the staff; no more are hired
    static constexpr int LV_MIN = 1, LV_MAX = 99, LV_MAX2 = 999, INIT_HERO_CLERKLV = 5;
    enum GuestParamIndex { GUESTP_COMESTORENUM, GUESTP_MAX };
    static constexpr int ACHIEVEFLAG_CONTESTWIN = 1, ACHIEVEFLAG_MAYOR = 2;
    static constexpr int SATISFACTION_MAXVALUE = 200;
    enum {
        SATISFY_CONTEST,
        SATISFY_MAYOR,
        SATISFY_CUSTOMERTHANKS,
        SATISFY_RIVAL,
        SATISFY_WORKMONTH,
        SATISFY_LVUPNUM,
        SATISFY_BUDGE_PRESENT,
        SATISFY_ITEM,
    };
    struct Career { // saved in this order
        int months = 0, contestsWon = 0;
        int timesMayor = 0; // months in that office
        int badges = 0;
        int lastYearScore = 0; // -1: none yet
        int satisfaction = 0;  // the highest GetSatisfyParamUpRate that a window has told, in steps of 10 percent
        int uniform = 0;
    };
    struct Leave { // saved in this order
        int state = 0, stateCount = 0, backIn = 0;
    };
    enum { SHOPINFOSTATE_SHOP, SHOPINFOSTATE_HOME };
    struct TeamWork { // saved in this order
        int mapIndex = 0, months = 0;
    };
    static constexpr int TEAMWORK_MULTIVALUE = 80, TEAMWORKWORKMONTH_MAX = 70, TEAMWORKWORKMONTH_ADD_MAX = 80;
    enum { COMEEVENT_STATE_NOTEVENT, COMEEVENT_STATE_COME, COMEEVENT_STATE_NORMAL }; // untold; comes next; comes as others do
    enum {
        CLERK_MANAGEACT_MOVESHOP,
        CLERK_MANAGEACT_PARAM,
        CLERK_MANAGEACT_CHANGEROLE,
        CLERK_MANAGEACT_EQUIP,
        CLERK_MANAGEACT_POWERUP,
    };

    // --- Values that windows and rules share
    static constexpr std::array<int, 8> SATISFY_DATA = {20, 50, 3, 5, 1, 1, 20, 0};                   // gain, by SATISFY_...
    static constexpr std::array<int, 7> SEARCH_COST = {1500, 3000, 5000, 10000, 20000, 30000, 50000}; // by the town's rank
    static constexpr std::array<int, EQUIP_SLOTS> CLERK_EQUIP_UNLOCK_COST = {10, 15, 20, 30, 50};     // coins

    // --- Names and labels
    static constexpr std::array<const char*, CLERKP_MAX> PARAM_NAME = {"体力", "速さ", "器用", "接客", "調理"};
    static constexpr std::array<const char*, CLERKW_MAX> CLERK_WORK_NAME = {"集客", "補充", "接客", "レジ", "調理"};
    static constexpr std::array<const char*, 3> CLERK_WORK_POLICY = {"控え目", "通常", "優先"};
    static constexpr std::array<const char*, 5> CLERK_MANAGEACT_NAME = {"配属を変更する", "能力を見る", "役割を変更", "装備する",
                                                                        "ﾊﾟﾜｰｱｯﾌﾟする"};
    static constexpr std::array<const char*, 3> CLERK_CATEGORY_NAME = {"店長ｸﾗｽ", "ﾊﾞｲﾄｸﾗｽ", "全ｽﾀｯﾌ"};
    static constexpr std::array<const char*, 6> GENERATION_NAME = {"学生", "若者", "大人", "ｼﾆｱ", "集団", "観光"};
    static constexpr const char* NEWGAME_FAMILYNAME = "三瀬";
    static constexpr std::array<const char*, 2> NEWGAME_NAME = {"まもる", "まち子"}; // by gender
    static constexpr int EN_TERM_NAMEWIDTH = 80;
    using TextList = std::span<const char* const>;
    static const TextList RANDOM_FAMILYNAME;
    static const std::array<TextList, 2> RANDOM_NAME; // by gender
    struct Face {
        int image, gender;
        int years; // that the player must have managed shops
    };
    static const std::span<const Face> RANDOM_FACEIMG;

    // --- Special rows
    inline static Ref<GuestData> data_winInfoCharaData_; // the figure that windows dress up
    inline static Ref<GuestData> data_heroCharaData_;
    // A hero that was carried over from a finished game, but not into a new one, is again what the table says.
    static void Reset_heroCharaData();
    inline static int data_allInviteHeartExpMax_ = 0; // the most interest that any guest needs for an invitation

    GuestData() = default;
    explicit GuestData(std::string_view line);
    // A new member of staff with full strength: drawn by chance, or what the model is.
    static constexpr bool BY_CHANCE = true, AS_MODEL = false, AT_LEVEL_1 = true, EXPERIENCED = false;
    static Ref<GuestData> CreateClerkData(const GuestData& clerkData, bool isParamRandom, bool isStartLv1);

    // --- State
    int lv_ = LV_MIN, exp_ = 0;
    std::int64_t expTotal_ = 0;
    // Of staff
    int uid_ = 0;                                    // 0: a row of the table
    Weak<Map> map_;                                  // the shop
    Weak<Shelf> clerkRoom_;                          // his room there
    Ints<ParamIndex, CLERKP_MAX> param_;             // with all that follows
    Ints<ParamIndex, CLERKP_MAX> lvUpAddP_, bonusP_; // by levels; by points that the player has given
    int bonusPElse_ = 0;                             // such points that are left
    Ints<WorkIndex, CLERKW_MAX> workPolicy_;         // CLERKW_POLICY_...
    std::array<Ints<WorkCountIndex, CLERKWPOLICYIDX_MAX>, CLERKW_MAX> workPolicyCnt_;
    Ints<int, EQUIP_SLOTS> equip_; // items, or CLERK_EQUIP_...
    int nowPhysical_ = 0;
    int achieveFlag_ = 0;
    int satisfaction_ = 0; // his own part of it
    Career career_;
    Leave leave_;
    TeamWork teamWork_;
    int growType_ = 0;
    int shopWorkMapIndex_ = -1; // the shop that pays this month's wage; -1: none
    int clerkAuraCnt_ = 0;      // steps
    // Of guests
    Ints<GuestParamIndex, GUESTP_MAX> guestParam_;
    int inviteExp_ = 0;      // interest, up to GetInviteExp
    int comeEventState_ = 0; // COMEEVENT_STATE_...: whether the player has been told that such guests come
    int satisfyEventLv_ = 0; // the last level for which the guest said thanks
    // While something is chosen
    int searchJoinCost_ = 0; // hearts that a volunteer for a company trip asks for
    int appearKindEva_ = 0;  // how much a place draws such guests
    int workYearScore_ = 0;  // that a list shows: in a contest, or of the year
    int GetSearchJoinCost() const { return searchJoinCost_; }
    void SetSearchJoinCost(int cost) { searchJoinCost_ = cost; }

    void Init();
    void Copy_xlsData(GuestColumns src);
    void NewGame();
    void NewGameCommonMethod(); // of rows, and of the staff with whom a game begins
    void ChangeState(int state);
    void ChangeShopInfoState(int state) { leave_.state = state, leave_.stateCount = 0; }
    static int GetGuestDataUniqueId();
    static bool IsGuestAdvertiseNew();
    static bool IsClerkNew();
    static int GetCategoryNum(int category); // staff members

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
    void DeserializeFinal(); // when the shops are there

    // --- Levels and parameters (of staff: company/StaffAbilities.cpp, as satisfaction, strength and salary)
    // What grows evenly with the level of a person, from 1 to 99.
    static int ByLevel(int lv, const Range& range) { return range.At(lv, LV_MIN, LV_MAX); }
    void AddExp(int exp);                  // of staff, with every level that it brings
    static int GetLvUpExp(int nowLv);      // of staff
    static int GetFavorLvUpExp(int nowLv); // of guests
    int GetAddParam(int paramId, int lv) const { return GetAddParam(paramId, lv, lv - 1, GetGrowTypeData()); }
    int GetAddParam(int paramId, int lv_now, int lv_pri, const GrowTypeData& growTypeData) const;
    void Update_param();
    Ints<ParamIndex, CLERKP_MAX> Update_param(int clerk_satisfaction) const; // as they would be
    int GetParam(int paramId) const { return param_.At(paramId); }
    int GetParamEva(int paramId) const; // 0 to 1000
    GrowTypeData& GetGrowTypeData() const;
    int GetRBPhysicalRecover() const;
    int GetGetchancePhysical() const;

    // --- Satisfaction and work
    static int GetSatisfyParamUpRate(int satisfy); // percent
    int GetSatisfaction() const;
    void AddSatisfaction(int addSatisfyId, int add);
    void UpdateSatisfactionMonth();
    int GetSatisfyEva() const; // of guests by their level, 0 to 1000
    void CntWorkPolicy(int workPolicyId);
    int GetWorkPolicyMeterNum(int workPolicyId) const; // 0 to 5
    int GetWorkPolicyEva(int workPolicyId) const;      // 0 to 1000
    // Of talent and liking, 0 to 1000.
    int GetCookingSkill() const { return GetSkill(PARAM_COOKING, CLERKW_COOKING); }
    int GetCallingSkill() const { return GetSkill(PARAM_SERVICE, CLERKW_CUSTOMER); }
    int GetServiceSkill() const { return GetSkill(PARAM_SERVICE, CLERKW_SERVICE); }
    void SetTeamWorkMapIndex(int mapIndex);
    void CntTeamWork(); // each month, and when colleagues have talked
    void SetAura();

    // --- Strength
    void DecreasePhysical(int workPolicyId); // by work of this kind; -1: of none
    bool IsTired() const { return nowPhysical_ == 0; }
    void RecoverPhysical(int value) { nowPhysical_ = RuleMath::Clamp(nowPhysical_ + value, 0, param_[PARAM_PHYSICAL]); }
    int GetRecoverPhysicalOneTime() const; // steps for one point

    // --- Money
    int GetHaveMoneyMax() const;
    int GetBelongCost() const; // room in a shop's budget of staff
    int GetSallary() const;

    // --- Guests
    // Has been found and comes to buy.
    bool IsKnownGuest() const { return charaType_ == CHARATYPE_GUEST && state_ == STATE_FINDED; }
    int GetInviteExp() const { return ByLevel(lv_, {inviteExpMax_, inviteExpMax2_}); }
    bool ChAppearTerm(const MapchipTown& mapchipTown) const;
    // Whether such people come to a place. A shop on it is judged by its own pull, all else by this tenant, or with
    // investigateStore by the place itself, as a new shop would find it. Without a place, only the tenant counts.
    bool ChAppearTerm(const MapchipTown* mapchipTown, bool chPopular, const TownTenantData* townTenantData,
                      bool investigateStore) const;
    bool IsDrawnTo(const MapchipTown& place) const;      // however few people live there
    int GetPasserUseShelfRate(const Shelf& shelf) const; // percent who pass it by
    int GetHeartChargeDamage(const Shelf* shelf) const;
    void CntComeStore(Map& map);

    // --- Hiring and leaving (company/Hiring.cpp; chance and looks: GuestData_Identity.cpp)
    static Ref<GuestData> GetEmployClerkData(int clerkCategory); // the model, or none
    static ItemData& GetClerkFarewellItem(const GuestData& clerkData);
    void SetRandomParam(bool isStartLv1);
    static std::vector<Face> GetDispFaceDataList(int gender = -1, bool chYear = true);
    static int GetBodyImg(int gender, int uniformId);

    // --- Names in the player's language
    static std::string GetName12(const GuestData& guestData);
    static std::string GetName1_2(const GuestData& guestData); // always with a blank
    static std::string GetName1(const GuestData& guestData);
    static std::string GetName2(const GuestData& guestData);
    static std::string GetCallName(const GuestData& guestData); // by which others speak of them: in Japanese the family's

private:
    inline static GuestColumns heroOfTable_;

    static void SavedFields(auto& io, auto& self, auto& map, auto& room);
    int GetSkill(int paramId, int workPolicyId) const { return (GetParamEva(paramId) + GetWorkPolicyEva(workPolicyId)) / 2; }
    void DrawGrowType();
    void DrawFace();

    // Shop and room as a saved game names them.
    int deserialize_mapIndex = -1, deserialize_clerkRoomUid = -1;
};

} // namespace lumistra
