#pragma once
// Packs the tables of the game's data and all that is said and shown: in Japanese, and what it takes to show it in English.

#include "tools/packer/DataTable.h"
#include "tools/packer/TalkBook.h"
#include "tools/packer/TextTable.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra::packer {

class PackedFiles;

class TextPacker {
public:
    explicit TextPacker(const std::string& folder);

    const TextTable& Texts() const { return texts_; } // of code and tables
    void Write(const PackedFiles& files) const;
    // Headers for the game with the numbers of rows by name: of events, and of what stands in shops.
    std::string EventIds() const;
    std::string ThingIds() const;

private:
    std::string Constants(std::string_view table, std::string_view prefix) const;

    std::vector<DataTable> tables_;
    TalkBook talks_, manual_;
    TextTable texts_, softKeys_;
};

} // namespace lumistra::packer
