#pragma once
// Waits between frames: it sleeps until the next one is due, and does the idle work whenever somebody wakes it meanwhile.

#include <condition_variable>
#include <functional>
#include <mutex>
#include <utility>

namespace lumistra::engine {

class FramePacer {
public:
    void SetIdleWork(std::function<void()> work) { idleWork_ = std::move(work); }
    void Wake();   // from any thread
    void DoIdle(); // the idle work, if somebody woke it

    // A frame that comes late starts at once, and the following ones count from there.
    void AwaitNextFrame(int framesPerSecond);

private:
    std::function<void()> idleWork_;
    long long due_ = 0; // nanoseconds on the steady clock

    std::mutex lock_;
    std::condition_variable woken_;
    bool isWoken_ = false;
};

} // namespace lumistra::engine
