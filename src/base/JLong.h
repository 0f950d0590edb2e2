#pragma once
// A 64-bit number as an object, and its text.

#include "base/BoxedNumber.h"

#include <cstdint>

namespace lumistra {

class JLong : public BoxedNumber<std::int64_t> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr std::int64_t LongValue() const { return value_; }

    static std::int64_t ParseLong(std::string_view text, int radix = 10) { return ParseInteger<std::int64_t>(text, radix); }

    using BoxedNumber::ToString;
    static std::string ToString(std::int64_t value, int radix = 10) { return ToDigits(value, radix); }
};

} // namespace lumistra
