// How the camera moves over the shop floor.

#include "game/map/CameraControl.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

class CameraTest : public testing::Test {
protected:
    CameraTest() {
        player.SetInitCameraStore(shop);
        player.UpdateCameraRect();
    }
    int FramesToGlide(int distance) {
        const ScreenPoint from = UserData::ToScreenPoint(UserData::camera_cursor_pos);
        UserData::camera_gopos = {from.x + distance, from.y};
        player.ChangeState_camera(UserData::CAMERASTATE_MOVE);
        int frames = 0;
        for (; player.camera_state_ == UserData::CAMERASTATE_MOVE; ++frames) CameraControl::Update_CameraPos(player);
        EXPECT_EQ(UserData::camera_spos, UserData::camera_gopos);
        return frames;
    }

    TestWorld world;
    UserData& player = UserData::GetInstance();
    Map& shop = world.OpenPackedShop(0, 4);
};

TEST_F(CameraTest, GlidesToItsGoal) {
    EXPECT_EQ(FramesToGlide(9), 1);
    EXPECT_EQ(FramesToGlide(12), 2);
    EXPECT_GT(FramesToGlide(200), 4);
}

TEST_F(CameraTest, FollowsAPersonUntilItHasGoneThenReturnsToTheShop) {
    const ScreenPoint middle = UserData::ToScreenPoint(UserData::camera_cursor_pos);
    const Ref<Human> guest = world.AddGuest(shop, {12, 12});
    player.camera_subPlayer_ = guest;
    player.ChangeState_camera(UserData::CAMERASTATE_CHASE);
    CameraControl::Update_CameraPos(player);
    EXPECT_EQ(UserData::camera_address2, (HalfTile{12, 12}));
    world.MoveTo(*guest, {14, 13});
    CameraControl::Update_CameraPos(player);
    EXPECT_EQ(UserData::camera_address2, (HalfTile{14, 13}));
    shop.humans_.RemoveElementFast(guest);
    CameraControl::Update_CameraPos(player);
    EXPECT_FALSE(player.camera_subPlayer_);
    while (player.camera_state_ == UserData::CAMERASTATE_MOVE) CameraControl::Update_CameraPos(player);
    EXPECT_EQ(player.camera_state_, UserData::CAMERASTATE_NORMAL);
    EXPECT_EQ(UserData::camera_spos, middle);
}

TEST_F(CameraTest, RestsAfterAWhile) {
    const Ref<Human> guest = world.AddGuest(shop, {12, 12});
    UserData::camera_cursor_pos = {static_cast<float>(guest->screen_pos_.x), static_cast<float>(guest->screen_pos_.y), 0};
    player.cursorCnt_ = 0;
    CameraControl::Update_CameraPos(player);
    EXPECT_EQ(player.camera_subPlayer_, guest.Get()) << "whoever is under the cursor";
    for (int frame = 1; frame < 40; ++frame) CameraControl::Update_CameraPos(player);
    EXPECT_EQ(player.cursorCnt_, UserData::CURSOR_MAX);
    player.camera_subPlayer_ = nullptr;
    CameraControl::Update_CameraPos(player);
    EXPECT_FALSE(player.camera_subPlayer_);
}

TEST_F(CameraTest, StaysOverTheMap) {
    UserData::camera_pos = UserData::camera_cursor_pos = {-10000, 10000, 0};
    CameraControl::SetCameraRect(player);
    EXPECT_TRUE(CameraControl::IsInCameraRect(player, UserData::camera_cursor_pos));
    EXPECT_LT(UserData::camera_cursor_pos.x_, UserData::camera_pos.x_);
}

} // namespace
} // namespace lumistra::test
