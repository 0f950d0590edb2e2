/*
 * Finds things by linear search: a kind of step in a script, or an event by its id.
 */
#include "world/tables/EventData.h"

#include <algorithm>

namespace lumistra {

bool EventData::CheckScript(const Script& script, int scrId) {
    return std::ranges::any_of(script, [&](const ScriptLine& step) { return !step.IsEmpty() && step[0] == scrId; });
}

// Gives the position in the span, that of the first match.
int EventData::Search(std::span<const EventData> events, int id) {
    const auto found = std::ranges::find(events, id, &EventData::id_);
    return found == events.end() ? -1 : static_cast<int>(found - events.begin());
}

} // namespace lumistra
