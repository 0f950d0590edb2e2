/*
 * Moves a ManualClock to compare wall, steady and boot time, then tests waiting on a condition
 * variable, first up to a deadline and then with none.
 */
#include "engine/Clock.h"

#include <gtest/gtest.h>

#include <thread>

namespace lumistra::engine {
namespace {

TEST(Clock, EachOneMovesAsItsDeviceDoes) {
    ManualClock clock(1000);
    const long long steady = Clock::SteadyNanos(), boot = Clock::BootMillis();
    const auto readings = [&] {
        return std::tuple(Clock::WallMillis(), (Clock::SteadyNanos() - steady) / 1'000'000, Clock::BootMillis() - boot);
    };
    clock.Advance(5);
    EXPECT_EQ(readings(), std::tuple(1005, 5, 5));
    // Suspended time counts for the wall and boot clocks but not for the steady one: 1005 + 100 =
    // 1105, 5 stays 5, and 5 + 100 = 105.
    clock.Suspend(100);
    EXPECT_EQ(readings(), std::tuple(1105, 5, 105));
    clock.SetWall(0);
    EXPECT_EQ(readings(), std::tuple(0, 5, 105));
}

TEST(Clock, WaitEndsAtItsDeadlineOrWhenItsConditionHolds) {
    std::mutex lock;
    std::condition_variable woken;
    std::unique_lock guard(lock);
    const long long start = Clock::SteadyNanos();
    EXPECT_FALSE(Clock::WaitUntil(start + 2'000'000, guard, woken, [] { return false; }));
    EXPECT_GE(Clock::SteadyNanos() - start, 2'000'000);

    bool isReady = false;
    std::thread other([&] {
        // The test holds the lock until WaitUntil releases it, so isReady cannot change before the
        // wait has begun.
        const std::lock_guard otherGuard(lock);
        isReady = true;
        woken.notify_all();
    });
    EXPECT_TRUE(Clock::WaitUntil(Clock::NEVER, guard, woken, [&] { return isReady; }));
    guard.unlock();
    other.join();
}

} // namespace
} // namespace lumistra::engine
