/*
 * Checks that a town map survives being written and read again, and that a file cut short keeps
 * the cells before the cut. Both tests start from the small map of SmallTown, three cells wide and
 * two high.
 */
#include "world/town/TownMapFile.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TownMapFile SmallTown() {
    TownMapFile file;
    file.width = 3, file.height = 2;
    file.cells = {{5, 0}, {TownMapFile::NO_CHIP, 0}, {7, 2}, {1, 0}, {2, 0}, {300, 0}};
    file.rects1 = {{{1, 2}, {3, 4}}};
    file.points = {{0, 1}, {2, 0}};
    return file;
}

TEST(TownMapFile, ReadsWhatItWrites) {
    const TownMapFile file = TownMapFile::Read(SmallTown().Write());
    EXPECT_EQ(file.cells[2].chip, 7);
    EXPECT_EQ(file.cells[2].frame, 2);
    // The cells begin with the row of the highest y: index 2 ends the row y = 1, and index 3 opens
    // the row y = 0.
    EXPECT_EQ(file.TileOf(2), (Tile{2, 1}));
    EXPECT_EQ(file.cells[5].chip, 300);
    EXPECT_EQ(file.TileOf(3), (Tile{0, 0}));
    ASSERT_EQ(file.rects1.size(), 1u);
    EXPECT_EQ(file.rects1[0].to, (Tile{3, 4}));
    EXPECT_TRUE(file.rects2.empty());
    EXPECT_EQ(file.points, (std::vector<Tile>{{0, 1}, {2, 0}}));
}

TEST(TownMapFile, KeepsWhatStandsBeforeAnEarlyEnd) {
    const Bytes whole = SmallTown().Write();
    // Leaves the head of 4 bytes, three cells of 4 bytes each and one byte of the fourth, which
    // therefore counts as empty. Three bytes are not even a head.
    const TownMapFile half = TownMapFile::Read(std::span(whole).first(4 + 4 * 3 + 1));
    EXPECT_EQ(half.cells[2].chip, 7);
    EXPECT_EQ(half.cells[3].chip, TownMapFile::NO_CHIP);
    EXPECT_THROW(TownMapFile::Read(std::span(whole).first(3)), EOFException);
}

} // namespace
} // namespace lumistra
