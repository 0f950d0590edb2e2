#pragma once
// The books of a year: what the shops sold, what the company owns, and its place in the country.

#include <cstdint>
#include <string>

namespace lumistra::bench {

struct YearBook {
    int year = 0, rank = 0;
    std::int64_t money = 0, sales = 0, costs = 0;
    std::string shops; // form, size and sales of each

    static YearBook Close(int year); // once the next one has begun
    std::string ToString() const;
};

} // namespace lumistra::bench
