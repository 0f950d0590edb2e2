#include "online/NotifyManager.h"

#include "app/IApplication.h"
#include "base/JLocale.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "base/URLEncoder.h"
#include "native/ZelunPlugin.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/HttpObject.h"
#include "services/Log.h"
#include "services/Preferences.h"
#include "text/language/Language.h"

#include <set>

namespace lumistra {

using util::StringUtil;

namespace {

constexpr int OWN_NOTICE = 0, FRIENDS_NOTICE = 1; // how important they are

// The importance, unless the game gives its own.
std::string LevelTag(int level, std::string_view customField) {
    return customField.find("@level") == customField.npos ? "@level " + std::to_string(level) + " " : "";
}

std::string OfSeveralLines(std::string_view customField) {
    return "@multiline on " + std::string(customField);
}

void SendToken() {
    const std::string token = ZelunPlugin::GetGCMRegistrationId().value_or("");
    if (token.empty() || Config::ZELUN_NOTIFICATION_SERVER.empty()) return;
    const JLocale& locale = JLocale::GetDefault();
    const std::string language = Language::GetLanguageCode();
    const auto field = [](const char* name, const std::string& value) { return std::string(name) + URLEncoder::Encode(value); };
    const std::string body = field("fcm=", token) + field("&adid=", IApplication::GetCurrentApp()->GetAdvertisingId()) +
                             field("&country=", locale.GetCountry().empty() ? language : locale.GetCountry()) +
                             field("&pkg=", IApplication::GetPackageName()) + field("&pid=", std::to_string(Config::PID)) +
                             field("&lang=", locale.GetLanguage().empty() ? language : locale.GetLanguage());
    HttpObject request(false);
    request.IsMarkEnable = false; // this server takes a plain form
    request.Connect(Config::ZELUN_NOTIFICATION_SERVER + "notification.php", Bytes(AsBytes(body)), false);
    Preferences::Keep("@GCM_ID", token);
}

} // namespace

NotifyManager::NotifyManager()
    : values_(StringUtil::Split(Preferences::GetString(NOTIFY_DATA_PREFS), "\n", false, true, false)),
      filterLevel_(static_cast<FilterLevel>(ZelunPlugin::GetNotificationFilter())) {}

// --- Sending

void NotifyManager::SendString(int id, std::int64_t delay, std::string_view text, std::string_view customField) {
    ZelunPlugin::SendNotification(delay, std::string(text),
                                  "@id " + std::to_string(id) + " " + LevelTag(OWN_NOTICE, customField) +
                                      std::string(customField));
}

void NotifyManager::SendText(int id, std::int64_t delay, std::string_view text, std::string_view customField) {
    SendString(id, delay, text, OfSeveralLines(customField));
}

void NotifyManager::SendPushString(int id, std::string_view friendId, std::string_view text, std::string_view customField) {
    const std::string number = std::to_string(id);
    // No blank stands before "@text": receivers may rely on it.
    const std::string notice =
        "@id " + number + "@text " + std::string(text) + " " + LevelTag(FRIENDS_NOTICE, customField) + std::string(customField);
    ZelunBase::ConnectNotificationSend(friendId, notice, id == WITHOUT_KEY ? "" : number);
}

void NotifyManager::SendPushText(int id, std::string_view friendId, std::string_view text, std::string_view customField) {
    SendPushString(id, friendId, text, OfSeveralLines(customField));
}

void NotifyManager::RegistFcmToken() {
    JThread([] { Log::InfoOnFailure("the push token", &SendToken); }).Start();
}

// --- Leaving and coming back

void NotifyManager::DoNotify() {
    if (!ZelunBase::GetInstance()->IsGamePlaying()) return;
    constexpr bool SHOWN = false, WAITING = true;
    ZelunPlugin::CancelNotifications(SHOWN, WAITING);
    OnNotify();
}

void NotifyManager::DoCancel() {
    constexpr bool SHOWN = true;
    ZelunPlugin::CancelNotifications(SHOWN, ZelunBase::GetInstance()->IsGamePlaying());
}

// --- What came back

void NotifyManager::UpdateValues() {
    Log::InfoOnFailure("arriving notices", [this] {
        std::vector<std::string> arrived = ZelunPlugin::GetNotificationData();
        if (arrived.empty()) return;
        values_.insert(values_.end(), arrived.begin(), arrived.end());
        SaveValues();
        ZelunPlugin::RemoveNotificationData();
        OnReceiveValue();
    });
}

OptText NotifyManager::GetValue(int index) const {
    return index >= 0 && index < GetValuesNum() ? OptText(values_[index]) : std::nullopt;
}

void NotifyManager::RemoveValues(const std::vector<int>& indicies) {
    const std::set<int> gone(indicies.begin(), indicies.end());
    std::vector<std::string> kept;
    for (int i = 0; i < GetValuesNum(); ++i)
        if (!gone.contains(i)) kept.push_back(values_[i]);
    values_ = std::move(kept);
    SaveValues();
}

void NotifyManager::SaveValues() {
    Log::InfoOnFailure("arriving notices", [this] { Preferences::Keep(NOTIFY_DATA_PREFS, StringUtil::Join("\n", values_)); });
}

void NotifyManager::ClearValues() {
    values_.clear();
    SaveValues();
}

void NotifyManager::SetFilterLevel(FilterLevel level) {
    filterLevel_ = level;
    ZelunPlugin::SetNotificationFilter(static_cast<int>(level));
}

} // namespace lumistra
