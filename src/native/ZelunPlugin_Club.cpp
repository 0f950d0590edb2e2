// The maker's companion program: its bonus, its chat and ranking screens, the account that it shares.

#include "graphics/screen/Canvas.h"
#include "native/AsyncThread.h"
#include "native/ZelunPlugin.h"
#include "native/util/StringUtil.h"
#include "online/ZelunBase.h"
#include "online/ZelunClub.h"

namespace lumistra {

bool ZelunPlugin::IsInstalledZelunClub() {
    return !ZelunClub::PACKAGE_NAME().empty() && IsInstalledApplication(ZelunClub::PACKAGE_NAME());
}

bool ZelunPlugin::CloseZelunClub() {
    return native::Ask("closeZelunClub", Config::HOST_EDITOR);
}

ZelunPlugin::BonusAnswer ZelunPlugin::LaunchBonusFlow(const std::string& data, int requestCode) {
    static constexpr const char* NOBODY_THERE = "-2";
    const auto fields =
        native::util::StringUtil::GetStrArray(AsyncThread::CallStatic(Utility, "launchBonusFlowAsync", data, requestCode));
    if (!fields || fields->size() < std::tuple_size_v<BonusAnswer>) return {NOBODY_THERE, "", std::nullopt};
    const OptText& bonus = fields->at(2);
    return {fields->at(0), fields->at(1), bonus == "" ? std::nullopt : bonus};
}

std::optional<ZelunPlugin::LobiIntent> ZelunPlugin::CreateLobiIntent(const std::string& data, int type, int) {
    static constexpr const char* ACTIONS[] = {".LOBI_CHAT", ".LOBI_RANKING"};
    if (!native::IsDevice()) return std::nullopt;
    const bool isKnown = type == 0 || type == 1;
    return LobiIntent{.action = isKnown ? ACTIONS[type] : "MAIN", .component = ZelunClub::LOBI_CLASS(), .data = data};
}

// No program here takes the intent that CreateLobiIntent makes, so the guide shows how to get one.
void ZelunPlugin::LaunchLobi(const std::string&, int, int) {
    OnUiThread([] {
        if (const std::string page = ZelunClub::SITE_URL(); !page.empty()) Canvas::OpenBrowser(page);
    });
}

OptText ZelunPlugin::GetAccount() {
    static const std::string TABLE = "club_user";
    if (!IsInstalledZelunClub() || !ExistsSQL(TABLE, std::nullopt)) return std::nullopt;
    const std::optional<std::vector<Row>> rows = SelectSQL(TABLE, std::nullopt, std::nullopt);
    if (!rows) return std::nullopt;
    for (const auto& [name, value] : rows->at(0))
        if (name == "account") return std::get<std::string>(value);
    throw FormatException("the companion program has no account");
}

namespace {

OptBytes AskCloud(std::string_view mode, const std::string& account, const OptBytes& data) {
    return ZelunBase::SConnect(service_settings::CLOUD_HOST,
                               std::string(service_settings::CLOUD_SCRIPT) + ZelunBase::MakeQuery("mode", mode) +
                                   ZelunBase::MakeQuery("userid", account),
                               data);
}

} // namespace

OptBytes ZelunPlugin::GetCloudData() {
    const OptText account = GetAccount();
    const OptBytes reply = account ? AskCloud("get_data", *account, std::nullopt) : std::nullopt;
    return reply && !reply->IsEmpty() ? reply : std::nullopt;
}

void ZelunPlugin::SetCloudData(const Bytes& data) {
    if (const OptText account = GetAccount()) AskCloud("set_data", *account, data);
}

} // namespace lumistra
