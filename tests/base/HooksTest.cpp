/*
 * Checks how work reaches the UI thread, with a hook that stands in for the application and
 * without one.
 */
#include "base/Hooks.h"
#include "core/Errors.h"

#include <gtest/gtest.h>

#include <thread>

namespace lumistra {
namespace {

int handedOver = 0;

class HooksTest : public testing::Test {
protected:
    HooksTest() {
        handedOver = 0;
        hooks.runOnUiThread = [](std::function<void()> task, bool wait) {
            // Counts each task handed over; one that nobody waits for is counted but not run.
            ++handedOver;
            if (wait) std::thread(task).join();
        };
    }
    ~HooksTest() override {
        // The hooks and the flag outlive the fixture, and the test without an application needs
        // them unset.
        hooks = {};
        isUiThread = false;
    }
};

TEST_F(HooksTest, HandsOverFromOtherThreadsOnly) {
    const auto here = std::this_thread::get_id();
    EXPECT_FALSE(CheckUiThread());
    EXPECT_NE(OnUiThread([] { return std::this_thread::get_id(); }), here);
    isUiThread = true;
    EXPECT_EQ(OnUiThread([] { return std::this_thread::get_id(); }), here);
    EXPECT_EQ(handedOver, 1);
    // The flag is still set, so the task runs directly and its exception reaches the caller.
    EXPECT_THROW(OnUiThread([] { throw IOException("lost"); }), IOException);
}

TEST(Hooks, WorkWithoutAnApplication) {
    EXPECT_TRUE(CheckUiThread());
    int calls = 0;
    OnUiThread([&calls] { ++calls; });
    // Without a hook even a posted task has run when the call returns.
    PostToUiThread([&calls] { ++calls; });
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(TranslateText("客"), "客");
}

} // namespace
} // namespace lumistra
