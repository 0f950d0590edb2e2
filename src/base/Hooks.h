#pragma once
// What the foundation needs of the layers above it. Each hook is set once, when the program starts and no worker runs yet;
// without it the harmless default holds, so that tests and tools need no application.

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace lumistra {

struct Hooks {
    // Takes a task of another thread to the UI thread. With wait it returns when the task has run, or throws what it threw.
    void (*runOnUiThread)(std::function<void()> task, bool wait) = nullptr;
    // The text in the current display language; with tabCheck also piece by piece between its tabs.
    std::string (*translateText)(std::string_view text, bool tabCheck) = nullptr;
    bool (*isJapanese)() = nullptr; // the display language
    // The device's own trusted clock, in milliseconds; setting it answers false where there is none.
    bool (*setClockTime)(std::int64_t time, int precision) = nullptr;
    std::int64_t (*getClockTime)() = nullptr;
    // Asks the server for the time and sets the trusted clock; throws when that fails.
    void (*requestServerTime)() = nullptr;
};
inline constinit Hooks hooks;

// Set on the UI thread together with hooks.runOnUiThread.
inline constinit thread_local bool isUiThread = false;

// True everywhere as long as no application is there.
inline bool CheckUiThread() {
    return isUiThread || !hooks.runOnUiThread;
}

// Runs the function on the UI thread, which does all work on windows, pictures, sounds and the plugin, and gives its result
// or its failure. There it is a plain call.
template <class Function>
auto OnUiThread(Function&& function) {
    using Result = std::decay_t<std::invoke_result_t<Function&>>;
    if constexpr (std::is_void_v<Result>) {
        if (CheckUiThread()) return function();
        hooks.runOnUiThread([&function] { function(); }, true);
    } else {
        if (CheckUiThread()) return Result(function());
        std::optional<Result> result;
        hooks.runOnUiThread([&result, &function] { result.emplace(function()); }, true);
        return std::move(*result);
    }
}

// The same without waiting: the caller never hears of a failure.
void PostToUiThread(std::function<void()> task);

std::string TranslateText(std::string_view text, bool tabCheck = true);
inline bool IsJapanese() {
    return !hooks.isJapanese || hooks.isJapanese();
}

} // namespace lumistra
