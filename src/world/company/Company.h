#pragma once
// The management of the player's business as one row of numbers, together with the rules that only concern them: which
// groups of items are on sale, how full the shops are, and which menus have been opened.

#include "world/company/BarFigures.h"

#include <array>
#include <cstdint>

namespace lumistra {

class Company {
public:
    // Saved in this order.
    struct Figures {
        int nextOpeningHours = 0; // chosen; holds from the next month
        int openingHours = 0, opens = 0;
        int closes = 0;                                                     // -1: open all day
        int monthSteps = 0, openSteps = 0, closedSteps = 0, nightSteps = 0; // since each has begun
        int searchState = 0, searchHour = 0, searchGoal = 0;                // for staff
        int attractionState = 0, attractionCount = 0, attraction = 0;       // the banner about a building that was invited
        int attractions = 0;                                                // buildings that have come
        int townMap = 0;                                                    // in which the game is played, a row
        int contests = 0;                                                   // that were announced
        int rank = 0, fame = 0;
        int rankPrize = 0;                   // of the next rank, a row
        int appeal = 0;                      // how attractive the shops are, 0 to 1000
        int appealAdded = 0;                 // this month
        int lastAppeal = 0, appealMonth = 0; // when it last grew
        int monthBuildings = 0;              // objects that were built this month
        int fameStepsCelebrated = 0;         // each of Reputation::CHREPUTATION_VALUE
        int badges = 0;                      // for staff, in hand
        int lastTimeOfDay = 0;               // GameClock::TIMEDAY_...
        int rivalWithin = 0;                 // months until a rival comes at the latest
        int teamworkPraised = 0;             // the best teamwork that has brought fame
        int withdrawalBan = 0;               // 1: the player is still asked about a beaten shop
        BarFigures bar;
        int yearRank = 0, contestsWon = 0, monthsWithLoss = 0, treasures = 0, electionsWon = 0;
        int crowding = 0;                    // -100 to 100
        int rivalMonths = 0;                 // with a rival in town
        int sellStart[4] = {};               // 128 bits: the groups of items on sale
        int season = 0;                      // that is shown
        int newStoreNo = 0, newMapIndex = 0; // of the shop that has opened last
    };
    enum { SHOPMANAGEP_SEARCHSTATE_NONE, SHOPMANAGEP_SEARCHSTATE_SEARCH };
    enum { SHOPMANAGEP_ATTRACTIONSTATE_NONE, SHOPMANAGEP_ATTRACTIONSTATE_START };
    static constexpr std::array SHOPMANAGEP_ATTRACTION_ANIME = {4, 44, 48}; // steps: the banner is open, closes, has closed
    // How crowding at 0 and at 100 fills the shops, and at 0 and -100 empties them, in percent.
    static constexpr std::array SHOPMANAGEP_FULLCUSTOMER_RATE = {150, 200}, SHOPMANAGEP_FULLCUSTOMER_RATE_DOWNER = {70, 50};
    static constexpr std::array POLICY_DAMAGE = {100, 2000}; // GetPolicyDamage with the worst mayor and the best
    static constexpr int NO_YEARRANKING = 2147483647;

