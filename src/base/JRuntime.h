#pragma once
// The running process.

#include <cstdint>

namespace lumistra {

class JRuntime {
public:
    static JRuntime& GetRuntime();

    [[noreturn]] void Exit(int status);
    void Gc() {}
    // Of the phone's Java runtime, in bytes; elsewhere 0.
    std::int64_t FreeMemory();
    std::int64_t TotalMemory();
};

} // namespace lumistra
