#pragma once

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
    static std::string ToString(std::int32_t value) { return JString::ValueOf(value); }
};

} // namespace lumistra
