#pragma once
// The application's own events, and the numbers under which objects are stored that others refer to. An application that
// uses either installs a control of its own.

#include "app/Id.h"
#include "core/Ref.h"
#include "core/Utf8.h"

#include <any>
#include <map>
#include <string>

namespace lumistra {

class CommonControl {
public:
    using Parameters = std::map<std::string, std::any>;

    // For applications that raise them by themselves. The framework tells its forms of such things by AppEvent.
    static const Id EVT_HIDDEN, EVT_SLEEP, EVT_BROWSER, EVT_EXIT, EVT_RESUME;

    virtual ~CommonControl() = default;

    virtual void OnEvent(const Id& /*evtId*/, int /*value*/, const Parameters& /*param*/) {}
    virtual int ToId(const Ref<Object>&) { return Id::NONE; }
    virtual Ref<Object> FromId(int /*id*/) { return nullptr; }

    static Id RegistId(std::string_view name = "Unknown");                         // with the next number
    static void DoEvent(const Id& evtId, int value, const Parameters& param = {}); // to the application's control
    // The same with up to three parameters; without a key there is none.
    static void DoEvent(const Id& evtId, int value, const OptText& key1, std::any value1, const OptText& key2 = {},
                        std::any value2 = {}, const OptText& key3 = {}, std::any value3 = {});
};

} // namespace lumistra
