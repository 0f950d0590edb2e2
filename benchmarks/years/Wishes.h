#pragma once
// What a player can wish for next.

#include <cstdint>

namespace lumistra::bench {

// Something that the company does not have yet costs no more than three months' income, and is no trifle: a further or larger
// shop, an attraction, a kind of thing for the shops. Training is always to be had and does not count.
bool HasWish(std::int64_t income);

} // namespace lumistra::bench
