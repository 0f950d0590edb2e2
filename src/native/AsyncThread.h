#pragma once
// Makes one blocking call out of a method of the platform that works in the background.

#include "core/Ref.h"
#include "core/Utf8.h"
#include "native/NativeCall.h"

#include <optional>
#include <string_view>

namespace lumistra {

class AsyncThread {
public:
    // The result of the task that the method starts; none where there is no plugin or no task.
    template <class... Arguments>
    static OptText CallStatic(Ptr<engine::NativeClass> javaClass, std::string_view method, const Arguments&... arguments) {
        if (!native::IsDevice()) return std::nullopt;
        using Task = Ref<engine::NativeObject>;
        return AwaitResult(
            OnUiThread([&] { return javaClass->Ask<std::optional<Task>>(method, arguments...).value_or(Task()); }));
    }

private:
    static OptText AwaitResult(const Ref<engine::NativeObject>& task);
};

} // namespace lumistra
