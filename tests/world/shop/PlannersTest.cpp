// How a shop gives its staff and guests something to do.

#include "tests/world/TestWorld.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// Starts with a shop in which the staff has nothing to do: it is ten o'clock, the shutters are
// open and the shelves are full. A test then creates one need at a time, calls the planner and
// looks at the work it handed out.
class PlannersTest : public testing::Test {
protected:
    // The members declared further down are already built when this body runs, so world and shop
    // can be used here.
    PlannersTest() {
        world.SetHour(10);
        for (AutoDoor& door : shop.autoDoorList_) door.ChangeShutter(AutoDoor::AD_SHUTTERSTATE_OPEN);
        for (const Ref<Shelf>& shelf : shop.shelfList_) shelf->goods_.count = shelf->GetStockMax();
    }
    Shelf& ShelfAt(HalfTile place) { return *shop.ShelvesAt(place)[0]; }
    // Makes a clerk the planner may give work to. The task state and the work are both reset,
    // because a new clerk need not be idle.
    Ref<Human> AddFreeClerk(HalfTile place) {
        const Ref<Human> clerk = world.AddClerk(shop, place);
        clerk->work_.ChangeTaskState(Human::TASKSTATE_NONE);
        clerk->SetWorkId(Human::WORKID_WAIT);
        return clerk;
    }
    // Writes both sides of the queue, the guest's state and shelf as well as the shelf's list of
    // groups, since the planner is to find them in agreement.
    void StandInLine(Human& guest, Shelf& shelf) {
        guest.shoppingState_ = Human::SHOPPINGSTATE_REGI_WAIT;
        guest.useShelf_.uid = shelf.uid_;
        shelf.userGroupList_.AddElement(guest.group_);
    }

    test::TestWorld world;
    Map& shop = world.OpenShop();
};

TEST_F(PlannersTest, ServeTheTillBeforeResearchAndShutters) {
    constexpr int SHUTTERS_OPEN_SHOPS_DO_NOT = 6;
    // At six, unlike at ten, a closed shutter is work to be done, so three needs compete: till,
    // research and shutter.
    world.SetHour(SHUTTERS_OPEN_SHOPS_DO_NOT);
    Shelf& till = ShelfAt({6, 3});
    for (int i = 0; i < 3; ++i) StandInLine(*world.AddGuest(shop, {6, 2}), till);
    shop.autoDoorList_[0].ChangeShutter(AutoDoor::AD_SHUTTERSTATE_CLOSE);
    const Ref<Human> researcher = AddFreeClerk({4, 4});
    UserData& player = UserData::GetInstance();
    player.research.project_.state = Research::RESEARCHPSTATE_WAIT;
    player.research.researchClerkData_ = researcher->clerkData_;

    shop.Manage_clerk();
    // The researcher is the one free clerk, and the waiting guests come before his own project.
    EXPECT_EQ(researcher->work_.id, Human::WORKID_TASK_REGI);
    EXPECT_EQ(researcher->work_.shelf, &till);

    const Ref<Human> second = AddFreeClerk({4, 4});
    shop.Manage_clerk();
    // Till taken, research reserved for the other clerk, so the shutter is what remains.
    EXPECT_EQ(second->work_.id, Human::WORKID_TASK_SHUTTER_OPEN) << "nobody researches in another's place";
    second->work_.ChangeTaskState(Human::TASKSTATE_NONE);
    // Besides the task, the shutter flag is cleared by hand, so that this clerk starts the next
    // round free of the old job.
    second->flag_ &= ~Human::FLG_WORK_SHUTTER;
    researcher->work_.ChangeTaskState(Human::TASKSTATE_NONE);
    researcher->SetWorkId(Human::WORKID_WAIT);
    // One half tile from the till at {6, 3}, while the researcher was put at {4, 4}. The till goes
    // to the nearer clerk, which leaves the researcher free for research.
    world.MoveTo(*second, {6, 4}); // nearer to the till
    shop.Manage_clerk();
    EXPECT_EQ(second->work_.id, Human::WORKID_TASK_REGI);
    EXPECT_EQ(researcher->work_.id, Human::WORKID_TASK_RESEARCHSTART);

    const Ref<Human> third = AddFreeClerk({4, 4});
    shop.Manage_clerk();
    EXPECT_EQ(third->work_.id, Human::WORKID_TASK_SHUTTER_OPEN);
    // The job names the place of the closed door, here the first half tile of the front door.
    EXPECT_EQ(third->work_.place, (HalfTile{4, 2}));
}

TEST_F(PlannersTest, FillHalfFullRacksOnlyByThoseWhoLikeIt) {
    Shelf& rack = ShelfAt({3, 7});
    rack.goods_.count = rack.GetStockMax() / 2;
    const Ref<Human> clerk = AddFreeClerk({4, 4});
    // A reference into the clerk's data, so assigning to it below changes what the planner reads.
    int& policy = clerk->clerkData_->workPolicy_[GuestData::CLERKW_STOCK];
    policy = GuestData::CLERKW_POLICY_NORMAL;
    shop.Manage_clerk();
    // Half a rack is not enough of a need for a clerk with the normal policy; with the top policy
    // the same rack is filled.
    EXPECT_EQ(clerk->work_.taskState, Human::TASKSTATE_NONE);

    policy = GuestData::CLERKW_POLICY_TOP;
    shop.Manage_clerk();
    EXPECT_EQ(clerk->work_.id, Human::WORKID_TASK_STOCK);

    const Ref<Human> unwilling = AddFreeClerk({4, 4});
    unwilling->clerkData_->workPolicy_[GuestData::CLERKW_STOCK] = GuestData::CLERKW_POLICY_NONE;
    // An empty rack is urgent enough that even a clerk with the policy NONE is sent. The first
    // clerk still has the other rack.
    ShelfAt({5, 7}).goods_.count = 0;
    shop.Manage_clerk();
    EXPECT_EQ(unwilling->work_.id, Human::WORKID_TASK_STOCK);
}

TEST_F(PlannersTest, ReleaseThoseWhoseJobHasGone) {
    const Ref<Human> clerk = AddFreeClerk({4, 4});
    const Ref<Item> trash = Item::RegistItemObj(Item::TYPE_TRASH, shop, *world.AddGuest(shop, {3, 5}));
    shop.Manage_clerk();
    EXPECT_EQ(clerk->work_.id, Human::WORKID_TASK_GET_TRASH);
    // The trash vanishes while the clerk is on his way, and the next planning has to notice this
    // and free him.
    shop.itemList_.RemoveAllElements();
    shop.Manage_clerk();
    EXPECT_EQ(clerk->work_.taskState, Human::TASKSTATE_NONE);
}

TEST_F(PlannersTest, LonelyLeadersTalkWithOthers) {
    const Ref<Human> lonely = world.AddGuest(shop, {3, 5});
    lonely->flag_ |= Human::FLG_WAIT_TALK_GUEST;
    shop.Manage_guest();
    EXPECT_EQ(lonely->work_.taskState, Human::TASKSTATE_NONE) << "nobody talks with himself";

    const Ref<Human> other = world.AddGuest(shop, {5, 5});
    shop.Manage_guest();
    // The job goes to the other guest, with the lonely one as its target, and not the other way
    // round.
    EXPECT_EQ(other->work_.id, Human::WORKID_TASK_GUEST_TALK_GUEST);
    EXPECT_EQ(other->work_.human, lonely.Get());
}

} // namespace
} // namespace lumistra
