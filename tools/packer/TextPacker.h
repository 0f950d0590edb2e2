#pragma once
// Packs the tables of the game's data and all that is said and shown: in Japanese, and what it takes to show it in English.

#include "tools/packer/DataTable.h"
#include "tools/packer/TalkBook.h"
#include "tools/packer/TextTable.h"

#include <string>
#include <vector>

namespace lumistra::packer {

class PackedFiles;

class TextPacker {
public:
    explicit TextPacker(const std::string& folder);

    const TextTable& Texts() const { return texts_; } // of code and tables
    void Write(const PackedFiles& files) const;
    std::string EventIds() const; // the numbers of events by name, as a header for the game

private:
    std::vector<DataTable> tables_;
    TalkBook talks_, manual_;
    TextTable texts_, softKeys_;
};

} // namespace lumistra::packer
