/*
 * Hands out numbered event ids and passes events on to the application's control. Both forms of
 * DoEvent end in OnEvent of that control, so the application must exist before the first event.
 * The longer form only gathers its keys and values into a map first.
 */
#include "app/CommonControl.h"

#include "app/IApplication.h"

#include <atomic>

namespace lumistra {

namespace {
#define OWNER "lumistra.CommonControl"
constinit std::atomic<int> makeId{5}; // the last number handed out: the framework's own events have the first five
} // namespace

constinit const Id CommonControl::EVT_HIDDEN(1, OWNER, "EVT_HIDDEN", OWNER ".1");
constinit const Id CommonControl::EVT_SLEEP(2, OWNER, "EVT_SLEEP", OWNER ".2");
constinit const Id CommonControl::EVT_BROWSER(3, OWNER, "EVT_BROWSER", OWNER ".3");
constinit const Id CommonControl::EVT_EXIT(4, OWNER, "EVT_EXIT", OWNER ".4");
constinit const Id CommonControl::EVT_RESUME(5, OWNER, "EVT_RESUME", OWNER ".5");

Id CommonControl::RegistId(std::string_view name) {
    // Counts up before it reads, so the first id given here is 6. The counter is atomic: threads
    // that register at once get different numbers.
    return Id(++makeId, OWNER, name);
}

void CommonControl::DoEvent(const Id& evtId, int value, const Parameters& param) {
    IApplication::instance_->GetCommonControl().OnEvent(evtId, value, param);
}

void CommonControl::DoEvent(const Id& evtId, int value, const OptText& key1, std::any value1, const OptText& key2,
                            std::any value2, const OptText& key3, std::any value3) {
    Parameters param;
    const auto add = [&](const OptText& key, std::any& parameter) {
        // A value without a key is dropped. A key that comes twice throws here, before the control
        // hears of the event.
        if (key && !param.emplace(*key, std::move(parameter)).second) throw ArgumentException("the key " + *key + " comes twice");
    };
    add(key1, value1);
    add(key2, value2);
    add(key3, value3);
    DoEvent(evtId, value, param);
}

} // namespace lumistra
