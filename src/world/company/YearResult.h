#pragma once
// How a year is judged: the company by its profit, which brings a place in the country's ranking and a bonus, and the staff by
// their work.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <cstdint>
#include <vector>

namespace lumistra {

struct YearResult {
    struct Place {
        int rank = 0;
        std::int64_t bonus = 0;
    };
    static Place InRanking(std::int64_t profit); // of the whole country
    static void KeepBest(const Place& place);
    static void TakeBonus(std::int64_t bonus); // and a badge
    static void ReportToGoals(std::int64_t rank);

    using StaffList = std::vector<Ref<GuestData>>;
    static StaffList Staff(); // shop by shop, then those without one
    // 0 to 100 for each of them; who works as much as the others do has 50.
    static std::vector<int> ScoresOf(const StaffList& staff);
    static Ref<GuestData> BestOf(const StaffList& staff);
    static void Close(const StaffList& staff); // their scores are last year's from now on, and everyone's work counts anew
};

} // namespace lumistra
