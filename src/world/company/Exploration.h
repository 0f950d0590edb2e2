#pragma once
// The company trip: a party of the staff walks through a park, charges at the obstacles on its way and opens treasures.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <array>
#include <utility>
#include <vector>

namespace lumistra {

class Exploration {
public:
    struct Trip { // saved in this order
        int state = 0, stateCount = 0, position = 0, goal = 0;
        int strength = 0; // only saved: stamina is what counts
        int parkX = 0, parkY = 0;
        int charges = 0; // only saved
        int wordsOfDefeat = 0;
        int canGoOn = 0;                  // in the copy that a park keeps
        int stamina = 0;                  // the party's, × 10
        int chargeCost = 0, stepCost = 0; // in stamina
    };
    enum {
        SEARCHSTATE_NONE,
        SEARCHSTATE_START,
        SEARCHSTATE_WALK,
        SEARCHSTATE_VSCORN,        // charges at a cone that stands in the way
        SEARCHSTATE_VSCORN_LOSE,   // has no strength left
        SEARCHSTATE_VSCORN_ESCAPE, // steps back; then the player decides
        SEARCHSTATE_GETTRESURE,
        SEARCHSTATE_END = 99, // home with the treasures
        SEARCHSTATE_END_LOSE, // home without
    };
    struct SearchObj { // saved in this order
        int id = 0, position = 0;
        int drawnAt = 0;                       // pixels from its position
        int strength = 0, strengthAtFirst = 0; // of an obstacle
        int state = 0, stateCount = 0, treasure = 0;
        bool operator==(const SearchObj&) const = default;
    };
    enum { SEARCHOBJID_CORN, SEARCHOBJID_TRESURE }; // a cone that stands in the way; a treasure
    enum { SEARCHOBJSTATE_CORN_NORMAL, SEARCHOBJSTATE_CORN_AWAY };
    enum { SEARCHOBJSTATE_TRESURE_NORMAL, SEARCHOBJSTATE_TRESURE_OPEN };
    enum { SEARCHOBJTRESURE_BAG, SEARCHOBJTRESURE_GREENBOX };
    enum { EFFID_SEARCH_DAMAGE, EFFID_SEARCH_DAMAGE2, EFFID_SEARCH_HIT, EFFID_SEARCH_TRESURE };
    // The steps that end the parts of a state or effect; of a charge: start, dash, impact, landing, stop, way back, arrival, end.
    static constexpr std::array SEARCHSTATE_START_TIME = {10, 70}, SEARCHSTATE_END_TIME = {120, 135},
                                SEARCHSTATE_VSCORNLOSE_TIME = {10, 40}, SEARCHSTATE_VSCORNESCAPE_TIME = {5, 35},
                                SEARCHVSCORN_PROCESS_TIME = {10, 25, 31, 46, 50, 55, 65, 70},
                                SEARCHSTATE_GETTURESURE_TIME = {15, 25, 33, 58}, EFFSEARCH_TIME_DAMAGE = {10, 25},
                                EFFSEARCH_TIME_HIT = {2, 4, 6}, EFFSEARCH_TIME_TRESURE = {10, 30};
    static constexpr std::array SEARCHSTATE_VSCORNLOSE_FUKIDASHI = {"難しい…", "ダメだ!", "帰ろう", "ここまで"};
    static constexpr int SEARCHWALK_V = 7;

    struct SearchEffect { // x counts from the right edge of the view
        int id = 0, cnt = 0, time = 0, x = 0, y = 0;
        int value1 = 0, value2 = 0; // of damage the number, and 1 if it was critical; of treasure the icon's family and index
    };

    Trip trip_;
    std::vector<SearchObj> searchObjList_;
    std::vector<int> searchTresureList_;              // the kinds of opened treasures
    std::vector<Weak<GuestData>> searchJoinList_;     // the party
    std::vector<Weak<GuestData>> searchJoinListSave_; // as it set out; only saved games have it
    inline static std::vector<SearchEffect> effectList_;

    void Regist_search(Store& park_store); // with the party in searchJoinList_
    void Update_search();
    int PartyStrength() const; // of all in searchJoinList_
    int CoinsToGoOn() const;   // the price of GoOn
    void GoOn();               // with new strength, where the party had none left
    void GiveUp();             // the same place waits for the next party
    bool IsUnderWay() const { return trip_.state != SEARCHSTATE_NONE; }
    bool IsSearching(const GuestData& clerkData) const; // is on the trip
    const SearchObj* GetSearchObj(int index = 0) const; // of those that are reached, without opened treasures
    SearchObj* GetSearchObj(int index = 0) { return const_cast<SearchObj*>(std::as_const(*this).GetSearchObj(index)); }
    Ref<Store> GetSearchPark() const;

    // At a place that counts from the upper right corner of the view.
    static void AddSearchEffectDamage(int sx, int sy, int value); // unused
    static void AddSearchEffectDamage2(int sx, int sy, int value, bool isCriticalHit);
    static void AddSearchEffectHit(int sx, int sy, int value);
    static void AddSearchEffectTresure(int sx, int sy, int value1, int value2); // unused
    static void Update_searchEffect();

private:
    void ChangeSearchState(int state) { trip_.state = state, trip_.stateCount = 0; }
    void PlaceSearchObjects(const Store& park);
    void Walk();
    void HitObstacle();
    void FinishCharge();
    void OpenTreasure();
    void FinishSearch();
};

} // namespace lumistra
