#pragma once
// Calls methods and reads fields of the platform's classes and objects by their names, on the UI thread.

#include "base/Hooks.h"
#include "engine/NativeClass.h"

#include <string_view>

namespace lumistra {

class PluginBase {
public:
    template <class... Arguments>
    static void CallStatic(Ptr<engine::NativeClass> javaClass, std::string_view method, const Arguments&... arguments) {
        OnUiThread([&] { javaClass->Call(method, arguments...); });
    }
    template <class T, class... Arguments>
    static T AskStatic(Ptr<engine::NativeClass> javaClass, std::string_view method, const Arguments&... arguments) {
        return OnUiThread([&] { return javaClass->Ask<T>(method, arguments...); });
    }
    template <class T>
    static T GetStatic(Ptr<engine::NativeClass> javaClass, std::string_view field) {
        return OnUiThread([&] { return javaClass->Get<T>(field); });
    }
    template <class T, class... Arguments>
    static T Ask(const Ref<engine::NativeObject>& object, std::string_view name, const Arguments&... arguments) {
        return OnUiThread([&] { return object->Ask<T>(name, arguments...); });
    }
};

} // namespace lumistra
