/*
 * Reads all texts and tables when it is constructed and packs them when Write is called, so faults
 * in the text lists show up before anything is written. Write first numbers the named rows of
 * talks and tables and has the rules checked against them. Then it fills the archive and the
 * translators' template side by side, from the same packed strings. The header makers at the end
 * depend only on the tables, not on a call of Write.
 */
#include "tools/packer/TextPacker.h"

#include "services/JarWriter.h"
#include "tools/packer/PackedFiles.h"
#include "tools/packer/TableRules.h"
#include "tools/packer/TranslatorTemplate.h"

#include <cctype>

namespace lumistra::packer {

namespace {

const std::string ENGLISH = "english.lproj/"; // entries that only English finds

} // namespace

TextPacker::TextPacker(const std::string& folder)
    : tables_(DataTable::ReadAll(folder + "/tables")), talks_(folder + "/talk.txt", TalkBook::TALK),
      manual_(folder + "/manual.txt", TalkBook::MANUAL) {
    texts_.Read(folder + "/text.tsv");
    // The tables add their texts before the check, so one text with two translations is found even
    // where text.tsv has one and a table the other. Soft keys are checked apart and may translate
    // the same text differently.
    for (const DataTable& table : tables_) table.AddTexts(texts_);
    texts_.Check();
    softKeys_.Read(folder + "/softkey.tsv");
    softKeys_.Check();
}

void TextPacker::Write(const PackedFiles& files) const {
    RowNumbers numbers;
    talks_.AddNumbers(numbers);
    for (const DataTable& table : tables_) table.AddNumbers(numbers);
    // The numbers of talks and of all tables must be complete here, because the rules and each
    // Packed below get the same map.
    TableRules(tables_, talks_, numbers).Check();

    JarWriter archive;
    TranslatorTemplate translators;
    // Only English gets these rows: the Japanese text is itself the key that is looked up.
    const auto addTexts = [&](const std::string& table, const std::string& rows) {
        archive.Add(ENGLISH + table + ".txt", rows);
        translators.AddTexts(table, rows);
    };
    const auto addCopies = [&](const std::string& table, const std::string& japanese, const std::string& english, char rowEnd) {
        archive.Add(table + ".txt", japanese);
        archive.Add(ENGLISH + table + ".txt", english);
        translators.AddCopies(table, japanese, english, rowEnd);
    };
    // The template counts its texts in the order of these calls. Another order would give other
    // numbers to the texts, and language packs name them by number.
    translators.AddBuiltInTexts();
    addTexts("text", texts_.Packed());
    addTexts("softkey", softKeys_.Packed());
    // The template cuts the packed talks at this sign to find their rows, so it must be the one
    // that ends rows in the packed text.
    addCopies("talk", talks_.Packed(false), talks_.Packed(true), '|');
    addCopies("manual", manual_.PackedPages(false), manual_.PackedPages(true), '|');
    for (const DataTable& table : tables_) {
        if (table.HasEnglishCopy())
            addCopies(table.Name(), table.Packed(numbers, false), table.Packed(numbers, true), '\n');
        else
            archive.Add(table.Name() + ".txt", table.Packed(numbers, false));
    }
    files.Write("xls.dat", archive.Write());
    translators.Write(files);

    // There are no packs of further languages; these say so.
    files.Write("language.dat", JarWriter().Write());
    files.Write("VuvevUvurary.resource.langpack.bytes", JarWriter().Write());
}

std::string TextPacker::Constants(std::string_view table, std::string_view prefix) const {
    std::string text;
    for (const DataTable& each : tables_) {
        if (each.Name() != table) continue;
        // A map of its own keeps the rows of other tables out of the constants.
        RowNumbers numbers;
        each.AddNumbers(numbers);
        for (const auto& [name, number] : numbers) {
            // Cuts off the table and the colon: "events:rain" becomes "rain", then RAIN, and with
            // its prefix EVENT_RAIN.
            std::string constant = name.substr(table.size() + 1);
            for (char& letter : constant) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
            text += "    static constexpr int " + std::string(prefix) + constant + " = " + std::to_string(number) + ";\n";
        }
    }
    return text;
}

std::string TextPacker::EventIds() const {
    return "#pragma once\n// The numbers of the game's events. The build writes this file.\n\nnamespace lumistra {\n\n"
           "struct EventIds {\n" +
           Constants("events", "EVENT_") + "};\n\n} // namespace lumistra\n";
}

std::string TextPacker::ThingIds() const {
    return "#pragma once\n// The numbers of things and goods. The build writes this file.\n\nnamespace lumistra {\n\n"
           "struct ThingIds {\n" +
           Constants("shelfData", "SHELF_") + Constants("goods", "GOODS_") + "};\n\n} // namespace lumistra\n";
}

} // namespace lumistra::packer
