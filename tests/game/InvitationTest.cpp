// An invited guest arrives, and the view follows.

#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "tests/game/GameRun.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/time/GameClock.h"

#include <string>
#include <vector>

namespace lumistra::test {
namespace {

// Starts a new game for each test and brings an invited guest into it, either by a direct call or
// by setting the clock just before the hour of arrival. ExpectGuest is the path shared by the
// first two tests: invitation, talk, then a camera that follows the guest. The last test lets the
// running game do this and records the order of the windows.
class InvitationTest : public GameRun {
protected:
    InvitationTest() { BeginGame(); }

    static constexpr int GUEST = 3;

    // The guest comes, speaks, and the camera goes along.
    void ExpectGuest() {
        // State and guest have to be set before the call, which turns the invitation into
        // INVITESTATE_INSHOP.
        player.arrivals.invitation_.state = Arrivals::INVITESTATE_INVITE;
        player.arrivals.invitation_.guest = GUEST;
        player.arrivals.BringInvitedGuest();
        WaitFor("SubForm:0");
        // The view has left the town by the time the talk shows, wherever it was before.
        EXPECT_FALSE(player.camera.isTownField_);
        EXPECT_EQ(player.arrivals.invitation_.state, Arrivals::INVITESTATE_INSHOP);
        CloseTalks();
        WaitFor("GameForm");
        // Ends the helper if nobody is followed, since the next line reads that person's data.
        ASSERT_TRUE(player.camera.camera_subPlayer_);
        EXPECT_EQ(player.camera.camera_subPlayer_->charaDataId_, GUEST);
        host.Frames(60);
        EXPECT_EQ(player.camera.camera_state_, Camera::CAMERASTATE_CHASE);
    }

    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
};

TEST_F(InvitationTest, GuestIsFollowedOnTheFloor) {
    ExpectGuest();
}
TEST_F(InvitationTest, TownMakesWayForTheGuest) {
    player.camera.ChangeMap(false, Camera::MAPINDEX_TOWN);
    WaitFor("TownForm");
    ExpectGuest();
}

// In the same hour a new kind of guest appears and somebody wants to work here.
TEST_F(InvitationTest, WhatElseTheHourBringsShowsFirstAndInItsOrder) {
    constexpr int OPENS = 6, COMES = OPENS + 2, GUEST = 3, MOST_PRESSES = 100;
    player.camera.ChangeMap(false, Camera::MAPINDEX_TOWN);
    WaitFor("TownForm");
    Screens::GetInstance().frmTown_->ChangeState(TownForm::STATE_MAIN);
    auto& p = player.company.figures_;
    p.opens = OPENS;
    p.searchState = Company::SHOPMANAGEP_SEARCHSTATE_SEARCH;
    p.searchGoal = p.searchHour = 1;
    player.arrivals.invitation_.state = Arrivals::INVITESTATE_INVITE;
    player.arrivals.invitation_.guest = GUEST;
    // Known guests get no event of their own, which would add windows to the order checked below.
    for (const Ref<GuestData>& kind : game.tables.guestData_)
        if (kind->IsKnownGuest()) kind->comeEventState_ = GuestData::COMEEVENT_STATE_NOTEVENT;
    // One unit before hour 8, with a month counted as 24 hours. The quotient by the length of a
    // week goes to the week, the remainder to the time.
    const int units = COMES * GameConstants::MONTH_SECOND / 24 - 1;
    game.save.Int(GameSave::SAVEI_WEEK) = units / GameConstants::WEEK_SECOND;
    game.save.Int(GameSave::SAVEI_TIME) = units % GameConstants::WEEK_SECOND;
    // The saved fields were written directly, so the clock has to take them over before the game
    // runs on.
    GameClock::UpdateTimeDay();

    const auto name = [](int window) { return "SubForm:" + std::to_string(window); };
    WaitFor(name(SubForm::TYPE_EVENT_NEWCUSTOMER_ANIME));
    EXPECT_FALSE(player.camera.isTownField_) << "the guest has come";
    std::vector<std::string> seen;
    for (int i = 0; i < MOST_PRESSES && TopForm() != name(SubForm::TYPE_CLERK_EMPLOY3_LIST); ++i) {
        // Several pages of one window in a row count once. The list of applicants ends the loop
        // before it is recorded, so it is missing from the expected order.
        if (seen.empty() || seen.back() != TopForm()) seen.push_back(TopForm());
        host.Press(keys::Return);
    }
    EXPECT_EQ(seen, (std::vector{name(SubForm::TYPE_EVENT_NEWCUSTOMER_ANIME), name(SubForm::TYPE_EVENT_NEWCUSTOMER_LIST),
                                 name(SubForm::TYPE_TALK)}));
}

} // namespace
} // namespace lumistra::test
