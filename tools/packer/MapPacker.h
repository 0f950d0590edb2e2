#pragma once
// Packs the maps of towns and shops.

#include "services/JarWriter.h"
#include "tools/packer/DataTable.h"

#include <string>

namespace lumistra::packer {

class PackedFiles;

class MapPacker {
public:
    explicit MapPacker(const std::string& tables); // the folder of those whose rows the maps name

    void Read(const std::string& file);
    void Write(const PackedFiles& files) const;

private:
    RowNumbers chips_;
    JarWriter archive_;
};

} // namespace lumistra::packer
