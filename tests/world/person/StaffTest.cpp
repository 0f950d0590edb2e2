// Staff at work: what they and their customers do at the register and at tables, and how they choose when nobody needs them.

#include "tests/support/AllocationCount.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/Camera.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace lumistra {
namespace {

// Puts a clerk and a guest straight into a phase of some task, lets the task run for one or more
// steps, and looks at the commands both have been given, at the money booked or at the work chosen
// next. The helpers set up by hand what the planner and the walk to the place would otherwise have
// done. Shop, clerk and guest are built in the order of their declaration, before the body of the
// constructor changes the clerk's data.
class StaffTest : public testing::Test {
protected:
    StaffTest() {
        clerk->GetGuestData().param_ = {}; // the slowest and clumsiest of all
        clerk->GetGuestData().nowPhysical_ = 1;
        shop.appear_rate = 1'000'000; // nobody else comes
    }

    // The queue as text, a command a word: "7(0,18,0,0) 56(18)".
    static std::string Queue(const Human& human) {
        std::string text;
        for (const Command& command : human.queue_.list_) {
            text += (text.empty() ? "" : " ") + std::to_string(command.v[0]);
            for (int i = 1; i < command.length; ++i) text += (i == 1 ? "(" : ",") + std::to_string(command.v[i]);
            if (command.length > 1) text += ")";
        }
        return text;
    }

    // Goes by the key in the content, not by a fixed row, and returns the first shelf of that kind
    // in the shop, or nullptr if there is none.
    Ref<Shelf> Find(std::string_view key) {
        const int row = test::TestWorld::RowOf("shelfData", key);
        for (const Ref<Shelf>& shelf : shop.shelfList_)
            if (shelf->shelfDataId_ == row) return shelf;
        return nullptr;
    }

    // Someone is at work on an object, in a phase of the task.
    void Work(int task, int phase, const Ref<Shelf>& shelf) {
        // Old commands go first, so that the queue afterwards holds nothing but what the new phase
        // puts there.
        clerk->queue_.Clear();
        clerk->work_.taskState = Human::TASKSTATE_ACTING;
        clerk->SetWorkId(task);
        clerk->work_.ChangePhase(phase);
        clerk->work_.shelf = shelf;
    }

    // Three records have to agree: the shelf knows the party and the person, and the person knows
    // the uid of the shelf.
    void Use(const Ref<Human>& guest, const Ref<Shelf>& shelf) {
        shelf->userGroupList_.AddElement(guest->group_);
        shelf->userList_.AddElement(guest);
        guest->useShelf_.uid = shelf->uid_;
    }

    // The guest has put something for 100 on the counter.
    Ref<Shelf> BeginSale() {
        const Ref<Shelf> till = Find("register");
        Use(guest, till);
        guest->shoppingState_ = Human::SHOPPINGSTATE_REGI_WAIT;
        guest->haveObj_ = Human::HAVEOBJ_CART;
        guest->wallet_.buyList.emplace_back(1, 100, 0, 1, 0, 0);
        Work(Human::WORKID_TASK_REGI, Human::WORKPHASE_TASK_WAIT1, till);
        clerk->Update_taskWork();
        return till;
    }

