// Whole days in full shops: nobody fails, nobody is left behind at night, and business is good.

#include "engine/DebugLog.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/time/GameClock.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

namespace lumistra {
namespace {

// Nine tiles wide, while people are placed in half-tiles: 17 lies in column 8, the pavement on the
// right, and 0 in the back yard.
constexpr const char* DINER = R"(shop diner
  tile B backyard
  tile S floor
  tile p pavement
  row BBSSSSSSp
  row BBSSSSSSp
  row BBSSSSSSp
  row BBSSSSSSp
  row BBSSSSSSp
  row BBSSSSSSp
  row ppppppppp
  door -1 6 right
  door 3 6 right
  door 8 2 down
  put register 12 3 0
  put rack 6 13 0
  put staff_room 0 13 0
  people 0 0 0 1
  people 17 0 17 1
)";

class BusyDayTest : public testing::Test {
protected:
    // The world is a member, so its tables are already loaded when this body runs. Rows named "-"
    // are left out of the kinds that may come.
    BusyDayTest() {
        app.save.InitSaveData("");
        app.events.ClearEvents();
        for (const Ref<GuestData>& kind : app.tables.guestData_) {
            if (kind->charaType_ == GuestData::CHARATYPE_GUEST && kind->name1_ != "-") kinds.push_back(kind->id_);
        }
    }

    template <class List>
    static const auto& One(const List& list) {
        // Draws from the same generator as the rules, so the seed also settles which guests come
        // and where.
        return list[RuleMath::Random(static_cast<int>(list.size()))];
    }

    // Brings a party of the given size. AddGuest gives everybody a party of their own, so
    // followers are moved over to the leader's: of three members the leader has place 0 and the
    // others 1 and 2, matching their order in sub_.
    void Come(Map& shop, int members, bool passes) {
        const HalfTile place = One(shop.appearAddressList_);
        const Ref<Human> leader = world.AddGuest(shop, place, One(kinds));
        for (int i = 1; i < members; ++i) {
            const Ref<Human> follower = world.AddGuest(shop, place, One(kinds));
            // Has to happen while the follower still points to the old party; afterwards that
            // party would stay in the shop with nobody left to remove it.
            shop.groups_.RemoveElementFast(follower->group_);
            follower->group_ = leader->group_;
            follower->groupOlder_ = i;
            leader->group_->sub_.push_back(follower);
        }
        // Called once the party is complete, so that it covers all members.
        leader->group_->SetHaveMoney();
        if (passes) {
            for (const Weak<Human>& member : leader->group_->sub_) member->charaType_ = GuestData::CHARATYPE_PASSER;
            // Only the leader is given something to do, here and below; followers get no command
            // of their own.
            leader->queue_.GoTenantRegist(Human::GOSTATE_PASSER);
        } else {
            leader->queue_.ActShopGoEntrance();
        }
    }

    static bool IsStaffComing(const Map& shop) {
        return std::ranges::any_of(shop.clerkList_.Elements(), [](const Weak<Human>& clerk) {
            return clerk->work_.taskState == Human::TASKSTATE_ACTING && clerk->work_.id == Human::WORKID_TASK_REGI;
        });
    }

    // Leaders wait for hours in a line, for staff on their way to the till, for a dish or for a lesson. Otherwise they get on
    // with what they do.
    void ExpectNobodyIsStuck(const Map& shop) {
        // Called after each update. It compares everybody with what was noted for them at the call
        // before.
        for (const Ref<Human>& human : shop.humans_) {
            const bool waits = human->queue_.FirstOpcode() == Human::SCR_USESHELF_ORDER ||
                               (human->shoppingState_ == Human::SHOPPINGSTATE_REGI_WAIT && IsStaffComing(shop)) ||
                               human->shoppingState_ == Human::SHOPPINGSTATE_COOKING_WAIT_COOKING ||
                               human->shoppingState_ == Human::SHOPPINGSTATE_MINICLASSR_PRIPARE;
            // The first look at a person creates an empty entry, so counting starts from zero
            // steps.
            Rest& rest = rests[human->uid_];
            const Rest now{human->address2_, human->queue_.list_.size(), rest.steps + 1};
            // A new half-tile or another number of waiting commands counts as getting on.
            const bool getsOn = now.place != rest.place || now.commands != rest.commands;
            rest = now;
            // Followers and staff are never counted, as they may stand still for reasons of their
            // own.
            if (getsOn || waits || !human->IsLeader() || human->IsClerk()) rest.steps = 0;
            // Tests for the exact number, so somebody stuck is reported when the hour is full and
            // not again in each step after it.
            EXPECT_NE(rest.steps, GameConstants::ONEHOUR_FRAMENUM) << "opcode " << human->queue_.FirstOpcode();
        }
    }

