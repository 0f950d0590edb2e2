#pragma once
// What the rules of the game leave to chance. Saved games go on alike because the same draws follow each other: one for each
// call, in Shuffle one for each place.

#include "world/RuleMath.h"

#include <iterator>

namespace lumistra {

// One of a hundred values, evenly from the first to the last. Range::Draw can give every value of a wide range; it draws
// otherwise, so neither can stand for the other.
inline int RandomBetween(int first, int last) {
    return RuleMath::RateConvert(RuleMath::Random(100), 0, 99, first, last);
}

inline bool Happens(int percent) {
    return RuleMath::Random(100) < percent;
}

const auto& OneOf(const auto& list) { // which is not empty
    return list[RuleMath::Random(static_cast<int>(std::size(list)))];
}

void Shuffle(auto& list) {
    RuleMath::random.Shuffle(list);
}

} // namespace lumistra
