#include "native/desktop/DesktopPlugin.h"

#include "base/StringUtil.h"
#include "base/URLEncoder.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/UrlOpener.h"
#include "native/desktop/NativeArguments.h"

#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>

namespace lumistra::native {

using engine::NativeClass;
using engine::NativeObject;

namespace {

std::string Environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string ZoneOfEnvironment() {
    std::string zone = Environment("TZ");
    if (zone.starts_with(':')) zone.erase(0, 1);
    if (zone.empty()) std::getline(std::ifstream("/etc/timezone"), zone);
    std::error_code ignored;
    const std::string link = std::filesystem::read_symlink("/etc/localtime", ignored).string();
    constexpr std::string_view FOLDER = "zoneinfo/";
    if (zone.empty() && link.find(FOLDER) != std::string::npos) zone = link.substr(link.find(FOLDER) + FOLDER.size());
    return zone.empty() ? "UTC" : zone;
}

// Of the player's own zone at this moment, summer time included.
std::int32_t OffsetNow() {
    constexpr int MILLIS = 1000;
    const std::time_t now = engine::Clock::WallMillis() / MILLIS;
    std::tm local{};
    ::tzset();
    ::localtime_r(&now, &local);
    return static_cast<std::int32_t>(local.tm_gmtoff) * MILLIS;
}

Ref<NativeObject> Locale() {
    const JavaPlugin::LocaleNames names = DesktopPlugin::ParseLocale(engine::Device::Language());
    return New<NativeObject>(
        engine::NativeMethods{{"getLanguage", Always(names.language)}, {"getCountry", Always(names.country)}});
}
Ref<NativeObject> TimeZone(const std::string& id, std::int32_t offset) {
    return New<NativeObject>(engine::NativeMethods{{"getID", Always(id)}, {"getRawOffset", Always(offset)}});
}

// One text of all, each in quotes, so that it stays whole.
std::string JoinArguments(const std::vector<std::string>& arguments) {
    std::string text;
    for (const std::string& argument : arguments) text += (text.empty() ? "\"" : " \"") + argument + '"';
    return text;
}

void InstallJava() {
    NativeClass::Define("java.util.Locale").Method("getDefault", Typed(&Locale));
    const std::string zone = ZoneOfEnvironment();
    NativeClass::Define("java.util.TimeZone")
        .Method("getDefault", Typed([zone] { return TimeZone(zone, OffsetNow()); }))
        .Method("getTimeZone", Typed([zone](const std::string& id) {
                    return TimeZone(id, id == zone ? OffsetNow() : JavaPlugin::GetTableOffset(id));
                }));
    const Ref<NativeObject> runtime = New<NativeObject>(
        engine::NativeMethods{{"freeMemory", Always(std::int64_t(0))}, {"totalMemory", Always(std::int64_t(0))}});
    NativeClass::Define("java.lang.Runtime").Method("getRuntime", Always(runtime));
}

// In the address of a mail a plus sign is no blank.
std::string MailText(const std::string& text) {
    return lumistra::util::StringUtil::Replace(URLEncoder::Encode(text), "+", "%20");
}

// The game's own plugin classes.
void InstallGameClasses() {
    NativeClass::Define("plugin.Config").Method("init", &Nothing).Method("finish", &Nothing);
    NativeClass::Define("plugin.Utility")
        .Method("showPurchaseLog", Always(std::int32_t(0)))
        .Method("launchBonusFlowAsync", &Nothing)
        .Method("launchMailer", Typed([](const std::string& subject, const std::string& text) {
                    engine::UrlOpener::Open("mailto:?subject=" + MailText(subject) + "&body=" + MailText(text));
                }));
}

// A desktop's store opens at once and sells nothing. What happens there is told in threes: the kind, a product, a text.
void InstallShop() {
    const auto events = std::make_shared<std::vector<OptText>>();
    NativeClass::Define("plugin.Store")
        .Method("open", Typed([events] {
                    *events = {"opened", std::nullopt, std::nullopt};
                }))
        .Method("takeEvents", Typed([events] { return std::exchange(*events, {}); }))
        .Method("getProducts", Always(std::vector<OptText>()));
}

// What a phone's system offers: notifications, permissions, other applications and the database that they share. A desktop
// has nothing of that, but the program is started with arguments here, too.
void InstallSystem(const std::vector<std::string>& launchArguments) {
    NativeClass& utility = *NativeClass::Find("zelun.android.plugin.Utility");
    // Notifications: nothing is scheduled while the program is closed; the level is what was set last.
    constexpr std::int32_t ALL_NOTICES = 3;
    const auto level = std::make_shared<std::int32_t>(ALL_NOTICES);
    utility.Method("getNotificationFilter", Typed([level] { return *level; }))
        .Method("setNotificationFilter", Typed([level](int filter) { *level = filter; }));
    const auto answer = [&](const engine::NativeMethod& body, const auto&... names) { (utility.Method(names, body), ...); };
    answer(&Nothing, "sendNotification", "cancelNotifications", "setGCMRegistrationId", "removeNotificationData",
           "setNotificationBackground", "getGCMRegistrationId", "requestPermission", "launchSetting", "showDetailsSettings",
           "installedApplicationList", "getInstallReferrer", "getIntentAction", "getIntentPackage", "getIntentScheme",
           "getIntentExtras", "setEmptyIntent", "setResult", "startAdvertisingId", "InsertSQL", "UpdateSQL", "DeleteSQL",
           "SelectSQL", "launchBonusFlowAsync");
    answer(Always(false), "checkPlayServices", "checkPermissionConfirmAfter", "isInstalledApplication", "launchApplication",
           "hasIntent", "closeZelunClub");
    utility.Method("getNotificationData", Always(std::vector<OptText>()))
        .Method("hasPermission", Always(true))
        .Method("getLaunchArguments", Always(JoinArguments(launchArguments)))
        .Method("checkAdvertisingId", Always(std::int32_t(0)))
        .Method("getAdvertisingId", Always(std::string()))
        .Method("getSerialNumberForUser", Always(std::int64_t(0)));
}

// A banner that draws nothing and takes no place. With none at all the program would ask for one at every picture.
void InstallAdverts() {
    const Ref<NativeObject> banner = New<NativeObject>(engine::NativeMethods{
        {"start", &Nothing}, {"isStart", Always(true)}, {"isLoad", Always(true)}, {"getAdHeight", Always(std::int32_t(0))}});
    NativeClass::Define("zelun.android.plugin.ad.AdMobView")
        .Method("createAdMobView", Always(banner))
        .Method("removeAdMobView", &Nothing);
    NativeClass::Define("zelun.android.plugin.ad.Interstitial").Method("startInterstitialAd", &Nothing);
}

// Pages open in the player's browser, also where a phone shows them inside the program.
void InstallWebPages() {
    const engine::NativeMethod openPage = Typed([](const std::string& address) {
        if (!engine::UrlOpener::Open(address)) throw IOException("no browser opens " + address);
    });
    NativeClass::Define("androidx.browser.customtabs.CustomTabsIntent").Method("launchUrl", openPage);
    NativeObject& view = NativeClass::Define("plugin.WebBox").Method("loadUrl", openPage).Method("visible", Always(false));
    for (const char* name : {"create", "setViewRect", "dispose", "setVisible"}) view.Method(name, &Nothing);
}

} // namespace

JavaPlugin::LocaleNames DesktopPlugin::ParseLocale(const std::string& locale) {
    const std::string name = locale.substr(0, locale.find_first_of(".@"));
    if (name.empty() || name == "C" || name == "POSIX") return {"en", ""};
    const std::size_t separator = name.find_first_of("_-");
    return {name.substr(0, separator), separator == std::string::npos ? "" : name.substr(separator + 1)};
}

void DesktopPlugin::Install(const std::vector<std::string>& launchArguments) {
    NativeClass::Define("zelun.android.plugin.Config").Method("init", &Nothing).Method("finish", &Nothing);
    NativeClass::Define("zelun.android.plugin.Utility"); // to which the next five add their methods
    InstallDevice();
    InstallUi();
    InstallStore();
    InstallText();
    InstallSystem(launchArguments);
    InstallAdverts();
    InstallWebPages();
    InstallJava();
    InstallGameClasses();
    InstallShop();
}

} // namespace lumistra::native
