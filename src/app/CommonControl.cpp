#include "app/CommonControl.h"

#include "app/IApplication.h"

#include <atomic>

namespace lumistra {

namespace {
constinit std::atomic<int> makeId{0}; // the last number handed out
}

const Id CommonControl::EVT_HIDDEN = RegistId("EVT_HIDDEN");
const Id CommonControl::EVT_SLEEP = RegistId("EVT_SLEEP");
const Id CommonControl::EVT_BROWSER = RegistId("EVT_BROWSER");
const Id CommonControl::EVT_EXIT = RegistId("EVT_EXIT");
const Id CommonControl::EVT_RESUME = RegistId("EVT_RESUME");

Id CommonControl::RegistId(std::string_view name) {
    return Id(++makeId, "lumistra.CommonControl", name);
}

void CommonControl::DoEvent(const Id& evtId, int value, const Parameters& param) {
    IApplication::instance_->GetCommonControl().OnEvent(evtId, value, param);
}

void CommonControl::DoEvent(const Id& evtId, int value, const OptText& key1, std::any value1, const OptText& key2,
                            std::any value2, const OptText& key3, std::any value3) {
    Parameters param;
    const auto add = [&](const OptText& key, std::any& parameter) {
        if (key && !param.emplace(*key, std::move(parameter)).second) throw ArgumentException("the key " + *key + " comes twice");
    };
    add(key1, value1);
    add(key2, value2);
    add(key3, value3);
    DoEvent(evtId, value, param);
}

} // namespace lumistra