    // Each flag is a bit of the two saved words.
    static constexpr std::int64_t EVENTFLG_RIVAL_APPEAR = 1, EVENTFLG_MAYOR = 1 << 1, EVENTFLG_CONTEST = 1 << 2;
    // Entries of the menu that are open.
    static constexpr std::int64_t EVENTFLG_MENUOPEN_ATTRACTION = 1 << 3, EVENTFLG_MENUOPEN_LAYOUT = 1 << 4,
                                  EVENTFLG_MENUOPEN_POWERUP = 1 << 5, EVENTFLG_MENUOPEN_SEARCH = 1 << 6,
                                  EVENTFLG_MENUOPEN_GUIDE = 1 << 7, EVENTFLG_MENUOPEN_RESEARCH = 1 << 8,
                                  EVENTFLG_MENUOPEN_MAYORROOM = 1 << 9, EVENTFLG_MENUOPEN_SHOP_LUCKYBAG = 1 << 10,
                                  EVENTFLG_MENUOPEN_SHOP_COIN = 1 << 11, EVENTFLG_MENUOPEN_SHOP_ITEM = 1 << 12,
                                  EVENTFLG_MENUOPEN_TROPHYINFO = 1 << 13, EVENTFLG_MENUOPEN_CLERKLIST = 1 << 14,
                                  EVENTFLG_MENUOPEN_ADVERTISE = 1 << 15, EVENTFLG_MENUOPEN_RECIPE_DICTIONARY = 1 << 16,
                                  EVENTFLG_MENUOPEN_SHOP_STOREFORM = 1 << 17;
    static constexpr std::int64_t JustOpened(std::int64_t menuOpen) { return menuOpen << 15; } // nobody has looked at it yet
    static constexpr std::int64_t EVENTFLG_NEWMARK_TROPHYGUIDE = 1LL << 33, EVENTFLG_NEWMARK_BUILD = 1LL << 34,
                                  EVENTFLG_NEWMARK_TICKET = 1LL << 36;
    static constexpr std::int64_t EVENTFLG_ACT_GETCHANCE = 1LL << 35; // there has been a company trip

    Figures figures_;
    std::int32_t eventActFlg_ = 0, eventActFlg2_ = 0;

    // Of several flags any one counts for the test, all are set or cleared. They must belong to one word.
    bool ChEventFlg(std::int64_t id) const;
    void OnEventFlg(std::int64_t id);
    void OffEventFlg(std::int64_t id);

    // --- Items on sale
    bool ChFlgSellStartGroup(int group) const;
    void OnFlgSellStartGroup(int group);
    void Update_souvenirShopFind(); // after loading: those of the kind of shop that takes admission can be built

    // Changes crowding, with isZeroStop not across 0.
    void AddFullCustomerValue(int add, bool isZeroStop = false);
    int GetPolicyDamage() const; // how much nearer petitions come each month: the better the mayor is at events, the more

    // --- Unused: JustOpened answers the same flags.
    static constexpr std::int64_t EVENTFLG_MENUOPENNEW_ATTRACTION = EVENTFLG_MENUOPEN_ATTRACTION << 15,
                                  EVENTFLG_MENUOPENNEW_LAYOUT = EVENTFLG_MENUOPEN_LAYOUT << 15,
                                  EVENTFLG_MENUOPENNEW_POWERUP = EVENTFLG_MENUOPEN_POWERUP << 15,
                                  EVENTFLG_MENUOPENNEW_SEARCH = EVENTFLG_MENUOPEN_SEARCH << 15,
                                  EVENTFLG_MENUOPENNEW_GUIDE = EVENTFLG_MENUOPEN_GUIDE << 15,
                                  EVENTFLG_MENUOPENNEW_RESEARCH = EVENTFLG_MENUOPEN_RESEARCH << 15,
                                  EVENTFLG_MENUOPENNEW_MAYORROOM = EVENTFLG_MENUOPEN_MAYORROOM << 15,
                                  EVENTFLG_MENUOPENNEW_SHOP_LUCKYBAG = EVENTFLG_MENUOPEN_SHOP_LUCKYBAG << 15,
                                  EVENTFLG_MENUOPENNEW_SHOP_COIN = EVENTFLG_MENUOPEN_SHOP_COIN << 15,
                                  EVENTFLG_MENUOPENNEW_SHOP_ITEM = EVENTFLG_MENUOPEN_SHOP_ITEM << 15,
                                  EVENTFLG_MENUOPENNEW_TROPHYINFO = EVENTFLG_MENUOPEN_TROPHYINFO << 15,
                                  EVENTFLG_MENUOPENNEW_CLERKLIST = EVENTFLG_MENUOPEN_CLERKLIST << 15,
                                  EVENTFLG_MENUOPENNEW_ADVERTISE = EVENTFLG_MENUOPEN_ADVERTISE << 15,
                                  EVENTFLG_MENUOPENNEW_RECIPE_DICTIONARY = EVENTFLG_MENUOPEN_RECIPE_DICTIONARY << 15,
                                  EVENTFLG_MENUOPENNEW_SHOP_STOREFORM = EVENTFLG_MENUOPEN_SHOP_STOREFORM << 15;
};

} // namespace lumistra
