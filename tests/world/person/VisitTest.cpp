// A guest's whole visit to the small example shop, with the moments and places that pencil and paper give for it, and what comes
// between: things are moved or sold, the shop closes, a rack is empty. Whoever has taken something pays once.

#include "engine/DebugLog.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/ShelfData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// Follows one guest through the shop step by step and compares place, command, purchase and money
// with known step numbers. Until drives the whole game through UserData and puts the clerk back
// behind the till whenever it is idle, so that the times depend on the guest alone. Later tests
// break into the same course at one of these steps and then let Finish play it to the end. The
// constructor takes chance out of it: one rack with one piece, a fixed purse and a single way out.
class VisitTest : public testing::Test {
protected:
    VisitTest() {
        constexpr int NOBODY_ELSE = 1'000'000;
        AppData::GetInstance().save.InitSaveData("");
        // Read after the save has been set up, because Earned measures from this amount.
        money = AppData::GetInstance().save.Long(GameSave::SAVEL_MONEY);
        shop.appear_rate = NOBODY_ELSE;
        for (AutoDoor& door : shop.autoDoorList_) door.ChangeShutter(AutoDoor::AD_SHUTTERSTATE_OPEN);
        // Takes the goods off the other rack, which leaves one place where something can be
        // bought.
        ShelfAt({5, 7})->goods_.id = -1;
        rack->param_ = {100, 10, 0, 0, 0};
        rack->goods_.count = 1;
        till->param_ = {};
        clerk->GetGuestData().param_ = {};
        clerk->GetGuestData().nowPhysical_ = 1;

        GuestData& kind = guest->GetGuestData();
        kind.walkSpeed_ = 100;
        kind.inviteExpMax_ = 200;
        // Lower and upper bound are equal, so the purse holds 100, exactly the price of the one
        // piece. This has to be set before SetHaveMoney fills the purse.
        kind.wallet_ = {100, 100};
        kind.favorStoreForm_ = -1;
        guest->group_->SetHaveMoney();
        guest->queue_.ActShopGoEntrance();
        shop.appearAddressList_ = {{{9, 1}, 1}};
    }

    Ref<Shelf> ShelfAt(HalfTile place) const { return shop.GetShlefFormUid(shop.ShelvesAt(place).front()->uid_); }

    // A clerk who has commands is in the middle of something and is left alone. One who has none
    // is put back to waiting, before the planner can send it elsewhere. It goes to whatever till
    // the member names, so a test that replaces the till has to assign it.
    void WaitBehindTill() {
        if (!clerk->queue_.IsEmpty()) return;
        clerk->work_.taskState = Human::TASKSTATE_ACTING;
        clerk->work_.id = Human::WORKID_TASK_REGI;
        clerk->work_.ChangePhase(Human::WORKPHASE_TASK_WAIT1);
        clerk->work_.shelf = till;
    }

    // Takes the number of a step since the start, not a number of steps to go: Until(67) after
    // Until(66) runs one. For a step already passed it does nothing.
    void Until(int step) {
        for (; step_ < step; ++step_) {
            WaitBehindTill();
            UserData::GetInstance().Update();
        }
    }

    // Until the guest has left.
    void Finish() {
        // Far more than a visit takes; a guest who gets stuck fails the test instead of hanging
        // it.
        constexpr int LONG = 3000;
        while (step_ < LONG && guest->group_->state_ != Group::STATE_FINISH) Until(step_ + 1);
        EXPECT_LT(step_, LONG);
    }
    std::int64_t Earned() const { return AppData::GetInstance().save.Long(GameSave::SAVEL_MONEY) - money; }

    // The companion's own group has to leave the shop before it joins the guest's, or it would
    // count as a second party.
    void BringFriend() {
        const Ref<Human> companion = world.AddGuest(shop, {0, 1});
        shop.groups_.RemoveElementFast(companion->group_);
        companion->group_ = guest->group_;
        companion->groupOlder_ = 1;
        guest->group_->sub_.push_back(companion);
    }

