/*
 * Searches, compares and splits the plain text that Get answers. The searches turn it into UTF-16
 * units, narrow these to the asked range and hand that part to a small find function, so Search
 * alone checks ranges and converts places. Split works on the UTF-8 bytes instead and steps over
 * whole characters, so that no separator is looked for inside one. Indexes that callers see are
 * therefore units, while the offsets within Split are bytes and stay there.
 */
#include "services/XString.h"

#include "base/StringEx.h"

#include <functional>

namespace lumistra {

namespace {

// Both the text and what is wanted must pass through here with the same comparison, or they would
// not match. Going to capitals and then to small letters also joins letters that differ in small
// form but share a capital.
std::u16string Units(std::string_view text, ComparisonType comparison) {
    if (comparison == ComparisonType::Exact) return utf8::ToUnits(text);
    return utf8::ToUnits(StringEx::ToLowerCase(StringEx::ToUpperCase(text)));
}

// Applies find to count units from begin on and answers the place in the whole text, or -1.
int Search(const std::u16string& units, int begin, int count, auto find) {
    // Comes before the casts below, which would turn a negative number into a huge one.
    CheckRange(begin, count, units.size());
    const std::size_t found =
        find(std::u16string_view(units).substr(static_cast<std::size_t>(begin), static_cast<std::size_t>(count)));
    // The find function counts from the start of the part: with begin 4, a hit at 2 is place 6 of
    // the whole text.
    return found == std::u16string_view::npos ? -1 : begin + static_cast<int>(found);
}

int SearchText(std::string_view text, std::string_view wanted, int begin, int count, ComparisonType comparison, auto find) {
    const std::u16string units = Units(wanted, comparison);
    return Search(Units(text, comparison), begin, count, [&](std::u16string_view part) { return find(part, units); });
}

// The length of the separator that stands at the position, or 0.
std::size_t SeparatorAt(std::string_view text, std::size_t position, std::span<const std::string> separators) {
    // Without separators one white-space character counts, by its length in bytes, so two spaces
    // in a row have an empty part between them.
    if (separators.empty()) {
        std::size_t end = position;
        return utf8::IsWhiteSpace(utf8::Next(text, end)) ? end - position : 0;
    }
    // The first match in the caller's order wins, not the longest: with "-" before "--", the text
    // "--" holds two separators. An empty separator would match everywhere without moving on, so
    // it is passed over.
    for (const std::string& separator : separators)
        if (!separator.empty() && text.substr(position).starts_with(separator)) return separator.size();
    return 0;
}

} // namespace

std::optional<XString> XString::ValueOf(const OptBytes& bytes) {
    return bytes ? std::optional<XString>(utf8::Clean(AsText(*bytes))) : std::nullopt;
}

bool XString::Equals(std::string_view text, ComparisonType comparison) const {
    return comparison == ComparisonType::IgnoreCase ? EqualsIgnoreCase(text) : Equals(text);
}
bool XString::StartsWith(std::string_view text, ComparisonType comparison) const {
    const int length = StringEx::Length(text);
    // The length is compared first, since Substring could not cut more units than there are.
    return length <= Length() && Substring(0, length).Equals(text, comparison);
}
bool XString::EndsWith(std::string_view text, ComparisonType comparison) const {
    const int length = StringEx::Length(text);
    return length <= Length() && Substring(Length() - length).Equals(text, comparison);
}

int XString::IndexOf(char16_t unit, int startIndex, int count) const {
    return Search(ToCharArray(), startIndex, count, [unit](std::u16string_view part) { return part.find(unit); });
}
int XString::IndexOf(std::string_view text, int startIndex, int count, ComparisonType comparison) const {
    return SearchText(Get(), text, startIndex, count, comparison,
                      [](std::u16string_view part, const std::u16string& wanted) { return part.find(wanted); });
}
int XString::IndexOfAny(std::u16string_view anyOf, int startIndex, int count) const {
    return Search(ToCharArray(), startIndex, count, [anyOf](std::u16string_view part) { return part.find_first_of(anyOf); });
}

int XString::LastIndexOf(char16_t unit, int startIndex, int count) const {
    // startIndex is the last unit of the range, which reaches back from there: 9 with a count of 4
    // covers units 6 to 9. The other backward searches count the same way.
    return Search(ToCharArray(), startIndex - count + 1, count, [unit](std::u16string_view part) { return part.rfind(unit); });
}
int XString::LastIndexOf(std::string_view text, int startIndex, int count, ComparisonType comparison) const {
    return SearchText(Get(), text, startIndex - count + 1, count, comparison,
                      [](std::u16string_view part, const std::u16string& wanted) { return part.rfind(wanted); });
}
int XString::LastIndexOfAny(std::u16string_view anyOf, int startIndex, int count) const {
    return Search(ToCharArray(), startIndex - count + 1, count,
                  [anyOf](std::u16string_view part) { return part.find_last_of(anyOf); });
}

std::vector<XString> XString::Split(std::span<const std::string> separators, int count, SplitOptions options) const {
    if (count < 0) ThrowOutOfRange(count, ALL);
    // One plain copy for the whole run; the views below point into it.
    const std::string text = Get();
    const bool dropsEmpty = options == SplitOptions::RemoveEmpty;
    std::vector<XString> parts;
    std::size_t begin = 0;
    const auto add = [&](std::size_t end) {
        if (end > begin || !dropsEmpty) parts.emplace_back(std::string_view(text).substr(begin, end - begin));
    };
    // In the last part separators are text, except at its start when empty parts are dropped.
    for (std::size_t position = 0; position < text.size();) {
        const std::size_t length = SeparatorAt(text, position, separators);
        // Once count - 1 parts exist, the rest stays together. With RemoveEmpty a separator right
        // at the start of a part is still skipped: "a,,b,c" in two parts gives "a" and "b,c",
        // otherwise "a" and ",b,c".
        const bool isLastPart = static_cast<int>(parts.size()) >= count - 1, isDropped = dropsEmpty && position == begin;
        if (length == 0 || (isLastPart && !isDropped)) {
            utf8::Next(text, position);
            continue;
        }
        add(position);
        begin = position += length;
    }
    // What follows the last separator, even if empty: "a," gives "a" and "" unless empty parts are
    // dropped. A count of 0 gives no parts at all.
    if (count > 0) add(text.size());
    return parts;
}

std::vector<XString> XString::Split(std::u32string_view separators, int count, SplitOptions options) const {
    std::vector<std::string> texts;
    // Each character is a separator of its own, and an empty list still means white space.
    for (const char32_t separator : separators) texts.push_back(JString::ValueOf(separator));
    return Split(std::span<const std::string>(texts), count, options);
}

std::u16string XString::ToCharArray(int startIndex, int length) const {
    std::u16string units(static_cast<std::size_t>(length), u'\0');
    GetChars(startIndex, startIndex + length, units, 0);
    return units;
}

int XString::GetHashCode() const {
    // Equal texts hash alike within one run, but std::hash promises no fixed values beyond it, so
    // the result must not be stored.
    return static_cast<int>(std::hash<std::string>()(Get()));
}

} // namespace lumistra
