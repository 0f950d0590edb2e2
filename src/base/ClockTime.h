#pragma once
// The trusted clock: the time that the server told, running on by itself. A player who changes the device's clock changes
// nothing here. Before the server has told a time it is the device's clock. From any thread.

#include <cstdint>

namespace lumistra {

class ClockTime {
public:
    // Precision: how many ms may pass between the steps that the clock makes by itself; below 100 it is 100.
    static void SetTime(std::int64_t time, int precision);
    static std::int64_t GetTime();
    static void Destroy(); // ends the clock that runs here; one that the device keeps goes on
    // Asks the server again in the background, where the device does not keep the time itself.
    static void UpdateServerTime();
    static bool IsServerConnection(); // false when the server tells no time at all
};

} // namespace lumistra
