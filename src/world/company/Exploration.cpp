/*
 * Runs a party's trip as a state machine that Update_search moves on by one step per call.
 * Regist_search needs the party in searchJoinList_ and fills trip_ and searchObjList_; walking,
 * charging and opening then act on the first object reached and choose the next state. An
 * exhausted party waits for GoOn or GiveUp. FinishSearch sends everyone home and, after a loss,
 * leaves the trip and its objects with the park, where the next Regist_search takes them up.
 */
#include "world/company/Exploration.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/ExchangeSort.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/TripVolunteers.h"
#include "world/company/Workplaces.h"
#include "world/events/Stage.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int HIT_STEP = Exploration::SEARCHVSCORN_PROCESS_TIME[2], NEXT_CHARGE_STEP = Exploration::SEARCHVSCORN_PROCESS_TIME[0];
constexpr int CRITICAL_RATE = 12;
constexpr int OBSTACLE_OX = -21, TREASURE_OX = -17;              // where they are drawn
constexpr CameraPoint DAMAGE_AT = {-57, 61}, HIT_AT = {-53, 69}; // of an obstacle, from the upper right corner of the view
constexpr int GREENBOX_RATE = 29;
constexpr int FIRST_RETURN = 60, NEXT_RETURN = 10;

// Where the last party gave up there also lies what it had found.
void FollowLastParty(Exploration& trip, const Store& park) {
    const int way = park.trip_.position;
    trip.trip_.position = way;
    trip.trip_.goal = park.trip_.goal;
    trip.searchObjList_ = park.searchObjList_;
    for (Exploration::SearchObj& object : trip.searchObjList_) {
        if (object.id != Exploration::SEARCHOBJID_TRESURE) continue;
        // The last party went home without its finds, so opened treasures close again. Those
        // already passed move to the starting place: one at 700 lies at 2100 if the party stopped
        // there. Obstacles are skipped above and keep the strength they had left.
        object.state = Exploration::SEARCHOBJSTATE_TRESURE_NORMAL;
        object.position = std::max(object.position, way);
    }
}

} // namespace

void Exploration::Regist_search(Store& park_store) {
    const int difficulty = park_store.GetParkSearchDifficultEva();
    // The hours of the search become a distance, at SEARCHWALK_V per step. This must be set before
    // the objects are placed, since their positions are shares of goal. Following an earlier party
    // replaces only position and goal; stamina and costs are those of this trip.
    trip_ = {.state = SEARCHSTATE_START,
             .goal = park_store.GetParkSearchTime() * GameConstants::ONEHOUR_FRAMENUM * SEARCHWALK_V,
             .parkX = park_store.address_.x,
             .parkY = park_store.address_.y,
             .stamina = PartyStrength() * 10,
             .chargeCost = Range{100, 700}.AtRating(difficulty) * 10,
             .stepCost = Range{5, 30}.AtRating(difficulty)};
    if (park_store.trip_.canGoOn == 1)
        FollowLastParty(*this, park_store);
    else
        PlaceSearchObjects(park_store);

    effectList_.clear();
    // The members' figures leave their workplaces here; FinishSearch lets them appear again.
    for (const Weak<GuestData>& clerk : searchJoinList_)
        if (const Ref<Human> person = Workplaces::FindPerson(*clerk)) Human::DeleteClerk(*person);
    searchJoinListSave_ = searchJoinList_;
    UserData::GetInstance().company.OnEventFlg(Company::EVENTFLG_ACT_GETCHANCE);
}

int Exploration::PartyStrength() const {
    int strength = 0;
    for (const Weak<GuestData>& clerk : searchJoinList_)
        if (clerk) strength += clerk->GetGetchancePhysical();
    return strength;
}

