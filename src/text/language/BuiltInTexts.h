#pragma once
// The texts of the framework's own screens, as the program carries them.

#include <array>
#include <span>

namespace lumistra::text {

struct BuiltInText {
    const char* japanese;
    const char* english;
};
// By column: Japanese, English, Simplified Chinese, Traditional Chinese, Korean, Thai. Missing ones are null.
struct MultiLanguageText {
    std::array<const char*, 6> columns;
};

std::span<const BuiltInText> BuiltInTranslations();
std::span<const BuiltInText> BuiltInSoftLabels();
std::span<const MultiLanguageText> MultiLanguageTexts();

} // namespace lumistra::text
