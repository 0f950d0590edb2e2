/*
 * Writes lists of optional texts, up to three levels deep, into one text and reads them back.
 * GetString escapes each text and joins the levels with separators; the GetStrArray functions
 * split at one separator, hand each part to the next lower level and end in Unescape. Split leaves
 * the backslashes in place, because the lower levels still need them to tell a separator from a
 * sign of the text.
 */
#include "native/util/StringUtil.h"

#include <utility>

namespace lumistra::native::util {

namespace {

// Escape and Unescape must agree on these signs. Quotes are not among them, as Unescape removes
// the outer ones by position and leaves inner ones alone.
constexpr std::string_view ESCAPES = ",&@\\";

// The separator goes before each item but the first. An empty list therefore gives an empty text,
// just as a list of one missing text does.
template <class Items, class Print>
std::string Join(const Items& items, char separator, Print print) {
    std::string text;
    bool isFirst = true;
    for (const auto& item : items) {
        if (!std::exchange(isFirst, false)) text += separator;
        text += print(item);
    }
    return text;
}

} // namespace

// The text a,b becomes "a\,b" with its quotes, and a backslash is doubled.
std::string StringUtil::Escape(const OptText& text) {
    if (!text) return {};
    std::string element = "\"";
    for (const char sign : *text) {
        if (ESCAPES.find(sign) != std::string_view::npos) element += '\\';
        element += sign;
    }
    return element + '"';
}

// An empty element is a missing text, while a pair of quotes gives an empty one.
OptText StringUtil::Unescape(std::string_view element) {
    if (element.empty()) return std::nullopt;
    // The first and the last character go, whatever they are. The last may have several bytes.
    const auto isInnerByte = [](char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; };
    std::size_t begin = 0, last = element.size() - 1;
    utf8::Next(element, begin);
    while (last > 0 && isInnerByte(element[last])) --last;
    std::string text;
    // In "a\,b" the backslash is skipped and the comma after it is taken as it is, which gives
    // a,b. For an element of a single character begin lies behind last, so the loop does not run
    // and the text is empty.
    for (std::size_t i = begin; i < last; ++i) {
        if (ESCAPES.find(element[i]) != std::string_view::npos && i + 1 < element.size()) ++i; // a bare separator goes, too
        text += element[i];
    }
    return text;
}

// A backslash shields the byte after it, so a\,b,c splits into a\,b and c. There is one part more
// than separators that count; an empty text gives one empty part.
std::vector<std::string> StringUtil::Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    std::size_t start = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\\') {
            ++i;
        } else if (text[i] == separator) {
            parts.emplace_back(text.substr(start, i - start));
            start = i + 1;
        }
    }
    parts.emplace_back(text.substr(start));
    return parts;
}

std::string StringUtil::GetString(const Texts& texts) {
    return Join(texts, ',', &Escape);
}

std::string StringUtil::GetString(const std::vector<Texts>& lists) {
    return Join(lists, ',', [](const Texts& texts) { return Join(texts, '&', &Escape); });
}

std::string StringUtil::GetString(const std::vector<std::vector<Texts>>& lists) {
    return Join(lists, ',', [](const std::vector<Texts>& inner) {
        return Join(inner, '&', [](const Texts& texts) { return Join(texts, '@', &Escape); });
    });
}

// An empty text gives a list of one missing text, not an empty list, because Split returns one
// part for it.
std::optional<StringUtil::Texts> StringUtil::GetStrArray(const OptText& text) {
    if (!text) return std::nullopt;
    Texts texts;
    for (const std::string& part : Split(*text, ',')) texts.push_back(Unescape(part));
    return texts;
}

std::optional<std::vector<StringUtil::Texts>> StringUtil::GetStrArray2(const OptText& text) {
    if (!text) return std::nullopt;
    std::vector<Texts> lists;
    // GetStrArray gives none only for a missing text, and a part is a text, so there is a list to
    // dereference.
    for (const std::string& part : Split(*text, '&')) lists.push_back(*GetStrArray(part));
    return lists;
}

std::optional<std::vector<std::vector<StringUtil::Texts>>> StringUtil::GetStrArray3(const OptText& text) {
    if (!text) return std::nullopt;
    std::vector<std::vector<Texts>> lists;
    // The outermost level is cut first: "@" here, then "&" in GetStrArray2 and "," in GetStrArray.
    for (const std::string& part : Split(*text, '@')) lists.push_back(*GetStrArray2(part));
    return lists;
}

} // namespace lumistra::native::util
