#pragma once
// An 8-bit number as an object, and its text.

#include "base/BoxedNumber.h"

#include <cstdint>

namespace lumistra {

class JByte : public BoxedNumber<std::int8_t> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr std::int8_t ByteValue() const { return value_; }

    static std::int8_t ParseByte(std::string_view text, int radix = 10) { return ParseInteger<std::int8_t>(text, radix); }
};

} // namespace lumistra
