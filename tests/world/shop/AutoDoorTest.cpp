/*
 * Steps an automatic door by hand and watches who opens it, how long it waits, and whether its
 * waiting line outlives saving. The shutter has a state of its own, while shut tells how far the
 * door is closed, from 0 for open to 10 for closed, and moves by one a step. A shop with an
 * entrance and an inner door is opened for each test.
 */
#include "world/shop/AutoDoor.h"

#include "base/ByteArrayInputStream.h"
#include "tests/world/TestWorld.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class AutoDoorTest : public testing::Test {
protected:
    void Update(int steps) {
        while (steps-- > 0) shop.Update_autoDoor();
    }
    // Looked up at each call, so it also finds the right door after the shop has been read back.
    AutoDoor& entrance() { return *shop.FindAutoDoor({4, 2}); }
    AutoDoor& inner() { return *shop.FindAutoDoor({1, 4}); }

    test::TestWorld world;
    Map& shop = world.OpenShop();
};

TEST_F(AutoDoorTest, OpensForGuestsAndWaitsBeforeItCloses) {
    entrance().ChangeShutter(AutoDoor::AD_SHUTTERSTATE_TO_OPEN);
    Update(16);
    EXPECT_EQ(entrance().shutterState, AutoDoor::AD_SHUTTERSTATE_TO_OPEN);
    Update(1);
    EXPECT_EQ(entrance().shutterState, AutoDoor::AD_SHUTTERSTATE_OPEN);

    // Somebody who only walks past, even right at the door, leaves it closed.
    const Ref<Human> passer = world.AddPasser(shop, {4, 1});
    Update(10);
    EXPECT_EQ(entrance().shut, 10);

    const Ref<Human> guest = world.AddGuest(shop, {5, 1});
    // From 10 down to 1 in nine steps; the next five show that it stops at 0.
    Update(9);
    EXPECT_EQ(entrance().shut, 1);
    Update(5);
    EXPECT_EQ(entrance().shut, 0);

    world.MoveTo(*guest, {8, 1});
    // The door stays open for 40 steps after the guest has left, then needs ten more to close.
    Update(40);
    EXPECT_EQ(entrance().shut, 0);
    Update(9);
    EXPECT_EQ(entrance().shut, 9);
    Update(1);
    EXPECT_EQ(entrance().shut, 10);
}

TEST_F(AutoDoorTest, BeforeOpeningOnlyInnerDoorsOpen) {
    // Before opening hours a clerk at each door opens only the inner one.
    world.SetHour(5);
    entrance().ChangeShutter(AutoDoor::AD_SHUTTERSTATE_OPEN);
    world.AddClerk(shop, {4, 2});
    world.AddClerk(shop, {1, 4});
    Update(10);
    EXPECT_EQ(entrance().shut, 10);
    EXPECT_EQ(inner().shut, 0);
}

TEST_F(AutoDoorTest, TheLineInFrontComesBackFromASavedGame) {
    const Ref<Human> people[] = {world.AddGuest(shop, {9, 1}), world.AddGuest(shop, {9, 1}), world.AddGuest(shop, {9, 1})};
    const HalfTile place = entrance().First();
    // Not the order in which they came into the shop, so a line rebuilt from the list of people
    // would be noticed.
    for (const int first : {1, 2, 0}) { // comes before the others
        people[first]->useShelf_ = {place.x, place.y, -1, -1};
        people[first]->queue_.OrderEntrance();
        for (const Ref<Human>& human : people) human->Script();
    }
    const std::vector<int> line = entrance().order_;
    ASSERT_EQ(line.size(), 3u);

    ByteArrayInputStream stream(test::TestWorld::Saved(shop));
    shop.Deserialize(stream);
    // Has to follow Deserialize, as the line is compared only when both are through.
    shop.DeserializeFinal();
    EXPECT_EQ(entrance().order_, line);
}

TEST_F(AutoDoorTest, IsFoundFromNearby) {
    // Unlike FindAutoDoor, this takes a place beside the door, but one further off gives null.
    EXPECT_EQ(shop.GetAutoDoorData(5, 1), &entrance());
    EXPECT_EQ(shop.GetAutoDoorData(6, 3), nullptr);
}

} // namespace
} // namespace lumistra
