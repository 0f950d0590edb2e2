/*
 * Builds two lists with the same numbering, one in Japanese and one in English, and a third that
 * tells how each table is cut into rows and cells. One counter runs through all calls, so their
 * order settles the number of each text.
 */
#include "tools/packer/TranslatorTemplate.h"

#include "base/StringUtil.h"
#include "text/language/BuiltInTexts.h"
#include "tools/packer/PackedFiles.h"

#include <vector>

namespace lumistra::packer {

namespace {

std::vector<std::string> Cut(std::string_view text, char separator) {
    return util::StringUtil::Split(text, std::string_view(&separator, 1), false, false, false);
}

} // namespace

void TranslatorTemplate::Add(std::string_view table, std::size_t row, std::size_t cell, std::string_view japanese,
                             std::string_view english) {
    // The counter goes up before the place is put together, so numbers begin at 1. The third text,
    // in row 4 and cell 1 of "talk", begins with "3,talk,4-1,".
    const std::string end = count_++ == 0 ? "" : "\n",
                      place = util::StringUtil::Join(",", count_, table, row) + "-" + std::to_string(cell) + ",";
    japanese_ += end + place + std::string(japanese);
    english_ += end + place + std::string(english);
}

// The game looks for the last of several equal texts first. Texts of more than a line have no place in this list.
void TranslatorTemplate::AddBuiltInTexts() {
    // The index counts down but stays the text's own place in its list, and left out texts use up
    // no number.
    for (const auto& texts : {text::BuiltInSoftLabels(), text::BuiltInTranslations()})
        for (std::size_t i = texts.size(); i-- > 0;)
            if (std::string_view(texts[i].japanese).find('\n') == std::string_view::npos)
                Add("lib.language", i, 0, texts[i].japanese, texts[i].english);
}

void TranslatorTemplate::AddFormat(std::string_view table, char rowEnd) {
    // The separators are written as character codes, since a real line end would break the list: a
    // table with rows ending in "|" gives "talk,124,9".
    formats_ +=
        (formats_.empty() ? "" : "\n") + util::StringUtil::Join(",", table, static_cast<int>(rowEnd), static_cast<int>('\t'));
}

void TranslatorTemplate::AddTexts(std::string_view table, std::string_view rows) {
    AddFormat(table, '\n');
    const std::vector<std::string> lines = Cut(rows, '\n');
    for (std::size_t row = 0; row < lines.size(); ++row) {
        const std::vector<std::string> cells = Cut(lines[row], '\t');
        // The cell is 1 for both languages, because the translation stands there in the packed row
        // and cell 0 is the key.
        Add(table, row, 1, cells.at(0), cells.at(1));
    }
}

void TranslatorTemplate::AddCopies(std::string_view table, std::string_view japanese, std::string_view english, char rowEnd) {
    AddFormat(table, rowEnd);
    const std::vector<std::string> japaneseRows = Cut(japanese, rowEnd), englishRows = Cut(english, rowEnd);
    for (std::size_t row = 0; row < englishRows.size(); ++row) {
        // Both copies must have the same shape: at() throws where the Japanese one lacks a row or
        // a cell. Cells that are equal, such as plain numbers, are not listed.
        const std::vector<std::string> from = Cut(japaneseRows.at(row), '\t'), to = Cut(englishRows[row], '\t');
        for (std::size_t cell = 0; cell < to.size(); ++cell)
            if (from.at(cell) != to[cell]) Add(table, row, cell, from[cell], to[cell]);
    }
}

void TranslatorTemplate::Write(const PackedFiles& files) const {
    files.Write("language_pack_template_ja.txt", japanese_);
    files.Write("language_pack_template_en.txt", english_);
    files.Write("language_pack_format.txt", formats_);
}

} // namespace lumistra::packer
