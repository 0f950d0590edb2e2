// A year of the game, played without a screen.

#include "game/main/AppData.h"
#include "game/sim/GameClock.h"
#include "game/sim/player/UserData.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "tests/game/ScriptedPlayer.h"

#include <gtest/gtest.h>

#include <iostream>
#include <string>
#include <vector>

namespace lumistra::test {
namespace {

TEST(MonthsTest, AYearPassesWithoutAFailure) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    std::cout << ScriptedPlayer::Month::Head();
    int failures = 0, sales = 0;
    for (int i = 0; i < 12; ++i) {
        const ScriptedPlayer::Month month = player.PlayMonth();
        std::cout << month.ToString() << std::flush;
        failures += month.failures;
        sales += month.sales;
    }
    EXPECT_EQ(failures, 0);
    EXPECT_GT(sales, 0);
}

// The whole game as it is saved now.
Bytes Saved(AppData& app) {
    app.SaveGame(false, true);
    return RecordStore::ReadRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1).value();
}

void Load(AppData& app, const Bytes& record) {
    RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1, record);
    app.LoadGame(0);
}

// Names the blocks that differ.
void ExpectSame(const Bytes& a, const Bytes& b) {
    Property first, second;
    first.Load(a), second.Load(b);
    ASSERT_EQ(first.bins->Length(), second.bins->Length());
    for (int block = 0; block < first.bins->Length(); ++block)
        EXPECT_EQ(*(*first.bins)[block] == *(*second.bins)[block], true) << "block " << block;
    EXPECT_EQ(*first.ints == *second.ints, true);
}

TEST(MonthsTest, ASecondNewGameStartsLikeTheFirst) {
    ScriptedPlayer player;
    const auto start = [&] {
        AppData::random.SetSeed(3);
        player.app.NewGame(0, "test");
        return Saved(player.app);
    };
    const Bytes first = start();
    player.OpenFirstShop();
    player.PlayMonth();
    player.udat.AddStoreReputaion(350, 0, 0);
    ExpectSame(start(), first);
}

TEST(MonthsTest, ALoadedGameIsTheSavedOneAndPlaysOnTheSameEachTime) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    for (int i = 0; i < 2; ++i) player.PlayMonth();
    ASSERT_TRUE(player.Until([] { return GameClock::timeDay_disp_hour == 14; }));
    const Bytes record = Saved(player.app);

    std::vector<Bytes> played;
    for (int run = 0; run < 2; ++run) {
        Load(player.app, record);
        ExpectSame(Saved(player.app), record);
        AppData::random.SetSeed(5);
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
        EXPECT_EQ(player.FaultsOfWorld(), std::vector<std::string>()) << "month " << month;
    }
}

} // namespace
} // namespace lumistra::test
