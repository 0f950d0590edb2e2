#include "tools/packer/ShopMap.h"
#include "tools/packer/Source.h"
#include "tools/packer/TownMap.h"

#include <gtest/gtest.h>

namespace lumistra::packer {
namespace {

const RowNumbers CHIPS{{"mapchip_main:pavement", 1}, {"mapchip_main:floor", 2},     {"mapchip_main:backyard", 3},
                       {"mapchip_main:door", 4},     {"mapchip_main:register", 10}, {"mapchip_main:rack", 11},
                       {"mapchip_town:plain", 34},   {"mapchip_town:rail_y", 0},    {"mapchip_town:vacant", 33}};

constexpr const char* SHOP = R"(shop small
  tile B backyard
  tile S floor
  tile p pavement
  row BSp
  row ppp
  door -1 2 right
  door 1 2 right
)";

template <class Map>
std::string FailureOf(const std::string& source) {
    std::vector<SourceBlock> blocks = ReadBlocks("a.txt", source);
    try {
        Map(blocks[0], CHIPS).Packed();
    } catch (const SourceException& e) {
        return e.Message();
    }
    return "";
}

TEST(ShopMap, WritesThingsGroundAndPlacesOfPeople) {
    std::vector<SourceBlock> blocks =
        ReadBlocks("a.txt", std::string(SHOP) + "  door 2 2 down\n  put rack 3 3 2\n  people 0 0 0 1\n  people 5 1 5 0\n");
    EXPECT_EQ(ShopMap(blocks[0], CHIPS).Packed(), "shop\n"
                                                  "-1&0,-1&0,-1&0,-1&0,11&2,-1&0,-1&0\t4&0,-1&0,4&0,4&1,4&1,-1&0,-1&0\t"
                                                  "-1&0,-1&0,-1&0,-1&0,-1&0,-1&0,-1&0\t-1&0,-1&0,-1&0,-1&0,-1&0,-1&0,-1&0\n"
                                                  "-1&0,-1&0,-1&0,-1&0,-1&0,-1&0,-1&0\t-1&0,3&0,-1&0,2&0,-1&0,1&0,-1&0\t"
                                                  "-1&0,-1&0,-1&0,-1&0,-1&0,-1&0,-1&0\t-1&0,1&0,-1&0,1&0,-1&0,1&0,-1&0\n"
                                                  "0\n"
                                                  "1,2,1,3&6,2,6,3");
}

TEST(TownMap, WritesItsTilesFromTheTop) {
    std::vector<SourceBlock> blocks =
        ReadBlocks("a.txt", "town t\n tile . plain\n tile l rail_y\n tile v vacant\n row .l\n row vl\n");
    EXPECT_EQ(TownMap(blocks[0], CHIPS).Packed(),
              (Bytes{0, 2, 0, 2, 0, 34, 0, 0, 0, 0, 0, 0, 0, 33, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
}

TEST(Maps, TellFileAndLineOfWhatIsWrong) {
    const std::string shop = SHOP, people = "  people 0 0 0 1\n  people 5 1 5 0\n";
    EXPECT_EQ(FailureOf<ShopMap>(shop + people), "a.txt:1: nobody gets to the half tile 0 2");
    EXPECT_EQ(FailureOf<ShopMap>(shop), "a.txt:1: people need two places to appear at, to walk from one to the other");
    EXPECT_EQ(FailureOf<ShopMap>(shop + "  put rack 1 2\n"), "a.txt:9: something stands there already");
    EXPECT_EQ(FailureOf<ShopMap>("shop s\n tile B backyard\n tile S floor\n row SB\n door 1 0 right\n"),
              "a.txt:5: a door between two rooms stands in the back yard and leads right or down from there");
    EXPECT_EQ(FailureOf<ShopMap>(shop + "  put organ 0 2\n"), "a.txt:9: there is no mapchip_main:organ");
    EXPECT_EQ(FailureOf<TownMap>("town t\n tile . plain\n row ..\n row .\n"), "a.txt:4: the row is not as long as the first one");
    EXPECT_EQ(FailureOf<TownMap>("town t\n row x\n"), "a.txt:2: no tile line explains \"x\"");
}

} // namespace
} // namespace lumistra::packer
