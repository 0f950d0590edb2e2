#pragma once
// A plot of the town: free land for a new shop, a park, a shop of the player or of a rival. It holds what belongs to one shop
// but not to its inside: quota, money of each month, strength against rivals, the state of an interrupted trip.

#include "core/Array.h"
#include "core/Ref.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/company/BarFigures.h"
#include "world/company/Exploration.h"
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

class Store : public Object, public SavedRecord<Store> {
public:
    enum { TYPE_NONE = -1, TYPE_VACANT, TYPE_PARK, TYPE_STORE_MY, TYPE_STORE_RIVAL };
    struct Quota { // saved in this order; isMet: IS_QUOTACLEAR
        int type = 0, months = 0, isMet = 0, monthCount = 0;
    };
    enum { QUOTATYPE_MONEY };
    enum { ISNOT_QUOTACLEAR, IS_QUOTACLEAR };
    struct QuotaSums { // saved in this order
        std::int64_t value = 0, cost = 0, sum = 0;
    };
    struct Figures { // saved in this order
        int form = 0, number = 0;
        int openedMonth = 0; // since the game began
        int monthsWithoutBattle = 0, lastYearRating = 0;
        int fees = 0, monthFees = 0;               // admission: as it was set, and as it holds this month
        int guests = 0, treasures = 0, hearts = 0; // this month
        BarFigures bar;
        bool operator==(const Figures&) const = default;
    };
    struct Battle { // saved in this order; the sales, and the looks of the manager, are only those of a rival
        int sale = 0, baseSale = 0, staminaMax = 0, stamina = 0, recovery = 0, battles = 0, damage = 0;
        int face = 0, body = 0, gender = 0;
    };
    enum { RIVALBATTLEPID_SALE, RIVALBATTLEPID_PHYSICAL_NOW, RIVALBATTLEPID_PHYSICAL_MAX, RIVALBATTLEPID_PHYSICAL_RECOVER };
    struct Park { // saved in this order; stage: the next one to explore, from 1 on
        int stage = 0, stageMax = 0, exp = 0;
    };
    static constexpr int PARKSTAGELV_MIN = 1, PARKSTAGELV_MAX = 5;
    static constexpr int NEED_LEAVESTORE_COINCOST = 10;
    static constexpr int MANAGE_STORE_MAX = GameConstants::MAP_MAX, MANAGE_LEAVESTORE_MAX = 10;
    static constexpr int RIVALBATTLE_ADDRESS_DIS = 4;
    static constexpr int POPULARGENERATION_BUILDNUM_BONUS = 250;
    static constexpr int BTMBAR_EFF_JAMP_H = 4; // of a figure of the bottom bar that changes
    enum { RECORD_INCOME, RECORD_EXPENSE };
    enum { RECORD_THIS_YEAR, RECORD_LAST_YEAR };

    Store(int type, int x, int y); // with the next free number of its kind

    std::string name_; // a rival's has two parts with a tab between them
    int typeUId_ = 0;  // unique among the plots of its kind
    int type_ = 0;
    Tile address_;
    Quota quota_;
    QuotaSums quotaSums_;
    Figures figures_;
    TownPoints townPoint_;
    Battle battle_;
    using Month = std::array<std::int32_t, 2>;                                   // income and expense
    std::array<std::array<Month, GameConstants::MONTHS_OF_A_YEAR>, 2> record_{}; // this and last year
    Park park_;
    Exploration::Trip trip_; // how far the last party came
    std::vector<Exploration::SearchObj> searchObjList_;
    std::vector<Weak<Store>> rivalBattleStoreList_;

    Ints<int, 6> popularGeneration_, popularGeneration2_; // pull on each generation of visitors; the second ten times as fine
    int popularGeneration_buildNum_ = 0, popularGeneration_bonusRate_ = 0; // unused, like the second pull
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
    bool IsShop() const { return type_ == TYPE_STORE_MY || type_ == TYPE_STORE_RIVAL; }
    bool HasMissedQuota() const;
    StoreFormData& GetStoreFormData() const;
    MapchipTown& GetMapchipTown() const; // on which it stands
    void Update_townPoint(Map* map);
    void Update_townPoint(Map* map, std::span<const int> layout); // with a layout that is only tried
    bool ChAppearTerm(GuestData& guestData) const;
    void Update_popularGeneration();

    // --- Money: the books of the shop. GameSave moves what the player has.
    void RecordAddMoney(int value);
    void RecordSubMoney(int value);
    void RecordResetMoney();        // when December's report ends
    int GetProfit(int month) const; // of a month of this year
    int GetAverageRevenue(int month, const Map& map) const;
    void Update_btmMoneyParam(int add);

    // --- Park
    static int GetParkSearchStageMax() { return PARKSTAGELV_MAX; } // unused
    static int GetStageLvUpExp(int stageLv) { return stageLv < 1 ? 0 : RuleMath::Easing(6, 110, 50, stageLv, 80); }
    int GetParkSearchDifficultEva() const;
    int GetParkSearchDifficultEvaicon() const;
    // In hours.
    int GetParkSearchTime() const { return RuleMath::RateConvert(GetParkSearchDifficultEva(), 0, 1000, 3, 32, false); }
    int GetParkSearchCost() const; // in hearts
    int GetParkSearchCornMaxHp() const { return RuleMath::Easing(10, 5000, 1000, GetParkSearchDifficultEva(), -50) / 10 * 10; }

    // --- Battle against rivals
    void Set_rivalBattleStoreList();
    int GetRivalBattleParam(int rivalBattlePId) const;
    void SetRivalBattleDamage();
    static int GetRivalBattleDamageEva(int sale);
    void UpdateRivalBattleSale();

    static void SavedFields(auto& io, auto& self) {
        io.Text(self.name_), io.Short(self.typeUId_), io.Short(self.type_), io.Places(self.address_);
        io.Shorts(self.quota_);
        io.Longs(self.quotaSums_);
        io.Ints(self.figures_), io.Ints(self.townPoint_), io.Ints(self.battle_);
        for (auto& year : self.record_)
            for (auto& month : year) io.Ints(month);
        io.Shorts(self.park_), io.Ints(self.trip_);
        io.List(self.searchObjList_, [](auto& fields, auto& object) { fields.Ints(object); });
    }

private:
    Month& BookOfThisMonth();
    void SetUp(const MapchipTown& mapchip);
    void UpdateStrength(const Map& map); // against rivals
};

} // namespace lumistra