    struct Place {
        float x, z;
    };
    void ExpectAt(int step, Place place, int opcode) {
        Until(step);
        EXPECT_NEAR(guest->pos_.x_, place.x, 0.05f) << "in step " << step;
        EXPECT_NEAR(guest->pos_.z_, place.z, 0.05f) << "in step " << step;
        EXPECT_EQ(guest->queue_.FirstOpcode(), opcode) << "in step " << step;
    }

    int step_ = 0;
    test::TestWorld world;
    Map& shop = world.OpenShop();
    const Ref<Shelf> rack = ShelfAt({3, 7});
    Ref<Shelf> till = ShelfAt({6, 3});
    const Ref<Human> clerk = world.AddClerk(shop, {6, 4});
    const Ref<Human> guest = world.AddGuest(shop, {0, 1});
    std::int64_t money = 0; // at first
};

TEST_F(VisitTest, GoesAsWorkedOutByHand) {
    GuestData& kind = guest->GetGuestData();

    // Half tile {0, 1} has its middle at (25, 75). Nobody has moved in the first step; after 57
    // strides of 3.299 the guest is at 25 + 188.04 = 213.04.
    ExpectAt(1, {25, 75}, Human::SCR_GOSHELF_UPDATE);       // toward the door
    ExpectAt(58, {213.04f, 75}, Human::SCR_GOSHELF_UPDATE); // first in line, let in, and on to the rack that has goods
    EXPECT_EQ(guest->useShelf_.uid, rack->uid_);
    // Two neighbouring steps, one before and one after the change, pin down the moment. The pairs
    // further down work the same way.
    Until(66);
    EXPECT_EQ(kind.guestParam_[GuestData::GUESTP_COMESTORENUM], 0);
    Until(67);
    EXPECT_EQ(kind.guestParam_[GuestData::GUESTP_COMESTORENUM], 1);

    ExpectAt(165, {175, 325}, Human::SCR_USESHELF_USE);
    Until(171);
    EXPECT_EQ(rack->goods_.count, 0);
    ASSERT_EQ(guest->wallet_.buyList.size(), 1u);
    EXPECT_EQ(guest->wallet_.buyList[0], BuyEntry(rack->uid_, 100, rack->goods_.id, 1, 0, 0));
    // What can still be spent goes down when the goods are taken; the shop gets its money much
    // later, in step 351.
    EXPECT_EQ(guest->wallet_.value, 0);
    EXPECT_EQ(guest->haveObj_, Human::HAVEOBJ_CART);

    // Eight strides of 3.299 beyond the place in front of the rack, 325 + 26.39.
    ExpectAt(197, {175, 351.39f}, Human::SCR_GOSHELF_UPDATE); // to the register
    Until(236);
    EXPECT_EQ(shop.itemList_.Size(), 0);
    Until(237);
    EXPECT_EQ(shop.itemList_.Size(), 1); // out of joy about an empty purse

    ExpectAt(310, {325, 125}, Human::SCR_USESHELF_USE);
    EXPECT_EQ(guest->shoppingState_, Human::SHOPPINGSTATE_REGI_WAIT);
    Until(311);
    EXPECT_EQ(guest->shoppingState_, Human::SHOPPINGSTATE_RETURN);
    // What service gives is not the same each time, so the sum is fixed here. The 9 below rests on
    // it.
    guest->exp_.gathered = 1 + 10; // of the use, and of the least that service can give
    Until(350);
    EXPECT_EQ(Earned(), 0);
    Until(351);
    EXPECT_EQ(Earned(), 100);

    ExpectAt(383, {325, 125}, Human::SCR_GOSHELF_UPDATE); // home
    EXPECT_EQ(guest->haveObj_, Human::HAVEOBJ_SHOPBAG01);
    EXPECT_EQ(guest->wallet_.money, 0);
    EXPECT_EQ(guest->exp_.added, 9);
    Until(452);
    EXPECT_EQ(kind.exp_, 0);
    Until(453);
    EXPECT_EQ(kind.exp_, 9);

    ExpectAt(464, {467.59f, 75}, Human::SCR_GO_GOALPOS);
    Until(473);
    // Guest and clerk; one step later the clerk is alone.
    EXPECT_EQ(shop.humans_.Size(), 2);
    Until(474);
    EXPECT_EQ(shop.humans_.Size(), 1);
    EXPECT_EQ(guest->group_->state_, Group::STATE_FINISH);
    EXPECT_EQ(engine::Failures::Count(), 0);
}