    // From midnight to shortly before the next.
    void PlayDay(Map& shop, int staff) {
        // The crowd is checked before a party comes, not after: with 59 people inside, a party of
        // three still enters and makes 62.
        constexpr int STEPS = GameConstants::MONTH_FRAMENUM - 10, CROWD = 60, PARTY_EVERY = 40;
        for (int i = 0; i < staff; ++i) {
            // Staff start one tile beside the first place where staff appear, and are given work
            // at once.
            world.AddClerk(shop, shop.appearAddressList_clerk_.front() + Tile{1, 0})->SetNormalWorkRandom();
        }
        const std::int64_t money = app.save.Long(GameSave::SAVEL_MONEY);
        for (int step = 0; step < STEPS; ++step) {
            // The test moves the clock itself, before the update, so everybody acts on the hour
            // read below.
            GameClock::Proc_hourUpdate(GameConstants::FRAME_TIME1);
            GameClock::ProgressTime(GameConstants::FRAME_TIME1);
            const int hour = GameClock::timeDay_disp_hour;
            // The last party comes before 19 o'clock, while the shop closes at 20, so guests have
            // time to finish before the people are counted.
            if (step % PARTY_EVERY == 0 && shop.humans_.Size() < CROWD && hour >= 7 && hour < 19) {
                // Random(3) gives 0 to 2, so a party has one to three members. One in four
                // parties, on average, only passes by.
                const int members = 1 + RuleMath::Random(3);
                Come(shop, members, RuleMath::Random(4) == 0);
            }
            UserData::GetInstance().Update();
            ExpectNobodyIsStuck(shop);
            if (step % GameConstants::ONEHOUR_FRAMENUM == 0) {
                EXPECT_EQ(test::TestWorld::Faults(), std::vector<std::string>());
            }
            for (const Ref<Human>& human : shop.humans_) {
                // Collected in every step, because buyers leave the shop during the day and take
                // their lists with them.
                for (const BuyEntry& entry : human->wallet_.buyList) sold.insert(entry.goodsId);
            }
        }
        EXPECT_EQ(shop.humans_.Size(), staff);
        // Each of the staff is alone in a party, so both numbers match. A higher one means that a
        // party outlived its guests.
        EXPECT_EQ(shop.groups_.Size(), staff);
        EXPECT_GT(app.save.Long(GameSave::SAVEL_MONEY), money);
        EXPECT_EQ(engine::Failures::Count(), 0);
    }

    // Changes the row in the tables itself, so it must be called before the shop is opened and the
    // object built. Flags are only added, and those the row already has stay; the row is returned
    // for further changes.
    ShelfData& Turn(const char* key, int kind, int place, int attitude, int yield, int flags) {
        ShelfData& type = app.tables.shelfData_[test::TestWorld::RowOf("shelfData", key)];
        type.GetMapchipData()->spShelfInfo_ = kind;
        type.setPlace_ = place, type.useAttitude_ = attitude, type.usePType_ = yield, type.flag_ |= flags;
        return type;
    }

