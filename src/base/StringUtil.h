#pragma once
// The toolbox for texts: guessing their encoding, splitting, filling placeholders, padding.

#include "base/JString.h"
#include "core/Utf8.h"

#include <atomic>
#include <concepts>
#include <cstdint>
#include <ranges>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::util {

class StringUtil {
public:
    // The text of stored or received bytes: UTF-8 where they are that, else Shift_JIS, unless they end within a character.
    static std::string GetString(std::span<const std::uint8_t> bytes);
    // "UTF-8" or "Shift_JIS", by the same rule.
    static const char* GetCode(std::span<const std::uint8_t> bytes);

    // The pieces between the separators; none for an empty text. With escape, a backslash before a separator keeps it in its
    // piece, and Escape resolves the others. With trim, each piece is trimmed.
    static std::vector<std::string> Split(std::string_view text, std::string_view separator, bool trim, bool excludeZeroLength,
                                          bool escape);
    // The usual form: trimmed, and without escapes.
    static std::vector<std::string> Split(std::string_view text, std::string_view separator, bool excludeZeroLength = false) {
        return Split(text, separator, true, excludeZeroLength, false);
    }
    // The pieces as they are; an empty text is one empty piece.
    static std::vector<std::string> Pieces(std::string_view text, std::string_view separator);
    static std::string WithoutReturns(std::string_view text);
    static std::string Unquoted(std::string_view text); // without the double quotes at its ends, however many
    // Without the spaces and control characters at both ends.
    static std::string_view Trim(std::string_view text);
    static std::vector<std::int32_t> SplitIntegers(std::string_view text, std::string_view separator);
    // "\t" becomes a tab, "\n" a line feed, "\\" a backslash; any other backslash vanishes with the character behind it.
    static std::string Escape(std::string_view text);

    static std::string Replace(std::string_view text, std::string_view oldText, std::string_view newText);
    // Fills "<0>", "<1>" and so on with the translated items of a list that is separated by tabs.
    static std::string Replace(std::string_view text, std::string_view arguments);

    // The texts of the items, lists taken apart, with the separator before each one that does not come first. JoinTo goes on
    // with a text that may have begun already.
    template <class... Items>
    static std::string Join(std::string_view separator, const Items&... items) {
        std::string result;
        (JoinTo(result, separator, items), ...);
        return result;
    }
    template <class Item>
    static void JoinTo(std::string& text, std::string_view separator, const Item& item) {
        if constexpr (std::ranges::range<Item> && !std::convertible_to<Item, std::string_view>) {
            for (const auto& element : item) JoinTo(text, separator, element);
        } else {
            if (!text.empty()) text += separator;
            if constexpr (std::convertible_to<Item, std::string_view>)
                text += item;
            else if constexpr (std::same_as<Item, OptText>)
                text += item.value_or("");
            else
                text += JString::ValueOf(item);
        }
    }

    // Pads to a width in UTF-8 bytes; the padding goes in front, or behind with left. Nothing is ever cut.
    static std::string FormatString(std::string_view text, int width, char32_t padding = U' ', bool left = false);
    static std::string FormatString(std::int64_t value, int width, char32_t padding = U' ', bool left = false) {
        return FormatString(JString::ValueOf(value), width, padding, left);
    }
    static std::string Format(std::int64_t value, int width, char32_t padding = U' ', bool left = false) { // the same
        return FormatString(value, width, padding, left);
    }

    // Printable ASCII as full-width characters.
    static std::string ToWideString(std::string_view text);

    // Whether Replace avoids a doubled honorific.
    static std::atomic<bool> SanSanRemove;
};

} // namespace lumistra::util
