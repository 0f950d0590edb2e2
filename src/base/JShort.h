#pragma once
// A 16-bit number as an object, and its text.

#include "base/BoxedNumber.h"

#include <cstdint>

namespace lumistra {

class JShort : public BoxedNumber<std::int16_t> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr std::int16_t ShortValue() const { return value_; }

    static std::int16_t ParseShort(std::string_view text, int radix = 10) { return ParseInteger<std::int16_t>(text, radix); }
};

} // namespace lumistra
