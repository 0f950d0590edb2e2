#pragma once
// Calls methods and reads fields of the platform's classes and objects by their names, on the UI thread. T is the kind of the
// result, if there is any.

#include "base/Hooks.h"
#include "core/Ref.h"
#include "engine/NativeClass.h"

#include <string_view>
#include <type_traits>

namespace lumistra {

class PluginBase {
public:
    template <class T = void, class... Arguments>
    static T CallStatic(Ptr<engine::NativeClass> javaClass, std::string_view methodName, const Arguments&... args) {
        return CallOn<T>(*javaClass, methodName, args...);
    }
    template <class T = void, class... Arguments>
    static T Call(const Ref<engine::NativeObject>& javaObject, std::string_view methodName, const Arguments&... args) {
        return CallOn<T>(*javaObject, methodName, args...);
    }
    template <class T>
    static T GetStatic(Ptr<engine::NativeClass> javaClass, std::string_view fieldName) {
        return OnUiThread([&] { return javaClass->Get<T>(fieldName); });
    }
    template <class T>
    static T Get(const Ref<engine::NativeObject>& javaObject, std::string_view fieldName) {
        return OnUiThread([&] { return javaObject->Get<T>(fieldName); });
    }

private:
    template <class T, class... Arguments>
    static T CallOn(const engine::NativeObject& target, std::string_view methodName, const Arguments&... args) {
        return OnUiThread([&]() -> T {
            if constexpr (std::is_void_v<T>)
                target.Call(methodName, args...);
            else
                return target.Ask<T>(methodName, args...);
        });
    }
};

} // namespace lumistra
