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

std::string TextPacker::EventIds() const {
    const std::string table = "events:";
    RowNumbers numbers;
    for (const DataTable& each : tables_) each.AddNumbers(numbers);
    std::string text =
        "#pragma once\n// The numbers of the game's events. The build writes this file.\n\nnamespace lumistra {\n\n"
        "struct EventIds {\n";
    for (const auto& [name, number] : numbers) {
        if (!name.starts_with(table)) continue;
        std::string constant = "EVENT_" + name.substr(table.size());
        for (char& letter : constant) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
        text += "    static constexpr int " + constant + " = " + std::to_string(number) + ";\n";
    }
    return text + "};\n\n} // namespace lumistra\n";
}

} // namespace lumistra::packer
