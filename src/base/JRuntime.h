#pragma once
// The running process.

#include <cstdint>

namespace lumistra {

class JRuntime {
public:
    static JRuntime& GetRuntime();

    [[noreturn]] void Exit(int status);
    void Gc() {}
    // Of the program's scripts, in bytes; 0 where there are none.
    std::int64_t FreeMemory();
    std::int64_t TotalMemory();
};

} // namespace lumistra
