#pragma once
// This lets people come: guests and passers-by into the street of a shop, staff to their work, and visitors to a festival. It
// also tells the player of new kinds of guests.

#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>
#include <cstdint>
#include <vector>

namespace lumistra {

class Arrivals {
public:
    // So many passers-by, and so many people in all, may be on a map.
    static constexpr int PASSER_LIMIT = 25, LIMITGUEST_MAX = 80;
    // Each month tells how often people come to a shop and how many may be there (GameClock_Months.cpp, SetArrivals).
    static constexpr std::array<std::int64_t, 2> APPEAR_ATRUCT_CUSTOMEREVA = {100, 200000}; // few and many neighbours, × 100
    static constexpr std::array APPEAR_INTERVAL = {90, 18};                                 // steps between two arrivals then
    static constexpr int APPEARINTERVAL_MAX = 400;
    static constexpr std::array APPEAR_LIMITGUEST = {20, 80}; // people on the map after the worst and the best year
    static constexpr int GROUP_ADD_RATE = 0;                  // percent of leaders with company, before their level counts
    // So many percent of the usual number come at night, shortly before the shop opens and before it closes; the last two are for
    // a shop that never closes.
    static constexpr int APPEARINTERVALPARCENT_NIGHT2 = 5, APPEARINTERVALPARCENT_PREOPEN = 50, APPEARINTERVALPARCENT_CLOSE2 = 15,
                         APPEARINTERVALPARCENT_24_NIGHT2 = 10, APPEARINTERVALPARCENT_24_NIGHT = 50;
    inline static bool APPEAR_ISMANY = false; // for development: everywhere as many as can be

    // --- Guests and passers-by
    void Update_appear(Map& map);
    int GetAppearIntervalFrame(const Map& map) const; // steps until the next attempt
    static bool IsExistAroundFestival(const Map* map);

    // --- A single person. guestDataId -1 marks staff. The caller puts the person on its lists.
    static Ref<Human> AppearHuman(int objType, int charaIndex, int guestDataId, const Ref<Map>& map,
                                  const Ref<GuestData>& guestData);
    static void SetInitPosData(const HalfTile& cell, Human& human);

    // --- Staff. Nobody comes who is busy elsewhere, or with chIsSearch away on a trip.
    Ref<Human> AppearClerk(const Ref<GuestData>& clerkData, const Ref<Map>& map, int wait = 0, bool chIsSearch = true);

    // --- New kinds of guests
    inline static std::vector<Ref<GuestData>> newCustomerList; // the last look has found them
    // Each month the shops attract some kinds that can be invited from then on, and the first visit of a known kind is told.
    void ChNewCustomerCome();
    void ChNewCustomerCome_yetInitDiscover();
    static std::vector<Ref<GuestData>> FirstVisitors(); // these kinds may come, but never have

    // --- Invitation
    struct Invitation { // saved in this order
        int state = 0, guest = 0, satisfaction = 0;
    };
    enum { INVITESTATE_NONE, INVITESTATE_INVITE, INVITESTATE_INSHOP };
    Invitation invitation_;
    void BringInvitedGuest();  // the guest comes to a shop that suits
    void ChExistInviteGuest(); // the invitation is over when the guest has left
    static Ref<Human> AppearInvited(const Ref<GuestData>& guestData, const Ref<Map>& map); // the guest walks to the entrance

    // --- Festivals
    struct EventPeople { // saved in this order
        int policy = 0, x = 0, y = 0;
        int place = 0; // where they stand on the tile, 0 to 4
        int count = 0; // steps of the animation, which begins anywhere
    };
    std::vector<EventPeople> eventPeopleList_; // visitors in town
    std::vector<EventPeople> eventPolicyList_; // running festivals: policy and place
    void RegistEventPeopleList(const PolicyData& policyData, const MapchipTown& baseMapchipTown);

    // --- Unused
    static constexpr int APPEARINTERVAL_OPENTIME = 18;
    // How many guests the neighbours (× 100) let expect where somebody came last, how many there are, and that in percent.
    static constexpr std::array<std::int64_t, 2> APPEAR_ATRUCT_CUSTOMERSUM = {5000, 200000};
    static constexpr std::array APPEAR_GUESTSUM = {6, 80};
    int appear_guestSum = 0, appear_guestNowNum = 0, appear_guestRate = 0;
};

} // namespace lumistra
