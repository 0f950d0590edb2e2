#pragma once
// How people come: guests and passers-by into the street of a shop, staff to their work, new kinds of guests to the player's
// knowledge, visitors to a festival.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <array>
#include <vector>

namespace lumistra {

class Arrivals {
public:
    // The steps between two arrivals, for the least and the most people who live around a shop, and in the worst case.
    static constexpr std::array APPEAR_INTERVAL = {90, 18};
    static constexpr int APPEARINTERVAL_MAX = 400;
    // The people on the map of a shop, for its worst and its best year.
    static constexpr std::array APPEAR_LIMITGUEST = {20, 80};
    inline static bool APPEAR_ISMANY = false; // for development: everywhere as many as can be

    int appear_guestSum = 0, appear_guestNowNum = 0, appear_guestRate = 0;

    // --- Guests and passers-by
    void Update_appear(Map& map);
    int GetAppearIntervalFrame(const Map& map) const; // steps until the next attempt
    static bool IsExistAroundFestival(const Map* map);

    // --- Staff. None when the person is busy elsewhere; with chIsSearch also when away on a trip.
    Ref<Human> AppearClerk(const Ref<GuestData>& clerkData, const Ref<Map>& map, int wait = 0, bool chIsSearch = true);

    // --- New kinds of guests
    inline static std::vector<Ref<GuestData>> newCustomerList; // found by the last look
    void ChNewCustomerCome();
    void ChNewCustomerCome_yetInitDiscover();
    static std::vector<Ref<GuestData>> FirstVisitors(); // kinds that may come, but never have

    // --- Invitation
    struct Invitation { // saved in this order
        int state = 0, guest = 0, satisfaction = 0;
    };
    enum { INVITESTATE_NONE, INVITESTATE_INVITE, INVITESTATE_INSHOP };
    Invitation invitation_;
    void BringInvitedGuest();                                                              // into a shop that suits
    void ChExistInviteGuest();                                                             // is it over?
    static Ref<Human> AppearInvited(const Ref<GuestData>& guestData, const Ref<Map>& map); // on the way to the shop's entrance

    // --- Festivals
    struct EventPeople { // saved in this order
        int policy = 0, x = 0, y = 0, place = 0, count = 0;
    };
    std::vector<EventPeople> eventPeopleList_; // visitors in town
    std::vector<EventPeople> eventPolicyList_; // running festivals: policy and place
    void RegistEventPeopleList(const PolicyData& policyData, const MapchipTown& baseMapchipTown);
};

} // namespace lumistra
