#pragma once
// Decimal fractions in one whole number: the numerator in its upper half, a power of ten in its lower one. Both have 32 bits,
// beyond which sums and products wrap; FloatToLong throws there.

#include "base/BitUtil.h"

#include <array>
#include <cstdint>

namespace lumistra {

class FixFloat {
public:
    static std::int64_t FloatToLong(float value);
    static float ToFloat(std::int64_t value);                          // 0 without a denominator
    static std::array<std::int32_t, 2> SplitValue(std::int64_t value); // the whole part and the rest: all without a denominator

    static std::int64_t Add(std::int64_t value1, std::int64_t value2);
    static std::int64_t Sub(std::int64_t value1, std::int64_t value2);
    static std::int64_t Mul(std::int64_t value1, std::int64_t value2);
    static std::int64_t Div(std::int64_t value1, std::int64_t value2); // cut to a whole number; 0 by 0
};

} // namespace lumistra
