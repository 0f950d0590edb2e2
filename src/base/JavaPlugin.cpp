#include "base/JavaPlugin.h"

#include "base/Hooks.h"
#include "engine/NativeClass.h"
#include "services/Config.h"
#include "services/EngineUtil.h"

#include <unordered_map>

namespace lumistra {

using engine::NativeClass;
using engine::NativeObject;

namespace {

bool IsPhone() {
    return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::HOST_EDITOR;
}

// The class, or none where there is no device.
Ptr<NativeClass> Bound(const Ptr<NativeClass>& javaClass) {
    if (!IsPhone()) return nullptr;
    if (!javaClass) JavaPlugin::Init();
    return javaClass;
}

} // namespace

Ptr<NativeClass> JavaPlugin::Locale, JavaPlugin::TimeZone, JavaPlugin::Runtime;

void JavaPlugin::Init() {
    const auto find = [](std::string_view name) {
        return IsPhone() && NativeClass::Exists(name) ? NativeClass::Find(name) : nullptr;
    };
    Locale = find("java.util.Locale");
    TimeZone = find("java.util.TimeZone");
    Runtime = find("java.lang.Runtime");
}

JavaPlugin::LocaleNames JavaPlugin::GetDefaultLocale() {
    return OnUiThread([]() -> LocaleNames {
        const Ptr<NativeClass> locales = Bound(Locale);
        if (!locales) return {"ja", "JP"};
        const auto locale = locales->Ask<Ref<NativeObject>>("getDefault");
        return {locale->Ask<std::string>("getLanguage"), locale->Ask<std::string>("getCountry")};
    });
}

std::string JavaPlugin::GetDefaultTimeZone() {
    return OnUiThread([]() -> std::string {
        const Ptr<NativeClass> zones = Bound(TimeZone);
        if (!zones) return "Asia/Tokyo";
        return zones->Ask<Ref<NativeObject>>("getDefault")->Ask<std::string>("getID");
    });
}

int JavaPlugin::GetUtcOffset(std::string_view timezone) {
    return OnUiThread([timezone] {
        const Ptr<NativeClass> zones = Bound(TimeZone);
        if (!zones) return GetTableOffset(timezone);
        return zones->Ask<Ref<NativeObject>>("getTimeZone", std::string(timezone))->Ask<std::int32_t>("getRawOffset");
    });
}

std::int64_t JavaPlugin::FreeMemory() {
    return OnUiThread([]() -> std::int64_t {
        const Ptr<NativeClass> runtimes = Bound(Runtime);
        if (!runtimes) return EngineUtil::GetScriptHeapSize() - EngineUtil::GetScriptUsedSize();
        return runtimes->Ask<Ref<NativeObject>>("getRuntime")->Ask<std::int64_t>("freeMemory");
    });
}

std::int64_t JavaPlugin::TotalMemory() {
    return OnUiThread([]() -> std::int64_t {
        const Ptr<NativeClass> runtimes = Bound(Runtime);
        if (!runtimes) return EngineUtil::GetScriptHeapSize();
        return runtimes->Ask<Ref<NativeObject>>("getRuntime")->Ask<std::int64_t>("totalMemory");
    });
}

int JavaPlugin::GetTableOffset(std::string_view timezone) {
    static const auto& offsets = *[] {
        auto* table = new std::unordered_map<std::string_view, int>;
        for (const UtcOffsetGroup& group : UTC_OFFSETS) {
            for (std::string_view rest = group.ids; !rest.empty();) {
                const std::string_view id = rest.substr(0, rest.find(' '));
                table->emplace(id, group.offset);
                rest.remove_prefix(std::min(rest.size(), id.size() + 1));
            }
        }
        return table;
    }();
    const auto found = offsets.find(timezone);
    return found == offsets.end() ? 0 : found->second;
}

} // namespace lumistra
