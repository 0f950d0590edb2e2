#pragma once
// New staff: what a search for them costs, who answers it, and what it takes to hire them.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

struct Hiring {
    static bool IsFull();     // no more part-timers
    static int SearchRank();  // of those who can be found, by the shops of the town
    static int SearchPrice(); // by that rank

    static bool IsSearching();
    static void SetClerkSearch(); // begins
    static void SearchOn();       // for another hour
    static void EndSearch();      // its time is over, and the player knows whom it has found
    static std::vector<Ref<GuestData>> DrawApplicants();
    static int GetEmployCoinNum(const GuestData& person);
};

} // namespace lumistra
