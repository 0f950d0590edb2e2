#pragma once
// Delivers actions to the UI thread, now or later. A thread of its own waits for those that come later, as long as there are
// any.

#include "base/JThread.h"

#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

namespace lumistra {

class Handler {
public:
    bool Post(std::function<void()> action);
    bool PostAtTime(std::function<void()> action, std::int64_t uptimeMillis); // by JSystem::CurrentTimeMillis
    bool PostDelayed(std::function<void()> action, std::int64_t delayMillis);

private:
    struct PostData {
        std::function<void()> start;
        std::int64_t uptimeMillis; // when it is due
    };

    void Run();
    std::int64_t DeliverDue(); // milliseconds until the next look; -1 when there is nothing left

    std::mutex lock_;
    std::vector<PostData> postQueue_;
    JThread thread_; // none while the queue is empty
};

} // namespace lumistra
