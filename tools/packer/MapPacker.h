#pragma once
// Packs the maps of towns and shops.

#include "core/Array.h"
#include "tools/packer/MapTables.h"

#include <map>
#include <string>
#include <vector>

namespace lumistra::packer {

class PackedFiles;

class MapPacker {
public:
    explicit MapPacker(const std::string& tables); // the folder of the game's tables

    void Read(const std::string& file);
    void CheckForms() const; // every form of shop has its maps
    void Write(const PackedFiles& files) const;

private:
    std::vector<DataTable> tables_;
    MapTables chips_;
    std::map<std::string, Bytes> maps_; // by name
};

} // namespace lumistra::packer
