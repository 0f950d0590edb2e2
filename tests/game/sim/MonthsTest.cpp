// Months and years of the game, played without a screen.

#include "base/ClockTime.h"
#include "game/data/GoodsData.h"
#include "game/data/GuestData.h"
#include "game/data/ItemData.h"
#include "game/data/PolicyData.h"
#include "game/data/ShelfData.h"
#include "game/data/TownTenantData.h"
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

// Plays long stretches of the game through ScriptedPlayer and checks the results in three ways: by
// the monthly figures, by the list of faults found in the world, and by comparing saved games byte
// for byte. The comparing tests go through one record in RecordStore, so a later save replaces an
// earlier one and the tests keep their own copies as Bytes. Such comparisons hold only if chance
// is repeated, which is why AppData::random is seeded before a stretch that has to come out the
// same.
constexpr const char* RESERVED = "-"; // a row that nobody meets yet

// A row fails only if it bears the placeholder name and also has a state other than 0: a row "-"
// with state 2 is reported, a row "-" with state 0 is not.
template <class Rows>
void ExpectReservedUnknown(const Rows& rows) {
    for (const auto& row : rows) EXPECT_TRUE(row.state_ == 0 || row.name_ != RESERVED) << "row " << row.id_;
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
        std::cout << months.back().ToString() << std::flush;
        EXPECT_EQ(months.back().failures, 0);
        EXPECT_GT(months.back().sales, months.back().costs);
        EXPECT_EQ(player.FaultsOfWorld(), std::vector<std::string>());
    }
    // The twelfth and the twenty-fourth month. The references stay valid because nothing is added
    // to the vector after this.
    const ScriptedPlayer::Month &first = months[YEAR - 1], &second = months.back();
    EXPECT_GE(first.fame, 300);
    EXPECT_LE(first.fame, 700);
    EXPECT_GE(first.guests, 8);
    EXPECT_GE(second.shops, 2);
    EXPECT_GT(second.guests, first.guests);
    EXPECT_GT(second.goods, first.goods);

    ExpectReservedUnknown(player.app.goodsData_);
    ExpectReservedUnknown(player.app.itemData_);
    ExpectReservedUnknown(player.app.shelfData_);
    ExpectReservedUnknown(player.app.policyData_);
    ExpectReservedUnknown(player.app.townTenantData_);
    // Guests are held by Ref and keep their name in name1_, so the template above does not fit
    // them.
    for (const Ref<GuestData>& guest : player.app.guestData_)
        EXPECT_TRUE(guest->state_ == GuestData::STATE_UNFINDED || guest->GuestColumns::name1_ != RESERVED);
}

// The whole game as it is saved now.
Bytes Saved(AppData& app) {
    app.SaveGame(false, true);
    return RecordStore::ReadRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1).value();
}

// Replaces whatever the slot held, so a caller that still needs the old save must have read it
// before.
void Load(AppData& app, const Bytes& record) {
    RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1, record);
    app.LoadGame(0);
}

// Names the blocks that differ.
void ExpectSame(const Bytes& a, const Bytes& b) {
    Property first, second;
    first.Load(a), second.Load(b);
    // Ends this helper before the loop could index past the shorter list; the calling test goes
    // on.
    ASSERT_EQ(first.bins->Length(), second.bins->Length());
    for (int block = 0; block < first.bins->Length(); ++block)
        EXPECT_EQ(*(*first.bins)[block] == *(*second.bins)[block], true) << "block " << block;
    EXPECT_EQ(*first.ints == *second.ints, true);
}

TEST(MonthsTest, ASecondNewGameStartsLikeTheFirst) {
    ScriptedPlayer player;
    // Clock and seed come before NewGame, because both feed into what is saved.
    const auto start = [&] {
        ClockTime::SetTime(0, 1); // the wallet remembers when it was made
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
        // Set after loading, so both runs draw the same numbers and count frames from 0.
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
        // Changes are made before the month is played, so their consequences have a whole month to
        // show up as faults.
        player.Manage();
        EXPECT_EQ(player.PlayMonth().failures, 0) << "month " << month;
        EXPECT_EQ(player.FaultsOfWorld(), std::vector<std::string>()) << "month " << month;
    }
}

} // namespace
} // namespace lumistra::test
