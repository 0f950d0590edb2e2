#pragma once
// The three clocks of the program. A test can put its own time in the place of each.

#include <functional>

namespace lumistra::engine {

class Clock {
public:
    // Milliseconds since 1970 UTC by the device's clock, which may jump.
    static long long WallMillis();
    // Nanoseconds on a clock that only goes forward.
    static long long SteadyNanos();
    // Milliseconds since the machine's start, the time it slept included.
    static long long BootMillis();

    // A test's time in milliseconds: all three clocks follow it until it is taken away with none.
    static void SetTestTime(std::function<long long()> wallMillis);
};

} // namespace lumistra::engine