void Exploration::PlaceSearchObjects(const Store& park) {
    const int stage = park.park_.stage;
    // Both bounds depend on the stage. Obstacles number 1 at the first stage and between 2 and 3
    // at the last; treasures between 2 and 4, then between 4 and 7.
    const auto drawnCount = [stage](const Range& least, const Range& most) { // at the first and the last stage
        return RandomBetween(least.At(stage, Store::PARKSTAGELV_MIN, Store::PARKSTAGELV_MAX),
                             most.At(stage, Store::PARKSTAGELV_MIN, Store::PARKSTAGELV_MAX));
    };
    const int obstacles = drawnCount({1, 2}, {1, 3});
    const int treasures = drawnCount({2, 4}, {4, 7});

    std::vector<int> places; // in percent of the way
    for (int place = 10; place <= 94; place += 3) places.push_back(place);
    const int hp = park.GetParkSearchCornMaxHp();
    searchObjList_.clear();
    for (int i = 0; i < obstacles + treasures && !places.empty(); ++i) {
        const int drawn = RuleMath::Random(static_cast<int>(places.size()));
        // Obstacles draw it, too: the draws of a game must follow each other alike.
        const int kind = RuleMath::Random(100) >= 100 - GREENBOX_RATE ? SEARCHOBJTRESURE_GREENBOX : SEARCHOBJTRESURE_BAG;
        // The place is read before the erasing below shifts the list. Index 5 of the full list is
        // 25 percent, so 22, 25 and 28 go and the nearest places left are 19 and 31.
        const int pos = RuleMath::RateConvert(places[drawn], 0, 100, 0, trip_.goal);
        // The neighbours of a taken place stay free.
        places.erase(places.begin() + std::max(drawn - 1, 0),
                     places.begin() + std::min(drawn + 2, static_cast<int>(places.size())));
        const SearchObj cone = {
            .id = SEARCHOBJID_CORN, .position = pos, .drawnAt = OBSTACLE_OX, .strength = hp, .strengthAtFirst = hp};
        const SearchObj chest = {.id = SEARCHOBJID_TRESURE, .position = pos, .drawnAt = TREASURE_OX, .treasure = kind};
        searchObjList_.push_back(i < obstacles ? cone : chest);
    }
    // GetSearchObj takes the first match in list order, so the nearest object has to come first.
    ExchangeSort(searchObjList_, [](const SearchObj& a, const SearchObj& b) { return a.position < b.position; });
}

bool Exploration::IsSearching(const GuestData& clerkData) const {
    // The party stays listed after the trip until it is dismissed, so the list alone does not
    // tell.
    return IsUnderWay() &&
           std::ranges::any_of(searchJoinList_, [&](const Weak<GuestData>& clerk) { return clerk == &clerkData; });
}

const Exploration::SearchObj* Exploration::GetSearchObj(int index) const {
    for (const SearchObj& object : searchObjList_) {
        // At position 2100, with an opened treasure at 700, a cone at 2096 and a treasure at 3000,
        // index 0 gives the cone and index 1 gives null. A cone that is knocked away still counts
        // until FinishCharge erases it.
        const bool isOpened = object.id == SEARCHOBJID_TRESURE && object.state == SEARCHOBJSTATE_TRESURE_OPEN;
        if (trip_.position < object.position || isOpened) continue;
        if (index == 0) return &object;
        --index;
    }
    return nullptr;
}

Ref<Store> Exploration::GetSearchPark() const {
    const Tile address = {trip_.parkX, trip_.parkY};
    for (const Ref<Store>& store : UserData::GetInstance().town.storeList_)
        if (store->type_ == Store::TYPE_PARK && store->address_ == address) return store;
    return nullptr;
}

// The party walks until it reaches something. A treasure is opened; at an obstacle it charges, until that is away or all strength
// is gone. Then it steps back, and the player decides whether it goes on. At the end of the way it goes home.
void Exploration::Update_search() {
    if (!IsUnderWay()) return;
    // Counted before the switch, so a state that was entered with 0 sees 1 on its first step.
    const int count = ++trip_.stateCount;
    for (SearchObj& object : searchObjList_) ++object.stateCount;
    Update_searchEffect();

    switch (trip_.state) {
    case SEARCHSTATE_START:
        if (count >= SEARCHSTATE_START_TIME.back()) ChangeSearchState(SEARCHSTATE_WALK);
        break;
    case SEARCHSTATE_WALK: Walk(); break;
    case SEARCHSTATE_VSCORN:
        // The exact comparison lets a charge strike once, at step 31; it ends at step 70.
        if (count == HIT_STEP)
            HitObstacle();
        else if (count >= SEARCHVSCORN_PROCESS_TIME.back())
            FinishCharge();
        break;
    case SEARCHSTATE_VSCORN_LOSE:
        if (count >= SEARCHSTATE_VSCORNLOSE_TIME.back()) ChangeSearchState(SEARCHSTATE_VSCORN_ESCAPE);
        break;
    case SEARCHSTATE_VSCORN_ESCAPE:
        // The state does not change here: it stays until GoOn or GiveUp sets another.
        if (count >= SEARCHSTATE_VSCORNESCAPE_TIME.back()) Stage::Now().TripRetry();
        break;
    case SEARCHSTATE_GETTRESURE:
        if (count >= SEARCHSTATE_GETTURESURE_TIME.back()) OpenTreasure();
        break;
    case SEARCHSTATE_END:
    case SEARCHSTATE_END_LOSE:
        if (count >= SEARCHSTATE_END_TIME.back()) FinishSearch();
        break;
    default: break;
    }
}