    test::TestWorld world;
    AppData& app = AppData::GetInstance();
    std::vector<int> kinds;
    std::set<int> sold;
    struct Rest {
        HalfTile place;
        std::size_t commands;
        int steps;
    };
    std::map<int, Rest> rests; // by person
};

class BusyStoreTest : public BusyDayTest, public testing::WithParamInterface<int> {};

TEST_P(BusyStoreTest, ServesEverybodyWhateverHappens) {
    // The fixture has already built its world with the default seed, so these runs share their
    // start and differ in the day that follows.
    RuleMath::random.SetSeed(GetParam());
    PlayDay(world.OpenPackedShop(0, 2), 6);
}
INSTANTIATE_TEST_SUITE_P(Seeds, BusyStoreTest, testing::Values(1, 2, 3, 4));

// With tables, a kitchen, a bench and a place to wait for company, made of outdoor things.
TEST_F(BusyDayTest, InADiner) {
    using Type = ShelfData;
    Turn("flower_box", MapchipData::SPSHELFINFO_TABLE, Type::SETPLACE_INSTORE, Type::USE_ATTITUDE_EAT, Type::USE_PTYPE_NOTHING,
         Type::FLAG_NOTUSE_EXIST_USER)
        .mapchipPattern_ = Type::MAPCHIPPATTERN_2MATH;
    Turn("tree", MapchipData::SPSHELFINFO_NORMAL, Type::SETPLACE_INSTORE, Type::USE_ATTITUDE_STAND, Type::USE_PTYPE_NOTHING,
         Type::FLAG_WAITINGPLACE_SHELF | Type::FLAG_NOTUSE_EXIST_USER);
    Turn("bench", MapchipData::SPSHELFINFO_NORMAL, Type::SETPLACE_INSTORE, Type::USE_ATTITUDE_SIT, Type::USE_PTYPE_NOTE_ONESELF,
         0);
    // Cooking needs several things to fit together: a kitchen in the back yard, its type and icon,
    // and below a dish that is found and is cooked rather than displayed.
    ShelfData& stove = Turn("lamp", MapchipData::SPSHELFINFO_SP_KITCHEN1, Type::SETPLACE_BACKYARD, Type::USE_ATTITUDE_NOTUSE,
                            Type::USE_PTYPE_NOTHING, Type::FLAG_KITCHENSHELF);
    stove.kitchenType_ = Type::KITCHENTYPE_FLYPAN;
    stove.setIcon_ = {Type::SETICON_COOK_FLY};
    GoodsData& dish = app.tables.goodsData_[test::TestWorld::RowOf("goods", "cake")];
    dish.setGoodsType_ = GoodsData::SETGOODSTYPE_COOKING;
    dish.state_ = GoodsData::STATE_FINDED;
    dish.cookHp_ = 10;

    Map& shop = world.OpenShop(DINER);
    world.Build(shop, "flower_box", {8, 8});
    world.Build(shop, "flower_box", {12, 8});
    world.Build(shop, "bench", {14, 6});
    world.Build(shop, "tree", {14, 10});
    world.Build(shop, "lamp", {1, 10});
    // Called after the stove is built, since the shop works out here what it can cook with the
    // objects it has.
    shop.Update_cookAbleShelf();
    PlayDay(shop, 5);
    // Shows that the whole way from the order to the sale was gone at least once during the day.
    EXPECT_TRUE(sold.contains(dish.id_));
}

// A lesson, a toilet, a cash machine and a painting for guests, a hammock for staff.
TEST_F(BusyDayTest, InASchool) {
    using Type = ShelfData;
    ShelfData& classroom = Turn("flower_box", MapchipData::SPSHELFINFO_MINICLASSROOM, Type::SETPLACE_INSTORE,
                                Type::USE_ATTITUDE_STAND, Type::USE_PTYPE_NOTHING, 0);
    // Several guests share the room, up to four at a time, so it also needs the larger pattern set
    // below.
    classroom.useCapacity_ = 4;
    classroom.mapchipPattern_ = Type::MAPCHIPPATTERN_4MATH;
    Turn("tree", MapchipData::SPSHELFINFO_NORMAL, Type::SETPLACE_INSTORE, Type::USE_ATTITUDE_TOILET, Type::USE_PTYPE_MONEY, 0);
    Turn("bench", MapchipData::SPSHELFINFO_NORMAL, Type::SETPLACE_INSTORE, Type::USE_ATTITUDE_ATM, Type::USE_PTYPE_NOTHING, 0);
    Turn("lamp", MapchipData::SPSHELFINFO_PAINTING, Type::SETPLACE_INSTORE, Type::USE_ATTITUDE_SEE, Type::USE_PTYPE_NOTE, 0);
    ShelfData& hammock = Turn("wagon", MapchipData::SPSHELFINFO_NORMAL, Type::SETPLACE_BACKYARD, Type::USE_ATTITUDE_GET,
                              Type::USE_PTYPE_CLERK_RECOVER, Type::FLAG_BACKYARD_SHELF);
    hammock.setGoodsType_ = GoodsData::SETGOODSTYPE_NONE;
    // Turn can only add flags, so the one for stock that the wagon's row may bring has to be
    // cleared by hand.
    hammock.flag_ &= ~Type::FLAG_STOCKSHELF;

    Map& shop = world.OpenShop(DINER);
    world.Build(shop, "flower_box", {7, 7});
    world.Build(shop, "bench", {14, 6});
    world.Build(shop, "tree", {14, 10});
    world.Build(shop, "lamp", {11, 10});
    world.Build(shop, "wagon", {1, 10});
    // The school asks for no particular sale; the checks inside PlayDay are the test.
    PlayDay(shop, 5);
}

} // namespace
} // namespace lumistra
