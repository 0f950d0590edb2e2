// Months and years of the game, played without a screen.

#include "base/ClockTime.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "tests/game/ScriptedPlayer.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>
#include <string>
#include <vector>

namespace lumistra::test {
namespace {

// Until ends the wait at the first income in month slot 0, so the hour checked next is about that
// of the first sale. The bound of 8000 is for the month played after it.
TEST(MonthsTest, TheFirstDaySells) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    const Ref<Store> store = player.app.world.maps_[0]->store_.Lock();
    ASSERT_TRUE(player.Until([&] { return store->record_[Store::RECORD_THIS_YEAR][0][Store::RECORD_INCOME] > 0; }));
    EXPECT_LT(GameClock::timeDay_disp_hour, 12);
    EXPECT_GE(player.PlayMonth().sales, 8000);
}

TEST(MonthsTest, EveryHundredOfFameIsCelebrated) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    // A reference, so that the condition below reads the live rank, while the rank before is a
    // copy taken ahead of the fame. 350 points hold three full hundreds, 100, 200 and 300, so the
    // rank rises by 3 and the last 50 celebrate nothing.
    const Company::Figures& company = player.udat.company.figures_;
    const int before = company.rank;
    player.udat.reputation.AddStoreReputaion(350);
    EXPECT_TRUE(player.Until([&] { return company.rank == before + 3; }));
    EXPECT_EQ(company.fameStepsCelebrated, 3);
}

TEST(MonthsTest, ALossInDecemberCounts) {
    // Months count from 0, so 11 is the last one, and the expense has to go into the same slot of
    // the year's record to weigh on the month that is about to be closed.
    constexpr int DECEMBER = 11;
    ScriptedPlayer player;
    player.OpenFirstShop();
    player.app.save.Int(GameSave::SAVEI_MONTH) = DECEMBER;
    player.app.world.maps_[0]->store_->record_[Store::RECORD_THIS_YEAR][DECEMBER][Store::RECORD_EXPENSE] = 1'000'000;
    int& losses = player.udat.company.figures_.monthsWithLoss;
    // Beginning at 1 shows that the count goes on: a year's end that cleared it or began it anew
    // would not arrive at 2.
    losses = 1;
    player.PlayMonth();
    EXPECT_EQ(losses, 2);
}

TEST(MonthsTest, WhoHasNoMoneyLeftRecovers) {
    constexpr int WASTE = 3, PATIENCE = 9;
    ScriptedPlayer player;
    player.OpenFirstShop();
    for (int i = 0; i < WASTE; ++i) {
        player.Play(ScriptedPlayer::Style::Greedy);
        player.PlayMonth();
    }
    std::int64_t& money = player.app.save.Long(GameSave::SAVEL_MONEY);
    // Makes sure of a debt without softening a worse one: 5,000 becomes -10,000, while -40,000
    // stays. The variable is a reference into the save, so the assignment changes the game itself.
    money = std::min<std::int64_t>(money, -10'000);
    // No Play call comes between these months, so the recovery has to come without new decisions,
    // and it is judged only after the ninth.
    for (int i = 0; i < PATIENCE; ++i) player.PlayMonth();
    EXPECT_GT(money, 0);
}

TEST(MonthsTest, APlayerMayLoseAShopWhileFurnishingIt) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    player.app.save.Long(GameSave::SAVEL_MONEY) = 125'000; // enough for a shop, and for no talk about savings
    player.udat.staff.EmployClerk(
        GuestData::CreateClerkData(*GuestData::GetEmployClerkData(GuestData::CATEGORY_MANAGER), true, false));
    ASSERT_TRUE(player.OpenShop(player.app.save.newGame_.newGameStoreFormData_));
    // The list of shops will lose this entry, so a Ref of its own is kept to count by afterwards.
    const Ref<Map> shop = player.app.world.maps_[0];
    shop->store_->quota_ = {.months = 1, .isMet = Store::ISNOT_QUOTACLEAR};
    shop->store_->quotaSums_.value = 1'000'000'000;
    player.PlayMonth();
    // The shop must still be listed when the month is over. Only then does the count of 0 at the
    // end show that it went during Play, while the player was busy with it.
    ASSERT_EQ(std::ranges::count(player.app.world.maps_, shop), 1);
    player.Play(ScriptedPlayer::Style::Careful);
    EXPECT_EQ(std::ranges::count(player.app.world.maps_, shop), 0);
}

// The whole game as it is saved now.
Bytes Saved(AppData& app) {
    // The bytes come from the record store and not from memory, so comparisons see what a later
    // start would read. Asking for the value of a missing record ends the test there instead of
    // comparing nothing.
    app.SaveGame(false, true);
    return RecordStore::ReadRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_SAVE1).value();
}

