/*
 * Collects pairs of a text and its translation, checks them as a whole and joins them to the
 * packed table. Rows may come from a file or one by one from elsewhere, and Check belongs after
 * the last of them, since it compares rows with each other. Packed relies on that check when it
 * drops repeated texts.
 */
#include "tools/packer/TextTable.h"

#include "base/StringUtil.h"
#include "core/Utf8.h"
#include "engine/FontFace.h"
#include "text/language/TranslationTable.h"
#include "tools/packer/Source.h"
#include "tools/packer/TextSize.h"

#include <algorithm>
#include <map>
#include <set>

namespace lumistra::packer {

namespace {

constexpr std::string_view NAMED_PLACEHOLDERS[] = {"name", "town", "money", "heart", "coin"};

// What the game fills in: "<0>" and named ones. Sorted, each once.
std::vector<std::string> Placeholders(std::string_view text) {
    std::vector<std::string> found;
    for (std::size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        // Without a closing sign the tag reaches to the end of the text. In "<0>" the signs stand
        // at 0 and 2, which leaves the one character "0".
        const std::string_view tag = text.substr(at + 1, std::min(text.find('>', at), text.size()) - at - 1);
        const bool isNumber = !tag.empty() && tag.find_first_not_of("0123456789") == tag.npos;
        const bool isNamed =
            std::find(std::begin(NAMED_PLACEHOLDERS), std::end(NAMED_PLACEHOLDERS), tag) != std::end(NAMED_PLACEHOLDERS);
        if (isNumber || isNamed) found.emplace_back(tag);
    }
    // Sorting and dropping repeats lets a translation put placeholders in another order or use one
    // twice, but not leave one out.
    std::sort(found.begin(), found.end());
    found.erase(std::unique(found.begin(), found.end()), found.end());
    return found;
}

std::string WithoutGlyph(std::string_view text, std::string_view fontName) {
    const Ptr<const engine::FontFace> font = engine::FontFace::Find(fontName);
    std::string missing;
    for (const char32_t sign : utf8::ToCodePoints(text)) {
        // A glyph without width counts as missing too.
        if (!font->HasGlyph(sign) || font->Width(sign) == 0) utf8::Append(missing, sign);
    }
    return missing;
}

// Two buttons side by side have one text, which is cut at a tab.
bool HasWideButton(const std::string& text, bool isEnglish) {
    constexpr int WIDTH = 84;
    // This is a backslash and a "t" as written in the source, not a tab sign. A text without it is
    // no pair of buttons and passes at any width.
    const std::vector<std::string> buttons = util::StringUtil::Split(text, "\\t");
    return buttons.size() > 1 && std::ranges::any_of(buttons, [&](const std::string& button) {
               return TextSize(isEnglish).LongestLine(button) > WIDTH;
           });
}

} // namespace

void TextTable::Read(const std::string& file) {
    for (const SourceRow& row : ReadRows(file)) {
        if (row.cells.size() != 2) row.place.Fail("a text, a tab and its translation are expected");
        Add(row.cells[0], row.cells[1], row.place);
    }
}

void TextTable::Add(const std::string& source, const std::string& translation, const SourceLine& place) {
    // The place is kept as words, because the rows that Read goes through are gone by the time
    // Check reports a fault.
    rows_.push_back({source, translation, place.Place()});
}

void TextTable::Check() const {
    std::map<std::string_view, const Row*> first; // by source
    Faults faults;
    for (const Row& row : rows_) {
        const std::string fault = FaultOf(row);
        if (!fault.empty()) faults.Add(row.place, fault);
        // emplace keeps the earlier entry, so the first row of a text is compared with itself and
        // passes, and later ones are compared with that first row.
        const Row* const known = first.emplace(row.source, &row).first->second;
        if (known->translation != row.translation) faults.Add(row.place, "the text has another translation in " + known->place);
    }
    // Texts are looked up twice on their way to the screen.
    for (const Row& row : rows_) {
        // This needs a loop of its own, as the text that equals a translation may stand in a later
        // row. With "A" to "B" and "B" to "C", "A" would end up as "C". A text that is its own
        // translation does no harm.
        if (row.translation != row.source && first.contains(row.translation))
            faults.Add(row.place, "the translation would be translated again");
    }
    faults.Tell();
}

// Tells only the first fault of a row. Empty and badly encoded texts are sorted out first, because
// the later steps take the texts apart into signs.
std::string TextTable::FaultOf(const Row& row) const {
    if (row.source.empty()) return "the text is missing";
    if (row.translation.empty()) return "the translation is missing";
    if (!utf8::IsValid(row.source) || !utf8::IsValid(row.translation)) return "the row is no valid UTF-8";
    if (Placeholders(row.source) != Placeholders(row.translation)) return "the placeholders differ";
    for (const std::string& text : {row.source, row.translation}) {
        if (text::AdjustMacroScope(text) != text) return "a tag is not closed in \"" + text + "\"";
    }
    if (HasWideButton(row.source, false) || HasWideButton(row.translation, true)) return "a button is wider than 84 pixels";
    const std::string missing = WithoutGlyph(row.source, "Fonts/default-ja") + WithoutGlyph(row.translation, "Fonts/default-en");
    return missing.empty() ? "" : "the font has no \"" + missing + "\"";
}

std::string TextTable::TooWide() const {
    constexpr int SPARE = 12; // pixels
    std::string list;
    for (const Row& row : rows_) {
        const int before = TextSize(false).LongestLine(row.source);
        const int after = TextSize(true).LongestLine(row.translation);
        // A quarter more and 12 pixels are let pass: for a text of 80 pixels the limit is 112, and
        // 113 is listed.
        if (after <= before * 5 / 4 + SPARE) continue;
        list += row.place + ": " + std::to_string(before) + " -> " + std::to_string(after) + ": " + row.source + " -> " +
                row.translation + "\n";
    }
    return list;
}

std::string TextTable::Packed() const {
    std::string text;
    std::set<std::string_view> sources;
    for (const Row& row : rows_) {
        // Of equal texts only the first row is packed; after Check the others say the same. Line
        // ends stand between rows and not after the last, so that cutting the table at them yields
        // no empty row.
        if (sources.insert(row.source).second) text += (text.empty() ? "" : "\n") + row.source + '\t' + row.translation;
    }
    return text;
}

} // namespace lumistra::packer
