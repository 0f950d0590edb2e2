#pragma once
// Rivals: how their shops come and go, and the battle of sales that they fight each month with the player's shops nearby.

#include "core/Array.h"
#include "core/Ref.h"
#include "world/tables/Names.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace lumistra {

class RivalBattle {
public:
    enum MrRivalCommonIndex {
        MRRIVALCOMMON_STATE,
        MRRIVALCOMMON_FRAME,
        MRRIVALCOMMON_RIVAL_SALE, // with what strength the next rival opens
        MRRIVALCOMMON_RIVAL_PHYSICAL,
        MRRIVALCOMMON_RIVAL_PHYSICAL_RECOVER,
        MRRIVALCOMMON_MAX
    };
    enum { MRRIVALCOMMONSTATE_NONE, MRRIVALCOMMONSTATE_MAIN };
    enum MrRivalPIndex {
        MRRIVALP_TYPE,
        MRRIVALP_INDEX,
        MRRIVALP_SALE,
        MRRIVALP_PHYSICALMAX,
        MRRIVALP_PHYSICAL,
        MRRIVALP_PHYSICAL_DISP, // drained while the battle is shown; its result
        MRRIVALP_DAMAGETAKEN,
        MRRIVALP_DAMAGETAKEN_DISP, // still to drain
        MRRIVALP_STORENO,
        MRRIVALP_MAX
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
    using MrRivalCommon = Ints<MrRivalCommonIndex, MRRIVALCOMMON_MAX, std::int64_t>;
    using MrRivalP = Ints<MrRivalPIndex, MRRIVALP_MAX>;
    static constexpr MrRivalCommon MRRIVALCOMMON_INITP = {0, 0, 8000, 150, 10};

    MrRivalCommon mrRivalCommon_ = MRRIVALCOMMON_INITP;
    // The two sides of the last battle, the player's first. Both lists of a side run side by side.
    std::array<std::vector<Weak<Store>>, 2> mrRivalStoreList_;
    std::array<std::vector<MrRivalP>, 2> mrRivalParamList_;
    bool isWithdrawalProc_ = false, isWithdrawalProcRival_ = false; // the town view shows how a loser leaves

    // --- Battle
    void Init_mrRival();
    void Update_mrRival();
    void Grow_rivalBattleParam(bool isRivalWin, bool balanceParam);
    // A shop of the player has lost its strength: it leaves in the next step, or begins again. Either way its fame suffers.
    static constexpr int REPUTATION_LOSS = 3;
    static void TakeDefeat();
    static void Rebuild(Store& store);
    bool ChWithdrawal(); // true when a shop without strength begins to leave

    // --- Coming and going
    bool AppearRival(bool isForceAppear);
    void StoreWithdrawal(const Ref<Store>& store, bool isAfterPlain);
    void LeaveBattle(const Store& store);

    // --- A new shop's quota, a beaten shop's rescue
    static std::string GetQuotaComment(const Map& map);
    static int GetStoreReBuildCost(const Store& store);

private:
    void FinishBattle();
    void DrainStrength(int frame);
};

} // namespace lumistra
