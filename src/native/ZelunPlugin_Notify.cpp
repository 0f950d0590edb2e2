// Notifications and push registration.

#include "base/JSystem.h"
#include "native/NativeCall.h"

namespace lumistra {

void ZelunPlugin::SendNotification(std::int64_t delay, const std::string& text, const std::string& option) {
    // The platform takes a point in time, not a delay: 5000 becomes five seconds after now. The
    // clock is read inside the UI thread's task, so time spent waiting for that thread comes on
    // top.
    OnUiThread([&] { native::Call("sendNotification", JSystem::CurrentTimeMillis() + delay, text, option); });
}

void ZelunPlugin::CancelNotifications(bool notify, bool alarm) {
    // With neither kind chosen the platform is not called at all.
    if (notify || alarm) native::Call("cancelNotifications", notify, alarm);
}

OptText ZelunPlugin::GetGCMRegistrationId() {
    return native::Ask<OptText>("getGCMRegistrationId", std::nullopt);
}
void ZelunPlugin::SetGCMRegistrationId(const std::string& regId) {
    native::Call("setGCMRegistrationId", regId);
}
bool ZelunPlugin::CheckPlayServices() {
    return native::Ask("checkPlayServices", false);
}

std::vector<std::string> ZelunPlugin::GetNotificationData() {
    std::vector<std::string> data;
    for (const OptText& text : native::Ask("getNotificationData", std::vector<OptText>())) {
        // Empty entries are dropped, so an index here need not be the platform's index.
        if (text) data.push_back(*text);
    }
    return data;
}

void ZelunPlugin::RemoveNotificationData() {
    native::Call("removeNotificationData");
}
void ZelunPlugin::SetNotificationFilter(int filterLevel) {
    native::Call("setNotificationFilter", filterLevel);
}
int ZelunPlugin::GetNotificationFilter() {
    // Without an answer from the platform the level counts as 0.
    return native::Ask<std::int32_t>("getNotificationFilter", 0);
}
void ZelunPlugin::SetNotificationBackground(bool enable) {
    native::Call("setNotificationBackground", enable);
}
void ZelunPlugin::StartNotificationEnableDialog() {
    native::AwaitUiThread();
}

} // namespace lumistra
