#pragma once
// A plot of the town: free land for a new shop, a park, a shop of the player or of a rival. It holds what belongs to one shop
// but not to its inside: quota, money of each month, strength against rivals, the state of an interrupted trip.

#include "core/Ref.h"
#include "world/save/SavedFields.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"
#include "world/tables/TownPoints.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace lumistra {

class Store : public Object {
public:
    enum { TYPE_NONE = -1, TYPE_VACANT, TYPE_PARK, TYPE_STORE_MY, TYPE_STORE_RIVAL };
    enum QuotaIndex { QUOTA_TYPE, QUOTA_TERMMONTH, QUOTA_CLEAR, QUOTA_MONTH_CNT, QUOTA_MAX };
    enum { QUOTATYPE_MONEY };
    enum { ISNOT_QUOTACLEAR, IS_QUOTACLEAR };
    enum QuotaLIndex { QUOTAL_VALUE, QUOTAL_COST, QUOTAL_RECORD_SUM, QUOTAL_MAX };
    enum StorePIndex {
        STOREP_FORMDATA,
        STOREP_STORENO,
        STOREP_MONTHNUM_BUILD,
        STOREP_MONTHNUM_RIVALNOTBATTLE,
        STOREP_YEARREPORT_PRIEVA,
        STOREP_ADMISSIONFEES,
        STOREP_ADMISSIONFEES_MONTH,
        STOREP_MONTH_NUM_GUEST,
        STOREP_MONTH_NUM_TRESURE,
        STOREP_MONTH_NUM_HEART,
        STOREP_MONTH_CNT_GUEST,
        STOREP_MONTH_CNT_TRESURE,
        STOREP_MONTH_CNT_HEART,
        STOREP_MONTH_CNT_MONEY,
        STOREP_MONTH_INIT_MONEY,
        STOREP_MONTH_DISP_MONEY,
        STOREP_MONTH_GOAL_MONEY,
        STOREP_MONTH_TIME_MONEY,
        STOREP_MAX
    };
    enum RivalBattlePIndex {
        RIVALBATTLEP_SALE,
        RIVALBATTLEP_BASESALE,
        RIVALBATTLEP_PHYSICALMAX,
        RIVALBATTLEP_PHYSICAL,
        RIVALBATTLEP_PHYSICAL_RECOVER,
        RIVALBATTLEP_BATTLENUM,
        RIVALBATTLEP_DAMAGETAKEN,
        RIVALBATTLEP_FACEIMG,
        RIVALBATTLEP_BODYIMG,
        RIVALBATTLEP_GENDER,
        RIVALBATTLEP_MAX
    };
    enum { RIVALBATTLEPID_SALE, RIVALBATTLEPID_PHYSICAL_NOW, RIVALBATTLEPID_PHYSICAL_MAX, RIVALBATTLEPID_PHYSICAL_RECOVER };
    enum ParkPIndex { PARKP_STAGELV, PARKP_STAGELVMAX, PARKP_EXP, PARKP_MAX };
    static constexpr int PARKSTAGELV_MIN = 1, PARKSTAGELV_MAX = 5;
    static constexpr int NEED_LEAVESTORE_COINCOST = 10;
    static constexpr int MANAGE_STORE_MAX = 3, MANAGE_LEAVESTORE_MAX = 10;
    static constexpr int RIVALBATTLE_ADDRESS_DIS = 4;
    static constexpr int POPULARGENERATION_BUILDNUM_BONUS = 250;
    static constexpr int BTMBAR_EFF_JAMP_TIME = 6, BTMBAR_EFF_JAMP_H = 4; // of a figure of the bottom bar that changes
    enum { RECORD_INCOME, RECORD_EXPENSE };
    enum { RECORD_THIS_YEAR, RECORD_LAST_YEAR };

    Store(int type, int x, int y); // with the next free number of its kind

    std::string name_; // a rival's has two parts with a tab between them
    int typeUId_ = 0;  // unique among the plots of its kind
    int type_ = 0;
    Tile address_;
    Ints<QuotaIndex, QUOTA_MAX> quota_;
    Ints<QuotaLIndex, QUOTAL_MAX, std::int64_t> quotaL_;
    Ints<StorePIndex, STOREP_MAX> storeP_;
    TownPoints townPoint_;
    Ints<RivalBattlePIndex, RIVALBATTLEP_MAX> rivalBattleP_;
    using Month = std::array<std::int32_t, 2>;      // income and expense
    std::array<std::array<Month, 12>, 2> record_{}; // this and last year
    Ints<ParkPIndex, PARKP_MAX> parkP_;
    Ints<int, 13> searchP_;                   // as Exploration::searchP_
    std::vector<Ints<int, 8>> searchObjList_; // as Exploration::searchObjList_
    std::vector<Weak<Store>> rivalBattleStoreList_;

    Ints<int, 6> popularGeneration_, popularGeneration2_; // pull on each generation of visitors; the second ten times as fine
    int popularGeneration_buildNum_ = 0, popularGeneration_bonusRate_ = 0;
    int toldLacks_ = 0;    // what the player knows that the shop lacks, as bits
    bool isExist_ = false; // confirmed while the list of plots is brought in line with the town

    // --- Creation
    static int GetTypeUniqueId(int type);
    // None for TYPE_NONE. An own shop replaces whatever plot stands there, and `start_store` as well.
    static Ref<Store> Build_store(int storeType, int x, int y, const Ref<Store>& start_store);
    void SetQuota(bool isAlreadyClear = false);
    void ExplainQuota() const; // once in a game
    void SetInitRivalBattleP();

    // --- Shop
    std::string GetName() const; // in the player's language
    bool HasMissedQuota() const;
    StoreFormData& GetStoreFormData() const;
    void Update_townPoint(Map* map);
    void Update_townPoint(Map* map, std::span<const int> layout); // with a layout that is only tried
    bool ChAppearTerm(GuestData& guestData) const;
    void Update_popularGeneration();

    // --- Money
    void RecordAddMoney(int value);
    void RecordSubMoney(int value);
    void RecordResetMoney();        // when December's report ends
    int GetProfit(int month) const; // of a month of this year
    int GetAverageRevenue(int month, const Map& map) const;
    void Update_btmMoneyParam(int add);

    // --- Park
    static int GetParkSearchStageMax() { return PARKSTAGELV_MAX; }
    static int GetStageLvUpExp(int stageLv);
    int GetParkSearchDifficultEva() const;
    int GetParkSearchDifficultEvaicon() const;
    int GetParkSearchTime() const; // in hours
    int GetParkSearchCost() const; // in hearts
    int GetParkSearchCornMaxHp() const;

    // --- Battle against rivals
    void Set_rivalBattleStoreList();
    int GetRivalBattleParam(int rivalBattlePId) const;
    void SetRivalBattleDamage();
    static int GetRivalBattleDamageEva(int sale);
    void UpdateRivalBattleSale();

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

private:
    Month& BookOfThisMonth();
    void SetUp(const MapchipTown& mapchip);
};

} // namespace lumistra
