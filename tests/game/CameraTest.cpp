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

// The members are set up in the order of their declaration: the world has to exist before a shop
// can be opened in it, and both are ready when the constructor turns the camera to the shop.
class CameraTest : public testing::Test {
protected:
    CameraTest() {
        player.camera.SetInitCameraStore(shop);
        player.camera.UpdateCameraRect();
    }
    // Sends the camera sideways by a distance on the screen and counts updates until it leaves the
    // moving state. It must then stand exactly on its goal. A further call starts from wherever
    // the cursor is by then.
    int FramesToGlide(int distance) {
        const ScreenPoint from = Camera::ToScreenPoint(Camera::camera_cursor_pos);
        Camera::camera_gopos = {from.x + distance, from.y};
        player.camera.ChangeState_camera(Camera::CAMERASTATE_MOVE);
        int frames = 0;
        for (; player.camera.camera_state_ == Camera::CAMERASTATE_MOVE; ++frames) CameraControl::Update_CameraPos(player.camera);
        EXPECT_EQ(Camera::camera_spos, Camera::camera_gopos);
        return frames;
    }

    TestWorld world;
    UserData& player = UserData::GetInstance();
    Map& shop = world.OpenPackedShop(0, 4);
};

TEST_F(CameraTest, GlidesToItsGoal) {
    // The time grows with the distance: 9 is done in a single update, 12 needs a second one.
    EXPECT_EQ(FramesToGlide(9), 1);
    EXPECT_EQ(FramesToGlide(12), 2);
    EXPECT_GT(FramesToGlide(200), 4);
}

TEST_F(CameraTest, FollowsAPersonUntilItHasGone) {
    const Ref<Human> guest = world.AddGuest(shop, {12, 12});
    // The person is set before the state changes, so the first update already has somebody to
    // follow.
    player.camera.camera_subPlayer_ = guest;
    player.camera.ChangeState_camera(Camera::CAMERASTATE_CHASE);
    CameraControl::Update_CameraPos(player.camera);
    EXPECT_EQ(Camera::camera_address2, (HalfTile{12, 12}));
    world.MoveTo(*guest, {14, 13});
    CameraControl::Update_CameraPos(player.camera);
    EXPECT_EQ(Camera::camera_address2, (HalfTile{14, 13}));
    // Leaving the shop's list is enough to end the chase. The next update drops the person, goes
    // back to the normal state and keeps the last address.
    shop.humans_.RemoveElementFast(guest);
    CameraControl::Update_CameraPos(player.camera);
    EXPECT_FALSE(player.camera.camera_subPlayer_);
    EXPECT_EQ(player.camera.camera_state_, Camera::CAMERASTATE_NORMAL);
    EXPECT_EQ(Camera::camera_address2, (HalfTile{14, 13})) << "the view stays there";
}

TEST_F(CameraTest, RestsAfterAWhile) {
    const Ref<Human> guest = world.AddGuest(shop, {12, 12});
    Camera::camera_cursor_pos = {static_cast<float>(guest->screen_pos_.x), static_cast<float>(guest->screen_pos_.y), 0};
    player.camera.cursorCnt_ = 0;
    CameraControl::Update_CameraPos(player.camera);
    EXPECT_EQ(player.camera.camera_subPlayer_, guest.Get()) << "whoever is under the cursor";
    // With the update above, these 39 make 40, by which the counter has reached CURSOR_MAX. From
    // then on a person under the cursor is not picked up again, as the last update shows after the
    // person was cleared.
    for (int frame = 1; frame < 40; ++frame) CameraControl::Update_CameraPos(player.camera);
    EXPECT_EQ(player.camera.cursorCnt_, Camera::CURSOR_MAX);
    player.camera.camera_subPlayer_ = nullptr;
    CameraControl::Update_CameraPos(player.camera);
    EXPECT_FALSE(player.camera.camera_subPlayer_);
}

TEST_F(CameraTest, StaysOverTheMap) {
    // Both points start far outside the map. The cursor is brought back into the camera's bounds,
    // and the view ends up further right than the cursor, so the two have different limits at the
    // left edge.
    Camera::camera_pos = Camera::camera_cursor_pos = {-10000, 10000, 0};
    CameraControl::SetCameraRect(player.camera);
    EXPECT_TRUE(CameraControl::IsInCameraRect(player.camera, Camera::camera_cursor_pos));
    EXPECT_LT(Camera::camera_cursor_pos.x_, Camera::camera_pos.x_);
}

} // namespace
} // namespace lumistra::test
