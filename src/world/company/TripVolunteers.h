#pragma once
// Who of the staff comes along on a company trip when the secretary calls.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

struct TripVolunteers {
    // They are the new party and cost nothing; whoever else is taken along costs hearts.
    static std::vector<Ref<GuestData>> Call();
};

} // namespace lumistra
