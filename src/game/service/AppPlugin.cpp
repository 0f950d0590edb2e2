#include "game/service/AppPlugin.h"

#include "base/PluginBase.h"
#include "base/StringUtil.h"
#include "native/AsyncThread.h"

namespace lumistra {

namespace {

Ptr<engine::NativeClass> Settings() {
    return engine::NativeClass::Find("plugin.Config");
}
Ptr<engine::NativeClass> Utility() {
    return engine::NativeClass::Find("plugin.Utility");
}

} // namespace

void AppPlugin::Init(int language, bool log) {
    PluginBase::CallStatic(Settings(), "init", language, log);
}

void AppPlugin::Finish() {
    PluginBase::CallStatic(Settings(), "finish");
}

int AppPlugin::ShowPurchaseLog(std::string_view title, int num, std::string_view text, bool log) {
    return PluginBase::CallStatic<int>(Utility(), "showPurchaseLog", std::string(title), num, std::string(text), log);
}

void AppPlugin::LaunchMailer(std::string_view subject, std::string_view text) {
    PluginBase::CallStatic(Utility(), "launchMailer", std::string(subject), std::string(text));
}

std::vector<std::string> AppPlugin::LaunchBonusFlow(std::string_view data, int requestCode) {
    const OptText reply = AsyncThread::CallStatic(Utility(), "launchBonusFlowAsync", std::string(data), requestCode);
    return util::StringUtil::Split(reply.value_or(""), ",");
}

} // namespace lumistra
