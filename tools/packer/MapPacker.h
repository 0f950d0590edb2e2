#pragma once
// Packs the maps of towns and shops.

#include "core/Array.h"
#include "tools/packer/DataTable.h"

#include <map>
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
    std::map<std::string, Bytes> maps_; // by name
};

} // namespace lumistra::packer
