/*
 * Puts questions about locale, time zone and memory to the platform's Java classes, with fixed or
 * table answers where there is no class to ask. Each question runs through OnUiThread, takes its
 * class from Bound, which calls Init at the first need, and then asks an object of that class.
 */
#include "base/JavaPlugin.h"

#include "base/Hooks.h"
#include "engine/NativeClass.h"
#include "services/Config.h"

namespace lumistra {

using engine::NativeClass;
using engine::NativeObject;

namespace {

// A phone, or the desktop game in the place of one.
bool HasDevice() {
    return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::HOST_EDITOR;
}

// One of the three classes, which Init fills; none where there is no device.
Ptr<NativeClass> Bound(const Ptr<NativeClass>& javaClass) {
    if (!HasDevice()) return nullptr;
    // The parameter refers to the static field itself, so the return below sees what Init has just
    // stored; a copy would still be empty. A class that was not found is searched again with the
    // next question.
    if (!javaClass) JavaPlugin::Init();
    return javaClass;
}

std::int64_t AskRuntime(std::string_view method) {
    return OnUiThread([method]() -> std::int64_t {
        const Ptr<NativeClass> runtimes = Bound(JavaPlugin::Runtime);
        return runtimes ? runtimes->Ask<Ref<NativeObject>>("getRuntime")->Ask<std::int64_t>(method) : 0;
    });
}

} // namespace

Ptr<NativeClass> JavaPlugin::Locale, JavaPlugin::TimeZone, JavaPlugin::Runtime;

void JavaPlugin::Init() {
    const auto find = [](std::string_view name) {
        // Without a device NativeClass is not touched at all.
        return HasDevice() && NativeClass::Exists(name) ? NativeClass::Find(name) : nullptr;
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
        // The raw offset leaves out daylight saving time, as the table does. Java takes an unknown
        // id as GMT, which gives 0, again like the table.
        return zones->Ask<Ref<NativeObject>>("getTimeZone", std::string(timezone))->Ask<std::int32_t>("getRawOffset");
    });
}

std::int64_t JavaPlugin::FreeMemory() {
    return AskRuntime("freeMemory");
}
std::int64_t JavaPlugin::TotalMemory() {
    return AskRuntime("totalMemory");
}

} // namespace lumistra
