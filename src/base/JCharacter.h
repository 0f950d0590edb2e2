#pragma once
// One UTF-16 unit. What counts as a letter or a digit does not depend on the machine's language.

#include "base/BoxedNumber.h"

namespace lumistra {

class JCharacter : public BoxedNumber<char16_t> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr char16_t CharValue() const { return value_; }

    static bool IsDigit(char16_t character);
    static bool IsLowerCase(char16_t character);
    static bool IsUpperCase(char16_t character);
    static char16_t ToLowerCase(char16_t character);
    static char16_t ToUpperCase(char16_t character);

private:
    enum Kind : std::uint8_t { NONE, DIGIT, LOWER, UPPER, LOWER_SIGN, UPPER_SIGN }; // signs have cases but are no letters

    // Every step-th character from first to last, and how far its other case is away.
    struct Range {
        char16_t first, last;
        std::uint8_t step;
        Kind kind;
        std::int32_t toOtherCase;
    };
    static const Range RANGES[484]; // in ascending order of first
    static Range Find(char16_t character);
};

} // namespace lumistra
