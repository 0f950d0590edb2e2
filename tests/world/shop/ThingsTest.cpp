// Floor items, flying hearts, parties and the figures of a shop.

#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/PolicyData.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class ThingsTest : public testing::Test {
protected:
    // Declared before the shop because members are built in this order, and the shop reference is
    // taken from the world.
    test::TestWorld world;
    Map& shop = world.OpenShop();
};

TEST_F(ThingsTest, ItemsLandAndStayInside) {
    const Ref<Human> guest = world.AddGuest(shop, {4, 4});
    const Ref<Item> treasure = Item::RegistItemObj(Item::TYPE_ITEM, shop, *guest);
    // The item spends its first 24 updates appearing and lies on the ground from the 25th, so a
    // shift of one step either way fails here.
    for (int i = 0; i < 24; ++i) treasure->Update(shop);
    EXPECT_EQ(treasure->state_, Item::STATE_APPEAR);
    treasure->Update(shop);
    EXPECT_EQ(treasure->state_, Item::STATE_GROUND);

    // x lies too low and z too high. A single update has to bring x from -12 to 25 and z from 430
    // to 375.
    treasure->pos_ = {-12, 0, 430};
    treasure->Update(shop);
    EXPECT_EQ(treasure->pos_.x_, 25);
    EXPECT_EQ(treasure->pos_.z_, 375);
}

TEST_F(ThingsTest, OnlySoMuchLiesAround) {
    const Ref<Human> guest = world.AddGuest(shop, {4, 4});
    const auto drop = [&](int type, int count) {
        int dropped = 0;
        while (count-- > 0) dropped += Item::RegistItemObj(type, shop, *guest) != nullptr;
        return dropped;
    };
    // The limits hold per type: the eleventh heart is refused, yet five pieces of trash still fit
    // beside the ten hearts, and then twenty items beside those fifteen.
    EXPECT_EQ(drop(Item::TYPE_HEART, 11), 10);
    EXPECT_EQ(drop(Item::TYPE_TRASH, 6), 5);
    EXPECT_EQ(drop(Item::TYPE_ITEM, 20), 20);
}

TEST_F(ThingsTest, WhatStaffBeganEndsWithoutThem) {
    constexpr int MOMENT = 30, LESSON = 140; // steps
    const Ref<Item> heart = Item::RegistItemObj(Item::TYPE_HEART, shop, *world.AddGuest(shop, {4, 4}));
    heart->ChangeState(Item::STATE_GET);
    bool isGone = false;
    for (int i = 0; i < MOMENT && !isGone; ++i) isGone = heart->Update(shop);
    EXPECT_TRUE(isGone);

    Shelf& classroom = *shop.ShelvesAt({3, 7})[0];
    classroom.ChangeState(Shelf::STATE_MINICLASSROOM_MAIN);
    for (int i = 0; i < LESSON; ++i) classroom.Update(shop);
    EXPECT_EQ(classroom.state_, Shelf::STATE_NORMAL);
}

TEST_F(ThingsTest, HeartsFollowTheirPerson) {
    const Ref<Human> guest = world.AddGuest(shop, {4, 4});
    const Ref<Human> far = world.AddGuest(shop, {9, 0});
    const Shelf& rack = *shop.ShelvesAt({3, 7})[0];
    shop.AddEffHeart(rack, *guest, EffHeart::EFFHEARTFROMINFO_SHELF);
    shop.AddEffHeart(rack, *far, EffHeart::EFFHEARTFROMINFO_SHELFBONUS);
    EXPECT_EQ(shop.effHeartList_[1].flight_.state, EffHeart::EFFHEARTSTATE_MOVE);
    // The first heart ends on update number 12 + endTime. One update comes below, the loop adds
    // steps - 2, and the last stands alone after the guest has moved.
    const int steps = 12 + shop.effHeartList_[0].flight_.endTime;
    shop.humans_.RemoveElementFast(far);
    shop.Update_effHeart();
    ASSERT_EQ(shop.effHeartList_.size(), 1u) << "a heart without its person is over";
    for (int i = 2; i < steps; ++i) shop.Update_effHeart();
    ASSERT_EQ(shop.effHeartList_.size(), 1u);
    world.MoveTo(*guest, {6, 6});
    // A copy, since the last update empties the list and would leave a reference with nothing
    // behind it.
    const EffHeart before = shop.effHeartList_[0];
    shop.Update_effHeart();
    EXPECT_TRUE(shop.effHeartList_.empty());
    EXPECT_EQ(before.flight_.stateCount, before.flight_.endTime - 1);
}

TEST_F(ThingsTest, PartiesShareTheirMoney) {
    const Ref<Human> leader = world.AddGuest(shop, {4, 4}), follower = world.AddGuest(shop, {4, 3});
    follower->group_ = leader->group_;
    leader->group_->sub_ = {leader, follower};
    leader->group_->SetHaveMoney();
    const int all = leader->GetGuestData().GetHaveMoneyMax() + follower->GetGuestData().GetHaveMoneyMax();
    // Each of the two members adds 20 percent to a base of 80, so the pair gets 120 percent of its
    // joint maximum, and both wallets show that same sum.
    EXPECT_EQ(leader->wallet_.money, (2 * 20 + 80) * all / 100);
    EXPECT_EQ(follower->wallet_.money, leader->wallet_.money);

    leader->direct_ = 0;
    leader->group_->isLeaderMove_ = true;
    const Vector3D next = leader->group_->GetFollowPos(*leader, *follower);
    EXPECT_EQ(next.x_, leader->pos_.x_);
    // With direct_ at 0 the follower's place has a z smaller than the leader's by at least
    // FOLLOW_DIS; the 0.01 absorbs float rounding.
    EXPECT_LE(next.z_, leader->pos_.z_ - Group::FOLLOW_DIS + 0.01f);
}

TEST_F(ThingsTest, TeamWorkGrowsOnlyTogether) {
    const auto hire = [&](int shopIndex, int months) {
        const Ref<Human> clerk = world.AddClerk(shop, {4, 4});
        clerk->clerkData_->teamWork_ = {shopIndex, months};
        return clerk->clerkData_;
    };
    EXPECT_EQ(shop.GetTeamWorkMaxValue(), 70);
    const Ref<GuestData> old = hire(0, 20), newcomer = hire(1, 30);
    EXPECT_EQ(shop.GetTeamWorkValue(), 16);
    // The clerk of index 0 drops from 20 months to 16, the value the shop just reported, and the
    // one of index 1 begins at 0 in spite of 30 months.
    shop.Update_teamWorkValue();
    EXPECT_EQ(old->teamWork_.months, 16);
    EXPECT_EQ(newcomer->teamWork_.months, 0);
}

TEST_F(ThingsTest, TheFeeDecidesHowManyCome) {
    // A reference into the store's figures, so a fee written in the loop is the one the next rate
    // is worked out from.
    int& fee = shop.store_->figures_.fees;
    const int ideal = shop.GetIdealAdmissionFees();
    const struct {
        float times;
        int rate;
    } cases[] = {{1, 100}, {2, 55}, {3, 10}, {5, 10}, {0.5f, 152}, {0.2f, 170}};
    // Twice the ideal costs 45 points and three times costs 90; beyond that 10 stays as the floor.
    // Cheaper entry lifts the rate above 100, to 152 at half the ideal.
    for (const auto& [times, rate] : cases) {
        fee = static_cast<int>(static_cast<float>(ideal) * times);
        EXPECT_EQ(shop.GetAdmissionFeesCustomerRate(false), rate) << times;
    }
}

} // namespace
} // namespace lumistra
