#pragma once
// The texts of the framework's own screens, as the program carries them.

#include <array>
#include <span>

namespace lumistra::text {

struct BuiltInText {
    const char* japanese;
    const char* english;
};

enum TextColumn { JAPANESE, ENGLISH, SIMPLIFIED_CHINESE, TRADITIONAL_CHINESE, KOREAN, THAI, TEXT_COLUMNS };
struct MultiLanguageText {
    std::array<const char*, TEXT_COLUMNS> columns; // missing ones are null
};

std::span<const BuiltInText> BuiltInTranslations();
std::span<const BuiltInText> BuiltInSoftLabels();
std::span<const MultiLanguageText> MultiLanguageTexts();

} // namespace lumistra::text