int Exploration::CoinsToGoOn() const {
    constexpr int STRENGTH_FOR_A_COIN = 3000;
    return std::max(PartyStrength() / STRENGTH_FOR_A_COIN, 1);
}
void Exploration::GoOn() {
    ChangeSearchState(SEARCHSTATE_START);
    // ChangeSearchState clears the counter, so this must follow it. The start then takes 60 steps
    // instead of 70. Position and the obstacle's remaining strength stay as they were.
    trip_.stateCount = SEARCHSTATE_START_TIME[0];
    trip_.stamina = PartyStrength() * 10;
}
void Exploration::GiveUp() {
    constexpr int SOON = 10;
    ChangeSearchState(SEARCHSTATE_END_LOSE);
    // Starts at step 110 of 135, so the party is home after 25 steps.
    trip_.stateCount = SEARCHSTATE_END_TIME[0] - SOON;
}

// The last reason to stop wins: the goal, then what stands in the way, then exhaustion.
void Exploration::Walk() {
    trip_.position += SEARCHWALK_V;
    trip_.stamina = std::max(trip_.stamina - trip_.stepCost, 0);
    // Not final: a party that tires on the very step it reaches a cone still charges once, and
    // FinishCharge then finds it exhausted.
    if (trip_.stamina < 1) ChangeSearchState(SEARCHSTATE_VSCORN_LOSE);
    if (const SearchObj* object = GetSearchObj()) {
        if (object->id == SEARCHOBJID_TRESURE) {
            ChangeSearchState(SEARCHSTATE_GETTRESURE);
        } else {
            ChangeSearchState(SEARCHSTATE_VSCORN);
            trip_.charges = 0;
            trip_.wordsOfDefeat = RuleMath::Random(static_cast<int>(SEARCHSTATE_VSCORNLOSE_FUKIDASHI.size()));
        }
    }
    if (trip_.position >= trip_.goal) ChangeSearchState(SEARCHSTATE_END);
}

namespace {

// About as much as all of the party are deft.
int DrawDamage(const std::vector<Weak<GuestData>>& party) {
    int deftness = 0;
    for (const Weak<GuestData>& clerk : party)
        if (clerk) deftness += clerk->GetParamEva(GuestData::PARAM_DEFT);
    // Under 10, a tenth would round to zero and leave nothing to draw from. A sum of 5 gives 2 to
    // 8, and a sum of 2 gives 1 to 5. Above, 200 gives 190 to 209.
    if (deftness < 10) return std::max(RuleMath::Random(7) + deftness - 3, 1);
    return deftness + RuleMath::Random(deftness * 10 / 100) - deftness * 5 / 100;
}

} // namespace

void Exploration::HitObstacle() {
    SearchObj* obstacle = GetSearchObj();
    if (!obstacle) return;
    int damage = DrawDamage(searchJoinList_);
    obstacle->strength -= damage;

    const int cost = trip_.chargeCost;
    // The cost varies by a tenth either way: 1000 becomes 900 to 1100.
    trip_.stamina = std::max(trip_.stamina - cost - RandomBetween(-cost / 10, cost / 10), 0);

    // A critical hit only looks stronger.
    const bool isCritical = Happens(CRITICAL_RATE);
    // The strength is already reduced by now; a damage of 200 is shown as 320 to 520.
    if (isCritical) damage = damage * RandomBetween(160, 260) / 100;
    AddSearchEffectDamage2(DAMAGE_AT.x, DAMAGE_AT.y, damage, isCritical);
    AddSearchEffectHit(HIT_AT.x, HIT_AT.y, 0);
    if (obstacle->strength <= 0) {
        // Only marked here, so that the cone can be shown until the charge ends and FinishCharge
        // removes it.
        obstacle->state = SEARCHOBJSTATE_CORN_AWAY;
        obstacle->stateCount = 0;
    }
}

