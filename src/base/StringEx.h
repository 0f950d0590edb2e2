#pragma once
// Operations on texts whose lengths and positions count UTF-16 units, as players' name limits and stored positions do. No
// character is ever cut: a position inside one means its beginning.

#include "core/Array.h"
#include "core/Utf8.h"

#include <concepts>
#include <string>
#include <string_view>

namespace lumistra {

class MaskedText;

class StringEx {
public:
    static int Length(std::string_view text);
    static int Length(const MaskedText& text);
    // None counts as empty.
    static int Length(const std::same_as<OptText> auto& text) { return text ? Length(std::string_view(*text)) : 0; }

    static char16_t CharAt(std::string_view text, int index);
    static std::string SubstringJ(std::string_view text, int beginIndex);
    static std::string SubstringJ(std::string_view text, int beginIndex, int endIndex);

    // The position of a unit, or -1. The search goes from fromIndex to the end, or with LastIndexOf back to the beginning.
    static int IndexOf(std::string_view text, char16_t unit, int fromIndex = 0);
    static int LastIndexOf(std::string_view text, char16_t unit);
    static int LastIndexOf(std::string_view text, char16_t unit, int fromIndex);
    // Whether the prefix stands at the position offset; an empty one stands everywhere.
    static bool StartsWith(std::string_view text, std::string_view prefix, int offset = 0);

    static bool EqualsIgnoreCase(std::string_view a, std::string_view b);
    // The same mapping of letters on every machine, whatever its language.
    static std::string ToLowerCase(std::string_view text);
    static std::string ToUpperCase(std::string_view text);

    // In UTF-8, or in the encoding of that name: "UTF-8" or "Shift_JIS".
    static Bytes GetBytes(std::string_view text) { return Bytes(AsBytes(text)); }
    static Bytes GetBytes(std::string_view text, std::string_view encoding);
};

} // namespace lumistra
