#pragma once
// What a player can wish for next.

#include <cstdint>
#include <string>

namespace lumistra::bench {

// At least two kinds of things can be had for three months' income: a further or larger shop, an attraction, a new kind of thing
// for the shops, new goods, or training. Trifles do not count. Training is nearly always to be had, and alone no choice.
bool HasChoice(std::int64_t income);

struct Wish {
    std::string name;
    std::int64_t price = 0;
};
// The cheapest shop, attraction or thing that there is too little money for, and that some years can bring; without a price
// where there is none.
Wish NextWish(std::int64_t income);
bool IsOnlyManagerMissing(); // for a further shop, which could be paid

} // namespace lumistra::bench
