/*
 * Gives each width of whole number its own class over BoxedNumber, with a parser that passes that
 * width to ParseInteger. Numbers become text through ToDigits, in a radix that the caller may
 * choose for 32 and 64 bits.
 */
#pragma once
// Whole numbers of 8 to 64 bits as objects, and their texts.

#include "base/BoxedNumber.h"
#include "core/Errors.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace lumistra {

class JByte : public BoxedNumber<std::int8_t> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr std::int8_t ByteValue() const { return value_; }

    static std::int8_t ParseByte(std::string_view text, int radix = 10) { return ParseInteger<std::int8_t>(text, radix); }
};

class JShort : public BoxedNumber<std::int16_t> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr std::int16_t ShortValue() const { return value_; }

    static std::int16_t ParseShort(std::string_view text, int radix = 10) { return ParseInteger<std::int16_t>(text, radix); }
};

class JInteger : public BoxedNumber<std::int32_t> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr std::int32_t IntValue() const { return value_; }

    static std::int32_t ParseInt(std::string_view text, int radix = 10) { return ParseInteger<std::int32_t>(text, radix); }
    // None where ParseInt fails.
    static std::optional<std::int32_t> TryParseInt(std::string_view text, int radix = 10) {
        // Tells a text that fails from one that holds 0, which a default value could not. Only
        // Exception and its subclasses are turned into an empty result; other errors pass through.
        try {
            return ParseInt(text, radix);
        } catch (const Exception&) {
            return std::nullopt;
        }
    }
    // Fails just as ParseInt does; the plain number is then boxed by the implicit constructor.
    static JInteger ValueOf(std::string_view text, int radix = 10) { return ParseInt(text, radix); }
    using BoxedNumber::ToString;
    // Keeps the sign, unlike the three functions below, whose parameter is unsigned.
    static std::string ToString(std::int32_t value, int radix = 10) { return ToDigits(value, radix); }
    // The digits of the number's bit pattern.
    static std::string ToBinaryString(std::uint32_t value) { return ToDigits(value, 2); }
    // -1 arrives as 4294967295, so the text is 37777777777, without a minus sign.
    static std::string ToOctalString(std::uint32_t value) { return ToDigits(value, 8); }
    static std::string ToHexString(std::uint32_t value) { return ToDigits(value, 16); }
};

class JLong : public BoxedNumber<std::int64_t> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr std::int64_t LongValue() const { return value_; }

    static std::int64_t ParseLong(std::string_view text, int radix = 10) { return ParseInteger<std::int64_t>(text, radix); }
    using BoxedNumber::ToString;
    // The using line above keeps the inherited ToString visible beside this one.
    static std::string ToString(std::int64_t value, int radix = 10) { return ToDigits(value, radix); }
};

} // namespace lumistra
