// An invited guest arrives, and the view follows.

#include "game/data/GuestData.h"
#include "game/form/map/GameForm.h"
#include "game/main/AppData.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "tests/game/form/GameRun.h"

namespace lumistra::test {
namespace {

// The game is begun in the constructor, so both tests find a running game, and they differ only in
// where the player is when the guest is invited.
class InvitationTest : public GameRun {
protected:
    InvitationTest() { BeginGame(); }

    // The guest comes, speaks, and the camera goes along.
    void ExpectGuest() {
        constexpr int GUEST = 3;
        // The invitation is written straight into the player's state before InviteGuest() is
        // called, with no form that would normally ask for it. The state must then move from
        // INVITE to INSHOP.
        player.invite_[UserData::INVITE_STATE] = UserData::INVITESTATE_INVITE;
        player.invite_[UserData::INVITE_GUESTDATA] = GUEST;
        game.frmGame_->InviteGuest();
        WaitFor("SubForm:0");
        EXPECT_FALSE(player.isTownField_);
        EXPECT_EQ(player.invite_[UserData::INVITE_STATE], UserData::INVITESTATE_INSHOP);
        CloseTalks();
        WaitFor("GameForm");
        // An ASSERT, because the next line reads through this reference.
        ASSERT_TRUE(player.camera_subPlayer_);
        EXPECT_EQ(player.camera_subPlayer_->charaDataId_, GUEST);
        host.Frames(60);
        EXPECT_EQ(player.camera_state_, UserData::CAMERASTATE_CHASE);
    }

    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
};

TEST_F(InvitationTest, GuestIsFollowedOnTheFloor) {
    ExpectGuest();
}
TEST_F(InvitationTest, TownMakesWayForTheGuest) {
    // Starting from the town gives the isTownField_ check in ExpectGuest() something to prove: the
    // map has to change back.
    player.ChangeMap(false, UserData::MAPINDEX_TOWN);
    WaitFor("TownForm");
    ExpectGuest();
}

} // namespace
} // namespace lumistra::test
