// Permissions, other applications, intents and sharing.

#include "app/Bundle.h"
#include "app/IApplication.h"
#include "base/StringUtil.h"
#include "graphics/screen/Canvas.h"
#include "native/NativeCall.h"
#include "services/ServiceSettings.h"

namespace lumistra {

void ZelunPlugin::RequestPermission(const std::string& permissionName, bool changeReboot) {
    IApplication::instance_->RequestPermission(permissionName, std::nullopt, changeReboot, nullptr);
}

void ZelunPlugin::RequestPermission2(const std::string& permissionName) {
    if (!permissionName.empty()) native::Call("requestPermission", permissionName);
}

bool ZelunPlugin::HasPermission(const std::string& permissionName) {
    return permissionName.empty() || native::Ask("hasPermission", true, permissionName);
}

bool ZelunPlugin::CheckPermissionConfirmAfter(const std::string& permissionName) {
    return !permissionName.empty() && native::Ask("checkPermissionConfirmAfter", false, permissionName);
}

void ZelunPlugin::LaunchSetting() {
    native::Call("launchSetting");
}
void ZelunPlugin::ShowDetailsSettings() {
    native::Call("showDetailsSettings");
}

bool ZelunPlugin::IsInstalledApplication(const std::string& packageName) {
    return native::Ask("isInstalledApplication", false, packageName);
}

OptText ZelunPlugin::InstalledApplicationList() {
    return native::Ask<OptText>("installedApplicationList", std::nullopt);
}

bool ZelunPlugin::LaunchApplication(const std::string& pkg, const std::string& args, bool notInstalledMarket) {
    return OnUiThread([&] {
        const bool isStarted = native::Ask("launchApplication", false, pkg, args);
        const bool opensStore =
            native::IsDevice() && !isStarted && notInstalledMarket && !service_settings::STORE_APP_PAGE.empty();
        if (opensStore) Canvas::OpenBrowser(std::string(service_settings::STORE_APP_PAGE) + pkg);
        return isStarted;
    });
}

bool ZelunPlugin::HasIntent() {
    return OnUiThread([] { return native::HasPlugin() && Utility->Ask<bool>("hasIntent"); });
}

OptText ZelunPlugin::AskIntent(std::string_view method) {
    return OnUiThread([method]() -> OptText { return HasIntent() ? Utility->Ask<OptText>(method) : std::nullopt; });
}

std::optional<Bundle> ZelunPlugin::GetIntentExtras() {
    const OptText extras = AskIntent("getIntentExtras");
    return extras ? std::optional(Bundle(*extras)) : std::nullopt;
}

void ZelunPlugin::setEmptyIntent() {
    OnUiThread([] {
        if (native::HasPlugin()) Utility->Call("setEmptyIntent");
    });
}

std::string ZelunPlugin::ResultText(const std::vector<std::pair<std::string, std::string>>& extras) {
    std::string text;
    for (const auto& [name, value] : extras) {
        if (!text.empty()) text += " , ";
        text += name + " = \"";
        for (const char sign : value) {
            if (sign == '"') text += '\\';
            text += sign;
        }
        text += "\" ";
    }
    return text;
}

void ZelunPlugin::SetResult(int resultCode, const std::vector<std::pair<std::string, std::string>>& extras) {
    OnUiThread([&] {
        if (native::HasPlugin()) Utility->Call("setResult", resultCode, ResultText(extras));
    });
}

std::string ZelunPlugin::GetLaunchArguments() {
    return native::Ask<std::string>("getLaunchArguments", "");
}

OptText ZelunPlugin::GetInstallReferrer(const OptText& key) {
    const OptText referrer = native::Ask<OptText>("getInstallReferrer", std::nullopt);
    if (!referrer || !key) return referrer;
    for (std::string_view rest = *referrer; !rest.empty();) {
        const std::size_t equals = rest.find('=');
        if (equals == std::string_view::npos) break;
        const std::size_t end = std::min(rest.size(), rest.find('&', equals));
        if (util::StringUtil::Trim(rest.substr(0, equals)) == *key) return std::string(rest.substr(equals + 1, end - equals - 1));
        rest.remove_prefix(std::min(rest.size(), end + 1));
    }
    return std::nullopt;
}

void ZelunPlugin::ShowShareChooser(const std::string& text, const std::string& url, const std::string& imagePath) {
    native::Call("showShareChooser", url.empty() ? text : text + "\t" + url,
                 std::string(imagePath.empty() ? "text/plain" : "image/png"), imagePath);
}

void ZelunPlugin::Share(const std::string&, const std::string&, const std::string&) {
    native::AwaitUiThread();
}

void ZelunPlugin::StartAdvertisingId() {
    native::Call("startAdvertisingId");
}
int ZelunPlugin::CheckAdvertisingId() {
    return native::Ask<std::int32_t>("checkAdvertisingId", 0);
}
std::string ZelunPlugin::GetAdvertisingId() {
    return native::Ask<std::string>("getAdvertisingId", "");
}
std::int64_t ZelunPlugin::GetSerialNumberForUser() {
    constexpr int FIRST_SDK_WITH_USERS = 17;
    return GetSDK() < FIRST_SDK_WITH_USERS ? 0 : native::Ask<std::int64_t>("getSerialNumberForUser", 0);
}

} // namespace lumistra
