/*
 * Checks which objects InsertMapchip queues for a single piece of furniture, and where. Each test
 * changes the shelf, calls Queue and reads the size and positions of the list it gets back.
 */
#include "world/tables/MapchipData.h"

#include "game/draw/Chips.h"
#include "game/draw/DrawList.h"
#include "world/AppData.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class MapchipDataTest : public testing::Test {
protected:
    // One row of goods, so that index 0 of the table can be looked up.
    MapchipDataTest() { game.tables.goodsData_ = Array<GoodsData>(1), game.tables.goodsData_[0].icon_ = {1, 3, 101, 3}; }

    // What joins the list of things on the map.
    std::vector<DrawList::DrawObject> Queue(int kind, int frame = 0) {
        chip.spShelfInfo_ = kind;
        // The list is shared, so it is emptied to hold the objects of this call only.
        DrawList::GetInstance().ClearZSortObjects();
        InsertMapchip({100, 100}, frame, chip, 50, DrawList::FULL_BRIGHTNESS, false, &shelf);
        return DrawList::GetInstance().GetDrawObjects();
    }

    AppData& game = AppData::GetInstance();
    MapchipData chip;
    Shelf shelf;
};

TEST_F(MapchipDataTest, ChairsSlideWhilePeopleSitDown) {
    const auto still = Queue(MapchipData::SPSHELFINFO_TABLE);
    shelf.chairCnt_ = {2, 7};
    const auto moved = Queue(MapchipData::SPSHELFINFO_TABLE);
    ASSERT_EQ(moved.size(), 4u); // table, two chairs, and the back of one
    EXPECT_EQ(moved[0].x, still[0].x);
    // The test fixes how far each chair moves, not to which side.
    EXPECT_EQ(std::abs(moved[1].x - still[1].x), 3);
    EXPECT_EQ(std::abs(moved[2].x - still[2].x), 5);
}

TEST_F(MapchipDataTest, OneDishForTwoStandsInTheMiddle) {
    shelf.itemParam_.emplace();
    shelf.itemParam_->hasFirst = 1;
    const auto one = Queue(MapchipData::SPSHELFINFO_TABLE);
    ASSERT_EQ(one.size(), 6u); // the dish lies on a plate
    // The dish stands halfway between the places at 15 and 27, at 100 + 21 = 121.
    EXPECT_EQ(one[4].x, 100 + (15 + 27) / 2);
    shelf.itemParam_->hasSecond = 1;
    EXPECT_EQ(Queue(MapchipData::SPSHELFINFO_TABLE).size(), 8u);
}

TEST_F(MapchipDataTest, StoreRoomsShowHowFullTheyAre) {
    // The room itself is one object and the boxes come on top: 32 units still show one box, 33
    // show two.
    for (const auto& [units, boxes] : {std::pair{0, 0u}, {1, 1u}, {32, 1u}, {33, 2u}, {66, 3u}, {100, 3u}}) {
        shelf.material_.count = units;
        EXPECT_EQ(Queue(MapchipData::SPSHELFINFO_WAREHOUSE).size(), 1 + boxes) << units;
    }
}

} // namespace
} // namespace lumistra
