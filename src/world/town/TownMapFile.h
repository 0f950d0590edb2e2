#pragma once
// A town as its map file tells it. The game reads these files, the packer writes them.

#include "core/Array.h"
#include "world/tables/Places.h"

#include <cstdint>
#include <span>
#include <vector>

namespace lumistra {

struct TownMapFile {
    static constexpr int NO_CHIP = -1;
    struct Cell {
        int chip = NO_CHIP, frame = 0;
    };
    struct Rect {
        Tile from, to;
    };

    int width = 0, height = 0;
    std::vector<Cell> cells; // row by row, beginning with the town's last row
    // Nobody reads these yet. Their y counts from the last row down.
    std::vector<Rect> rects1, rects2;
    std::vector<Tile> points;

    // The tile that the cell with this number stands for.
    Tile TileOf(int cell) const { return {cell % width, height - 1 - cell / width}; }

    // Data that ends early gives what stands before its end. Without a size there is no town: that is a failure.
    static TownMapFile Read(std::span<const std::uint8_t> data);
    Bytes Write() const;
};

} // namespace lumistra
