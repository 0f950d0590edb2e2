#pragma once
// A 32-bit number as an object, and its text.

#include "base/BoxedNumber.h"

#include <cstdint>

namespace lumistra {

class JInteger : public BoxedNumber<std::int32_t> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr std::int32_t IntValue() const { return value_; }

    static std::int32_t ParseInt(std::string_view text, int radix = 10) { return ParseInteger<std::int32_t>(text, radix); }

    static JInteger ValueOf(std::string_view text, int radix = 10) { return ParseInt(text, radix); }

    using BoxedNumber::ToString;
    static std::string ToString(std::int32_t value, int radix = 10) { return ToDigits(value, radix); }

    // The digits of the number's bit pattern.
    static std::string ToBinaryString(std::uint32_t value) { return ToDigits(value, 2); }
    static std::string ToOctalString(std::uint32_t value) { return ToDigits(value, 8); }
    static std::string ToHexString(std::uint32_t value) { return ToDigits(value, 16); }
};

} // namespace lumistra
