#pragma once
// The running process.

namespace lumistra {

class JRuntime {
public:
    static JRuntime& GetRuntime();

    [[noreturn]] void Exit(int status);
    void Gc() {}
};

} // namespace lumistra
