/*
 * Runs tasks and translates text through the hooks, falling back to a direct call or the unchanged
 * text.
 */
#include "base/Hooks.h"

#include "engine/DebugLog.h"

namespace lumistra {

void PostToUiThread(std::function<void()> task) {
    if (!CheckUiThread()) return hooks.runOnUiThread(std::move(task), false);
    // A task run directly must not throw into the caller, just as a posted one does not.
    try {
        task();
    } catch (const std::exception&) {
        engine::Failures::Report("PostToUiThread");
    }
}

std::string TranslateText(std::string_view text, bool tabCheck) {
    return hooks.translateText ? hooks.translateText(text, tabCheck) : std::string(text);
}

} // namespace lumistra
