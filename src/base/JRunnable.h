#pragma once
// The body of a thread.

namespace lumistra {

class JRunnable {
public:
    virtual ~JRunnable() = default;
    virtual void Run() = 0;
};

} // namespace lumistra
