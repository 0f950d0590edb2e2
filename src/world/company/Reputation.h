#pragma once
// The fame of the business: trophies, the reputation with its bar, the ranks that it opens and their prizes.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <array>
#include <vector>

namespace lumistra {

class Reputation {
public:
    // --- Trophies
    enum { TROPHY_COPPER, TROPHY_SILVER, TROPHY_GOLD, TROPHY_ZELUN, TROPHY_MAX };
    static constexpr int TROPHY_TERMS = 16;
    std::array<int, TROPHY_MAX> trophy_{};            // won, by grade
    std::array<int, TROPHY_TERMS> trophyTermValue_{}; // progress, by TrophyData::TERMMODE_...

    struct Achievement { // saved in this order
        int count = 0, trophy = 0, term = 0, type = 0, value1 = 0, value2 = 0, added = 0;
    };
    enum { HATYPE_HISTORY, HATYPE_STOREREPUTAION }; // the second one: unused
    static constexpr std::array HA_ANIME = {7, 67, 74}, STOREREPUTATION_ANIME = {7, 10, 18, 21, 29, 79, 86};
    std::vector<Achievement> historyAchieveList_; // banners; the first is shown

    // A goal is met: first a banner tells it. When the player opens the guide, setInfo gives the trophy and closes the goal.
    void Regist_historyAchieve(TrophyData& trophyData, bool setInfo);
    std::vector<Ptr<TrophyData>> ConfirmMetGoals(); // closes them, with the fame that they bring
    void AddTrophy(int trophyId) { ++trophy_.at(trophyId); }
    void Update_historyAchieve();

    // --- Reputation
    struct Rise { // the bar that counts the fame up, and the roulette turns that it earns; saved in this order
        int isShown = 0, animation = 0, animationCount = 0;
        int start = 0, shown = 0, to = 0, added = 0;
        int type = 0;                 // TrophyData::REPUTATION_ADD_... of the last gain; only saved
        int turns = 0, turnValue = 0; // still to play; the fame that has earned the last one
    };
    enum {
        STOREREPUTATIONANIME2_00_APPEAR,
        STOREREPUTATIONANIME2_01_WAIT,
        STOREREPUTATIONANIME2_02_JAMP,
        STOREREPUTATIONANIME2_03_WAIT,
        STOREREPUTATIONANIME2_04_JAMP,
        STOREREPUTATIONANIME2_05_WAIT,
        STOREREPUTATIONANIME2_06_ADDANIME, // for as long as the value rises
        STOREREPUTATIONANIME2_07_WAIT,
        STOREREPUTATIONANIME2_08_LEAVING,
    };
    static constexpr std::array STOREREPUTATION_ANIME2 = {4, 10, 6, 2, 6, 10, -1, 30, 4};
    static constexpr int CHREPUTATION_VALUE = 100; // each opens a rank
    static constexpr int ROULETTE_VALUE = 30;      // each earns a turn of the roulette
    Rise rise_;

    void AddStoreReputaion(int add); // with the appeal and the turns of the roulette that come with it; shows nothing
    void Regist_historyAchieveStoreReputation(int add, int trophy_reputationAddType); // the same, with the bar
    void AddFame(int reputationAddType, int times = 1); // as much as TrophyData::REPUTATION_ADD_... brings
    void ChReputaion();                                 // each step: is a new rank due?
    void Update_reputationUp();

    // --- Ranks
    int GetTownRankUpValue() const; // the fame at which the next rank comes
    RankUpPrizeData& GetRankUpPrizeData() const;
    void SetRankUpPrizeData();
    void RiseInRank(); // hands the prize over and chooses the next one
    std::vector<RankUpPrizeData*> GetMeetRankUpPrizeDataList(bool includeFixData, bool isAllBelow) const;
    std::vector<RankUpPrizeData*> GetPossiblePrizes(bool includeFixData) const; // of the next rank, or else of any up to it
};

} // namespace lumistra
