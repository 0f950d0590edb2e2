// Looks at the town pixel by pixel.

#include "game/draw/DrawList.h"
#include "tests/game/WorldPicture.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace lumistra::test {
namespace {

class TownPictureTest : public testing::Test {
protected:
    // Has to come before the picture is taken, as it moves the camera that the picture is painted
    // with.
    static void LookAt(const Tile& tile) {
        const ScreenPoint at = MapTown::MAPCHIP_SPOS(tile);
        Camera::camera_pos = {static_cast<float>(at.x), static_cast<float>(at.y), 0};
    }

    TestWorld world;
    AppData& apdat = AppData::GetInstance();
};

TEST_F(TownPictureTest, GroundCoversTheWholeViewAtTheSmallestZoom) {
    std::string rows;
    // Forty rows of forty dots with a blank between rows and none after the last.
    for (int y = 0; y < 40; ++y) rows += std::string(40, '.') + (y < 39 ? " " : "");
    world.MakeTown(rows);
    LookAt({20, 20});
    const TownPicture picture({240, 340}, 60); // what shows between the bars
    int sky = 0;
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) {
            const engine::Pixel pixel = picture.At({x, y});
            // A pixel counts as sky if its blue is above 150 and more than 50 above its red: blue
            // 200 with red 140 counts, with red 160 it does not.
            sky += pixel.b > 150 && pixel.b > pixel.r + 50; // nothing that grows is of a light blue
        }
    }
    EXPECT_EQ(sky, 0);
}

TEST_F(TownPictureTest, GroundKeepsItsLookWhileSomethingIsDecidedThere) {
    world.MakeTown("... ... ...");
    LookAt({1, 1});
    const TownPicture before({240, 240}, 100);
    // Every tile gets the state, so a change of look anywhere in the view would show.
    for (MapchipTown& tile : apdat.world.mapchipTown_) tile.state_ = MapchipTown::STATE_ATTRACTION_NONE;
    EXPECT_TRUE(before == TownPicture({240, 240}, 100));
}

TEST_F(TownPictureTest, SignsHopAndAreTouchedWhereTheyAre) {
    world.MakeTown("... .v. ..P");
    LookAt({1, 1});
    MapchipTown &plot = apdat.world.mapchipTown_[1][1], &park = apdat.world.mapchipTown_[0][2];
    std::vector<int> heights;
    // The count is moved by hand and a picture taken at each of its 108 values, so every height of
    // the sign is seen.
    for (plot.stateCnt_ = 0; plot.stateCnt_ < 108; ++plot.stateCnt_) {
        const TownPicture picture({240, 240}, 100);
        // Taking the picture has filled the shared list, which still holds its objects afterwards.
        const auto& signs = DrawList::GetInstance().GetDrawObjects();
        const auto sign = std::ranges::find_if(signs, [](const DrawList::DrawObject& object) {
            return object.type == DrawList::GOBJTYPE_MAPCHIPTOWN_FUKIDASHI && object.id == Store::TYPE_VACANT;
        });
        // Stops the test here, since the lines below read through the iterator.
        ASSERT_NE(sign, signs.end());
        // The place to touch lies 23 pixels left of the sign and takes its height, so it hops
        // along.
        EXPECT_EQ(plot.touchDrawPos_getChance_, (CameraPoint{sign->x - 23, sign->y}));
        heights.push_back(sign->y);
    }
    // The sign is taken to be at rest at the last count. Heights grow downwards, so rest - 4 is
    // four pixels further up.
    const int rest = heights.back();
    EXPECT_EQ(*std::ranges::min_element(heights), rest - 4);
    EXPECT_EQ(std::ranges::count_if(heights, [rest](int y) { return y == rest - 4; }), 4) << "two hops";

    EXPECT_NE(park.touchDrawPos_getChance_.x, -1);
    Camera::townView_.state_ = TownViewState::STATE_COMPANYTRIP_CLEAR;
    // Taken for its effect only: painting in this state has to wipe out the place to touch that
    // the pictures before had set, and -1 means there is none.
    const TownPicture scene({240, 240}, 100);
    EXPECT_EQ(park.touchDrawPos_getChance_.x, -1);
}

} // namespace
} // namespace lumistra::test
