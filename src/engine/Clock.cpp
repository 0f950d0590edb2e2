#include "engine/Clock.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <ctime>
#include <thread>
#include <vector>

namespace lumistra::engine {

namespace {

constexpr long long MILLISECOND = 1'000'000; // in nanoseconds

long long Nanos(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return time.tv_sec * 1000 * MILLISECOND + time.tv_nsec;
}

// The time of the living ManualClock.
constinit std::atomic<bool> isManual{false};
constinit std::atomic<long long> manualWallMillis{0}, manualSteadyNanos{0}, manualBootMillis{0};
constinit thread_local bool movesTime = false; // the thread that made it: time passes while it sleeps

std::mutex sleepersLock;
std::vector<long long> sleepers; // until when the other threads sleep

// A short real sleep, of which many make one that ends by the test's clock. The test's own thread moves the clock with each; the
// others are on record meanwhile, for AwaitSleeper.
void NapManually(long long deadline, std::unique_lock<std::mutex>& lock, std::condition_variable& woken) {
    constexpr std::chrono::milliseconds nap(1);
    if (movesTime) {
        woken.wait_for(lock, nap);
        manualWallMillis += 1;
        manualSteadyNanos += MILLISECOND;
        manualBootMillis += 1;
        return;
    }
    {
        const std::lock_guard guard(sleepersLock);
        sleepers.push_back(deadline);
    }
    woken.wait_for(lock, nap);
    const std::lock_guard guard(sleepersLock);
    sleepers.erase(std::find(sleepers.begin(), sleepers.end(), deadline));
}

} // namespace

long long Clock::WallMillis() {
    return isManual ? manualWallMillis.load() : Nanos(CLOCK_REALTIME) / MILLISECOND;
}
long long Clock::SteadyNanos() {
    return isManual ? manualSteadyNanos.load() : WorkNanos();
}
long long Clock::WorkNanos() {
    return Nanos(CLOCK_MONOTONIC);
}
long long Clock::BootMillis() {
    return isManual ? manualBootMillis.load() : Nanos(CLOCK_BOOTTIME) / MILLISECOND;
}

bool Clock::WaitUntil(long long deadlineNanos, std::unique_lock<std::mutex>& lock, std::condition_variable& woken,
                      const std::function<bool()>& isDone) {
    constexpr long long HOUR = 3'600'000 * MILLISECOND; // wait_for cannot add NEVER to the present time
    while (!isDone()) {
        const long long left = deadlineNanos - SteadyNanos();
        if (left <= 0) return false;
        if (isManual)
            NapManually(deadlineNanos, lock, woken);
        else
            woken.wait_for(lock, std::chrono::nanoseconds(std::min(left, HOUR)));
    }
    return true;
}

ManualClock::ManualClock(long long wallMillis) {
    manualWallMillis = wallMillis;
    manualSteadyNanos = Clock::SteadyNanos();
    manualBootMillis = Clock::BootMillis();
    movesTime = isManual = true;
}
ManualClock::~ManualClock() {
    movesTime = isManual = false;
}

void ManualClock::Advance(long long millis) {
    manualSteadyNanos += millis * MILLISECOND;
    Suspend(millis);
}
void ManualClock::Suspend(long long millis) {
    manualWallMillis += millis;
    manualBootMillis += millis;
}
void ManualClock::SetWall(long long millis) {
    manualWallMillis = millis;
}

long long ManualClock::AwaitSleeper() {
    for (int i = 0; i < 10'000; ++i) {
        {
            const std::lock_guard guard(sleepersLock);
            long long next = Clock::NEVER;
            for (const long long deadline : sleepers)
                if (deadline > manualSteadyNanos) next = std::min(next, deadline);
            if (next != Clock::NEVER) return (next - manualSteadyNanos) / MILLISECOND;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return -1;
}

} // namespace lumistra::engine
