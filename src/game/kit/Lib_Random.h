#pragma once
// Chances that no rule depends on: figures that wander over the title, sparkles, shaking pictures. Rules draw from
// RuleMath::Random, so that nothing here changes a game.

#include "base/JRandom.h"
#include "world/RuleMath.h"

#include <array>
#include <cstdint>
#include <cstdlib>
#include <ranges>
#include <span>
#include <vector>

namespace lumistra::Lib {

JRandom& Generator();
inline void Randomize(std::int64_t seed) {
    Generator().SetSeed(seed);
}

inline int Random(int range) { // 0 to |range| - 1; 0 for 0
    return range == 0 ? 0 : std::abs(Generator().NextInt(range));
}
template <std::ranges::sized_range List>
auto& Random(List& list) { // one of its elements
    return list[Random(static_cast<int>(std::size(list)))];
}
int GetRand(int range);              // like Random, but 0 gives any number that is not negative
int GetRand(int range1, int range2); // between the two, both included
inline int GetRand(const std::array<int, 2>& range) {
    return GetRand(range[0], range[1]);
}
std::vector<int> GetRandTable(int min, int max); // all numbers from the lower to below the higher one, shuffled
inline std::vector<int> GetRandTable(int max) {
    return GetRandTable(0, max);
}
int RandomChoice(std::span<const int> ratio, int ratioTotal); // an index by its weight; -1: none, which a larger total may bring
int RandomChoice(std::span<const int> ratio);                 // with the weights' own total
int GetRatioValue(int value, int minRatio, int maxRatio);     // so many percent of it; what is not 0 stays at least 1

} // namespace lumistra::Lib
