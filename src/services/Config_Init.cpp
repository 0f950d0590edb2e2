// The addresses and switches that follow from the settings.

#include "services/Config.h"

#include "services/ServiceHooks.h"
#include "services/ServiceSettings.h"

namespace lumistra {

using namespace service_settings;

namespace {

bool IsJapanesePackage() {
    return !serviceHooks.isJapanesePackage || serviceHooks.isJapanesePackage();
}

// Scheme and host of an address with their closing "/"; nothing for an address without a host.
std::string SiteRoot(const std::string& folder) {
    constexpr std::string_view PLAIN = "http://", SECURE = "https://";
    const std::size_t host = folder.starts_with(SECURE) ? SECURE.size() : PLAIN.size();
    const std::size_t slash = folder.find('/', host);
    return slash == std::string::npos ? "" : folder.substr(0, slash + 1);
}

// Nothing where the build names no host.
std::string PageOn(std::string_view host, std::string_view path) {
    return host.empty() ? "" : std::string(host).append(path);
}

std::string AndroidSite(const std::string& tail) {
    if (Config::BUILD_TYPE == Config::BUILDTYPE_SUGO) return std::string(Config::DEBUG ? SITE_CAMPAIGN_STAGING : SITE_CAMPAIGN);
    std::string site(SITE_ANDROID);
    if (Config::BUILD_TYPE == Config::BUILDTYPE_AMAZON) site += "amazon/";
    if (Config::BUILD_TYPE == Config::BUILDTYPE_AU) site += "au/";
    if (!IsJapanesePackage()) site += "en/";
    return site + tail;
}

std::string SiteAddress(const std::string& folder) {
    const std::string pid = std::to_string(Config::PID), tail = "?pid=" + pid + "&from=on50"; // where the visitor comes from
    switch (Config::APPLI_TYPE) {
    case Config::APPLITYPE_ANDROID: return AndroidSite(tail);
    case Config::APPLITYPE_IPHONE: return std::string(IsJapanesePackage() ? SITE_IPHONE_JA : SITE_IPHONE_EN) + tail;
    case Config::APPLITYPE_STEAM: return std::string(SITE_PC_STORE);
    default: return SiteRoot(folder) + "?" + Config::CGI_COMMON_QUERY + "&from=gm" + pid;
    }
}

} // namespace

void Config::Init(std::string_view sourceUrl) {
    const std::string pid = std::to_string(PID);
    URL_PACKAGE = IsFromStore()
                      ? std::string(PORTAL_HOST).append("/").append(ACCESS_PATH).append("/gm") + pid + "/" + APPLI_NAME + ".jar"
                      : std::string(sourceUrl);
    const std::string folder = URL_PACKAGE.substr(0, URL_PACKAGE.rfind('/') + 1);
    // As the servers lay them out.
    const std::string scripts = APPLI_TYPE == APPLITYPE_ANDROID ? folder : folder + "../../cgi/";
    const std::string query = CGI_COMMON_QUERY + "&pid=" + pid;
    URL_RANKING = scripts + "ranking.php?" + query;
    URL_REGIST_SCORE = scripts + "regist_score.php?" + query;
    URL_GET_SCORE = scripts + "get_score.php?" + query;
    URL_DATA = folder + std::string(DATA_FOLDER) + "/";
    URL_SP = folder + "save.php?" + query;
    URL_PHP = folder + "php/";

    URL_SITE = SiteAddress(folder);
    URL_REVIEW = PageOn(GAME_PAGE_HOST, "/?gid=" + pid + "&action=write-review");

    const bool isDevelopment = DEBUG || (serviceHooks.isReplayChosen && serviceHooks.isReplayChosen());
    const std::string_view accounts = isDevelopment ? ACCOUNT_HOST_DEVELOPMENT : ACCOUNT_HOST;
    ZELUN_ACOUNT_SERVER = PageOn(accounts, "/web/");
    NUMB_SERVER = PageOn(accounts, "/ncmb/");
    ZELUN_NOTIFICATION_SERVER = PageOn(DEBUG ? SERVICE_HOST_DEVELOPMENT : NOTIFICATION_HOST, "/android/notification/cgi/");

    if (BUILD_TYPE == BUILDTYPE_HATCH) GUI_INPUTPANEL = GUI_DIALOG = FORM_LANGUAGESELECT = true;
    if (HOST_EDITOR) FindEditorPlatform();
    if (IsConsole()) SCREEN_ROTATION = false;
}

} // namespace lumistra
