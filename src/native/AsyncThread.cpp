#include "native/AsyncThread.h"

#include "base/JThread.h"

namespace lumistra {

using engine::NativeClass;

namespace {
constexpr int POLL_INTERVAL = 10;
}

OptText AsyncThread::AwaitResult(const Ref<engine::NativeObject>& task) {
    if (!task) return std::nullopt;
    while (OnUiThread([&] { return NativeClass::As<bool>(task->Call("isRunning", {})); })) JThread::Sleep(POLL_INTERVAL);
    return OnUiThread([&] { return NativeClass::As<OptText>(task->Call("getResult", {})); });
}

} // namespace lumistra
