#include "base/JCharacter.h"

#include <algorithm>
#include <iterator>

namespace lumistra {

JCharacter::Range JCharacter::Find(char16_t character) {
    constexpr int INTERLEAVED = 4; // so many ranges overlap at most
    const Range* range = std::ranges::upper_bound(RANGES, character, {}, &Range::first);
    for (int i = 0; i < INTERLEAVED && range != std::begin(RANGES); ++i) {
        --range;
        if (character <= range->last && (character - range->first) % range->step == 0) return *range;
    }
    return {};
}

bool JCharacter::IsDigit(char16_t character) {
    return Find(character).kind == DIGIT;
}
bool JCharacter::IsLowerCase(char16_t character) {
    return Find(character).kind == LOWER;
}
bool JCharacter::IsUpperCase(char16_t character) {
    return Find(character).kind == UPPER;
}

char16_t JCharacter::ToLowerCase(char16_t character) {
    if (character < 0x80) return static_cast<char16_t>(character + (character >= 'A' && character <= 'Z' ? 'a' - 'A' : 0));
    const Range range = Find(character);
    const bool isUpper = range.kind == UPPER || range.kind == UPPER_SIGN;
    return static_cast<char16_t>(character + (isUpper ? range.toOtherCase : 0));
}
char16_t JCharacter::ToUpperCase(char16_t character) {
    const Range range = Find(character);
    const bool isLower = range.kind == LOWER || range.kind == LOWER_SIGN;
    return static_cast<char16_t>(character + (isLower ? range.toOtherCase : 0));
}

} // namespace lumistra
