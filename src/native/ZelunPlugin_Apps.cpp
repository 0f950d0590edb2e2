// Notifications, permissions, other applications, intents and sharing.

#include "app/Bundle.h"
#include "app/IApplication.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "graphics/screen/Canvas.h"
#include "native/ZelunPlugin.h"
#include "services/ServiceSettings.h"

namespace lumistra {

void ZelunPlugin::SendNotification(std::int64_t delay, const std::string& text, const std::string& option) {
    // The delay counts from the moment when the UI thread comes to it.
    OnUiThread([&] { native::Call("sendNotification", JSystem::CurrentTimeMillis() + delay, text, option); });
}

std::vector<std::string> ZelunPlugin::GetNotificationData() {
    std::vector<std::string> data;
    for (const OptText& text : native::Ask("getNotificationData", std::vector<OptText>())) {
        if (text) data.push_back(*text);
    }
    return data;
}

void ZelunPlugin::RequestPermission(const std::string& permissionName, bool changeReboot) {
    IApplication::instance_->RequestPermission(permissionName, std::nullopt, changeReboot, nullptr);
}

bool ZelunPlugin::LaunchApplication(const std::string& pkg, const std::string& args, bool notInstalledMarket) {
    return OnUiThread([&] {
        const bool isStarted = native::Ask("launchApplication", false, pkg, args);
        if (!isStarted && notInstalledMarket && native::IsDevice() && !service_settings::STORE_APP_PAGE.empty())
            Canvas::OpenBrowser(std::string(service_settings::STORE_APP_PAGE) + pkg);
        return isStarted;
    });
}

std::optional<Bundle> ZelunPlugin::GetIntentExtras() {
    const OptText extras = AskIntent("getIntentExtras");
    return extras ? std::optional(Bundle(*extras)) : std::nullopt;
}

std::string ZelunPlugin::ResultText(const std::vector<std::pair<std::string, std::string>>& extras) {
    std::string text;
    for (const auto& [name, value] : extras)
        util::StringUtil::JoinTo(text, " , ", name + " = \"" + util::StringUtil::Replace(value, "\"", "\\\"") + "\" ");
    return text;
}

void ZelunPlugin::SetResult(int resultCode, const std::vector<std::pair<std::string, std::string>>& extras) {
    native::Call("setResult", resultCode, ResultText(extras));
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

std::int64_t ZelunPlugin::GetSerialNumberForUser() {
    constexpr int FIRST_SDK_WITH_USERS = 17;
    return GetSDK() < FIRST_SDK_WITH_USERS ? 0 : native::Ask<std::int64_t>("getSerialNumberForUser", 0);
}

} // namespace lumistra
