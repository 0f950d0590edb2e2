/*
 * Measures, cuts, searches and maps UTF-8 texts by UTF-16 positions. Lengths and cuts walk the
 * bytes character by character through NextUnits and ByteOf, while searches and CharAt first
 * convert the whole text to units. No positions are remembered between calls, so repeated calls in
 * a loop over a long text walk it again each time.
 */
#include "base/StringEx.h"

#include "base/JCharacter.h"
#include "services/MaskedText.h"

#include <algorithm>

namespace lumistra {

namespace {

// Moves position behind the next character and answers its number of units.
int NextUnits(std::string_view text, std::size_t& position) {
    return utf8::Next(text, position) < 0x10000 ? 1 : 2;
}

// The byte at which the character with the given unit begins: 1 for both halves of the face in "a😀b". The unit behind the last
// one gives the text's end.
std::size_t ByteOf(std::string_view text, int index) {
    if (index < 0) ThrowOutOfRange(index, StringEx::Length(text));
    std::size_t byte = 0;
    // For index 2 in "a😀b", the first round sets byte to 1. The second raises unit to 3, past the
    // index, so byte stays at 1, where the face begins.
    for (int unit = 0; unit < index;) {
        // The text ended before the index was reached; unit is then its full length.
        if (byte == text.size()) ThrowOutOfRange(index, unit);
        std::size_t next = byte;
        unit += NextUnits(text, next);
        if (unit <= index) byte = next;
    }
    return byte;
}

// Going to upper case and then to lower makes letters equal that share an upper-case form but
// differ in lower case. Characters from 0x10000 on do not fit the 16-bit mapping and must match
// exactly.
char32_t FoldCase(char32_t character) {
    if (character >= 0x10000) return character;
    return JCharacter::ToLowerCase(JCharacter::ToUpperCase(static_cast<char16_t>(character)));
}

// The map sees one unit at a time, so the number of units never changes. For ASCII texts it must
// return ASCII, as its result is cut to one byte.
std::string MapUnits(std::string_view text, char16_t (*map)(char16_t)) {
    if (std::ranges::all_of(text, [](char sign) { return static_cast<unsigned char>(sign) < 0x80; })) {
        std::string mapped(text);
        for (char& sign : mapped) sign = static_cast<char>(map(static_cast<char16_t>(sign)));
        return mapped;
    }
    std::u16string units = utf8::ToUnits(text);
    std::ranges::transform(units, units.begin(), map);
    return utf8::FromUnits(units);
}

} // namespace

int StringEx::Length(std::string_view text) {
    int length = 0;
    for (std::size_t position = 0; position < text.size();) length += NextUnits(text, position);
    return length;
}

int StringEx::Length(const MaskedText& text) {
    return text.Length();
}

// Unlike the substrings, this can return half a character: unit 1 of "a😀b" is 0xD83D.
char16_t StringEx::CharAt(std::string_view text, int index) {
    const std::u16string units = utf8::ToUnits(text);
    CheckIndex(index, units.size());
    return units[index];
}

std::string StringEx::SubstringJ(std::string_view text, int beginIndex) {
    return std::string(text.substr(ByteOf(text, beginIndex)));
}
std::string StringEx::SubstringJ(std::string_view text, int beginIndex, int endIndex) {
    // Both ends move back to the beginning of their character. In "a😀b" the range 1 to 2 is
    // therefore empty, while 2 to 3 gives the whole face.
    if (endIndex < beginIndex) ThrowOutOfRange(endIndex, beginIndex);
    const std::size_t begin = ByteOf(text, beginIndex);
    return std::string(text.substr(begin, ByteOf(text, endIndex) - begin));
}

int StringEx::IndexOf(std::string_view text, char16_t unit, int fromIndex) {
    const std::u16string units = utf8::ToUnits(text);
    // The added 1 admits a start right behind the last unit, where nothing is found and the answer
    // is -1.
    CheckIndex(fromIndex, units.size() + 1);
    return static_cast<int>(units.find(unit, static_cast<std::size_t>(fromIndex))); // npos becomes -1
}
int StringEx::LastIndexOf(std::string_view text, char16_t unit) {
    return static_cast<int>(utf8::ToUnits(text).rfind(unit));
}
int StringEx::LastIndexOf(std::string_view text, char16_t unit, int fromIndex) {
    const std::u16string units = utf8::ToUnits(text);
    CheckIndex(fromIndex, units.size());
    return static_cast<int>(units.rfind(unit, static_cast<std::size_t>(fromIndex)));
}

bool StringEx::StartsWith(std::string_view text, std::string_view prefix, int offset) {
    if (prefix.empty()) return true;
    if (offset < 0) ThrowOutOfRange(offset, Length(text));
    // The length is compared first, so an offset at or behind the end gives false instead of the
    // exception that ByteOf could throw.
    return offset < Length(text) && text.substr(ByteOf(text, offset)).starts_with(prefix);
}

bool StringEx::EqualsIgnoreCase(std::string_view a, std::string_view b) {
    std::size_t i = 0, j = 0;
    while (i < a.size() && j < b.size())
        if (FoldCase(utf8::Next(a, i)) != FoldCase(utf8::Next(b, j))) return false;
    // Both texts must end together; otherwise one is only the beginning of the other.
    return i == a.size() && j == b.size();
}
std::string StringEx::ToLowerCase(std::string_view text) {
    return MapUnits(text, JCharacter::ToLowerCase);
}
std::string StringEx::ToUpperCase(std::string_view text) {
    return MapUnits(text, JCharacter::ToUpperCase);
}

Bytes StringEx::GetBytes(std::string_view text, std::string_view encoding) {
    // Any name that is not recognized as Shift_JIS gives UTF-8.
    return JString::IsShiftJis(encoding) ? JString::ToSJIS(text) : GetBytes(text);
}

} // namespace lumistra
