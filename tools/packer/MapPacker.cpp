/*
 * Packs towns and shops into one archive of maps by name. The tables are read once and serve all
 * maps. Read can be called for several files, while CheckForms and Write look at what has been
 * gathered, so they belong after the last Read.
 */
#include "tools/packer/MapPacker.h"

#include "services/JarWriter.h"
#include "tools/packer/PackedFiles.h"
#include "tools/packer/ShopMap.h"
#include "tools/packer/Source.h"
#include "tools/packer/TableRecords.h"
#include "tools/packer/TownMap.h"
#include "world/tables/columns/StoreFormColumns.h"

namespace lumistra::packer {

namespace {

Bytes PackTown(SourceBlock& block, const MapTables& tables) {
    const TownMap town(block, tables);
    town.CheckPlan(block.head);
    return town.Packed();
}

Bytes PackShop(SourceBlock& block, const MapTables& tables) {
    const ShopMap shop(block, tables);
    shop.CheckFurniture(block.head);
    return Bytes(AsBytes(shop.Packed()));
}

} // namespace

// chips_ is built from tables_, which works because tables_ is declared first in the class.
MapPacker::MapPacker(const std::string& tables) : tables_(DataTable::ReadAll(tables)), chips_(tables_) {}

void MapPacker::Read(const std::string& file) {
    for (SourceBlock& block : ReadBlocks(file, ReadSource(file))) {
        const bool isTown = block.head.Accept("town");
        if (!isTown && !block.head.Accept("shop")) block.head.Fail("a map is a town or a shop");
        const std::string name = block.head.Text();
        block.head.End();
        const Bytes map = isTown ? PackTown(block, chips_) : PackShop(block, chips_);
        // Towns and shops share one set of names, across all files read.
        if (!maps_.emplace(name, map).second) block.head.Fail("there are two maps " + name);
    }
}

void MapPacker::CheckForms() const {
    for (const DataTable& table : tables_) {
        if (table.Name() != StoreFormColumns::TABLE) continue;
        // Forms marked as test data may name maps that don't exist. form.id_ is used as the row's
        // number to find the line to blame.
        for (const StoreFormColumns& form : ReadRecords<StoreFormColumns>(table, chips_.numbers))
            for (const std::string& name : form.mapFileName_)
                if (!form.Check(StoreFormColumns::FLAG_TESTDATA) && !maps_.contains(name))
                    table.Place(form.id_).Fail("mapFileName_: there is no map " + name);
    }
}

void MapPacker::Write(const PackedFiles& files) const {
    // The maps come sorted by name, whatever order they were read in.
    JarWriter archive;
    for (const auto& [name, map] : maps_) archive.Add(name + ".gmap", map);
    files.Write("map.dat", archive.Write());
}

} // namespace lumistra::packer
