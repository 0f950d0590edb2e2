#pragma once
// The map of a new shop. Its ground is made of tiles; things stand on half tiles, counted from the lower left corner, of which
// each tile has two by two.

#include "tools/packer/MapTables.h"
#include "tools/packer/TileRows.h"
#include "world/shop/ShopMapFile.h"

#include <string>

namespace lumistra::packer {

struct SourceBlock;

class ShopMap {
public:
    ShopMap(SourceBlock& block, const MapTables& tables);

    // Staff can come and rest, and guests find something to pay for.
    void CheckFurniture(const SourceLine& head) const;
    std::string Packed() const { return file_.Write(); }

private:
    // Where a door leads from its halves.
    enum class Way { Right = 0, Down = 1 };

    void ReadThing(SourceLine& line);
    void ReadDoor(SourceLine& line);
    void ReadArea(SourceLine& line);
    void ReadGround();
    void Put(int chip, HalfTile place, int frame, const SourceLine& line);
    void Cover(const ShelfColumns* thing, const ShopMapEntry& entry, const SourceLine& line);
    // All half tiles on which nothing stands can be reached from where people appear.
    void CheckWays(const SourceLine& head) const;
    bool IsOpen(HalfTile from, HalfTile to) const;
    int RoomOf(HalfTile place) const; // walls stand between different ones
    const ShopMapEntry* FindDoor(HalfTile place) const;
    bool IsCovered(HalfTile place) const { return covered_.Contains(place) && covered_.At(place); }

    int Width() const { return tiles_.Width() * 2; }
    int Height() const { return tiles_.Height() * 2; }

    const MapTables& tables_;
    TileRows tiles_;
    Grid<char> covered_; // half tiles on which something stands that is no door
    int doorChip_, floorChip_, backyardChip_;
    ShopMapFile file_;
};

} // namespace lumistra::packer
