/*
 * Gathers the names of all rows and keeps the records of the two tables that maps need.
 */
#include "tools/packer/MapTables.h"

#include "tools/packer/TableRecords.h"

#include <algorithm>

namespace lumistra::packer {

MapTables::MapTables(const std::vector<DataTable>& tables) {
    // All names come first, because a record may name a row of a later table.
    for (const DataTable& table : tables) table.AddNumbers(numbers);
    for (const DataTable& table : tables) {
        if (table.Name() == ShelfColumns::TABLE) things = ReadRecords<ShelfColumns>(table, numbers);
        if (table.Name() == MapchipTownColumns::TABLE) townChips = ReadRecords<MapchipTownColumns>(table, numbers);
    }
}

// Gives the first match; the pointer holds as long as things is not changed.
const ShelfColumns* MapTables::FindThing(int chip) const {
    const auto thing = std::ranges::find(things, chip, &ShelfColumns::mapchipDataId_);
    return thing == things.end() ? nullptr : &*thing;
}

bool MapTables::CheckTown(int chip, int flag) const {
    // A chip outside the table has no flags.
    return chip >= 0 && chip < std::ssize(townChips) && townChips[chip].Check(flag);
}

} // namespace lumistra::packer
