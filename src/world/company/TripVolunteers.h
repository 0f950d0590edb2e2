#pragma once
// Who of the staff comes along on a company trip. They are its party until the treasures are home.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

struct TripVolunteers {
    static bool AreThere(); // somebody is free to go
    // They are the new party and cost nothing; whoever else is taken along costs hearts.
    static std::vector<Ref<GuestData>> Call();
    static constexpr std::size_t MOST = 7;         // of a party, with those who were taken along
    static bool Join(const Ref<GuestData>& clerk); // false: there are too few hearts
    static void Dismiss();                         // the treasures are home
};

} // namespace lumistra
