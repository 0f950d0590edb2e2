#pragma once
// The three clocks of the program, and the sleep that follows them. A test can take time into its own hands.

#include <condition_variable>
#include <functional>
#include <limits>
#include <mutex>

namespace lumistra::engine {

class Clock {
public:
    static constexpr long long NEVER = std::numeric_limits<long long>::max();

    // Milliseconds since 1970 UTC by the device's clock, which may jump.
    static long long WallMillis();
    // Nanoseconds on a clock that only goes forward.
    static long long SteadyNanos();
    // The same for limits on how long work may take: it goes on while a test holds the other clocks.
    static long long WorkNanos();
    // Milliseconds since the machine's start, the time it slept included.
    static long long BootMillis();
    static constexpr float ToSeconds(long long nanos) { return static_cast<float>(nanos) / 1e9f; }

    // Waits on woken until isDone holds. False when the steady clock reaches the deadline first.
    static bool WaitUntil(long long deadlineNanos, std::unique_lock<std::mutex>& lock, std::condition_variable& woken,
                          const std::function<bool()>& isDone);
};

// For tests, one at a time: while it lives, time stands still unless the test moves it or the test's own thread sleeps.
// Other threads sleep until time was moved far enough.
class ManualClock {
public:
    explicit ManualClock(long long wallMillis = 1'700'000'000'000);
    ~ManualClock();
    ManualClock(const ManualClock&) = delete;
    ManualClock& operator=(const ManualClock&) = delete;

    void Advance(long long millis);
    void Suspend(long long millis); // the machine sleeps, and the steady clock with it
    void SetWall(long long millis); // somebody sets the device's clock

    // Waits until another thread sleeps and answers how many milliseconds it still will; -1 when none does for ten seconds.
    long long AwaitSleeper();
};

} // namespace lumistra::engine
