#pragma once
// What a language pack is made of. A pack has no positions of its own: its records have numbers, and a template says where the
// texts of these numbers stand in the game's text resources. Lines and segments are counted from 0.
//     3,text,0-1&4-0,Sword    in the template: "Sword" is segment 1 of line 0 in text.txt, and segment 0 of line 4
//     "#00003","Schwert"      in the pack

#include "core/Ref.h"

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// How a text resource is cut into lines and segments.
struct LangPackFormat {
    std::string File;
    std::string LineCode, SegCode;
};

struct LangPackRecord {
    struct Position {
        int Line, Segment;
    };

    LangPackRecord(int id, std::string_view file) : Id(id), File(file) {}
    void AddPosition(int line, int segment) { Positions.push_back({line, segment}); }

    int Id;
    std::string File; // the resource's name without its ending, or "lib.language" for the program's own texts
    std::vector<Position> Positions;
    std::vector<std::string> From;                                      // the source, segment by segment
    Ref<std::vector<std::string>> To = New<std::vector<std::string>>(); // its translation; records may share one
};

using LangPackRecords = std::vector<Ref<LangPackRecord>>; // by number, with gaps

struct LangPackTemplate {
    static constexpr const char* LIBRARY = "lib.language";

    LangPackRecords records;
    std::map<std::string, std::vector<Ref<LangPackRecord>>, std::less<>> files; // in the order of the template

    static LangPackTemplate Read(std::string_view source);
};

// What a pack says about itself, but for its author, who is always "Omvara".
struct LanguagePackInfo {
    std::string Author, Code, Title, Appli, Version, Scale;
};

// A name as a text that can be translated and the numbering behind it.
struct NameElement {
    NameElement(std::string_view id, std::string_view src);
    static bool IsLocalize(char32_t c); // false for signs of a numbering
    std::string ToString() const { return Text + Footer; }

    std::string Id, Text, Footer;
};

namespace text {

// A language pack as it was saved, in any form of Unicode: its first sign tells which. Without one it is UTF-8.
std::string ReadPack(std::span<const std::uint8_t> data);

// One "key,value" of a pack, each without its quotes. The key may span lines that have no comma.
struct PackEntry {
    std::string key, value;
};
// The next entry, from the position on; false at the end. Throws where text without any comma remains.
bool NextEntry(std::string_view source, std::size_t& position, PackEntry& entry);
// Takes the text up to the next comma from the front, as the fields of a template stand. Throws where there is none.
std::string_view TakeField(std::string_view& line);
// The number behind "#", or none.
std::optional<int> RecordNumber(std::string_view key);

std::string PackId(int id); // as packs write it, with five digits

// The value of a formula that joins and cuts the translations of other records.
std::string EvaluateFormula(std::string_view formula, const LangPackRecords& records);

} // namespace text

// The pack as the template's records, for tools.
LangPackRecords ReadLangPackRecords(std::string_view langSource);

} // namespace lumistra