TEST_F(VisitTest, WhoCameByBicycleGoesHomeOnFootWhereThereIsNoShed) {
    guest->flag_ |= Human::FLG_USE_BICYCLE;
    Finish();
    EXPECT_EQ(Earned(), 100);
}

TEST_F(VisitTest, APartyThatIsPayingWhenTheShopClosesPaysOnce) {
    // There is a single piece for 100 in the shop, so a party that paid twice would show up as
    // 200.
    BringFriend();
    while (!(guest->flag_ & Human::FLG_FINISH_REGI) && step_ < 1000) Until(step_ + 1);
    AppData& game = AppData::GetInstance();
    // A month takes the clock once round: three and a third of its four weeks are 20 of 24 hours.
    game.save.Int(GameSave::SAVEI_WEEK) = 3,
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND / 3 - 1; // a moment before 20 o'clock
    // Called directly, so that the hour strikes now, while the party is paying.
    GameClock::Proc_hourUpdate(GameConstants::FRAME_TIME1);
    Finish();
    EXPECT_EQ(Earned(), 100);
}

// Else the planner sends it on, from shelf to shelf, although it has paid.
TEST_F(VisitTest, WhoGoesHomeHasNobodyToTalkWithAnyMore) {
    Until(100);
    // The state a conversation leaves behind. GoHome has to clear it, as the check at the end
    // shows.
    guest->work_.ChangeTaskState(Human::TASKSTATE_ACTING);
    guest->SetWorkId(Human::WORKID_TASK_GUEST_TALK_GUEST);
    guest->GoHome();
    EXPECT_EQ(guest->work_.taskState, Human::TASKSTATE_NONE);
}

TEST_F(VisitTest, AnEmptyRackIsNoPurchase) {
    Until(60); // the guest is on its way
    // The guest chose this rack by step 58 and finds it empty on arrival. That must count neither
    // as a sale nor as a use.
    rack->goods_.count = 0;
    Finish();
    EXPECT_EQ(rack->use_.monthUses, 0);
    EXPECT_EQ(Earned(), 0);
}

TEST_F(VisitTest, GoodsThatAreExchangedMeanwhileAreNotSold) {
    // The hand is already out, but the stock goes down only by step 171. The piece is merely set
    // aside in between, and that is when the goods change.
    constexpr int REACHES_OUT = 168;
    Until(REACHES_OUT);
    ASSERT_GT(rack->tempTakeGoodsNum_, 0);
    auto& goods = AppData::GetInstance().tables.goodsData_;
    // Picks a row other than the present one: row 1 if the rack holds 0, else row 0.
    rack->ChangeGoods(goods[rack->goods_.id == 0 ? 1 : 0], shop);
    Finish();
    EXPECT_EQ(Earned(), 0);
}

