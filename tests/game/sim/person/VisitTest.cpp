// A guest's whole visit to the small example shop, with the moments and places that pencil and paper give for it.

#include "engine/DebugLog.h"
#include "game/data/GuestData.h"
#include "game/data/ShelfData.h"
#include "game/main/AppData.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Group.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "game/sim/town/Store.h"
#include "tests/game/TestWorld.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// Follows a single guest from the street to a rack, to the till and home again, and checks places,
// opcodes, money and experience at exact steps. The constructor removes what could vary: no other
// guests, one rack with a single item, a fixed purse and a clerk without abilities. Until plays
// the world forward and puts the idle clerk back behind the till before each update. Steps only
// count upward, so the checks have to stand in the order of time.
class VisitTest : public testing::Test {
protected:
    VisitTest() {
        constexpr int NOBODY_ELSE = 1'000'000;
        AppData::GetInstance().InitSaveData("");
        shop.appear_rate = NOBODY_ELSE;
        for (AutoDoor& door : shop.autoDoorList_) door.ChangeShutter(AutoDoor::AD_SHUTTERSTATE_OPEN);
        // Empties the other rack, which leaves the guest one place to go for goods.
        ShelfAt({5, 7})->goods_[Shelf::GOODS_ID] = -1;
        rack->param_ = {100, 10, 0, 0, 0};
        rack->goods_[Shelf::GOODS_NUM] = 1;
        till->param_ = {};
        clerk->GetGuestData().param_ = {};
        clerk->GetGuestData().nowPhysical_ = 1;

        GuestData& kind = guest->GetGuestData();
        kind.walkSpeed_ = 100;
        kind.inviteExpMax_ = 200;
        // Lower and upper bound are equal, so the purse holds exactly 100, the price of the one
        // item. It must be set before SetHaveMoney.
        kind.wallet_ = {100, 100};
        kind.favorStoreForm_ = -1;
        guest->group_->SetHaveMoney();
        guest->AddCommandActShopGoEntrance();
        // The guest has already been placed at {0, 1}, so this only decides where they leave: x 9
        // is 9 * 50 + 25 = 475 on the floor.
        shop.appearAddressList_ = {{{9, 1}, 1}};
    }

    // The place must hold a shelf, since front() needs an entry.
    Ref<Shelf> ShelfAt(HalfTile place) const { return shop.GetShlefFormUid(shop.ShelvesAt(place).front()->uid_); }

    void WaitBehindTill() {
        // A clerk who still has commands is busy serving and must not be interrupted.
        if (!clerk->script_.empty()) return;
        clerk->taskState_ = Human::TASKSTATE_ACTING;
        clerk->workId_ = Human::WORKID_TASK_REGI;
        clerk->ChangeWorkPhase(Human::WORKPHASE_TASK_WAIT1);
        clerk->work_shelf_ = till;
    }

    void Until(int step) {
        // Until(58) after Until(1) plays 57 more steps; a step already passed does nothing.
        for (; step_ < step; ++step_) {
            WaitBehindTill();
            UserData::GetInstance().Update();
        }
    }

    struct Place {
        float x, z;
    };
    void ExpectAt(int step, Place place, int opcode) {
        Until(step);
        EXPECT_NEAR(guest->pos_.x_, place.x, 0.05f) << "in step " << step;
        EXPECT_NEAR(guest->pos_.z_, place.z, 0.05f) << "in step " << step;
        EXPECT_EQ(guest->GetFirstOpcode(), opcode) << "in step " << step;
    }

    int step_ = 0;
    test::TestWorld world;
    Map& shop = world.OpenShop();
    const Ref<Shelf> rack = ShelfAt({3, 7}), till = ShelfAt({6, 3});
    const Ref<Human> clerk = world.AddClerk(shop, {6, 4});
    const Ref<Human> guest = world.AddGuest(shop, {0, 1});
};

