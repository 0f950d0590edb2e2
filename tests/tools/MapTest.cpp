/*
 * Tests how shop and town maps written as rows of letters are packed, and which faults are told.
 * The first tests use Chips, a small table of tile numbers, so that the expected output can be
 * followed by hand. The last one runs MapPacker with the game's own tables over STREET, in which
 * FaultWith changes one line at a time.
 */
#include "tests/tools/SourceFolder.h"
#include "tools/packer/MapPacker.h"
#include "tools/packer/ShopMap.h"
#include "tools/packer/Source.h"
#include "tools/packer/TownMap.h"

#include <gtest/gtest.h>

namespace lumistra::packer {
namespace {

const MapTables& Chips() {
    static const MapTables tables = [] {
        MapTables chips;
        chips.numbers = {{"mapchip_main:pavement", 1}, {"mapchip_main:floor", 2},     {"mapchip_main:backyard", 3},
                         {"mapchip_main:door", 4},     {"mapchip_main:register", 10}, {"mapchip_main:rack", 11},
                         {"mapchip_town:plain", 34},   {"mapchip_town:rail_y", 0},    {"mapchip_town:vacant", 33}};
        return chips;
    }();
    return tables;
}

constexpr const char* SHOP = R"(shop small
  tile B backyard
  tile S floor
  tile p pavement
  row BSp
  row ppp
  door -1 2 right
  door 1 3 right
)";

template <class Map>
std::string FailureOf(const std::string& source) {
    // This stands outside the try, so a source that cannot even be split into blocks fails the
    // test with its exception.
    std::vector<SourceBlock> blocks = ReadBlocks("a.txt", source);
    try {
        Map(blocks[0], Chips()).Packed();
    } catch (const SourceException& e) {
        return e.Message();
    }
    return "";
}

TEST(ShopMap, WritesThingsGroundAndPlacesOfPeople) {
    std::vector<SourceBlock> blocks =
        ReadBlocks("a.txt", std::string(SHOP) + "  door 2 2 down\n  put rack 3 3 2\n  people 0 0 0 1\n  people 5 1 5 0\n");
    // The shop of 3 by 2 tiles is written as 7 columns and 4 rows of half tiles. Half tile x y
    // goes to column x + 1 and row 3 - y, counted from 0: rack 3 3 2 becomes 11&2 in column 4 of
    // row 0. The first line after the head has the things, the second the ground. The places of
    // people are written with the smaller row first, so 0 0 0 1 becomes 1,2,1,3.
    EXPECT_EQ(ShopMap(blocks[0], Chips()).Packed(), "shop\n"
                                                    "-1&0,-1&0,4&0,-1&0,11&2,-1&0,-1&0\t4&0,-1&0,-1&0,4&1,4&1,-1&0,-1&0\t"
                                                    "-1&0,-1&0,-1&0,-1&0,-1&0,-1&0,-1&0\t-1&0,-1&0,-1&0,-1&0,-1&0,-1&0,-1&0\n"
                                                    "-1&0,-1&0,-1&0,-1&0,-1&0,-1&0,-1&0\t-1&0,3&0,-1&0,2&0,-1&0,1&0,-1&0\t"
                                                    "-1&0,-1&0,-1&0,-1&0,-1&0,-1&0,-1&0\t-1&0,1&0,-1&0,1&0,-1&0,1&0,-1&0\n"
                                                    "0\n"
                                                    "1,2,1,3&6,2,6,3");
}

TEST(TownMap, WritesItsTilesFromTheTop) {
    std::vector<SourceBlock> blocks =
        ReadBlocks("a.txt", "town t\n tile . plain\n tile l rail_y\n tile v vacant\n row .l\n row vl\n");
    // Numbers take two bytes, the high one first. After the width and height of 2 come four bytes
    // for each tile, so the 33 of the second row lies eight bytes behind the 34 of the first.
    EXPECT_EQ(TownMap(blocks[0], Chips()).Packed(),
              (Bytes{0, 2, 0, 2, 0, 34, 0, 0, 0, 0, 0, 0, 0, 33, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
}

TEST(Maps, TellFileAndLineOfWhatIsWrong) {
    const std::string shop = SHOP, people = "  people 0 0 0 1\n  people 5 1 5 0\n";
    EXPECT_EQ(FailureOf<ShopMap>(shop + people), "a.txt:1: nobody gets to the half tile 0 2");
    EXPECT_EQ(FailureOf<ShopMap>(shop), "a.txt:1: people need two places to appear at, to walk from one to the other");
    EXPECT_EQ(FailureOf<ShopMap>(shop + "  put rack 1 3\n"), "a.txt:9: something stands there already");
    EXPECT_EQ(FailureOf<ShopMap>("shop s\n tile B backyard\n tile S floor\n row SB\n door 1 0 right\n"),
              "a.txt:5: a door between two rooms stands in the back yard and leads right or down from there");
    EXPECT_EQ(FailureOf<ShopMap>(shop + "  put organ 0 2\n"), "a.txt:9: there is no mapchip_main:organ");
    EXPECT_EQ(FailureOf<TownMap>("town t\n tile . plain\n row ..\n row .\n"), "a.txt:4: the row is not as long as the first one");
    EXPECT_EQ(FailureOf<TownMap>("town t\n row x\n"), "a.txt:2: no tile line explains \"x\"");
}

constexpr const char* STREET = R"(shop mini0
  tile B backyard
  tile S floor
  tile p pavement
  row BSSSp
  row BSSSp
  row BSSSp
  row ppppp
  door -1 4 right
  door 1 4 right
  door 4 2 down
  put register 6 3 0
  put rack 3 7 0
  put rack 5 7 0
  put staff_room 0 7 0
  people 0 0 0 1
  people 9 0 9 1

town town0
  tile . plain
  tile l rail_y
  tile m own_0
  tile v vacant
  row l..
  row lmv
)";

// What the packer says of a town and a shop, with the game's own tables, when one line reads otherwise.
std::string FaultWith(const std::string& line, const std::string& instead) {
    const test::SourceFolder folder;
    std::string source = STREET;
    // A line that is not in STREET makes replace throw out_of_range, so a mistyped case fails the
    // test. An empty one is found at 0 and changes nothing.
    source.replace(source.find(line), line.size(), instead);
    MapPacker packer(LUMISTRA_SOURCE "/content/text/tables");
    try {
        packer.Read(folder.Add("a.txt", source));
        packer.CheckForms();
    } catch (const SourceException& e) {
        return e.Message().substr(e.Message().rfind('/') + 1);
    }
    return "";
}

TEST(Maps, AreRefusedWhenNobodyCouldPlayThere) {
    // The unchanged STREET still brings a fault, as it has no mini1, which a row of the tables
    // asks for. The floor takes the half tiles 2 to 7 across, and the till is two wide: from 6 it
    // reaches the edge of the room, and from 7 it would stick out.
    const struct {
        const char *line, *instead, *fault;
    } cases[] = {
        {"", "", "storeFormData.tsv:3: mapFileName_: there is no map mini1"},
        {"put register 6 3", "put register 7 3", "a.txt:12: the room is too small for it"},
        {"put rack 5 7", "put rack 7 3", "a.txt:14: something stands there already"},
        {"door 1 4 right", "door 0 4 right", "a.txt:10: another door touches this one"},
        {"  door -1 4 right\n", "", "a.txt:1: the staff need a door of their own, at x -1"},
        {"  put staff_room 0 7 0\n", "", "a.txt:1: there is no staff room"},
        {"  put rack 3 7 0\n", "", "a.txt:1: a new shop has two places for goods"},
        {"  put register 6 3 0\n", "", "a.txt:1: there is no till"},
        {"row l..", "row ...", "a.txt:19: one straight railway from edge to edge is expected"},
        {"row lmv", "row l.v", "a.txt:19: one place of a shop is expected, at which the first look goes"},
        {"row lmv", "row lm.", "a.txt:19: the first look at the town shows no vacant plot"},
    };
    for (const auto& [line, instead, fault] : cases) EXPECT_EQ(FaultWith(line, instead), fault);
}

} // namespace
} // namespace lumistra::packer
