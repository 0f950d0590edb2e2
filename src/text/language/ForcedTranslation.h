#pragma once
// For developers who check a translation: rules that rewrite what no table translates, and rows from the game's text resources.

#include "text/language/TranslationTable.h"

#include <functional>
#include <regex>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::text {

class ForcedTranslation {
public:
    // Each line holds a pattern, a tab and its replacement, in which "$1" is what the pattern's first group found. In Japanese
    // only rules for Latin texts count.
    ForcedTranslation(std::string_view source, bool isJapanese);

    // The replacements are translated first.
    std::string Rewrite(const std::string& text, const std::function<std::string(const std::string&)>& translate) const;

    // What is different in the two languages, segment by segment.
    static TextMap ReadRows();

private:
    struct Rule {
        std::wregex pattern; // a wide character is a whole sign here
        std::string replacement;
    };
    std::vector<Rule> rules_;
};

} // namespace lumistra::text
