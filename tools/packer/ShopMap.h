#pragma once
// The map of a new shop. Its ground is made of tiles; things stand on half tiles, counted from the lower left corner, of which
// each tile has two by two.

#include "tools/packer/TileRows.h"

#include <string>
#include <vector>

namespace lumistra::packer {

struct SourceBlock;

class ShopMap {
public:
    ShopMap(SourceBlock& block, const RowNumbers& numbers);

    std::string Packed() const;

private:
    static constexpr int NOTHING = -1;
    // Where a door leads from both of its halves.
    enum class Way { Right = 0, Down = 1 };
    struct Thing {
        int chip = NOTHING, frame = 0;
    };
    struct Area {
        int left, top, right, bottom;
    };

    void ReadThing(SourceLine& line);
    void ReadDoor(SourceLine& line);
    void ReadArea(SourceLine& line);
    Thing& PlaceOf(int x, int y, const SourceLine& line);
    // All half tiles on which nothing stands can be reached from where people appear.
    void CheckWays(const SourceLine& head) const;
    bool IsOpen(int x, int y, int nextX, int nextY) const;
    int RoomOf(int x, int y) const; // walls stand between different ones

    int Width() const { return tiles_.Width() * 2; }
    int Height() const { return tiles_.Height() * 2; }

    TileRows tiles_;
    int doorChip_, floorChip_, backyardChip_;
    std::vector<std::vector<Thing>> things_; // by height and then by x, of which the first one lies outside the left edge
    std::vector<Area> areas_;
};

} // namespace lumistra::packer
