/*
 * Places furniture and roads in a packed shop and checks what they do around them: which cells an
 * effect reaches, how neighbours raise each other's figures, and how many cells a road takes.
 * Tests change rows of the loaded tables and then build, remove or use a shelf, so that the
 * effects are worked out from the changed rows. The last test needs no world; it drives the static
 * help line of ShelfData, and its steps build on one another.
 */
#include "world/tables/ShelfData.h"

#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"

#include <gtest/gtest.h>

namespace lumistra {

// GoogleTest looks for PrintTo in the namespace of the type it prints, so this stands outside the
// test namespaces.
void PrintTo(const HalfTile& place, std::ostream* out) {
    *out << "(" << place.x << ", " << place.y << ")";
}

namespace test {
namespace {

using Cells = std::vector<HalfTile>;

class ShelfDataTest : public testing::Test {
protected:
    Cells Range(int pattern, int direct, HalfTile at, int type, int size) {
        ShelfData kind;
        kind.mapchipPattern_ = pattern, kind.effRangeType_ = type, kind.effRangeValue_ = size;
        Cells cells;
        for (const MiniNode* node : ShelfData::GetEffRangeList(kind, direct, at, shop)) cells.push_back(node->address2_);
        return cells;
    }

    TestWorld world;
    Map& shop = world.OpenPackedShop(0, 2);
};

TEST_F(ShelfDataTest, ReachesWhatItsShapeSays) {
    enum { ONE, TWO, FOUR };
    EXPECT_EQ(Range(ONE, 0, {5, 5}, ShelfData::EFFRANGE_TYPE_FRONT, 2), (Cells{{5, 4}, {5, 3}}));
    EXPECT_EQ(Range(ONE, 0, {5, 5}, ShelfData::EFFRANGE_TYPE_CROSS, 1), (Cells{{5, 6}, {6, 5}, {5, 4}, {4, 5}}));
    EXPECT_EQ(Range(ONE, 2, {5, 5}, ShelfData::EFFRANGE_TYPE_DIAGONAL_FRONT, 0), (Cells{{5, 6}}));
    // Direction 1 looks towards smaller x. The shape is two cells wide, so each of the two steps
    // covers y 5 and 6, the nearer pair first.
    EXPECT_EQ(Range(FOUR, 1, {5, 5}, ShelfData::EFFRANGE_TYPE_FRONT, 2), (Cells{{4, 5}, {4, 6}, {3, 5}, {3, 6}}));
    // Cells beyond the edge are left out, and a range with none left is an empty list.
    EXPECT_EQ(Range(ONE, 0, {0, 0}, ShelfData::EFFRANGE_TYPE_FRONT, 2), Cells());

    const Cells around = Range(ONE, 0, {5, 5}, ShelfData::EFFRANGE_TYPE_SURROUND, 1);
    EXPECT_EQ(around, (Cells{{4, 4}, {5, 4}, {6, 4}, {4, 5}, {6, 5}, {4, 6}, {5, 6}, {6, 6}}));
    EXPECT_EQ(Range(ONE, 0, {5, 5}, ShelfData::EFFRANGE_TYPE_SURROUND_OUT, 1), around);
    // Only the outermost ring counts: 5 * 5 cells less the inner 3 * 3 make 16.
    EXPECT_EQ(Range(ONE, 0, {5, 5}, ShelfData::EFFRANGE_TYPE_SURROUND_OUT, 2).size(), 16u);
    EXPECT_EQ(Range(TWO, 1, {5, 5}, ShelfData::EFFRANGE_TYPE_SURROUND, 1).front(), (HalfTile{4, 3}));
    EXPECT_EQ(Range(FOUR, 0, {5, 5}, ShelfData::EFFRANGE_TYPE_PYRAMID, 2).size(), 24u);
}

TEST_F(ShelfDataTest, RacksOfOneKindStrengthenEachOther) {
    const int first = shop.shelfList_.Size(), goods = TestWorld::RowOf("goods", "notebook");
    AppData::GetInstance().tables.goodsData_[goods].surroundEff_[1] = ShelfData::SURROUNDEFFTYPE_NONE; // but for the chain
    for (const int x : {10, 11, 12}) world.Build(shop, "rack", {x, 18})->goods_.id = goods;
    ShelfData::Update_shelfSurroundEff(shop);
    const auto chainOf = [&](int i) {
        const Shelf& shelf = *shop.shelfList_.ElementAt(first + i);
        const bool isInChain = std::ranges::any_of(shelf.surroundEffList_, [](const auto& effect) {
            return effect[ShelfData::SURROUNDEFFIDX_EFFTYPE] == ShelfData::SURROUNDEFFTYPE_CHAIN;
        });
        return isInChain ? shelf.chain_.count : 0;
    };
    const auto& values = shop.shelfList_.ElementAt(first)->param_;
    // A copy of the figures within the chain, while values goes on following the rack.
    const auto strong = values;
    EXPECT_EQ(chainOf(0), 3);
    EXPECT_EQ(chainOf(2), 3);

    // Without the middle rack the outer two no longer touch. The list closes the gap, so index 1
    // is now the former third, and the chain is worked out anew within this call.
    ShelfData::DestructShelf(shop.shelfList_.ElementAt(first + 1), false, shop, false);
    EXPECT_EQ(chainOf(0), 0);
    EXPECT_EQ(chainOf(1), 0);
    for (const int i : {ShelfData::PARAM_PRICE, ShelfData::PARAM_CHARM, ShelfData::PARAM_QUALITY}) {
        EXPECT_GT(values.At(i), 0);
        EXPECT_EQ(strong.At(i), values.At(i) * 106 / 100);
    }
}

TEST_F(ShelfDataTest, WhatGetsBetterByUseHelpsItsNeighboursMore) {
    const Ref<Shelf> plant = world.Build(shop, "plant", {10, 18}), poster = world.Build(shop, "poster", {11, 18});
    ShelfData& kind = plant->GetShelfData();
    kind.surroundEff_value_max_[0] = 9800; // a hundred with each level
    const int charm = poster->param_[ShelfData::PARAM_CHARM];
    // The count is put at the threshold of the current level, so the one use below raises it, and
    // the poster gains without a separate update.
    kind.guestUseNum_ = kind.GetLvUpExp(kind.lv_, kind);
    kind.CountGuestUse(*world.AddGuest(shop, {12, 18}));
    EXPECT_EQ(kind.lv_, 2);
    EXPECT_GE(poster->param_[ShelfData::PARAM_CHARM], charm + 90);
}

TEST_F(ShelfDataTest, RoadsRunStraightAndArePaidWhereTheyAreNew) {
    ShelfData road;
    road.mapchipDataId_ = 99, road.setPlace_ = ShelfData::SETPLACE_OUTSTORE;
    // From {3, 4} to {9, 6} the longer way is along x, so the road keeps y 4 and covers seven
    // cells; two of them have it already, which leaves five to pay.
    ShelfData::firstSelectAddress2 = {3, 4}; // on the pavement
    shop.miniNode_.At(HalfTile{5, 4}).roadDataId_ = shop.miniNode_.At(HalfTile{6, 4}).roadDataId_ = 99;
    // The call with true lays nothing: otherwise the next one would find no new cell and return 0
    // instead of 5.
    EXPECT_EQ(ShelfData::BuildRoad({9, 6}, road, shop, true), 5);
    EXPECT_EQ(ShelfData::BuildRoad({9, 6}, road, shop, false), 5);
    EXPECT_EQ(shop.miniNode_.At(HalfTile{9, 4}).roadDataId_, 99);
    EXPECT_EQ(ShelfData::DestructRoad(shop, {9, 6}), 7);
    // From y 4 down to 0 there are five cells; -1 to -3 lie outside.
    EXPECT_EQ(ShelfData::DestructRoad(shop, {3, -3}), 5) << "what lies outside does not count";
}

TEST(ShelfDataHelp, AForcedLineStaysWhateverHappens) {
    ShelfData backyard;
    backyard.setPlace_ = ShelfData::SETPLACE_BACKYARD;
    ShelfData::ChangeTBMode(ShelfData::TBMODE_B_TENANT, &backyard);
    EXPECT_EQ(ShelfData::tbmode_helpMsg, ShelfData::TBMODE_HELPMSG_BUILD_BACKYARD);
    ShelfData::SetHelpMsgForce("あ<po=cm>い");
    ShelfData::SetHelpMsg("だめ");
    // The forced line outlasts 49 updates and gives way on the 50th, to the help of the current
    // mode and not to the line refused meanwhile.
    for (int i = 0; i < 49; ++i) ShelfData::UpdateHelpMsg(&backyard);
    EXPECT_EQ(ShelfData::tbmode_helpMsg, "あい");
    ShelfData::UpdateHelpMsg(&backyard);
    EXPECT_EQ(ShelfData::tbmode_helpMsg, ShelfData::TBMODE_HELPMSG_BUILD_BACKYARD);
    ShelfData::SetHelpMsgForce("あ");
    ShelfData::ChangeTBMode(ShelfData::TBMODE_D_TENANT, nullptr);
    EXPECT_EQ(ShelfData::tbmode_helpMsg, ShelfData::TBMODE_HELPMSGS[ShelfData::TBMODE_D_TENANT]) << "other work has begun";
}

} // namespace
} // namespace test
} // namespace lumistra
