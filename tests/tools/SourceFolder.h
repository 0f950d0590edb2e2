#pragma once
// A folder of content sources for a test, and the folder into which they are packed, where the program reads them.

#include "core/Array.h"
#include "tests/support/DataFolder.h"
#include "tools/packer/PackedFiles.h"

#include <string>
#include <string_view>

namespace lumistra::test {

class SourceFolder {
public:
    SourceFolder();

    std::string Add(std::string_view name, std::string_view text) const; // answers its path
    // A sheet in which every pixel's colour tells where it is.
    void AddSheet(std::string_view name, int width, int height) const;
    std::string PathOf(std::string_view name) const { return data_.Path() + "/content/" + std::string(name); }
    packer::PackedFiles Packed() const { return packer::PackedFiles(data_.Path() + "/program/Data"); }

private:
    DataFolder data_;
};

} // namespace lumistra::test
