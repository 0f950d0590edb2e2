#pragma once
// What a value is at the lower and at the upper end of a scale of levels, ranks or ratings. It may fall on the way.

#include "world/RuleMath.h"

namespace lumistra {

struct Range {
    int low = 0, high = 0;

    int At(int value, int from, int to) const { return RuleMath::RateConvert(value, from, to, low, high); }
    int AtRating(int rating) const { return At(rating, 0, 1000); }
    int Draw() const { return low + RuleMath::Random(high - low + 1); } // any value from one end to the other

    friend constexpr bool operator==(const Range&, const Range&) = default;
};

} // namespace lumistra
