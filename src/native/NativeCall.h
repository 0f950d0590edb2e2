#pragma once
// The frame of every call into the platform: on the UI thread, by method name, with a fixed answer where there is no plugin.

#include "base/Hooks.h"
#include "core/Ref.h"
#include "engine/NativeClass.h"
#include "services/Config.h"

#include <string_view>

namespace lumistra::native {

inline Ptr<engine::NativeClass> utility; // which has most methods; ZelunPlugin binds it

// The phone build with its plugin. This desktop runs as one, with the classes of native/desktop.
inline bool IsDevice() {
    return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::HOST_EDITOR;
}

template <class T, class... Arguments>
T Ask(std::string_view method, T otherwise, const Arguments&... arguments) {
    return OnUiThread([&]() -> T { return IsDevice() ? utility->Ask<T>(method, arguments...) : std::move(otherwise); });
}

template <class... Arguments>
void Call(std::string_view method, const Arguments&... arguments) {
    OnUiThread([&] {
        if (IsDevice()) utility->Call(method, arguments...);
    });
}

// What another platform does here: nothing, but its callers wait for it all the same.
inline void AwaitUiThread() {
    OnUiThread([] {});
}

// Pixels of the device as pixels of the picture, which may be drawn at a lower resolution.
int ScaledPixels(int devicePixels);

} // namespace lumistra::native
