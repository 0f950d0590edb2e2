// Packs the readable sources of the game's content into the files that the game reads.

#include "core/CheckValue.h"
#include "engine/Files.h"
#include "tools/packer/ArtPacker.h"
#include "tools/packer/MapPacker.h"
#include "tools/packer/PackedFiles.h"
#include "tools/packer/SoundPacker.h"
#include "tools/packer/Source.h"
#include "tools/packer/TextPacker.h"

#include <cstdio>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace {

using namespace lumistra;
using namespace lumistra::packer;

// Runs one packing job for each call of the program. main looks up the first word in KINDS and
// hands the two folders after it to that row's function. The art, maps, sound and text jobs read
// their sources and write to BUILD/Data; art and text also write headers with ids to
// BUILD/generated. The files job reads what lies in the data folder, so it has to run after the
// others.
constexpr int WRONG_OPTIONS = 2;
constexpr const char* USAGE = "packer art|maps|sound|text SOURCES BUILD\n"
                              "  packs one kind of content from its folder of sources into BUILD/Data\n"
                              "packer files BUILD/Data BUILD\n"
                              "  lists all packed files, so that the program sees whether they are whole\n"
                              "packer widths SOURCES BUILD\n"
                              "  lists English texts that need much more room than the Japanese ones\n";

// Gives paths with the folder in front, ready to be read. A folder without descriptions is an
// error, so that a wrong path can't pass as an empty pack.
std::vector<std::string> DescriptionsIn(const std::string& folder) {
    std::vector<std::string> files;
    for (const std::string& name : engine::Files::List(folder)) {
        if (name.ends_with(".txt")) files.push_back(folder + "/" + name);
    }
    if (files.empty()) throw SourceException(folder + ": there is no text file");
    return files;
}

// Art and maps are checked against the tables.
std::string TablesBeside(const std::string& sources) {
    // From content/art this makes content/text/tables. The path must not end in a slash:
    // parent_path would then take off just the slash and stay inside content/art.
    return (std::filesystem::path(sources).parent_path() / "text" / "tables").string();
}

void PackArt(const std::string& sources, const std::string& build) {
    ArtPacker packer((art::Drawings(sources)));
    for (const std::string& file : DescriptionsIn(sources)) packer.Read(file);
    // Needs the sets of all descriptions, so it follows the loop. It comes before the first write,
    // so an exception here leaves the build folder untouched.
    PictureRules(DataTable::ReadAll(TablesBeside(sources)), packer.Sets()).Check();
    packer.Write(PackedFiles(build + "/Data"));
    PackedFiles(build + "/generated").Write("ContentIds.h", packer.Ids().Header());
}

void PackText(const std::string& sources, const std::string& build) {
    const TextPacker packer(sources);
    packer.Write(PackedFiles(build + "/Data"));
    PackedFiles(build + "/generated").Write("EventIds.h", packer.EventIds());
    PackedFiles(build + "/generated").Write("ThingIds.h", packer.ThingIds());
}

void PackMaps(const std::string& sources, const std::string& build) {
    MapPacker packer(TablesBeside(sources));
    for (const std::string& file : DescriptionsIn(sources)) packer.Read(file);
    packer.CheckForms();
    packer.Write(PackedFiles(build + "/Data"));
}

void PackSound(const std::string& sources, const std::string& build) {
    SoundPacker(DescriptionsIn(sources)).Write(PackedFiles(build + "/Data"));
}

void ListFiles(const std::string& data, const std::string&) {
    constexpr const char* LIST = "files.txt";
    std::vector<std::string> names = engine::Files::List(data);
    // The list of an earlier run must neither count nor be listed: with three packed files and an
    // old list, the first line is still 3.
    std::erase(names, LIST);
    std::string lines = std::to_string(names.size()) + "\n";
    for (const std::string& name : names) {
        const Bytes file = engine::Files::Read(data + "/" + name).value();
        // The path is relative to BUILD, whatever folder was given as data.
        lines += std::to_string(CheckValue(AsText(file))) + " Data/" + name + "\n";
    }
    engine::Files::Write(data + "/" + LIST, AsBytes(lines));
}

// Packs nothing.
void ListWideTexts(const std::string& sources, const std::string&) {
    // fputs, not printf, as a percent sign in a text must not be taken for a format.
    std::fputs(TextPacker(sources).Texts().TooWide().c_str(), stdout);
}

struct Kind {
    std::string_view name;
    void (*pack)(const std::string& sources, const std::string& build);
};
// A new kind needs a row here and its lines in USAGE.
constexpr Kind KINDS[] = {{"art", PackArt},   {"maps", PackMaps},   {"sound", PackSound},
                          {"text", PackText}, {"files", ListFiles}, {"widths", ListWideTexts}};

} // namespace

int main(int count, char** arguments) {
    const std::span words(arguments, static_cast<std::size_t>(count));
    for (const Kind& kind : KINDS) {
        // Four words are the program, the kind and two folders. The count is tested first, so that
        // words[1] is read only if it exists.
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
