#pragma once
// The research of new goods: one of the staff works outside opening hours through up to three items and may find a recipe.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <array>
#include <span>
#include <vector>

namespace lumistra {

class Research {
public:
    struct Project { // saved in this order
        int state = 0, stateCount = 0;
        int mood = 0, moodCount = 0, moodTime = 0; // RESEARCHPMODE_..., and how long it lasts
        int moodAttacks = 0, itemAttacks = 0;      // tackles in this mood, and for this item
        int item = 0;                              // that is worked at, by its place among the three
        int storeForm = 0, goods = 0;              // rows: of which shops, and what is researched
        int direction = 0;                         // that the cook faces, 1 or 2
        int words = 0;                             // how loud the call before the attacks is, 0 to 2
        int process = 0, processCount = 0;         // RESEARCHP_TACKLE_PROCESS_...
        int attacks = 0;                           // of the running tackle
    };
    enum {
        RESEARCHPSTATE_APPEAR,
        RESEARCHPSTATE_MAIN,
        RESEARCHPSTATE_TACKLE,
        RESEARCHPSTATE_FUKIDASHI,    // a bubble shows the new mood
        RESEARCHPSTATE_LEAVE,        // the shop opens
        RESEARCHPSTATE_WAIT,         // until it closes
        RESEARCHPSTATE_PRI_END = 98, // the last experience counts up
        RESEARCHPSTATE_END,          // the cook leaves
        RESEARCHPSTATE_NONE,
    };
    enum { RESEARCHPMODE_NORMAL, RESEARCHPMODE_SLEEP, RESEARCHPMODE_TRYHARD, RESEARCHPMODE_MEAL, RESEARCHPMODE_MAX };
    struct ItemInUse { // saved in this order
        int item = 0;
        int suits = 0;           // the shop form, 0 to 4
        int value = 0, goal = 0; // how far the work at it is
        int speed = 0;           // only saved
        int rating = 0;          // what the cook makes of it, 0 to 1000
        int gainGoal = 0;        // the experience that it has brought
        int gain = 0;            // as it is shown
        int gainCount = 0;       // steps in which it reaches its goal
    };
    enum {
        RESEARCHP_TACKLE_PROCESS_00_WAIT,
        RESEARCHP_TACKLE_PROCESS_01_CALL,
        RESEARCHP_TACKLE_PROCESS_02_ATTACK,
        RESEARCHP_TACKLE_PROCESS_03_WAIT,
        RESEARCHP_TACKLE_PROCESS_04_ATTACK,
        RESEARCHP_TACKLE_PROCESS_05_WAIT,
        RESEARCHP_TACKLE_PROCESS_06_ATTACK,
        RESEARCHP_TACKLE_PROCESS_07_WAIT,
        RESEARCHP_TACKLE_PROCESS_08_WAIT,
        RESEARCHP_TACKLE_PROCESS_MAX
    };
    static constexpr int RESEARCH_ITEMS = 3, RESEARCHITEMP_GOAL_VALUE = 1000;
    static constexpr int RESEARCHPTIME_APPEAR = 10, RESEARCHPITEM_CNT_TIME = 30;
    static constexpr int CALL_BEGINS = 10, CALL_STEP = 8; // the marks before an attack come one after the other

    // An icon that shows gained experience and flies off; pixels × 100 from the panel's lower left corner.
    struct Effect {
        int kind = 0; // only saved
        int cnt = 0, x = 0, y = 0, vx = 0, vy = 0, ay = 0, icon = 0;
    };

    Project project_ = {.state = RESEARCHPSTATE_NONE};
    std::array<ItemInUse, RESEARCH_ITEMS> items_;
    Weak<GuestData> researchClerkData_;
    std::vector<Effect> researchEffect_;

    // Empty slots hold none.
    void Regist_research(const Ref<GuestData>& clerkData, const StoreFormData& storeFormData,
                         const std::array<Ptr<ItemData>, RESEARCH_ITEMS>& itemDatas, const GoodsData& goodsData);
    void Update_research();
    void Change_researchState(int state); // a tackle draws its attacks
    bool IsUnderWay() const { return project_.state != RESEARCHPSTATE_NONE; }
    bool IsResearcher(const GuestData& clerkData) const; // of the project under way, also while the work rests
    // Away from the shop, at work.
    bool IsResearching() const { return project_.state != RESEARCHPSTATE_WAIT && project_.state != RESEARCHPSTATE_NONE; }
    bool IsResearching(const GuestData& clerkData) const;

    // --- Experience (Research_Experience.cpp)
    static int GetResearchGetExpItemCombi(const StoreFormData& storeFormData, const ItemData* itemData);
    static int GetResearchGetExpEva(const GuestData& clerkData, const ItemData* itemData, int combi);
    int SetGetItemExp(); // draws a gain and adds it to the item in use; answers its icon
    void AddEffectResearchGetExp(int px, int py, int icon, int wait);
    void Update_researchEffect();

    bool Is_drawResearch() const;

    // --- What it takes: hearts for the items, and somebody who is not too tired
    static int HeartsFor(std::span<const Ptr<ItemData>> items);
    static bool IsTooTired(const GuestData& clerk);
    static int CoinsToRecover(const GuestData& clerk); // who is too tired can begin after that

private:
    void CatchUpExperience();
    void Work();
    bool ChangeMood(); // true: the new mood shows first
    void StartTackle();
    void Tackle();
    void GainExperience(int times);
    void FinishItem();
    void FinishResearch();
    void ReturnToShop();
    bool HasWorkplace() const; // the cook, in a shop
    int GetCookingEva() const;
    ItemInUse& CurrentItem();
};

} // namespace lumistra
