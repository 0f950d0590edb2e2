#pragma once
// What the maps' packer knows of the game's tables: the names of chips, how much room things take, what towns are made of.

#include "game/data/columns/MapchipTownColumns.h"
#include "game/data/columns/ShelfColumns.h"
#include "tools/packer/DataTable.h"

#include <string>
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
