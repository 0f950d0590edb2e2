#include "tools/packer/TextTable.h"

#include "base/StringUtil.h"
#include "core/Utf8.h"
#include "engine/FontFace.h"
#include "text/language/TranslationTable.h"
#include "text/richtext/Tags.h"
#include "tools/packer/Source.h"

#include <algorithm>
#include <map>

namespace lumistra::packer {

namespace {

constexpr std::string_view COMMENT = "# ";

constexpr std::string_view NAMED_PLACEHOLDERS[] = {"name", "town", "money", "heart", "coin"};

// What the game fills in: "<0>" and named ones. Sorted, each once.
std::vector<std::string> Placeholders(std::string_view text) {
    std::vector<std::string> found;
    for (std::size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        const std::string_view tag = text.substr(at + 1, std::min(text.find('>', at), text.size()) - at - 1);
        const bool isNumber = !tag.empty() && tag.find_first_not_of("0123456789") == tag.npos;
        const bool isNamed =
            std::find(std::begin(NAMED_PLACEHOLDERS), std::end(NAMED_PLACEHOLDERS), tag) != std::end(NAMED_PLACEHOLDERS);
        if (isNumber || isNamed) found.emplace_back(tag);
    }
    std::sort(found.begin(), found.end());
    found.erase(std::unique(found.begin(), found.end()), found.end());
    return found;
}

std::string WithoutGlyph(std::string_view text) {
    const Ptr<const engine::FontFace> font = engine::FontFace::Find("Fonts/default-en");
    std::string missing;
    for (const char32_t sign : utf8::ToCodePoints(text)) {
        if (!font->HasGlyph(sign) || font->Width(sign) == 0) utf8::Append(missing, sign);
    }
    return missing;
}

int LongestLine(std::string text, std::string_view fontName) {
    const Ptr<const engine::FontFace> font = engine::FontFace::Find(fontName);
    for (const char* lineBreak : {"<br>", "\\n"}) text = util::StringUtil::Replace(text, lineBreak, "\n");
    int longest = 0, width = 0;
    for (const char32_t sign : utf8::ToCodePoints(text::RemoveTags(text))) {
        width = sign == U'\n' ? 0 : width + font->Width(sign);
        longest = std::max(longest, width);
    }
    return longest;
}

} // namespace

void TextTable::Read(const std::string& file) {
    const std::string content = ReadSource(file);
    std::string_view rest = content;
    for (int number = 1; !rest.empty(); ++number) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        if (line.empty() || line.starts_with(COMMENT)) continue;
        const SourceLine place(file, number, {});
        const std::size_t tab = line.find('\t');
        if (tab == line.npos || line.find('\t', tab + 1) != line.npos)
            place.Fail("a text, a tab and its translation are expected");
        rows_.push_back(
            {std::string(line.substr(0, tab)), std::string(line.substr(tab + 1)), file + ":" + std::to_string(number)});
    }
}

void TextTable::Check() const {
    std::map<std::string_view, std::string_view> places;
    std::string faults;
    const auto add = [&](const Row& row, const std::string& fault) {
        faults += (faults.empty() ? "" : "\n") + row.place + ": " + fault;
    };
    for (const Row& row : rows_) {
        const std::string fault = FaultOf(row);
        if (!fault.empty()) add(row, fault);
        const auto [place, isNew] = places.emplace(row.source, row.place);
        if (!isNew) add(row, "the text stands in " + std::string(place->second) + " already");
    }
    // Texts are looked up twice on their way to the screen.
    for (const Row& row : rows_) {
        if (row.translation != row.source && places.contains(row.translation))
            add(row, "the translation would be translated again");
    }
    if (!faults.empty()) throw SourceException(faults);
}

std::string TextTable::FaultOf(const Row& row) const {
    if (row.source.empty()) return "the text is missing";
    if (row.translation.empty()) return "the translation is missing";
    if (!utf8::IsValid(row.source) || !utf8::IsValid(row.translation)) return "the row is no valid UTF-8";
    if (Placeholders(row.source) != Placeholders(row.translation)) return "the placeholders differ";
    for (const std::string& text : {row.source, row.translation}) {
        if (text::AdjustMacroScope(text) != text) return "a tag is not closed in \"" + text + "\"";
    }
    const std::string missing = WithoutGlyph(row.translation);
    return missing.empty() ? "" : "the font has no \"" + missing + "\"";
}

std::string TextTable::TooWide() const {
    constexpr int SIZE = 12, SPARE = 12; // pixels
    std::string list;
    for (const Row& row : rows_) {
        const int before = LongestLine(row.source, "Fonts/default-ja") * SIZE / engine::FontFace::EM;
        const int after = LongestLine(row.translation, "Fonts/default-en") * SIZE / engine::FontFace::EM;
        if (after <= before * 5 / 4 + SPARE) continue;
        list += row.place + ": " + std::to_string(before) + " -> " + std::to_string(after) + ": " + row.source + " -> " +
                row.translation + "\n";
    }
    return list;
}

std::string TextTable::Packed() const {
    std::string text;
    for (const Row& row : rows_) text += (text.empty() ? "" : "\n") + row.source + '\t' + row.translation;
    return text;
}

} // namespace lumistra::packer
