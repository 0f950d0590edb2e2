#pragma once
// The texts of the framework's own screens, as the program carries them.

#include <array>
#include <optional>
#include <span>
#include <string_view>

namespace lumistra::text {

struct BuiltInText {
    const char* japanese;
    const char* english;
};

enum TextColumn { JAPANESE, ENGLISH, SIMPLIFIED_CHINESE, TRADITIONAL_CHINESE, KOREAN, THAI, TEXT_COLUMNS };
struct MultiLanguageText {
    std::array<const char*, TEXT_COLUMNS> columns; // missing ones are null
};

std::optional<TextColumn> ColumnOf(std::string_view code); // of a language, if it has one

std::span<const BuiltInText> BuiltInTranslations();
std::span<const BuiltInText> BuiltInSoftLabels();        // of the two soft keys, where a word may read differently
std::span<const MultiLanguageText> MultiLanguageTexts(); // with a language pack these come before the others

} // namespace lumistra::text
