#pragma once
// The engine's log on standard error, and the account of failures that were caught so that the rest could go on.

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
    static int Count();
    static void Reset();
};

} // namespace lumistra::engine
