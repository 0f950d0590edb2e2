/*
 * Polls a platform task every 10 ms, asking on the UI thread but sleeping on the caller's, and
 * then fetches its result; no task gives no result.
 */
#include "native/AsyncThread.h"

#include "base/JThread.h"

namespace lumistra {

namespace {
constexpr int POLL_INTERVAL = 10;
}

OptText AsyncThread::AwaitResult(const Ref<engine::NativeObject>& task) {
    if (!task) return std::nullopt;
    while (OnUiThread([&] { return task->Ask<bool>("isRunning"); })) JThread::Sleep(POLL_INTERVAL);
    return OnUiThread([&] { return task->Ask<OptText>("getResult"); });
}

} // namespace lumistra
