#pragma once
// The map of a town: a picture of tiles. Streets find their shapes themselves.

#include "core/Array.h"
#include "tools/packer/MapTables.h"
#include "tools/packer/TileRows.h"

namespace lumistra::packer {

struct SourceBlock;

class TownMap {
public:
    TownMap(SourceBlock& block, const MapTables& tables);

    // The train finds its way, and the first look at the town shows a place for a shop.
    void CheckPlan(const SourceLine& head) const;
    Bytes Packed() const;

private:
    bool Has(Tile tile, int flag) const { return tables_.CheckTown(tiles_.At(tile.x, tile.y), flag); }
    int CountRailways() const; // from edge to edge

    const MapTables& tables_;
    TileRows tiles_;
};

} // namespace lumistra::packer
