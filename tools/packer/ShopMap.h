#pragma once
// The map of a new shop. Its ground is made of tiles; things stand on half tiles, counted from the lower left corner, of which
// each tile has two by two.

#include "game/sim/shop/ShopMapFile.h"
#include "tools/packer/TileRows.h"

#include <string>

namespace lumistra::packer {

struct SourceBlock;

class ShopMap {
public:
    ShopMap(SourceBlock& block, const RowNumbers& numbers);

    std::string Packed() const { return file_.Write(); }

private:
    static constexpr int NOTHING = -1;
    // Where a door leads from its halves.
    enum class Way { Right = 0, Down = 1 };

    void ReadThing(SourceLine& line);
    void ReadDoor(SourceLine& line);
    void ReadArea(SourceLine& line);
    void ReadGround();
    void Put(int chip, HalfTile place, int frame, const SourceLine& line);
    // All half tiles on which nothing stands can be reached from where people appear.
    void CheckWays(const SourceLine& head) const;
    bool IsOpen(HalfTile from, HalfTile to) const;
    int RoomOf(HalfTile place) const; // walls stand between different ones
    const ShopMapEntry* FindThing(HalfTile place) const;

    int Width() const { return tiles_.Width() * 2; }
    int Height() const { return tiles_.Height() * 2; }

    TileRows tiles_;
    int doorChip_, floorChip_, backyardChip_;
    ShopMapFile file_;
};

} // namespace lumistra::packer
