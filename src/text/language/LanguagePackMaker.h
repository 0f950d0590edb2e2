#pragma once
// Writes language packs for translators, from the template of all texts, and shortens them: what is numbered refers to the
// first of its kind, and what another pack already translates is taken from there. For developers.

#include "core/Utf8.h"

#include <string>
#include <string_view>

namespace lumistra {

struct LanguagePackMaker {
    struct Result {
        std::string file, data;
        OptText copy; // records that are translated already, where they were to be separate
    };
    // With the texts in Japanese or in English; while developers use a pack, with its translations.
    static Result MakeLangPackTemplate(bool japanese, int version, bool separate);

    struct Optimized {
        OptText fileFooter; // of the pack whose translations were taken
        std::string originalText, copyText;
    };
    static Optimized OptimizeLanguagePack(std::string_view data, std::string_view templateSource, bool separate);
};

} // namespace lumistra
