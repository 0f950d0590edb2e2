/*
 * Keeps a locked table from class name to counter, which a LiveCounter joins when made and Report
 * reads.
 */
#include "core/LiveObjects.h"

#include <mutex>

namespace lumistra {

namespace {

struct Registry {
    std::mutex lock;
    std::map<std::string, LiveCounter*> counters;
};

constexpr auto& TheRegistry = Only<Registry>;

} // namespace

LiveCounter::LiveCounter(const char* className) {
    const std::lock_guard guard(TheRegistry().lock);
    // Only the address is kept, so the counter must outlive every later Report.
    TheRegistry().counters[className] = this;
}

std::map<std::string, int> LiveCounter::Report() {
    const std::lock_guard guard(TheRegistry().lock);
    std::map<std::string, int> report;
    for (const auto& [name, counter] : TheRegistry().counters) {
        // The lock guards the map, not the counts, which may change meanwhile.
        if (counter->alive > 0) report[name] = counter->alive;
    }
    return report;
}

} // namespace lumistra
