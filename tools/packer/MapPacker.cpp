#include "tools/packer/MapPacker.h"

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
        const std::string entry = block.head.Text() + ".gmap";
        if (isTown)
            archive_.Add(entry, TownMap(block, chips_).Packed());
        else
            archive_.Add(entry, ShopMap(block, chips_).Packed());
    }
}

void MapPacker::Write(const PackedFiles& files) const {
    files.Write("map.dat", archive_.Write());
}

} // namespace lumistra::packer