TEST_F(VisitTest, NobodyStandsInALongLineWhileSomethingIsFree) {
    constexpr int PARTIES = 6, SOON = 150;
    std::vector<Ref<Human>> line;
    for (int i = 0; i < PARTIES; ++i) {
        line.push_back(world.AddGuest(shop, {3, 6}));
        line.back()->useShelf_ = {3, 7, rack->shelfDataId_, rack->uid_};
        line.back()->queue_.UseShelfOrder();
    }
    // The first party holds the head of the line and is then given a command that doesn't end, so
    // the line can't move by itself. Its order from the loop has to be cleared before that.
    rack->userGroupList_.AddElement(line.front()->group_);
    line.front()->queue_.Clear();
    line.front()->queue_.EmptyRoop(); // it takes its time
    const Ref<Shelf> classroom = world.Build(shop, "flower_box", {5, 5});
    ShelfData& type = classroom->GetShelfData();
    type.GetMapchipData()->spShelfInfo_ = MapchipData::SPSHELFINFO_MINICLASSROOM;
    type.setPlace_ = ShelfData::SETPLACE_INSTORE;
    type.useAttitude_ = ShelfData::USE_ATTITUDE_STAND;
    // As good as the rack in its values, so that being full is what keeps the parties away. The
    // fixture's guest merely fills the seat.
    classroom->param_ = rack->param_;
    classroom->userList_.AddElement(guest); // it is full
    Until(SOON);
    // At least six, because the fixture's own guest may join the line too.
    EXPECT_GE(rack->userGroupList_.Size(), PARTIES);
    // Now there is a free place with the same goods. Within another 150 steps fewer than three
    // parties may be left in the line.
    ShelfAt({5, 7})->goods_ = rack->goods_;
    Until(2 * SOON);
    EXPECT_LT(rack->userGroupList_.Size(), PARTIES / 2);
}

TEST_F(VisitTest, NobodyStaysForeverWhereNothingCloses) {
    constexpr int HALF_A_DAY = 12 * GameConstants::ONEHOUR_FRAMENUM, HOUR = GameConstants::MONTH_SECOND / 24, LAST_WEEK = 3;
    auto& company = UserData::GetInstance().company.figures_;
    AppData& game = AppData::GetInstance();
    game.events.ClearEvents();
    company.closes = OpeningHoursData::NEVER_CLOSES;
    const auto isSentHome = [&](int stay) {
        // The flags stay set once somebody has been sent home, so each question has to start
        // without them.
        guest->flag_ &= ~(Human::FLG_GOHOME | Human::FLG_RETURN);
        guest->stateCnt_ = stay;
        GameClock::Proc_hourUpdate(HOUR);
        return (guest->flag_ & Human::FLG_GOHOME) != 0;
    };
    EXPECT_FALSE(isSentHome(HALF_A_DAY - 1));
    EXPECT_TRUE(isSentHome(HALF_A_DAY));

    // Besides the check itself, this leaves the guest without the flag, so that the last line can
    // tell that the change of hours has set it.
    EXPECT_FALSE(isSentHome(0));
    company.nextOpeningHours = 0; // from the next month on the shop closes for the night
    game.save.Int(GameSave::SAVEI_WEEK) = LAST_WEEK;
    // The last second of the last week; one more ends the month, and the hours planned for the
    // next one take effect.
    game.save.Int(GameSave::SAVEI_TIME) = GameConstants::WEEK_SECOND - 1;
    GameClock::ProgressTime(1);
    ASSERT_NE(company.closes, OpeningHoursData::NEVER_CLOSES);
    EXPECT_TRUE(guest->flag_ & Human::FLG_GOHOME);
}

TEST_F(VisitTest, WhoWasInvitedWaitsForATableOthersTurnBack) {
    rack->goods_.id = -1; // there is nothing but the table
    const Ref<Shelf> table = world.Build(shop, "table_one", {4, 4});
    shop.isExistKitchenShelf_ = true;
    // An invitation goes by kind, so the other two need a different one, or they would count as
    // invited as well.
    const int otherKind = guest->charaDataId_ + 1;
    const Ref<Human> eater = world.AddGuest(shop, {4, 3}, otherKind), stranger = world.AddGuest(shop, {6, 1}, otherKind);
    eater->useShelf_.uid = table->uid_;
    eater->queue_.EmptyRoop();
    table->userGroupList_.AddElement(eater->group_);
    stranger->queue_.ActShelfUse();
    auto& invitation = UserData::GetInstance().arrivals.invitation_;
    invitation.state = Arrivals::INVITESTATE_INSHOP;
    invitation.guest = guest->charaDataId_;

    Until(200);
    EXPECT_TRUE(stranger->flag_ & Human::FLG_RETURN);
    EXPECT_FALSE(guest->flag_ & Human::FLG_RETURN);
    // The table becomes free, and within fifty steps the guest who has waited must be heading for
    // it.
    eater->GoHome();
    Until(250);
    EXPECT_EQ(guest->GetTargetShelf(), table);
}

