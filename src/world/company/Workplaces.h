#pragma once
// Where the staff work: each has a place in a shop or waits in the break room. Whoever moves leaves the shop's floor and the own
// room there, and comes in again at the new shop.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

// A place of a shop, or one in the order of the break room.
struct Workplace {
    Ref<Map> map; // none: the break room
    int index = 0;
};

class Workplaces {
public:
    Workplaces(); // as everyone is placed now

    const std::vector<Ref<GuestData>>& BreakRoom() const { return breakRoom_; }
    Ref<GuestData> At(const Workplace& place) const; // none where it is free

    // Managers only make way for managers, except within one shop.
    bool CanExchange(const Workplace& from, const Workplace& to) const;
    void Exchange(const Workplace& from, const Workplace& to);
    void FillFromBreakRoom(const Ref<Map>& map); // a manager comes first
    static void Settle();                        // once all have moved: teams, registers and shops follow

    static int CostOf(const Map& map); // what its staff take of the shop's budget
    static bool IsOverBudget(const Map& map);
    static bool IsOverBudget(); // in any shop
    // Holds no office and runs no shop alone, neither researches nor is on the trip.
    static bool IsFreeToGo(const GuestData& clerk);
    static void LeaveRoom(GuestData& clerk);
    static Ref<Human> FindPerson(const GuestData& clerk); // on the floor of a shop
    static void Leave(GuestData& clerk);                  // for good; what was worn stays with the player
    static void Dismiss(const Ref<GuestData>& clerk);

private:
    void Put(const Workplace& place, const Ref<GuestData>& clerk);

    std::vector<Ref<GuestData>> breakRoom_;
};

} // namespace lumistra
