// Achievements and leaderboards: which of them the platform's game service would hear of.

#include "base/JSystem.h"
#include "engine/Clock.h"
#include "online/Achievement.h"
#include "online/Leaderboard.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// An entry is addressed by its position in the list, and getDate_ stays at -1 until the progress
// reaches 100; 150 counts as full as well.
TEST(Achievement, IsUnlockedOnceAtItsFullProgress) {
    engine::ManualClock clock;
    Achievement::Unlock(0, 100, true);
    EXPECT_FALSE(Achievement::GetData()) << "a game may have none";
    Achievement::SetData({"7\tfirst", "9\tsecond"});
    Achievement::Unlock(1, 50, true);
    EXPECT_EQ(Achievement::GetData()->at(1).getDate_, -1);
    Achievement::Unlock(1, 150, true);
    const std::int64_t unlocked = JSystem::CurrentTimeMillis();
    // Moves the time on by a second, so that a repeated unlock which stamped a new date would
    // show.
    clock.Advance(1000);
    Achievement::Unlock(1, 100, false);
    // The list has two entries, so position 2 lies behind its end and must change nothing.
    Achievement::Unlock(2, 100, false);
    EXPECT_EQ(Achievement::GetData()->at(1).getDate_, unlocked);
    Achievement::ResetAll();
    EXPECT_EQ(Achievement::GetData()->at(1).getDate_, -1);
}

TEST(Leaderboard, LoadsThoseInUse) {
    EXPECT_FALSE(Leaderboard::StartRankingLoad());
    // The third column decides: "0" leaves A out, while B with "1" and C without that column stay.
    Leaderboard::SetData({"0\tA\t0\tweekly", "1\tB\t1", "2\tC"});
    EXPECT_EQ(Leaderboard::GetAllKey(), "B|C");
    EXPECT_TRUE(Leaderboard::StartRankingLoad());
    EXPECT_EQ(Leaderboard::IsEndRankingLoad(), Leaderboard::RESULT_CONNECTING);
    // The joined text is empty only if both keys are: A is not in use, and 3 is not in the list.
    EXPECT_EQ(Leaderboard::GetKey(0) + Leaderboard::GetKey(3), "");
}

} // namespace
} // namespace lumistra
