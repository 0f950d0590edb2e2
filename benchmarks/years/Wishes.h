#pragma once
// What a player can wish for next.

#include <cstdint>

namespace lumistra::bench {

// At least two kinds of things can be had for three months' income: a further or larger shop, an attraction, a new kind of thing
// for the shops, new goods, or training. Trifles do not count. Training is nearly always to be had, and alone no choice.
bool HasChoice(std::int64_t income);

} // namespace lumistra::bench