TEST_F(VisitTest, GoesAsWorkedOutByHand) {
    GuestData& kind = guest->GetGuestData();
    const std::int64_t money = AppData::GetInstance().Long(AppData::SAVEL_MONEY);
    const auto earned = [&] { return AppData::GetInstance().Long(AppData::SAVEL_MONEY) - money; };

    ExpectAt(1, {25, 75}, Human::SCR_GOSHELF_UPDATE);       // toward the door
    ExpectAt(58, {213.04f, 75}, Human::SCR_GOSHELF_UPDATE); // first in line, let in, and on to the rack that has goods
    EXPECT_EQ(guest->useShelf_[Human::USET_TUID], rack->uid_);
    // Checking the step before and the step itself pins the change to one moment, here the count
    // of visitors at step 67. The same pattern returns below.
    Until(66);
    EXPECT_EQ(kind.guestParam_[GuestData::GUESTP_COMESTORENUM], 0);
    Until(67);
    EXPECT_EQ(kind.guestParam_[GuestData::GUESTP_COMESTORENUM], 1);

    // Centre of the place {3, 6}, right before the rack at {3, 7}.
    ExpectAt(165, {175, 325}, Human::SCR_USESHELF_USE);
    Until(171);
    EXPECT_EQ(rack->goods_[Shelf::GOODS_NUM], 0);
    ASSERT_EQ(guest->buyList_.size(), 1u);
    EXPECT_EQ(guest->buyList_[0], Human::BuyEntry(rack->uid_, 100, rack->goods_[Shelf::GOODS_ID], 1, 0, 0));
    EXPECT_EQ(guest->walletValue_, 0);
    EXPECT_EQ(guest->haveObj_, Human::HAVEOBJ_CART);

    ExpectAt(197, {175, 351.39f}, Human::SCR_GOSHELF_UPDATE); // to the register
    Until(236);
    EXPECT_EQ(shop.itemList_.Size(), 0);
    Until(237);
    EXPECT_EQ(shop.itemList_.Size(), 1); // out of joy about an empty purse

    // The guest stands at {6, 2}, across the till from the clerk at {6, 4}.
    ExpectAt(310, {325, 125}, Human::SCR_USESHELF_USE);
    EXPECT_EQ(guest->shoppingState_, Human::SHOPPINGSTATE_REGI_WAIT);
    Until(311);
    EXPECT_EQ(guest->shoppingState_, Human::SHOPPINGSTATE_RETURN);
    // Fixed by hand at 11, before it is turned into the 9 that are checked at step 383 and
    // credited to the guest's kind at step 453.
    guest->exp_[Human::EXP_VALUE_STOCK] = 1 + 10; // of the use, and of the least that service can give
    Until(350);
    EXPECT_EQ(earned(), 0);
    Until(351);
    EXPECT_EQ(earned(), 100);

    ExpectAt(383, {325, 125}, Human::SCR_GOSHELF_UPDATE); // home
    EXPECT_EQ(guest->haveObj_, Human::HAVEOBJ_SHOPBAG01);
    EXPECT_EQ(guest->haveMoney_, 0);
    EXPECT_EQ(guest->exp_[Human::EXP_VALUE_ADD], 9);
    Until(452);
    EXPECT_EQ(kind.exp_, 0);
    Until(453);
    EXPECT_EQ(kind.exp_, 9);

    ExpectAt(464, {467.59f, 75}, Human::SCR_GO_GOALPOS);
    Until(473);
    EXPECT_EQ(shop.humans_.Size(), 2);
    Until(474);
    EXPECT_EQ(shop.humans_.Size(), 1);
    // The test's own Ref keeps the guest alive after the shop has let go, so the group can still
    // be read.
    EXPECT_EQ(guest->group_->state_, Group::STATE_FINISH);
    EXPECT_EQ(engine::Failures::Count(), 0);
}

} // namespace
} // namespace lumistra