void Exploration::FinishCharge() {
    ++trip_.charges;
    SearchObj* obstacle = GetSearchObj();
    // Tested before stamina, so a party that clears the cone with its last strength goes back to
    // walking; the next step of Walk then deals with the exhaustion.
    if (!obstacle || obstacle->state == SEARCHOBJSTATE_CORN_AWAY) {
        if (obstacle) searchObjList_.erase(searchObjList_.begin() + (obstacle - searchObjList_.data()));
        ChangeSearchState(SEARCHSTATE_WALK);
    } else if (trip_.stamina < 1) {
        ChangeSearchState(SEARCHSTATE_VSCORN_LOSE);
    } else {
        // Back to step 10 for another blow at step 31. Left at 70, the counter would end a charge
        // on every step without a hit.
        trip_.stateCount = NEXT_CHARGE_STEP;
    }
}

void Exploration::OpenTreasure() {
    if (SearchObj* treasure = GetSearchObj()) {
        searchTresureList_.push_back(treasure->treasure);
        // The treasure stays in the list, merely marked, so that a later party can find it again
        // if this one loses.
        treasure->state = SEARCHOBJSTATE_TRESURE_OPEN;
    }
    ChangeSearchState(SEARCHSTATE_WALK);
}

void Exploration::FinishSearch() {
    AppData& game = AppData::GetInstance();
    // Read before the state is reset, which would wipe out the difference.
    const bool isLost = trip_.state == SEARCHSTATE_END_LOSE;
    ChangeSearchState(SEARCHSTATE_NONE);
    const Ref<Store> park = GetSearchPark();
    if (isLost || !park) searchTresureList_.clear();
    if (!searchTresureList_.empty()) {
        game.events.ExecEvent(EventIds::EVENT_GETCHANCE_PRI_TRESURE, std::to_string(searchTresureList_.size()));
        Stage::Now().Treasures(park);
    }

    int wait = FIRST_RETURN;
    for (const Weak<GuestData>& member : searchJoinList_) {
        // The members come back one after another, after 60, 70, 80 and so on. One without a map
        // is passed over but still uses up its turn.
        if (member && member->map_) UserData::GetInstance().arrivals.AppearClerk(member.Lock(), member->map_.Lock(), wait, false);
        wait += NEXT_RETURN;
    }
    for (const Ref<Map>& map : game.world.maps_) map->RefreshClerkList();

    if (park && isLost) { // the next party goes on from there
        park->trip_ = trip_;
        // Set after the copy, which would overwrite it. The park also gets the position, the
        // cones' remaining strength and the opened treasures, all of which FollowLastParty builds
        // on.
        park->trip_.canGoOn = 1;
        park->searchObjList_ = searchObjList_;
    } else if (park) {
        park->trip_.canGoOn = 0;
    }
    if (isLost || !park) TripVolunteers::Dismiss(); // otherwise the windows of the treasures still need the party
}

void Exploration::AddSearchEffectDamage(int sx, int sy, int value) {
    effectList_.push_back({EFFID_SEARCH_DAMAGE, 0, EFFSEARCH_TIME_DAMAGE.back(), sx, sy, value});
}
void Exploration::AddSearchEffectDamage2(int sx, int sy, int value, bool isCriticalHit) {
    effectList_.push_back({EFFID_SEARCH_DAMAGE2, 0, EFFSEARCH_TIME_DAMAGE.back(), sx, sy, value, isCriticalHit});
}
void Exploration::AddSearchEffectHit(int sx, int sy, int value) {
    effectList_.push_back({EFFID_SEARCH_HIT, 0, EFFSEARCH_TIME_HIT.back(), sx, sy, value});
}
void Exploration::AddSearchEffectTresure(int sx, int sy, int value1, int value2) {
    effectList_.push_back({EFFID_SEARCH_TRESURE, 0, EFFSEARCH_TIME_TRESURE.back(), sx, sy, value1, value2});
}

void Exploration::Update_searchEffect() {
    // Counts and removes in one pass: an effect with a time of 6 goes on its sixth update. Effects
    // added by a blow come after this call in the same step, so their count begins with the next
    // one.
    std::erase_if(effectList_, [](SearchEffect& effect) { return ++effect.cnt >= effect.time; });
}

} // namespace lumistra