TEST_F(VisitTest, WhereNoTillIsLeftGuestsPayOnTheWayOut) {
    Until(250);
    // The guest has its goods and is on the way to the till. Two steps later it has paid and is
    // going home, without a clerk.
    ShelfData::DestructShelf(till, false, shop, false);
    Until(252);
    EXPECT_TRUE(guest->flag_ & Human::FLG_GOHOME);
    EXPECT_EQ(Earned(), 100);
}

TEST_F(VisitTest, GuestsWaitForATillThatIsBeingBuilt) {
    constexpr bool REFRESH = true, TAKES_TIME = true;
    Until(250);
    // The new till is there, though unfinished, before the old one goes. In the other order the
    // shop would have none for a moment, and the guest would pay on the way out as in the test
    // above.
    const Ref<Shelf> next = ShelfData::Build(shop, HalfTile{4, 4}.InTile(), {4, 4}, till->GetShelfData(), 0, REFRESH, TAKES_TIME);
    ShelfData::DestructShelf(till, false, shop, false);
    till = next;
    Until(252);
    EXPECT_FALSE(guest->queue_.IsEmpty());
    Finish();
    // The flag marks guests who are sent home. This one waits, pays at the new till and leaves in
    // the ordinary way.
    EXPECT_FALSE(guest->flag_ & Human::FLG_GOHOME);
    EXPECT_EQ(Earned(), 100);
}

// --- Something is taken away from under people's hands

struct Loss {
    int step;
    bool isTill, isMove; // or another one is built, and the old one sold
};

class LossTest : public VisitTest, public testing::WithParamInterface<Loss> {};

TEST_P(LossTest, SendsItsUserOnWhoPaysOnce) {
    const auto& [step, isTill, isMove] = GetParam();
    Until(step);
    const Ref<Shelf> old = isTill ? till : rack;
    // The replacement stands before the old one is removed, so the guest has somewhere to go. It
    // gets the same goods, or there might be nothing to buy.
    const Ref<Shelf> next = world.Build(shop, isTill ? "register" : "rack", {4, 4});
    next->goods_ = old->goods_;
    if (isMove) Shelf::Copy_shelfInfo(*old, *next, shop);
    ShelfData::DestructShelf(old, false, shop, isMove);
    if (isTill) till = next;
    Finish();
    EXPECT_GT(Earned(), 0);
    // Compared with the guest's own list and not with 100, since a newly built rack may ask
    // another price.
    EXPECT_EQ(Earned(), guest->wallet_.GetBuyListPrice(false));
    EXPECT_EQ(engine::Failures::Count(), 0);
}

// The moments follow the visit worked out by hand: the guest stands before the rack from 165, has
// the piece from 171, is at the till in 310, and the money comes in 351. If those times shift,
// these have to shift with them.
INSTANTIATE_TEST_SUITE_P(Moments, LossTest,
                         testing::Values(Loss{100, false, true}, Loss{100, false, false}, // on the way to a rack
                                         Loss{167, false, true}, Loss{167, false, false}, // before it
                                         Loss{175, false, true}, Loss{175, false, false}, // with goods in hand
                                         Loss{250, true, true}, Loss{250, true, false},   // on the way to the till
                                         Loss{310, true, true}, Loss{310, true, false},   // in line
                                         Loss{320, true, true}, Loss{320, true, false})); // while it pays

} // namespace
} // namespace lumistra
