/*
 * Reads a town from its picture, checks that it can be played and packs its tiles. The constructor
 * only makes sure that there are rows; CheckPlan judges the railway and the shop and has to be
 * called separately. Tiles count from the bottom left, though the picture is read from the top.
 */
#include "tools/packer/TownMap.h"

#include "tools/packer/Source.h"
#include "world/town/TownMapFile.h"

namespace lumistra::packer {

TownMap::TownMap(SourceBlock& block, const MapTables& tables) : tables_(tables), tiles_(tables.numbers, "mapchip_town") {
    for (SourceLine& line : block.lines) {
        if (!tiles_.ReadLine(line)) line.Fail("\"" + line.Text() + "\" is none of tile and row");
        line.End();
    }
    if (tiles_.Height() == 0) block.head.Fail("the town has no rows");
}

int TownMap::CountRailways() const {
    // The tile is passed by value, as it walks on by one step at a time until one without a line
    // turns up or the far edge is reached.
    const auto isWhole = [&](Tile tile, const Tile& step, int length) {
        for (int i = 0; i < length; ++i, tile = tile + step)
            if (!Has(tile, MapchipTownColumns::FLAG_LINE)) return false;
        return true;
    };
    int railways = 0;
    // Each whole column or row adds one. A column and a row that cross make two, which CheckPlan
    // refuses.
    for (int x = 0; x < tiles_.Width(); ++x) railways += isWhole({x, 0}, {0, 1}, tiles_.Height());
    for (int y = 0; y < tiles_.Height(); ++y) railways += isWhole({0, y}, {1, 0}, tiles_.Width());
    return railways;
}

void TownMap::CheckPlan(const SourceLine& head) const {
    if (CountRailways() != 1) head.Fail("one straight railway from edge to edge is expected");
    int marks = 0;
    bool isVacantBeside = false;
    for (int y = 0; y < tiles_.Height(); ++y) {
        for (int x = 0; x < tiles_.Width(); ++x) {
            if (!Has({x, y}, MapchipTownColumns::FLAG_STORE)) continue;
            ++marks;
            for (const Tile& step : FACING_STEPS) {
                const Tile next = Tile{x, y} + step;
                // This must be tested before Has, because At does not check its range and a shop
                // may stand at the edge.
                const bool isInTown = next.x >= 0 && next.y >= 0 && next.x < tiles_.Width() && next.y < tiles_.Height();
                isVacantBeside |= isInTown && Has(next, MapchipTownColumns::FLAG_VACANT);
            }
        }
    }
    if (marks != 1) head.Fail("one place of a shop is expected, at which the first look goes");
    if (!isVacantBeside) head.Fail("the first look at the town shows no vacant plot");
}

Bytes TownMap::Packed() const {
    TownMapFile file;
    file.width = tiles_.Width(), file.height = tiles_.Height();
    file.cells.resize(file.width * file.height);
    for (int i = 0; i < file.width * file.height; ++i) {
        // The file decides which tile a cell stands for, so the order of cells is settled in one
        // place.
        const Tile tile = file.TileOf(i);
        file.cells[i].chip = tiles_.At(tile.x, tile.y);
    }
    return file.Write();
}

} // namespace lumistra::packer
