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

    using StaffList = std::vector<Ref<GuestData>>;
    static StaffList Staff(); // shop by shop, then those without one
    // 0 to 100 for each of them; who works as much as the others do has 50.
    static std::vector<int> ScoresOf(const StaffList& staff);
    static Ref<GuestData> BestOf(const StaffList& staff);
    // Their scores, which the report has left in workYearScore_, are last year's from now on, and everyone's work counts anew.
    static void Close(const StaffList& staff);
};

// The points of a year: for the shops' fame and for what they have sold. They count for the high scores.
struct YearPoints {
    static std::int64_t Sales(); // of the year that has passed, delegated shops included
    static std::int64_t ForFame(std::int64_t fame) { return 10 * fame; }
    static std::int64_t ForSales(std::int64_t sales) { return sales / 10000; }
    static void Record(std::int64_t points);              // the best of the player, and of this town
    static std::int64_t& BestIn(const TownMapData& town); // -1: it has not been played to a year's end
};

} // namespace lumistra
