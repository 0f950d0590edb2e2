#pragma once
// The points of a year: for the shops' fame and for what they have sold. They count for the high scores.

#include <cstdint>

namespace lumistra {

struct YearPoints {
    static std::int64_t Sales(); // of the year that has passed, delegated shops included
    static std::int64_t ForFame(std::int64_t fame) { return 10 * fame; }
    static std::int64_t ForSales(std::int64_t sales) { return sales / 10000; }
    static void Record(std::int64_t points); // the best of the player, and of this town
};

} // namespace lumistra
