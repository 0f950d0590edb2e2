/*
 * Checks how the camera converts between positions in the world, tiles, half tiles, the screen and
 * the view. The conversions are static and some depend on the camera's shared position, which the
 * last test puts back.
 */
#include "world/Camera.h"
#include "world/shop/Map.h"
#include "world/town/MapTown.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(CameraPlaces, WorldPositionsFallIntoCells) {
    const auto tileOf = [](float x, float z) { return Camera::ConvertGlobalToAddress({x, 0, z}); };
    // A tile is 100 wide, so 99.9 still belongs to tile 0 and 100 begins tile 1.
    EXPECT_EQ(tileOf(99.9f, 100), (Tile{0, 1}));
    EXPECT_EQ(tileOf(-1, -99), (Tile{0, 0})); // just outside counts as the first
    EXPECT_EQ(Camera::ConvertGlobalToAddress2({49, 0, 150}), (HalfTile{0, 3}));
    EXPECT_EQ(Camera::ConvertGlobalToAddressMN({139, 0, 299}), (Tile{1, 4}));
    EXPECT_EQ(Camera::ConvertGlobalToScreen({100, 0, 0}), (ScreenPoint{40, -20}));
    // The tile along z gives 40 and 20, and of the height 7.9 the whole 7 is added.
    EXPECT_EQ(Camera::ConvertGlobalToScreen({0, 7.9f, 100}), (ScreenPoint{40, 27}));
}

TEST(CameraPlaces, APersonAndItsGoalHaveTheSameBox) {
    for (const int id : {Camera::COLLISIONID_PLAYER, Camera::COLLISIONID_MOVEPOINT})
        EXPECT_EQ(Camera::GetCollisionData(id), (std::array{-12, 12, 12, 12}));
}

// What a tap at the middle of a tile means, whatever the zoom of the view.
TEST(CameraPlaces, EachTileOfATownIsTouchedWhereItIsSeen) {
    EXPECT_EQ(Camera::ConvertScreenToAddress_wm({700, 280}), (Tile{3, 31}));
    for (int y = 0; y < 32; ++y) {
        for (int x = 0; x < 33; ++x) {
            const ScreenPoint corner = MapTown::MAPCHIP_SPOS({x, y});
            // From the corner, half a tile is 20 to the right and 10 down, as y grows upwards on
            // this screen.
            ASSERT_EQ(Camera::ConvertScreenToAddress_wm({corner.x + 20, corner.y - 10}), (Tile{x, y}));
        }
    }
}

TEST(CameraPlaces, ATapOnTheFloorFindsItsHalfTile) {
    // View 240 x 280 at 150 %, camera at (440, 10), tap at (130, 150), which counts 10 lower.
    const auto along = [](int touch, int size) { return (touch - size / 2) * 100 / 150; };
    const ScreenPoint screen{440 + along(130, 240), 10 - along(150 + 10, 280)};
    EXPECT_EQ(Camera::ConvertScreenToAddress2(screen), (HalfTile{11, 11}));
}

TEST(CameraPlaces, TheViewShowsTheCameraInItsMiddle) {
    Camera::camera_pos = {100.9f, 50.9f, 0};
    Camera::SetDrawCenter(0, 0, 240, 281);
    EXPECT_EQ(Camera::ConvertScreenToCamera(100, 50), (CameraPoint{120, 141}));
    // One further up on the screen is one less in the view, whose y grows downwards.
    EXPECT_EQ(Camera::ConvertScreenToCamera(101, 51), (CameraPoint{121, 140}));
    EXPECT_EQ(Camera::ConvertAddressToCamera({1, 0}), Camera::ConvertScreenToCamera(40, 0));
    Camera::camera_pos = {};
}

} // namespace
} // namespace lumistra
