#include "engine/Clock.h"
#include "services/Config.h"
#include "services/SNSShareUtil.h"
#include "services/ServiceHooks.h"
#include "services/Trophy.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

namespace lumistra {
namespace {

TEST(Trophy, HoldsATableThatNothingUnlocks) {
    Config::PRINT = false;
    Trophy::SetData(10);
    ASSERT_EQ(Trophy::GetData().size(), 6u);
    EXPECT_EQ(Trophy::GetData()[5].id_, 5);
    Trophy::Unlock(2, false);
    EXPECT_FALSE(Trophy::IsUnlock(2));
    EXPECT_TRUE(Trophy::IsUnlock(6));
    EXPECT_EQ(Trophy::GetUnlockPoint(2), 0);
    Trophy::SetPoints({1, 2, 3});
    EXPECT_EQ(Trophy::GetGradePoint(5), 6);
    Trophy::TrophyData trophy;
    trophy.Load("7\t2\t1\ttitle");
    EXPECT_EQ(trophy.grade_, 2);
    EXPECT_TRUE(trophy.hide_);
    EXPECT_EQ(trophy.title_, "title");
}

TEST(SNSShareUtil, SharesTextsAndNoPicturesOfTheScreen) {
    static std::string shared;
    serviceHooks.showShareChooser = [](const std::string& text, const std::string& url, const std::string&) {
        shared = text + "|" + url;
    };
    SNSShareUtil::ShareText("a<br>b", "http://x");
    EXPECT_EQ(shared, "a\nb|http://x");

    shared.clear();
    engine::ManualClock clock;
    std::atomic<bool> isCalled = false;
    SNSShareUtil::ShareScreenshot("a", "", [&] { isCalled = true; });
    EXPECT_EQ(clock.AwaitSleeper(), 2000);
    clock.Advance(2000);
    while (!isCalled) std::this_thread::yield();
    EXPECT_EQ(shared, "");
}

} // namespace
} // namespace lumistra
