#pragma once
// Rivals: how their shops come and go, and the battle of sales that they fight each month with the player's shops nearby.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace lumistra {

class RivalBattle {
public:
    struct RivalLevel { // saved in this order
        std::int64_t state = 0, frame = 0;
        std::int64_t sale = 0, stamina = 0, recovery = 0; // with which the next rival opens
    };
    enum { MRRIVALCOMMONSTATE_NONE, MRRIVALCOMMONSTATE_MAIN };
    struct Fighter { // saved in this order
        int type = 0, index = 0, sale = 0, staminaMax = 0, stamina = 0;
        int staminaShown = 0; // drained while the battle is shown; its result
        int damage = 0;
        int damageShown = 0; // still to drain
        int storeNo = 0;
    };
    enum { MRRIVALPTYPE_MYSTORE, MRRIVALPTYPE_RIVAL };
    enum {
        MRRCA_00_WAIT,
        MRRCA_01_APPEAR,
        MRRCA_02_WAIT,
        MRRCA_03_SALE,
        MRRCA_04_WAIT,
        MRRCA_05_DAMAGE,
        MRRCA_06_WAIT,
        MRRCA_06_CHANGEWAIT,
        MRRCA_07_METER,
        MRRCA_08_WAIT,
        MRRCA_09_CLOSE,
    };
    static constexpr std::array MRRIVALCOMMON_ANIME = {5, 15, 35, 55, 75, 95, 115, 145, 175, 225, 235}; // ends of these phases
    static const RivalLevel MRRIVALCOMMON_INITP;

    RivalLevel rivalLevel_ = MRRIVALCOMMON_INITP;
    // The two sides of the last battle, the player's first. Both lists of a side run side by side.
    std::array<std::vector<Weak<Store>>, 2> mrRivalStoreList_;
    std::array<std::vector<Fighter>, 2> fighters_;
    bool isWithdrawalProc_ = false, isWithdrawalProcRival_ = false; // the town view shows how a loser leaves

    // --- Battle
    bool IsUnderWay() const { return rivalLevel_.state != MRRIVALCOMMONSTATE_NONE; }
    void Init_mrRival();
    void Update_mrRival();
    void Grow_rivalBattleParam(bool isRivalWin, bool balanceParam); // balanceParam: about as strong as the player's shops
    // A shop of the player has lost its strength: it leaves in the next step, or begins again. Either way its fame suffers.
    static constexpr int REPUTATION_LOSS = 3;
    static void TakeDefeat();
    static void Rebuild(Store& store);

    // --- Coming and going (RivalBattle_Shops.cpp)
    bool AppearRival(bool isForceAppear);
    static int FirstThreatenedShop();                                         // the number of an own shop near a rival
    bool ChWithdrawal();                                                      // true when a shop without strength begins to leave
    void StoreWithdrawal(const Ref<Store>& store, bool isAfterPlain = false); // isAfterPlain: its building goes, too
    void LeaveBattle(const Store& store);

    // --- A new shop's quota, a beaten shop's rescue
    static std::string GetQuotaComment(const Map& map);
    static int GetStoreReBuildCost(const Store& store);

private:
    void FinishBattle();
    void DrainStrength(int framesLeft);
};

inline constexpr RivalBattle::RivalLevel RivalBattle::MRRIVALCOMMON_INITP = {.sale = 8000, .stamina = 150, .recovery = 10};

} // namespace lumistra
