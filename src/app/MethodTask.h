#pragma once
// A task that another thread hands to the UI thread.

#include "base/JThread.h"

#include <atomic>
#include <exception>
#include <functional>

namespace lumistra {

struct MethodTask {
    std::function<void()> method;
    JThread waiter{}; // none where nobody waits
    std::exception_ptr error{};
    std::atomic<bool> finished{false}; // set last
};

} // namespace lumistra
