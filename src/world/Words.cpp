/*
 * Turns Japanese source texts and plain numbers into what the player reads. Texts are translated
 * first and then have their placeholders filled, while amounts go through Unit, which decides
 * about separators, before a unit is put behind them.
 */
#include "world/Words.h"

#include "base/StringUtil.h"
#include "text/language/Language.h"
#include "world/GameConstants.h"

namespace lumistra {

using util::StringUtil;

bool Words::Jp() {
    return Language::Japanese();
}
bool Words::En() {
    return Language::English();
}

std::string Words::LT(std::string_view text) {
    return Language::TranslateText(text);
}
std::string Words::LT(std::string_view text, std::string_view arg) {
    return Replace(LT(text), arg);
}
std::string Words::Replace(std::string_view text, std::string_view arg) {
    // Without an argument the text keeps its placeholders.
    return arg.empty() ? std::string(text) : StringUtil::Replace(text, arg);
}
std::string Words::Replace(std::string_view text, std::string_view oldStr, std::string_view newStr) {
    return StringUtil::Replace(text, oldStr, newStr);
}

std::string Words::CommaSeparate(std::int64_t value) {
    std::string text = std::to_string(value);
    // Keeps a comma from following the minus sign: -123456 becomes "-123,456", not "-,123,456".
    const int first = value < 0 ? 1 : 0;
    for (int i = static_cast<int>(text.size()) - 3; i > first; i -= 3) text.insert(static_cast<std::size_t>(i), ",");
    return text;
}
std::string Words::Unit(std::int64_t value, bool cs) {
    return cs ? CommaSeparate(value) : std::to_string(value);
}
std::string Words::Format(std::string_view str, int len, char32_t padding) {
    return StringUtil::FormatString(str, len, padding);
}
std::string Words::YEN(std::string_view text, std::int64_t value, bool comma) {
    // Ten thousands become thousands, so 12 with "万円" gives "120k".
    if (text == "万円" || text == "万") return Unit(value * 10, comma) + "k";
    if (text == "円" || text == "\\") return Unit(value, comma);
    return Unit(value, comma) + std::string(text);
}
std::string Words::UNI(std::string_view text, std::int64_t value, bool comma) {
    if (Jp()) return Unit(value, comma) + std::string(text);
    // Outside Japanese a unit is dropped, but "万" anywhere in it still has to scale the number: 3
    // gives "30k".
    return text.find("万") == text.npos ? Unit(value, comma) : Unit(value * 10, comma) + "k";
}

std::string Words::YearsAndMonths(int months) {
    const int years = months / GameConstants::MONTHS_OF_A_YEAR, rest = months % GameConstants::MONTHS_OF_A_YEAR;
    // Also catches 0 months, the one case in which a zero is shown.
    if (years == 0) return LT("<0>ヶ月", rest);
    const std::string whole = LT(Jp() ? "<0>年" : "<0>年_2", years);
    return rest == 0 ? whole : whole + (Jp() ? "" : " ") + LT("<0>ヶ月", rest);
}

} // namespace lumistra
