#include "tools/packer/TextPacker.h"

#include "services/JarWriter.h"
#include "tools/packer/PackedFiles.h"
#include "tools/packer/TableRules.h"

#include <cctype>

namespace lumistra::packer {

namespace {

const std::string ENGLISH = "english.lproj/"; // entries that only English finds

} // namespace

TextPacker::TextPacker(const std::string& folder)
    : tables_(DataTable::ReadAll(folder + "/tables")), talks_(folder + "/talk.txt", TalkBook::TALK),
      manual_(folder + "/manual.txt", TalkBook::MANUAL) {
    texts_.Read(folder + "/text.tsv");
    for (const DataTable& table : tables_) table.AddTexts(texts_);
    texts_.Check();
    softKeys_.Read(folder + "/softkey.tsv");
    softKeys_.Check();
}

void TextPacker::Write(const PackedFiles& files) const {
    RowNumbers numbers;
    talks_.AddNumbers(numbers);
    for (const DataTable& table : tables_) table.AddNumbers(numbers);
    TableRules(tables_, talks_, numbers).Check();

    JarWriter archive;
    for (const DataTable& table : tables_) {
        archive.Add(table.Name() + ".txt", table.Packed(numbers, false));
        if (table.HasEnglishCopy()) archive.Add(ENGLISH + table.Name() + ".txt", table.Packed(numbers, true));
    }
    archive.Add("talk.txt", talks_.Packed(false));
    archive.Add(ENGLISH + "talk.txt", talks_.Packed(true));
    archive.Add("manual.txt", manual_.PackedPages(false));
    archive.Add(ENGLISH + "manual.txt", manual_.PackedPages(true));
    archive.Add(ENGLISH + "text.txt", texts_.Packed());
    archive.Add(ENGLISH + "softkey.txt", softKeys_.Packed());
    files.Write("xls.dat", archive.Write());

    // There are no packs of further languages; these say so.
    files.Write("language.dat", JarWriter().Write());
    files.Write("language_pack_format.txt", "text,10,9");
    files.Write("VuvevUvurary.resource.langpack.bytes", JarWriter().Write());
}

std::string TextPacker::Constants(std::string_view table, std::string_view prefix) const {
    std::string text;
    for (const DataTable& each : tables_) {
        if (each.Name() != table) continue;
        RowNumbers numbers;
        each.AddNumbers(numbers);
        for (const auto& [name, number] : numbers) {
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
