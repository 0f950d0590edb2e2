#include "tools/packer/MapPacker.h"

#include "services/JarWriter.h"
#include "tools/packer/PackedFiles.h"
#include "tools/packer/ShopMap.h"
#include "tools/packer/Source.h"
#include "tools/packer/TownMap.h"

namespace lumistra::packer {

MapPacker::MapPacker(const std::string& tables) {
    for (const char* name : {"mapchip_main", "mapchip_town"}) DataTable(tables + "/" + name + ".tsv").AddNumbers(chips_);
}

void MapPacker::Read(const std::string& file) {
    for (SourceBlock& block : ReadBlocks(file, ReadSource(file))) {
        const bool isTown = block.head.Accept("town");
        if (!isTown && !block.head.Accept("shop")) block.head.Fail("a map is a town or a shop");
        const std::string name = block.head.Text();
        block.head.End();
        const Bytes map = isTown ? TownMap(block, chips_).Packed() : Bytes(AsBytes(ShopMap(block, chips_).Packed()));
        if (!maps_.emplace(name, map).second) block.head.Fail("there are two maps " + name);
    }
}

void MapPacker::Write(const PackedFiles& files) const {
    JarWriter archive;
    for (const auto& [name, map] : maps_) archive.Add(name + ".gmap", map);
    files.Write("map.dat", archive.Write());
}

} // namespace lumistra::packer