// Puts the record back before loading, because a later Saved call has overwritten the same slot.
// What was played since is thereby dropped.
void Load(AppData& app, const Bytes& record) {
    RecordStore::WriteRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_SAVE1, record);
    app.save.LoadGame(0);
}

// Tables are filled up with rows that wait for content of their own.
constexpr const char* RESERVED = "-";

// The tables have rows of different types, so a generic lambda looks at one table and the fold
// expression runs it over the whole list. A row fails only if its state is not 0 and its name is
// the reserved one; the message then gives table and row.
void ExpectReservedUnknown(const auto&... tables) {
    const auto look = [](const auto& rows) {
        for (const auto& row : rows) EXPECT_TRUE(row.state_ == 0 || row.name_ != RESERVED) << row.TABLE << ", row " << row.id_;
    };
    (look(tables), ...);
}

void ExpectNobodyMetAReservedRow(const ScriptedPlayer& player) {
    const AppData& app = player.app;
    ExpectReservedUnknown(app.tables.goodsData_, app.tables.itemData_, app.tables.shelfData_, app.tables.materialData_,
                          app.tables.layoutData_, app.tables.growTypeData_, app.tables.storeFormData_, app.tables.townMapData_,
                          app.tables.townTenantData_, app.tables.townTenantDataCategory_, app.tables.policyData_,
                          app.tables.contestData_);
    // The rows below do not fit the helper: a trophy is judged by its message, a recipe by the
    // name of the goods it produces, and a guest by a state constant of its own.
    for (const TrophyData& trophy : app.tables.trophyData_) EXPECT_TRUE(trophy.state_ == 0 || trophy.message1_ != RESERVED);
    for (const GoodsCombiData& recipe : app.tables.goodsCombiData_)
        EXPECT_TRUE(recipe.state_ == 0 || app.tables.goodsData_[recipe.goods_product_].name_ != RESERVED);
    for (const Ref<GuestData>& guest : app.tables.guestData_)
        EXPECT_TRUE(guest->state_ == GuestData::STATE_UNFINDED || guest->GuestColumns::name1_ != RESERVED);
    for (const Ref<GuestData>& clerk : player.udat.staff.clerkDataList_) {
        EXPECT_NE(clerk->GetGrowTypeData().name_, RESERVED);
        EXPECT_NE(GuestData::GetClerkFarewellItem(*clerk).name_, RESERVED);
        // A negative entry is an empty slot and has to be ruled out first, since the number is
        // used as an index into the items.
        for (const int item : clerk->equip_) EXPECT_TRUE(item < 0 || app.tables.itemData_[item].name_ != RESERVED);
    }
}

TEST(MonthsTest, TwoYearsGoWellForACarefulPlayer) {
    constexpr int YEAR = 12;
    ScriptedPlayer player;
    player.OpenFirstShop();
    std::cout << ScriptedPlayer::Month::Head();
    std::vector<ScriptedPlayer::Month> months;
    for (int i = 0; i < 2 * YEAR; ++i) {
        player.Play(ScriptedPlayer::Style::Careful);
        months.push_back(player.PlayMonth());
        // Flushed each month, so that the table grows while the test runs and shows how far it
        // came if it stops.
        std::cout << months.back().ToString() << std::flush;
        EXPECT_EQ(months.back().failures, 0);
        EXPECT_GT(months.back().sales, months.back().costs);
        // Compared with an empty list rather than asked whether it is empty, so that a failure
        // prints the faults themselves.
        EXPECT_EQ(TestWorld::Faults(), std::vector<std::string>());
    }
    EXPECT_EQ(ScriptedPlayer::CountLostTalks(), 0);
    // Index 11 is the last month of the first year and the back is index 23, so the two are the
    // same month one year apart. Fame is held between two bounds, as growing too fast counts as a
    // failure too.
    const ScriptedPlayer::Month &first = months[YEAR - 1], &second = months.back();
    EXPECT_GE(first.fame, 120);
    EXPECT_LE(first.fame, 350);
    EXPECT_GE(first.guests, 8);
    EXPECT_GE(second.shops, 2);
    EXPECT_GT(second.guests, first.guests);
    EXPECT_GT(second.goods, first.goods);

    Load(player.app, Saved(player.app)); // loading finds what belongs to what is known
    ExpectNobodyMetAReservedRow(player);
}

