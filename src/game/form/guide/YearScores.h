#pragma once
// How a year is judged: the staff by their work, the company by its profit.

#include "core/Ref.h"
#include "game/data/Names.h"

#include <cstdint>
#include <vector>

namespace lumistra {

struct YearScores {
    // 0 to 100 for each of them; who works as much as the others do has 50.
    static std::vector<int> OfStaff(const std::vector<Ref<GuestData>>& staff);

    struct Place {
        int rank = 0;
        std::int64_t bonus = 0;
    };
    static Place InRanking(std::int64_t profit); // of the whole country
};

} // namespace lumistra
