#pragma once

namespace lumistra {

// The body of a thread.
class JRunnable {
public:
    virtual ~JRunnable() = default;
    virtual void Run() = 0;
};

} // namespace lumistra
