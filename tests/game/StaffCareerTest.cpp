// Staff move between shops and the break room, are trained and leave; a manager stands for mayor.

#include "game/staff/StaffWindows.h"
#include "tests/game/WindowTest.h"
#include "tests/support/AllocationCount.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Equipment.h"
#include "world/company/TrainingGains.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/town/Election.h"
#include "world/town/MapchipTown.h"

#include <array>
#include <vector>

namespace lumistra::test {
namespace {

class StaffCareerTest : public WindowTest {
protected:
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();

    // The window is opened before the map is read, since opening it sets up the world. The search
    // begins at slot 1 because slot 0 is the manager's, who may be exchanged for a manager only.
    // If every slot is empty it ends at CLERK_SLOTS, and the assertion stops the test before a
    // clerk is used.
    void SetUp() override {
        WindowTest::SetUp();
        Open(SubForm::TYPE_CLERK_MANAGE2); // the world is there
        map = game.world.maps_[0];
        for (slot = 1; slot < Map::CLERK_SLOTS && !map->clerkDatas_[slot];) ++slot;
        ASSERT_LT(slot, Map::CLERK_SLOTS) << "nobody helps in the shop";
        // The fixture's own Ref keeps the clerk alive, so a test can still read the uid after the
        // dismissal.
        clerk = map->clerkDatas_[slot].Lock();
    }

    // Five items that teach 100 for 100 each, and follow each other well but for the last.
    std::vector<ItemData*> FiveBoosts() {
        constexpr std::array KINDS = {2, 3, 4, 4, 3};
        constexpr int EXPERIENCE = 100, COST = 100;
        std::vector<ItemData*> items;
        for (ItemData& item : game.tables.itemData_) {
            // Once five are found, the remaining items are passed over and keep their values.
            if (item.type_ != ItemData::TYPE_STRENGTHEN || items.size() == KINDS.size()) continue;
            item.clerkPupType_ = KINDS[items.size()];
            item.clerkPupData_ = {};
            item.clerkPupWeakType_ = {};
            item.clerkPupGetExp_ = EXPERIENCE;
            item.clerkPupCost_ = COST;
            item.haveNum_ = 1;
            // The pointers lead into the shared item table, so what a training does to the stock
            // can be read through them afterwards.
            items.push_back(&item);
        }
        EXPECT_EQ(items.size(), KINDS.size());
        clerk->clerkRoom_ = nullptr;
        return items;
    }

