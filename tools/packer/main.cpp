// Packs the readable sources of the game's content into the files that the game reads.

#include "engine/Files.h"
#include "services/JarWriter.h"
#include "tools/packer/ArtPacker.h"
#include "tools/packer/DataTable.h"
#include "tools/packer/PackedFiles.h"
#include "tools/packer/SoundPacker.h"
#include "tools/packer/Source.h"
#include "tools/packer/TalkBook.h"
#include "tools/packer/TextTable.h"

#include <cstdio>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace {

using namespace lumistra;
using namespace lumistra::packer;

constexpr int WRONG_OPTIONS = 2;
constexpr const char* USAGE = "packer art|sound|text SOURCES BUILD\n"
                              "  packs one kind of content from its folder of sources into BUILD/Data\n"
                              "packer widths SOURCES BUILD\n"
                              "  lists English texts that need much more room than the Japanese ones\n";

std::vector<std::string> DescriptionsIn(const std::string& folder) {
    std::vector<std::string> files;
    for (const std::string& name : engine::Files::List(folder)) {
        if (name.ends_with(".txt")) files.push_back(folder + "/" + name);
    }
    return files;
}

void PackArt(const std::string& sources, const std::string& build) {
    ArtPacker packer((art::Drawings(sources)));
    for (const std::string& file : DescriptionsIn(sources)) packer.Read(file);
    packer.Write(PackedFiles(build + "/Data"));
    PackedFiles(build + "/generated").Write("ContentIds.h", packer.Ids().Header());
}

std::vector<DataTable> ReadTables(const std::string& folder) {
    std::vector<DataTable> tables;
    for (const std::string& name : engine::Files::List(folder)) {
        if (name.ends_with(".tsv")) tables.emplace_back(folder + "/" + name);
    }
    return tables;
}

// The game's data in Japanese, and what it needs to show itself in English. There are no packs of further languages.
void PackText(const std::string& sources, const std::string& build) {
    const std::string english = "english.lproj/";
    TextTable texts, softKeys;
    texts.Read(sources + "/text.tsv");
    softKeys.Read(sources + "/softkey.tsv");
    softKeys.Check();

    const std::vector<DataTable> tables = ReadTables(sources + "/tables");
    const TalkBook talks(sources + "/talk.txt", TalkBook::TALK), manual(sources + "/manual.txt", TalkBook::MANUAL);
    RowNumbers numbers;
    talks.AddNumbers(numbers);
    for (const DataTable& table : tables) table.AddNumbers(numbers);

    JarWriter archive;
    for (const DataTable& table : tables) {
        table.AddTexts(texts);
        archive.Add(table.Name() + ".txt", table.Packed(numbers, false));
        if (table.HasEnglishCopy()) archive.Add(english + table.Name() + ".txt", table.Packed(numbers, true));
    }
    archive.Add("talk.txt", talks.Packed(false));
    archive.Add(english + "talk.txt", talks.Packed(true));
    archive.Add("manual.txt", manual.PackedPages(false));
    archive.Add(english + "manual.txt", manual.PackedPages(true));
    texts.Check();
    archive.Add(english + "text.txt", texts.Packed());
    archive.Add(english + "softkey.txt", softKeys.Packed());

    const PackedFiles files(build + "/Data");
    files.Write("xls.dat", archive.Write());
    files.Write("language.dat", JarWriter().Write());
    files.Write("language_pack_format.txt", "text,10,9");
    files.Write("VuvevUvurary.resource.langpack.bytes", JarWriter().Write());
}

void PackSound(const std::string& sources, const std::string& build) {
    SoundPacker(DescriptionsIn(sources)).Write(PackedFiles(build + "/Data"));
}

// Packs nothing.
void ListWideTexts(const std::string& sources, const std::string&) {
    TextTable table;
    table.Read(sources + "/text.tsv");
    std::fputs(table.TooWide().c_str(), stdout);
}

struct Kind {
    std::string_view name;
    void (*pack)(const std::string& sources, const std::string& build);
};
constexpr Kind KINDS[] = {{"art", PackArt}, {"sound", PackSound}, {"text", PackText}, {"widths", ListWideTexts}};

} // namespace

int main(int count, char** arguments) {
    const std::span words(arguments, static_cast<std::size_t>(count));
    for (const Kind& kind : KINDS) {
        if (words.size() != 4 || kind.name != words[1]) continue;
        try {
            kind.pack(words[2], words[3]);
            return 0;
        } catch (const Exception& e) {
            std::fprintf(stderr, "%s\n", e.Message().c_str());
            return 1;
        }
    }
    std::fputs(USAGE, stderr);
    return WRONG_OPTIONS;
}
