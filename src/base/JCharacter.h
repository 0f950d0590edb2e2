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
};

} // namespace lumistra
