#pragma once
// Writes language packs for translators, from the template of all texts. For developers. The packs are made shorter: what
// another pack translates already is taken from there, and names that only differ in their number refer to the first of them:
//     "#00012","Sword 1"          "#00012","Sword 1"
//     "#00013","Sword 2"    =>    "#00013","=MID(#00012,1,-1)&'2'"

#include "core/Utf8.h"

#include <string>
#include <string_view>

namespace lumistra {

struct LanguagePackMaker {
    struct Result {
        std::string file, data;
        OptText copy; // records that are translated already, where they were to be separate
    };
    // With the texts in Japanese or in English; while developers use a pack, with its translations. Version 119 is 1.19. Only
    // Japanese texts without a pack can be separated.
    static Result MakeLangPackTemplate(bool japanese, int version, bool separate);

    struct Optimized {
        OptText fileFooter; // "fr" where translations were taken from pack_fr.csv
        std::string originalText, copyText;
    };
    static Optimized OptimizeLanguagePack(std::string_view data, std::string_view templateSource, bool separate);
};

} // namespace lumistra
