#pragma once
// Texts from stored bytes, also from those that old data keeps in Shift_JIS, and from values.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace lumistra {

class JString {
public:
    using ByteSpan = std::span<const std::uint8_t>;

    static std::string New() { return {}; }
    static std::string New(std::string_view text) { return std::string(text); }
    // UTF-8 without a leading byte-order mark; every invalid sequence becomes a replacement character.
    static std::string New(ByteSpan bytes);
    static std::string New(ByteSpan bytes, int offset, int length); // a part keeps the mark
    // In "UTF-8" or "Shift_JIS", of any case.
    static std::string New(ByteSpan bytes, std::string_view encoding);
    static std::string New(ByteSpan bytes, int offset, int length, std::string_view encoding);

    // Of the two encodings that there are; another name is an ArgumentException.
    static bool IsShiftJis(std::string_view encoding);
    // Codes outside the table become U+0000. A lead byte at the end, without its second one, is an OutOfRangeException.
    static std::string GetSJIS(ByteSpan bytes, int offset, int length);
    // The character of a code of one or two bytes, or 0.
    static char16_t GetUnicode(std::uint16_t sjis);
    // The way back: the text's bytes in Shift_JIS, with "?" for every character that it lacks.
    static Bytes ToSJIS(std::string_view text);

    static std::string ValueOf(std::integral auto value) { return std::to_string(value); }
    template <std::integral T>
    requires std::same_as<T, bool> // and not a literal, which would become one
    static std::string ValueOf(T value) { return value ? "True" : "False"; }
    static std::string ValueOf(char character) { return {character}; }
    static std::string ValueOf(char32_t character) { return utf8::FromCodePoints({&character, 1}); }
    static std::string ValueOf(char16_t character) { return ValueOf(char32_t(character)); }
    static std::string ValueOf(std::u16string_view units) { return utf8::FromUnits(units); }
    static std::string ValueOf(std::u16string_view units, int offset, int count);
    // The shortest digits that read back to the same number.
    static std::string ValueOf(float value);
    static std::string ValueOf(double value);
    // "null" for none.
    static std::string ValueOf(const OptText& text) { return text.value_or("null"); }
    // Objects tell their own text.
    template <class T>
    requires requires(const T& object) { object.ToString(); }
    static std::string ValueOf(const T& object) { return object.ToString(); }
    template <class T>
    static std::string ValueOf(const Ref<T>& object) {
        return object ? ValueOf(*object) : "null";
    }
};

} // namespace lumistra
