#pragma once
// The file of a shop's inside: its floor, the things that stand there at first, and where guests appear. The game reads what
// the packer writes.

#include "world/tables/Grid.h"
#include "world/tables/Places.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// A door, a road piece or an object. The frame is its facing, for doors how people pass (AutoDoor::ALONG_...).
struct ShopMapEntry {
    int id = -1; // row of the map chip
    HalfTile at; // x is -1 for doors in the outer edge
    int frame = 0;
};

struct ShopMapFile {
    struct Ground {
        int id = -1, frame = 0;
    };
    struct Area {
        int column1 = 0, row1 = 0, column2 = 0, row2 = 0; // corners, as cells of the text
    };

    int width = 0, height = 0; // in tiles
    std::vector<ShopMapEntry> entries;
    Grid<Ground> ground;
    std::vector<Area> areas;
    std::string error; // why reading ended early; what was read before stays

    static ShopMapFile Read(std::string_view text);
    std::string Write() const;
};

} // namespace lumistra
