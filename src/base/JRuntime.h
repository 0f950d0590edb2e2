#pragma once

namespace lumistra {

// The running process.
class JRuntime {
public:
    static JRuntime& GetRuntime();

    [[noreturn]] void Exit(int status);
    void Gc() {}
};

} // namespace lumistra