    Ref<Map> map;
    int slot = 0;
    Ref<GuestData> clerk;
};

TEST_F(StaffCareerTest, SomebodyGoesToTheBreakRoomAndComesBack) {
    Workplaces places;
    // The index just past the last person is the free place. With three people resting it is 3,
    // and the size must be 3 again once the clerk is back in the shop.
    const int freePlace = static_cast<int>(places.BreakRoom().size());
    ASSERT_TRUE(places.CanExchange({map, slot}, {nullptr, freePlace}));
    places.Exchange({map, slot}, {nullptr, freePlace});
    EXPECT_FALSE(clerk->map_);
    EXPECT_FALSE(Workplaces::FindPerson(*clerk));
    EXPECT_EQ(places.At({nullptr, freePlace}), clerk);
    EXPECT_FALSE(places.At({map, slot}));
    EXPECT_FALSE(places.CanExchange({map, 0}, {nullptr, freePlace})) << "a manager makes way for a manager only";

    places.Exchange({nullptr, freePlace}, {map, slot});
    EXPECT_EQ(clerk->map_, map);
    EXPECT_EQ(places.At({map, slot}), clerk);
    EXPECT_EQ(static_cast<int>(places.BreakRoom().size()), freePlace);
}

TEST_F(StaffCareerTest, WhoLeavesGivesBackWhatWasWorn) {
    ItemData* worn = nullptr;
    for (ItemData& item : game.tables.itemData_)
        if (!worn && item.type_ == ItemData::TYPE_EQUIP) worn = &item;
    ASSERT_TRUE(worn);
    worn->haveNum_ = 1;
    // The place is emptied first, so that putting the item on sends nothing else back to the
    // stock. The single piece then goes from 1 to 0 when worn and back to 1 on dismissal.
    clerk->equip_.At(0) = GuestData::CLERK_EQUIP_NONE;
    Equipment::Wear(clerk, 0, *worn);
    EXPECT_EQ(worn->haveNum_, 0);
    Workplaces::Dismiss(clerk);
    EXPECT_EQ(worn->haveNum_, 1);
    EXPECT_FALSE(player.staff.GetClerkData(clerk->uid_));
    EXPECT_FALSE(map->clerkDatas_[slot]);
}

TEST_F(StaffCareerTest, ItemsThatGoWellAfterEachOtherTeachMore) {
    const std::vector<ItemData*> items = FiveBoosts();
    // The gain for a good pair is 10 plus a part that depends on the town, so it is computed here
    // instead of being written as a fixed number.
    const int town = RuleMath::RateConvert(MapchipTown::GetTownPointValueStoreEva(2), 0, 1000, 1, 10), gain = 10 + town;

    Training training(clerk, clerk->lv_);
    std::vector<int> bonuses;
    for (ItemData* item : items) {
        training.Add(*item);
        bonuses.push_back(training.Bonus());
    }
    // The kinds are 2, 3, 4, 4, 3: the steps 2 to 3 and 3 to 4 each add the gain, 4 to 4 adds
    // nothing, and 4 to 3 takes off 5. With a town part of 5 the gain is 15 and the bonuses run
    // 100, 115, 130, 130, 125.
    EXPECT_EQ(bonuses, (std::vector{100, 100 + gain, 100 + 2 * gain, 100 + 2 * gain, 95 + 2 * gain}));
    EXPECT_EQ(training.LeftOf(*items.back()), 0);
    // Stepping back undoes the last item alone: its loss of 5 goes away and its single piece is
    // free again.
    EXPECT_TRUE(training.StepBack());
    EXPECT_EQ(training.Bonus(), 100 + 2 * gain);
    EXPECT_EQ(training.LeftOf(*items.back()), 1);
}

TEST_F(StaffCareerTest, ACartCostsFromWhenItIsTaken) {
    const std::vector<ItemData*> items = FiveBoosts();
    Training training(clerk, clerk->lv_);
    training.Add(*items[0]);
    const std::int64_t one = training.Cost();
    training.NextCart();
    // The second cart is charged while it is still empty. Index 1 is its price; the first cart
    // adds nothing of its own, or the doubled item cost below would not fit.
    EXPECT_EQ(training.Cost(), one + ItemData::PUP_CART_COST[1]);
    training.Add(*items[1]);
    EXPECT_EQ(training.Cost(), 2 * one + ItemData::PUP_CART_COST[1]);
}

TEST_F(StaffCareerTest, ATrainingBringsWhatItTells) {
    constexpr int MUCH = 20'000;
    TrainingGains gains(clerk, nullptr);
    gains.Add(MUCH);
    // Without a gained level the comparison below could pass with nothing learnt.
    ASSERT_GT(gains.Levels(), 0);
    gains.Apply();
    for (int param = 0; param < GuestData::CLERKP_MAX; ++param) {
        const auto i = static_cast<std::size_t>(param);
        // Before() is read after Apply(), so the sum fits only if it still holds the values from
        // before the training.
        EXPECT_EQ(clerk->GetParam(param), gains.Before()[i] + gains.Gained()[i]);
    }
}

TEST_F(StaffCareerTest, WhoLeavesWithItemsInTheCartsStillHasThem) {
    // The reference is to an item in the table, not to an element of the temporary vector, so it
    // stays valid after this line.
    const ItemData& item = *FiveBoosts().front();
    Open(SubForm::TYPE_CLERK_PUP_ITEM);
    Press({keys::Return, keys::Return});
    EXPECT_EQ(dynamic_cast<TrainingPlan&>(*window).training_.Loads().size(), 1U);
    EXPECT_EQ(item.haveNum_, 1) << "as a save finds it";
}

TEST_F(StaffCareerTest, TrainingIsPaidOnceAndEveryPointIsKept) {
    constexpr int MISSING = 580, COST = 500, MONEY = 10000;
    clerk->lv_ = 1;
    // The clerk lacks 580 points for level 2, which the five items together must bring. With a
    // gain of 15 the last bonus is 125 percent, so 5 times 100 points become 625 and 45 are left
    // over at the new level.
    clerk->exp_ = GuestData::GetLvUpExp(1) - MISSING;
    clerk->bonusPElse_ = 0;
    const auto given = clerk->bonusP_;
    std::int64_t& money = game.save.Long(GameSave::SAVEL_MONEY);
    money = MONEY;
    int learnt = 0;
    const std::vector<ItemData*> items = FiveBoosts();
    Open(SubForm::TYPE_CLERK_PUP_EFF_STARTINFO, [&](SubForm& question) {
        TrainingPlan& plan = dynamic_cast<TrainingPlan&>(question);
        plan = {clerk, nullptr, Training(clerk, clerk->lv_)};
        for (ItemData* item : items) plan.training_.Add(*item);
        // Read after the last item, because the final bonus counts for all five items and not just
        // for those added after it was reached.
        learnt = 5 * plan.training_.Bonus();
    });
    const std::string points = "SubForm:" + std::to_string(SubForm::TYPE_CLERK_PUP_EFF2);
    // The number of messages and animations on the way is not fixed, so Return is pressed until
    // the points window is on top, at most 400 times.
    for (int i = 0; i < 400 && TopForm() != points; ++i) host.Press(keys::Return);
    ASSERT_EQ(TopForm(), points);
    EXPECT_EQ(money, MONEY - COST);
    for (const ItemData* item : items) EXPECT_EQ(item->haveNum_, 0);
    EXPECT_EQ(clerk->lv_, 2);
    EXPECT_EQ(clerk->exp_, learnt - MISSING);

    for (int row = 0; row < 4; ++row) Press({keys::Up, keys::Left, keys::Left}); // none of them is placed
    Press({keys::Return, keys::Return});
    // Points nobody placed are kept in bonusPElse_, which began at 0, while those placed earlier
    // stay as they were.
    EXPECT_EQ(clerk->bonusP_, given);
    EXPECT_GE(clerk->bonusPElse_, 1);
}

TEST_F(StaffCareerTest, AnElectionMakesAMayor) {
    player.mayor.mayor_.candidateUid = clerk->uid_;
    Election election;
    election.Prepare();
    ASSERT_EQ(election.Candidates().size(), 5U);
    for (int step = 1; !election.IsCounted(); ++step) {
        const std::vector<Election::Candidate> before = election.Candidates();
        // Counting starts after the candidates are copied, as the copy itself allocates. Step()
        // must then manage without any allocation.
        const AllocationCount allocations;
        election.Step();
        EXPECT_EQ(allocations.Get(), 0);
        // Steps are numbered from 1, so the count may take exactly COUNT_TIME of them; this also
        // ends a count that never finishes.
        ASSERT_LE(step, Election::COUNT_TIME);
        for (std::size_t i = 0; i < before.size(); ++i) EXPECT_GE(election.Candidates()[i].votes, before[i].votes);
    }
    EXPECT_GT(election.Leader().votes, 0);
    // Taking office pulls the rating towards the middle: 100 must fall to between 50 and 60, and
    // 10 must rise to between 14 and 16.
    const struct { int before, least, most; } ratings[] = {{100, 50, 60}, {10, 14, 16}};
    for (const auto& [before, least, most] : ratings) {
        int& rating = player.mayor.mayor_.approval;
        rating = before;
        election.TakeOffice();
        EXPECT_GE(rating, least);
        EXPECT_LE(rating, most);
    }
    EXPECT_EQ(player.mayor.mayor_.state, Mayor::MAYORPSTATE_TERM);
    EXPECT_EQ(player.mayor.mayor_.monthsLeft, Mayor::MAYOR_TENURE_MONTHNUM);
    EXPECT_EQ(player.mayor.mayor_.isClerk == 1, election.Leader().looks == Election::LOOKS_OF_CLERK);
}

TEST_F(StaffCareerTest, WhoIsElectedAgainGoesOnAsMayor) {
    constexpr int MONTHS = 36, ELECTIONS = 40, STRENGTH = 500;
    int reelected = 0;
    for (int i = 0; i < ELECTIONS; ++i) {
        // Taking office changes these fields, so each round sets them again and starts with a
        // mayor who is not the clerk.
        auto& mayor = player.mayor.mayor_;
        mayor.isClerk = 0;
        mayor.clerkUid = -1;
        mayor.candidateUid = clerk->uid_;
        mayor.monthsInOffice = MONTHS;
        mayor.strength = STRENGTH;
        Election election;
        election.Prepare();
        while (!election.IsCounted()) election.Step();
        election.TakeOffice();
        const bool isSame = election.Leader().post == Election::INCUMBENT;
        // Months in office go on from 36 if the incumbent wins and start at 0 for anybody else.
        EXPECT_EQ(mayor.monthsInOffice, isSame ? MONTHS : 0);
        reelected += isSame;
    }
    // The winner varies, so 40 rounds are held; without one reelection the case this test is for
    // would not have been tried.
    EXPECT_GT(reelected, 0);
}

} // namespace
} // namespace lumistra::test
