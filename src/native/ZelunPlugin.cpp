#include "native/ZelunPlugin.h"

#include "base/JavaPlugin.h"
#include "engine/Device.h"
#include "native/AdMobPlugin.h"
#include "services/Log.h"

namespace lumistra {

using engine::NativeClass;

namespace {
constexpr const char* ENGINE_VERSION_KEY = "ENGINE_VERSION";
}

void ZelunPlugin::Init(int language, bool log) {
    if (native::IsDevice()) {
        Config = NativeClass::Find("zelun.android.plugin.Config");
        Utility = NativeClass::Find("zelun.android.plugin.Utility");
        VERSION = NativeClass::Find("android.os.Build$VERSION");
    }
    JavaPlugin::Init();
    AdMobPlugin::Init();
    OnUiThread([&] {
        if (native::IsDevice()) Config->Call("init", language, log);
    });
    isInitialised_ = true;
    SetParam(ENGINE_VERSION_KEY, std::string(engine::Device::Version()));
}

void ZelunPlugin::Finish() {
    OnUiThread([] {
        if (native::IsDevice() && Config) Config->Call("finish");
    });
}

void ZelunPlugin::LogAndroidOnly(std::string_view text) {
    if (lumistra::Config::PRINT && native::IsDevice()) Log::Info(text);
}

void ZelunPlugin::AchievementResetAll() {
    Log::Info("[AchievementResetAll]End");
}

} // namespace lumistra
