/*
 * Spells every source out in advance, so that finding a text takes a single hash lookup. The
 * constructor brings a row's colours to hex, derives a variant with closed tags and decimal
 * colours and from that one with the other wave dash, and passes them to Add, where the first
 * entry for a key wins. Whoever calls Find must bring the text to the same form, since the keys
 * made from rows have lost their position tag and, outside Japanese, their backslashes.
 */
#include "text/language/TranslationTable.h"

#include "base/StringEx.h"
#include "base/StringUtil.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <optional>

namespace lumistra::text {

namespace {

constexpr std::string_view COLOR_TAG = "<co=";

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}
bool IsUpperHex(char c) {
    return IsDigit(c) || (c >= 'A' && c <= 'F');
}
bool IsLowerHex(char c) {
    return IsDigit(c) || (c >= 'a' && c <= 'f');
}

// The text with the value of every colour tag replaced by what the function makes of it; where that is none, it stays.
template <class Rewrite>
std::string RewriteColors(std::string_view text, Rewrite&& rewrite) {
    std::string result;
    std::size_t done = 0;
    for (std::size_t tag; (tag = text.find(COLOR_TAG, done)) != text.npos;) {
        const std::size_t value = tag + COLOR_TAG.size(), end = text.find('>', value);
        if (end == text.npos) break;
        result += text.substr(done, value - done);
        // From here the search goes on behind the tag's opening even where the value stays; the
        // value is then copied with the next piece.
        done = value;
        if (const std::optional<std::string> changed = rewrite(text.substr(value, end - value))) {
            result += *changed;
            done = end;
        }
    }
    return result += text.substr(done);
}

bool Is(std::string_view value, bool (*test)(char)) {
    return !value.empty() && std::all_of(value.begin(), value.end(), test);
}

// "255,0,0" and "FF0000" both as "ff0000".
std::optional<std::string> ToHex(std::string_view value) {
    // Plain digits count as hex as well: "255" stays "255".
    if (Is(value, IsUpperHex)) return StringEx::ToLowerCase(value);
    if (value.find_first_not_of("0123456789, ") != value.npos) return std::nullopt;
    std::array<unsigned, 3> parts;
    char rest; // anything behind the third number
    const int count = std::sscanf(std::string(value).c_str(), "%3u ,%3u ,%3u %c", &parts[0], &parts[1], &parts[2], &rest);
    // A fourth hit means that something follows the third number: "1,2,3,4" gives 4 and is left as
    // it stands.
    if (count != 3) return std::nullopt;
    std::array<char, 32> text;
    std::snprintf(text.data(), text.size(), "%02x%02x%02x", parts[0], parts[1], parts[2]);
    return text.data();
}

// "ff0000" as "255,0,0".
std::optional<std::string> ToDecimal(std::string_view value) {
    // Fewer than six digits could leave a part unset, as the count of sscanf is not looked at
    // below.
    if (value.size() < 6 || !Is(value, IsLowerHex)) return std::nullopt;
    std::array<unsigned, 3> parts;
    std::sscanf(std::string(value).c_str(), "%2x%2x%2x", &parts[0], &parts[1], &parts[2]);
    return util::StringUtil::Join(",", static_cast<int>(parts[0]), static_cast<int>(parts[1]), static_cast<int>(parts[2]));
}

} // namespace

std::string_view WithoutPosition(std::string_view text) {
    const std::size_t end = text.starts_with("<po=") ? text.find('>') : text.npos;
    return end == text.npos ? text : text.substr(end + 1);
}

std::string YenForBackslash(std::string_view text) {
    return text.find('\\') == text.npos ? std::string(text) : util::StringUtil::Replace(text, "\\", "¥");
}

std::string AdjustMacroScope(std::string_view text) {
    static constexpr std::array<std::string_view, 3> OPENING = {COLOR_TAG, "<si=", "<st="}, CLOSING = {"</co>", "</si>", "</st>"};
    std::vector<std::string_view> open;
    for (std::size_t tag = text.find('<'); tag != text.npos; tag = text.find('<', tag + 1)) {
        const std::string_view rest = text.substr(tag);
        for (std::size_t i = 0; i < OPENING.size(); i++) {
            if (rest.starts_with(OPENING[i])) open.push_back(CLOSING[i]);
            if (!rest.starts_with(CLOSING[i])) continue;
            // A closing tag ends the innermost open one of its kind, even where other kinds
            // overlap it; one without an opening is passed over.
            const auto last = std::find(open.rbegin(), open.rend(), CLOSING[i]);
            // The base of a reverse iterator lies one behind its element, hence the step before
            // the conversion.
            if (last != open.rend()) open.erase(std::next(last).base());
        }
    }
    std::string result(text);
    // In the order of opening: a colour opened before a style is also closed before it.
    for (const std::string_view tag : open) result += tag;
    return result;
}

TranslationTable::TranslationTable(const TextRows& rows, bool isJapanese) {
    rows_.reserve(rows.size() * 2);
    for (const TextRow& row : rows) {
        if (row.size() < 2) continue;
        const std::string_view plain = WithoutPosition(row[1]);
        // Only a translation that lost a position tag has its open tags closed; the others are
        // kept as written.
        const std::string translation = plain.size() < row[1].size() ? AdjustMacroScope(plain) : row[1];

        // The view points into the temporary that RewriteColors returned, so it has to be copied
        // within this statement.
        const std::string source(WithoutPosition(RewriteColors(row[0], ToHex)));
        const std::string closed = RewriteColors(AdjustMacroScope(source), ToDecimal);
        Add(source, translation, isJapanese);                                             // as it stands, with colours in hex
        if (closed != source) Add(closed, translation, isJapanese);                       // with decimal colours
        const std::string dashed = util::StringUtil::Replace(closed, "\uFF5E", "\u301C"); // the two wave dashes
        if (dashed != closed) Add(dashed, translation, isJapanese);
    }
}

TranslationTable::TranslationTable(const TranslationTable& table, const TextMap& further) : rows_(table.rows_) {
    rows_.insert(further.begin(), further.end());
}

void TranslationTable::Add(std::string source, const std::string& translation, bool isJapanese) {
    if (isJapanese)
        rows_.try_emplace(std::move(source), translation);
    else
        rows_.try_emplace(YenForBackslash(source), YenForBackslash(translation));
}

const std::string* TranslationTable::Find(std::string_view source) const {
    const auto row = rows_.find(source);
    return row == rows_.end() ? nullptr : &row->second;
}

} // namespace lumistra::text
