#include "tools/packer/TownMap.h"

#include "game/sim/town/TownMapFile.h"
#include "tools/packer/Source.h"

namespace lumistra::packer {

TownMap::TownMap(SourceBlock& block, const RowNumbers& numbers) : tiles_(numbers, "mapchip_town") {
    for (SourceLine& line : block.lines) {
        if (!tiles_.ReadLine(line)) line.Fail("\"" + line.Text() + "\" is none of tile and row");
        line.End();
    }
    if (tiles_.Height() == 0) block.head.Fail("the town has no rows");
}

Bytes TownMap::Packed() const {
    TownMapFile file;
    file.width = tiles_.Width(), file.height = tiles_.Height();
    file.cells.resize(static_cast<std::size_t>(file.width * file.height));
    for (int i = 0; i < file.width * file.height; ++i) {
        const Tile tile = file.TileOf(i);
        file.cells[static_cast<std::size_t>(i)].chip = tiles_.At(tile.x, tile.y);
    }
    return file.Write();
}

} // namespace lumistra::packer
