#pragma once
// The engine's log on standard error, and the account of failures that were caught so that the rest could go on.

#include <atomic>
#include <exception>
#include <string_view>

namespace lumistra::engine {

class DebugLog {
public:
    static void Write(std::string_view line); // from any thread
};

// Whoever swallows a failure reports it here: tests and unattended runs demand that there are none.
class Failures {
public:
    static void Report(std::string_view where, const std::exception_ptr& error = std::current_exception());
    // Does some work, which a failure ends without leaving here.
    template <class Work>
    static void Contain(std::string_view where, const Work& work) {
        try {
            work();
        } catch (...) {
            Report(where);
        }
    }
    static int Count() { return count_; }
    static void Reset() { count_ = 0; }

private:
    inline static std::atomic<int> count_{0};
};

} // namespace lumistra::engine
