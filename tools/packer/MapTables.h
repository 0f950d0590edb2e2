#pragma once
// What the maps' packer knows of the game's tables: the names of chips, how much room things take, what towns are made of.

#include "tools/packer/DataTable.h"
#include "world/tables/columns/MapchipTownColumns.h"
#include "world/tables/columns/ShelfColumns.h"

#include <vector>

namespace lumistra::packer {

struct MapTables {
    MapTables() = default;
    explicit MapTables(const std::vector<DataTable>& tables);

    const ShelfColumns* FindThing(int chip) const; // none for doors and grounds
    bool CheckTown(int chip, int flag) const;

    RowNumbers numbers;
    std::vector<ShelfColumns> things;
    std::vector<MapchipTownColumns> townChips;
};

} // namespace lumistra::packer