// Names the blocks that differ.
void ExpectSame(const Bytes& a, const Bytes& b) {
    Property first, second;
    first.Load(a), second.Load(b);
    // The loop indexes both lists by the length of the first, so they must be equally long.
    // ASSERT_EQ leaves only this function; the calling test goes on.
    ASSERT_EQ(first.bins->Length(), second.bins->Length());
    for (int block = 0; block < first.bins->Length(); ++block)
        EXPECT_EQ(*(*first.bins)[block] == *(*second.bins)[block], true) << "block " << block;
    // Compared as a bool, so that a failure does not print the whole contents.
    EXPECT_EQ(*first.ints == *second.ints, true);
}

TEST(MonthsTest, SavingsBringAManagerWhoWaitsForAShop) {
    constexpr int JUNE = 5;
    ScriptedPlayer player;
    player.OpenFirstShop();
    player.app.save.Int(GameSave::SAVEI_MONTH) = JUNE;
    player.app.save.Long(GameSave::SAVEL_MONEY) = 200'000;
    player.PlayMonth();
    // A slot may be empty, so the clerk is tested before its category is read.
    const auto isManager = [](const auto& clerk) { return clerk && clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER; };
    // Two managers in all, but one in each shop's slots: the second is employed and not yet at
    // work anywhere.
    EXPECT_EQ(GuestData::GetCategoryNum(GuestData::CATEGORY_MANAGER), 2);
    for (const Ref<Map>& map : player.app.world.maps_) EXPECT_EQ(std::ranges::count_if(map->clerkDatas_, isManager), 1);
}

TEST(MonthsTest, ShopsThatOthersRunCountTowardTheGoal) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    // Two entries stand for shops run by others. With the first shop and the one opened below they
    // make 2 + 1 + 1 = 4, the value expected at the end.
    player.udat.staff.storeLeaveList_.resize(2);
    player.app.save.Long(GameSave::SAVEL_MONEY) = 125'000; // enough for a shop, and for no talk about savings
    player.udat.staff.EmployClerk(GuestData::CreateClerkData(*GuestData::GetEmployClerkData(GuestData::CATEGORY_MANAGER),
                                                             GuestData::BY_CHANCE, GuestData::AT_LEVEL_1));
    ASSERT_TRUE(player.OpenShop());
    EXPECT_EQ(player.udat.reputation.trophyTermValue_[TrophyData::TERMMODE_NEWOPEN_NUMBER], 4);
}

TEST(MonthsTest, ASecondNewGameStartsLikeTheFirst) {
    ScriptedPlayer player;
    // Clock and seed are set before the new game is made, so that whatever it draws or notes is
    // equal in both calls. The record is taken before anything is played.
    const auto start = [&] {
        ClockTime::SetTime(0, 1); // the wallet remembers when it was made
        RuleMath::random.SetSeed(3);
        player.app.save.NewGame(0, "test");
        return Saved(player.app);
    };
    const Bytes first = start();
    player.app.save.Long(GameSave::SAVEL_MONEY) = 1'000'000; // for any plot
    player.OpenFirstShop();
    player.PlayMonth();
    // Nothing waits for the celebrations of this fame, so some may still be outstanding when the
    // second game begins, and none may reach into it.
    player.udat.reputation.AddStoreReputaion(350);
    ExpectSame(start(), first);
}

TEST(MonthsTest, ALoadedGameIsTheSavedOneAndPlaysOnTheSameEachTime) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    for (int i = 0; i < 2; ++i) player.PlayMonth();
    // Stops in the middle of a day, so that the record catches shops at work and not only a quiet
    // change of month.
    ASSERT_TRUE(player.Until([] { return GameClock::timeDay_disp_hour == 14; }));
    const Bytes record = Saved(player.app);

    std::vector<Bytes> played;
    for (int run = 0; run < 2; ++run) {
        Load(player.app, record);
        ExpectSame(Saved(player.app), record);
        // Both runs need the same seed and frame count after loading, or the second would go on
        // from where the first left them and differ for that reason alone. The two loaded runs are
        // compared with each other, not with a run that was never interrupted.
        RuleMath::random.SetSeed(5);
        player.udat.frame_ = 0;
        EXPECT_EQ(player.PlayMonth().failures, 0);
        played.push_back(Saved(player.app));
    }
    ExpectSame(played[0], played[1]);
}

// Builds, moves, removes, hires, dismisses, researches, travels and opens shops at the beginning of each month.
TEST(MonthsTest, ABusyPlayerLeavesTheWorldSound) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    for (int month = 0; month < 18; ++month) {
        player.Manage();
        EXPECT_EQ(player.PlayMonth().failures, 0) << "month " << month;
        // Asked after each month, so the first message names the month in which the damage began
        // to show.
        EXPECT_EQ(TestWorld::Faults(), std::vector<std::string>()) << "month " << month;
    }
}

} // namespace
} // namespace lumistra::test