    test::TestWorld world;
    Map& shop = world.OpenShop();
    const Ref<Human> clerk = world.AddClerk(shop, {6, 4});
    const Ref<Human> guest = world.AddGuest(shop, {6, 2});
};

TEST_F(StaffTest, SellsAndIsPaidInTheSameTime) {
    guest->GetGuestData().inviteExpMax_ = guest->GetGuestData().inviteExpMax2_ = 200; // hard to please
    guest->GetGuestData().favorStoreForm_ = -1;
    const Ref<Shelf> till = BeginSale();

    const std::string id = std::to_string(till->uid_);
    // Read from the clerk, since the amount of 100 is shown at the place on the screen where the
    // clerk stands.
    const std::string at = std::to_string(clerk->screen_pos_.x) + "," + std::to_string(clerk->screen_pos_.y);
    // The second arguments of the clerk's 7-commands come to 18 + 15 + 10 + 10 + 12 + 10 = 75. The
    // guest's waits, opcode 0, come to 6 + 10 + 59 = 75 as well, so neither is left standing.
    // Whoever changes one of these times has to change the other side too.
    EXPECT_EQ(Queue(*clerk), "7(0,18,0,0) 7(0,15,3,1) 56(18) 7(0,10,0,0) 28(100," + at + ") 81(" + id +
                                 ",2,0,0,0,0,0,0) 7(0,10,0,0) 7(0,12,16,6) 47(31,0,0) 7(0,10,0,0) 3(2) 53(3) 54(0,3)");
    EXPECT_EQ(Queue(*guest), "30(-1) 31(-1,0,0) 1(0) 4(2) 0(6,0) 3(2) 81(" + id +
                                 ",1,1,0,0,0,0,0) 1(3) 0(10,0) 1(0) 4(2) 0(59,0) 3(2) 30(404) 55(100) 52(" + id + ") 25(" + id +
                                 ") 59(1) 78");
    // The state changes as soon as the sale begins; the commands that follow from it are still in
    // the queue.
    EXPECT_EQ(guest->shoppingState_, Human::SHOPPINGSTATE_RETURN);
    EXPECT_GE(guest->exp_.gathered, 10); // service counts, however bad
}

// Also behind one that looks from the outer wall into the shop.
TEST_F(StaffTest, ReachesThePlaceBehindARegisterWhereverItLooks) {
    for (int direct = 0; direct < FACINGS; ++direct) {
        const Ref<Shelf> till = world.Build(shop, "register", {4, 7}, direct);
        // Begins one phase earlier than the other tests of the register: the clerk has to find the
        // place and walk there. It starts from wherever the last round has left it.
        Work(Human::WORKID_TASK_REGI, Human::WORKPHASE_TASK_SETMOVEDATA, till);
        for (int step = 0; step < 300 && clerk->work_.phase != Human::WORKPHASE_TASK_WAIT1; ++step) {
            clerk->Control();
            clerk->Update();
        }
        EXPECT_EQ(clerk->work_.phase, Human::WORKPHASE_TASK_WAIT1) << "facing " << direct;
        // The next round builds on the same half tiles, so they have to be cleared first.
        ShelfData::DestructShelf(till, false, shop, false);
    }
}

TEST_F(StaffTest, FacesTheSmallTableThatItServes) {
    for (int direct = 0; direct < FACINGS; ++direct) {
        const Ref<Shelf> table = world.Build(shop, "table_one", {5, 5}, direct);
        for (const bool otherSide : {false, true}) {
            Work(Human::WORKID_TASK_COOKING_BRINGCOOKING, Human::WORKPHASE_TASK_MOVEPOS, table);
            clerk->isUseOtherSide_ = otherSide;
            // The goal is set by hand for the side in question, because the task is entered in the
            // middle, at the phase that walks to it.
            clerk->goalPos_ = Human::GetShelfUsePos(Human::FOR_STAFF, *table, otherSide);
            for (int step = 0; step < 300 && clerk->work_.phase == Human::WORKPHASE_TASK_MOVEPOS; ++step)
                clerk->Update_taskWork();
            // The half tile in front of the clerk is its own plus one step in the direction it
            // looks. It has to be one of those that the table covers, whichever way the table is
            // turned and from either side.
            const HalfTile ahead = Camera::ConvertGlobalToAddress2(clerk->pos_) + FACING_STEPS[clerk->direct_];
            EXPECT_EQ(std::ranges::count(table->GetBelongAddress2(), ahead), 1) << "facing " << direct << ", side " << otherSide;
        }
        ShelfData::DestructShelf(table, false, shop, false);
    }
}

TEST_F(StaffTest, ASaleIsBookedWhoeverIsCalledAway) {
    AppData::GetInstance().save.InitSaveData("test");
    // A reference into the store's record, so that it shows what is booked later on.
    const int& income = shop.store_->record_[Store::RECORD_THIS_YEAR][0][Store::RECORD_INCOME];
    BeginSale();
    // The clerk goes while the sale is still queued. Its remaining commands will not run, so the
    // deletion itself has to see to it that the 100 are booked.
    Human::DeleteClerk(*clerk);
    EXPECT_EQ(income, 100);
}

TEST_F(StaffTest, ASaleIsBookedWhateverBecomesOfTheTill) {
    AppData::GetInstance().save.InitSaveData("test");
    const int& income = shop.store_->record_[Store::RECORD_THIS_YEAR][0][Store::RECORD_INCOME];
    const Ref<Shelf> till = BeginSale();
    // The party is taken off the list before the till goes, so the sale has to be settled from the
    // clerk's side. Manage_clerk then finds the clerk new work and must not lose the 100 over it.
    till->userGroupList_.RemoveAllElements();
    shop.RemoveShelf(*till);
    shop.Manage_clerk();
    EXPECT_EQ(clerk->work_.id, Human::WORKID_TASK_SHUTTER_OPEN);
    EXPECT_EQ(income, 100);
}

TEST_F(StaffTest, LeavesTheRegisterWhenNobodyComes) {
    // The count includes the call that leaves the phase: the clerk stays for 50 calls of Control
    // and goes with the 51st, or for 25 and goes with the 26th. The bound of 1000 ends the loop if
    // it doesn't go at all.
    const struct { int phase, steps; } cases[] = {{Human::WORKPHASE_TASK_WAIT1, 51}, {Human::WORKPHASE_TASK_WAIT2, 26}};
    for (const auto& [phase, steps] : cases) {
        Work(Human::WORKID_TASK_REGI, phase, Find("register"));
        int count = 0;
        while (clerk->work_.phase == phase && count < 1000) {
            clerk->Control();
            ++count;
        }
        EXPECT_EQ(count, steps);
    }
}

TEST_F(StaffTest, BringsAsMuchAsThePartyCanPayAndTheLeaderPaysIt) {
    const Ref<Shelf> table = Find("rack");
    const Ref<Human> friends[] = {world.AddGuest(shop, {2, 1}), world.AddGuest(shop, {3, 1})};
    for (const Ref<Human>& each : friends) {
        each->group_ = guest->group_;
        guest->group_->sub_.push_back(each);
    }
    Use(guest, table);
    GoodsData& dish = AppData::GetInstance().tables.goodsData_[0];
    dish.id_ = 0;
    const Ref<CookEntry> entry = New<CookEntry>();
    entry->dish = 0;
    const int price = dish.GetParam(0, &shop);
    // A price of zero would put no limit on the order, and the purse below would be empty.
    ASSERT_GT(price, 0);

    std::set<int> orders;
    for (int round = 0; round < 100; ++round) {
        // A third of ten prices pays for three portions but not for four: with a price of 100 the
        // purse holds 333.
        guest->wallet_.value = price * 10 / 3; // for three
        Work(Human::WORKID_TASK_COOKING_BRINGCOOKING, Human::WORKPHASE_REGIST_ACT, table);
        clerk->work_.dish = entry;
        clerk->Update_taskWork();
        int booked = 0;
        // Nobody clears the guests' queues between the rounds and no Script runs, so one booking
        // in the whole party also shows that serving starts their queues anew.
        for (const Ref<Human>& each : {guest, friends[0], friends[1]}) {
            for (const Command& command : each->queue_.list_)
                if (command.v[0] == Human::SCR_SET_SHELF_ITEM) ++booked, orders.insert(command.v[8]);
        }
        EXPECT_EQ(booked, 1);
        EXPECT_EQ(clerk->queue_.list_.front().v[0], Human::SCR_CLERKWORK_COOKBRINGINFO);
        EXPECT_TRUE(friends[1]->queue_.IsEmpty()); // a table has two seats
    }
    // The size of the order is left to chance. In a hundred rounds each possible size has to turn
    // up, and none that the leader can't pay.
    EXPECT_EQ(orders, (std::set{1, 2, 3}));
}

TEST_F(StaffTest, ADishIsCarriedAwayOnlyOnce) {
    const Ref<Shelf> kitchen = Find("rack");
    const Ref<CookEntry> dish = New<CookEntry>();
    dish->state = COOKSTATE_P1_GENERATE;
    kitchen->cookList_.push_back(dish);
    int carriers = 0;
    // Both clerks exist before the first one acts, and both have been sent for the same dish. The
    // first one's step has to leave nothing for the second; who carries it is seen from the
    // command that sets the icon in hand.
    for (const Ref<Human>& each : {clerk, world.AddClerk(shop, {1, 1})}) {
        each->useShelf_.uid = kitchen->uid_;
        each->work_.shelf = kitchen;
        each->work_.dish = dish;
        each->queue_.UseShelfUseSetClerk(Human::SCR_USE_SHELF_CLERK_KITCHEN_GET);
        each->Script();
        carriers += std::ranges::count(each->queue_.list_, Human::SCR_SET_HAVEICONVALUE, &Command::Opcode);
    }
    EXPECT_EQ(carriers, 1);
}

// A bench serves as the kitchen and flowers as the table, so that the content may change.
TEST_F(StaffTest, CooksForThoseWhoWaitAndServesThem) {
    // Returns a reference into the content, so the changes below apply to all shelves of that
    // kind. They are made before the two are built.
    const auto type = [](const char* name) -> ShelfData& {
        return AppData::GetInstance().tables.shelfData_[test::TestWorld::RowOf("shelfData", name)];
    };
    GoodsData& dish = AppData::GetInstance().tables.goodsData_[test::TestWorld::RowOf("goods", "cake")];
    dish.setGoodsType_ = GoodsData::SETGOODSTYPE_COOKING;
    dish.storeForm_ = {};
    dish.cookHp_ = 20;
    dish.ChangeState(GoodsData::STATE_FINDED);
    type("bench").flag_ = ShelfData::FLAG_KITCHENSHELF;
    type("bench").setPlace_ = ShelfData::SETPLACE_BACKYARD;
    type("bench").kitchenType_ = ShelfData::KITCHENTYPE_FLYPAN;
    type("bench").setIcon_ = {ShelfData::SETICON_COOK_FIRE};
    type("flower_box").GetMapchipData()->spShelfInfo_ = MapchipData::SPSHELFINFO_TABLE;
    type("flower_box").useAttitude_ = ShelfData::USE_ATTITUDE_EAT;
    const Ref<Shelf> kitchen = world.Build(shop, "bench", {0, 4}), table = world.Build(shop, "flower_box", {5, 5});
    // Has to follow the building, since the shop is to find out what can be cooked with the things
    // that now stand in it.
    shop.Update_cookAbleShelf();

    world.MoveTo(*guest, {4, 6});
    guest->wallet_.money = guest->wallet_.value = 10 * dish.GetParam(ShelfData::PARAM_PRICE, &shop);
    guest->useShelf_ = {4, 5, table->shelfDataId_, table->uid_};
    guest->queue_.UseTable();
    int steps = 0;
    while (guest->wallet_.GetBuyNum() == 0 && ++steps < 1500) UserData::GetInstance().Update();
    ASSERT_EQ(guest->wallet_.GetBuyNum(), 1);
    EXPECT_EQ(guest->wallet_.buyList[0].goodsId, dish.id_);
    EXPECT_GT(guest->exp_.gathered, 0);
    EXPECT_TRUE(kitchen->cookList_.empty());

    // The guest gets up some time after the dish is booked. Sixty steps are enough for that, and
    // its party must then be off the table's list.
    for (int i = 0; i < 60; ++i) UserData::GetInstance().Update();
    EXPECT_TRUE(table->userGroupList_.IsEmpty()); // the next party may come
}

TEST_F(StaffTest, ChoosesByPlaceHourAndStrength) {
    GuestData& data = clerk->GetGuestData();
    data.param_[GuestData::PARAM_PHYSICAL] = 100;
    // Draws 2000 times and collects what comes up, so that rare works are found too and the
    // absence of one means something. The clerk's state is read at each draw, so the same function
    // serves all the cases below.
    const auto choices = [&] {
        std::set<int> works;
        for (int draw = 0; draw < 2000; ++draw) {
            clerk->SetNormalWorkRandom();
            works.insert(clerk->work_.id);
        }
        return works;
    };

    data.nowPhysical_ = 100;
    const std::set<int> byDay = choices();
    EXPECT_TRUE(byDay.contains(Human::WORKID_BARKER));
    EXPECT_TRUE(byDay.contains(Human::WORKID_CLEAN));
    EXPECT_FALSE(byDay.contains(Human::WORKID_GREETING));
    EXPECT_FALSE(byDay.contains(Human::WORKID_CLERK_RETURN));
    EXPECT_FALSE(byDay.contains(Human::WORKID_USE_KITCHEN)); // there is none

    GameClock::nowTimeDay = GameClock::TIMEDAY_NIGHT2;
    GameClock::timeDay_disp_hour = 23;
    // The limit lies between 79 and 80: at night a clerk with 80 left stays, and one with 79 may
    // go home.
    data.nowPhysical_ = 80;
    EXPECT_FALSE(choices().contains(Human::WORKID_CLERK_RETURN));
    data.nowPhysical_ = 79;
    EXPECT_TRUE(choices().contains(Human::WORKID_CLERK_RETURN));

    world.MoveTo(*clerk, {4, 1}); // on the pavement
    EXPECT_EQ(choices(), (std::set<int>{Human::WORKID_MOVE_LARGE}));
    // Exhaustion comes before place: the clerk still stands on the pavement, yet rest is now all
    // that can be drawn.
    data.nowPhysical_ = 0;
    EXPECT_EQ(choices(), (std::set<int>{Human::WORKID_CLERK_REST}));
}

// The world of a full shop while everybody is busy.
TEST_F(StaffTest, AStepInWhichNobodyDecidesAllocatesNothing) {
    for (int i = 0; i < 40; ++i) world.AddGuest(shop, {1 + i % 8, i / 8});
    // This includes the clerk. A wait of 1000 outlasts the 200 steps below, so no queue runs empty
    // and nobody has to choose something new.
    for (const Ref<Human>& human : shop.humans_) {
        human->queue_.Clear();
        human->queue_.Wait(1000);
    }
    for (const Ref<Shelf>& shelf : shop.shelfList_) shelf->goods_.count = shelf->GetStockMax();
    for (AutoDoor& door : shop.autoDoorList_) door.ChangeShutter(AutoDoor::AD_SHUTTERSTATE_OPEN);
    AppData& game = AppData::GetInstance();
    for (StoreFormData& form : game.tables.storeFormData_) form.dropGarbageRate_ = 0;
    for (ShelfData& type : game.tables.shelfData_) type.effRangeValue_ = 0; // no hearts fly
    UserData& player = UserData::GetInstance();
    // The first hundred steps let containers grow to the size they need. The counter is created
    // after them, as it counts from its construction.
    for (int i = 0; i < 100; ++i) player.Update();
    const test::AllocationCount count;
    for (int i = 0; i < 100; ++i) player.Update();
    EXPECT_EQ(count.Get(), 0);
}

} // namespace
} // namespace lumistra
