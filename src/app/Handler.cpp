/*
 * Passes actions to the UI thread, at once through Post or from a queue when they are due.
 * PostAtTime starts a thread for the first queued action; Run then alternates between delivering
 * and sleeping until DeliverDue finds the queue empty. The queue and thread_ are touched only
 * under lock_.
 */
#include "app/Handler.h"

#include "base/Hooks.h"
#include "base/JSystem.h"

#include <algorithm>

namespace lumistra {

namespace {
constexpr std::int64_t LONGEST_SLEEP = 1000; // what is posted meanwhile waits no longer than this
}

bool Handler::Post(std::function<void()> action) {
    PostToUiThread(std::move(action));
    return true;
}
bool Handler::PostDelayed(std::function<void()> action, std::int64_t delayMillis) {
    const std::int64_t beginTime = JSystem::CurrentTimeMillis();
    return PostAtTime(std::move(action), beginTime + delayMillis);
}
bool Handler::PostAtTime(std::function<void()> action, std::int64_t uptimeMillis) {
    const std::lock_guard guard(lock_);
    postQueue_.push_back({std::move(action), uptimeMillis});
    if (!thread_) {
        thread_ = JThread([this] { Run(); });
        thread_.Start();
    }
    return true;
}

void Handler::Run() {
    for (std::int64_t wait = DeliverDue(); wait >= 0; wait = DeliverDue()) JThread::Sleep(wait);
}

std::int64_t Handler::DeliverDue() {
    const std::lock_guard guard(lock_);
    std::int64_t wait = LONGEST_SLEEP;
    std::erase_if(postQueue_, [&](PostData& data) {
        const std::int64_t left = data.uptimeMillis - JSystem::CurrentTimeMillis();
        if (left > 0)
            wait = std::min(wait, left);
        else
            Post(std::move(data.start));
        return left <= 0;
    });
    if (!postQueue_.empty()) return wait;
    // Cleared under the lock that PostAtTime takes, so an action queued right afterwards finds no
    // thread and starts a new one.
    thread_ = JThread();
    return -1;
}

} // namespace lumistra
