#include "base/JCharacter.h"

#include <utf8proc.h>

namespace lumistra {

namespace {

char16_t OrSame(utf8proc_int32_t otherCase, char16_t character) {
    return otherCase <= 0xFFFF ? static_cast<char16_t>(otherCase) : character;
}

} // namespace

bool JCharacter::IsDigit(char16_t character) {
    return utf8proc_category(character) == UTF8PROC_CATEGORY_ND;
}
bool JCharacter::IsLowerCase(char16_t character) {
    return utf8proc_category(character) == UTF8PROC_CATEGORY_LL;
}
bool JCharacter::IsUpperCase(char16_t character) {
    return utf8proc_category(character) == UTF8PROC_CATEGORY_LU;
}

char16_t JCharacter::ToLowerCase(char16_t character) {
    if (character < 0x80) return static_cast<char16_t>(character + (character >= 'A' && character <= 'Z' ? 'a' - 'A' : 0));
    if (character == u'İ') return character; // its small letter is that of I in one language only
    return OrSame(utf8proc_tolower(character), character);
}

// Title letters such as ǅ stay as they are, and letters that have only such a one as their capital. So does ß.
char16_t JCharacter::ToUpperCase(char16_t character) {
    const char16_t upper = OrSame(utf8proc_toupper(character), character);
    const auto isTitle = [](char16_t letter) { return utf8proc_category(letter) == UTF8PROC_CATEGORY_LT; };
    return upper == character || character == u'ß' || isTitle(character) || isTitle(upper) ? character : upper;
}

} // namespace lumistra
