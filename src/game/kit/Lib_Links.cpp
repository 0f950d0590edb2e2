/*
 * Puts together the addresses of pages and scripts and hands them to the browser or to Http. An
 * address that comes out empty stands for a missing setting, and Open answers false to it without
 * calling the browser. SetHost has to run before ConnectPHP, which appends its path to the stored
 * host. OpenReviewPage goes through the same store functions that serve other applications.
 */
#include "game/kit/Lib_Links.h"

#include "app/FormBase.h"
#include "app/IApplication.h"
#include "game/frame/SubForm.h"
#include "game/service/ZelunText.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/Http.h"
#include "services/SecureString.h"
#include "services/ServiceSettings.h"
#include "text/language/Language.h"

namespace lumistra::Lib {

namespace {

SecureString& Host() {
    static SecureString host;
    return host;
}

// The address of a page about the game in the portal; empty without a portal.
std::string PortalPage(std::string_view page, std::string_view end) {
    // Without this check the path alone would remain, which is not empty, and Open would pass it
    // to the browser.
    if (service_settings::PORTAL_HOST.empty()) return {};
    return std::string(service_settings::PORTAL_HOST) + "/android" + (Language::Japanese() ? "" : "/en") + std::string(page) +
           std::to_string(Config::PID) + std::string(end);
}
bool Open(const std::string& address) {
    return !address.empty() && Canvas::OpenBrowser(address);
}

} // namespace

// Takes the host without a scheme, as one is put in front. The slash at the end is added only
// where it is missing, because ConnectPHP appends the platform directly. An empty host stays
// empty.
void SetHost(std::string_view host) {
    std::string address = host.empty() ? std::string() : "http://" + std::string(host);
    if (!address.empty() && !address.ends_with('/')) address += '/';
    Host() = SecureString(address);
}
Bytes ConnectPHP(std::string_view cgi) {
    static constexpr const char* PLATFORMS[] = {"docomo", "softbank", "android"};
    // Types outside 0 to 2 have no name here; their part of the path stays empty instead of
    // reading beyond the array.
    const bool hasName = Config::APPLI_TYPE >= 0 && Config::APPLI_TYPE < static_cast<int>(std::size(PLATFORMS));
    const std::string platform = hasName ? PLATFORMS[Config::APPLI_TYPE] : "";
    return Http::Connect(Host().Get() + platform + "/gm" + std::to_string(Config::PID) + "/cgi/" + std::string(cgi), std::nullopt,
                         false);
}

std::string GetNotesUrl() {
    return PortalPage("/policy/app_gm", "_kiyaku.html");
}
std::string GetFAQUrl() {
    return PortalPage("/faq/faq_gm", ".html#billing");
}
std::string GetDeclinedPaymentsUrl() {
    return std::string(Language::Japanese() ? service_settings::DECLINED_PAYMENTS_PAGE_JA
                                            : service_settings::DECLINED_PAYMENTS_PAGE);
}
void OpenNotesPage(const Ref<FormBase>& form) {
    // The browser is tried first, so a null form loses only the message, not the page.
    if (!Open(GetNotesUrl()) && form) form->Push(SubForm::MakeDialog(ZelunText::LT("通信に失敗しました")));
}

void OpenStorePage(std::string_view package, std::string_view sender) {
    if (service_settings::STORE_APP_PAGE.empty()) return;
    // The inner = and & are written as %3D and %26, so that the whole tail arrives as the one
    // value of referrer. Package and sender go in as they are and must need no such encoding.
    Open(std::string(service_settings::STORE_APP_PAGE) + std::string(package) +
         "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D" + std::string(sender) +
         "%26utm_campaign%3Dbanner");
}
void OpenGooglePlayBrowser(std::string_view destPackageName, std::string_view srcPackageName, std::string_view referrerName) {
    // "a.b.game" gives "game", and with "review" the sender is "game_review". Without a dot, rfind
    // answers npos, which wraps to 0 when 1 is added, so the whole name is kept.
    const std::string_view source = srcPackageName.substr(srcPackageName.rfind('.') + 1);
    OpenStorePage(destPackageName, std::string(source) + "_" + std::string(referrerName));
}
void OpenAmazonStoreBrowser(std::string_view destPackageName) {
    if (service_settings::STORE_AMAZON_PAGE.empty()) return;
    Open(std::string(service_settings::STORE_AMAZON_PAGE) + std::string(destPackageName));
}
void OpenReviewPage() {
    const std::string package = IApplication::GetPackageName();
    if (Config::BUILD_TYPE == Config::BUILDTYPE_AMAZON)
        OpenAmazonStoreBrowser(package);
    else
        OpenGooglePlayBrowser(package, package, "review");
}

} // namespace lumistra::Lib
