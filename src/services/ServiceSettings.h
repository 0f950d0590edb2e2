#pragma once
// Hosts, ids and keys of the services around the game. All are empty here: a build that has services fills them in. An empty
// host sends nothing, an empty id or prefix matches nothing.

#include <string_view>

namespace lumistra::service_settings {

inline constexpr std::string_view PORTAL_HOST = "";         // with scheme, such as "https://example.org"
inline constexpr std::string_view ACCESS_PATH = "00000000"; // path segment before the game's folder
inline constexpr std::string_view DATA_FOLDER = "000";      // folder of downloadable data
inline constexpr std::string_view SITE_ANDROID = "";
inline constexpr std::string_view SITE_IPHONE_JA = "";
inline constexpr std::string_view SITE_IPHONE_EN = "";
inline constexpr std::string_view SITE_PC_STORE = "";
inline constexpr std::string_view SITE_CAMPAIGN = "";
inline constexpr std::string_view SITE_CAMPAIGN_STAGING = "";
inline constexpr std::string_view GAME_PAGE_HOST = "";
inline constexpr std::string_view ACCOUNT_HOST = "";
inline constexpr std::string_view ACCOUNT_HOST_DEVELOPMENT = "";
inline constexpr std::string_view NOTIFICATION_HOST = "";
inline constexpr std::string_view SERVICE_HOST_DEVELOPMENT = "";
inline constexpr std::string_view STORE_APP_PAGE = "";  // the platform store's page of an application, before its name
inline constexpr std::string_view STORE_APP_LINK = "";  // the same for the store's own program
inline constexpr std::string_view STORE_REFERRER = "";  // behind the name, before the game's id
inline constexpr std::string_view STORE_IPHONE_JA = ""; // an application's page in the other phone's store, before its id
inline constexpr std::string_view STORE_IPHONE = "";
inline constexpr std::string_view STORE_CONSOLE = "";  // the game's page in the console's store, before its id
inline constexpr std::string_view DEVELOPER_PAGE = ""; // the maker's in the desktop store, and that which consoles show
inline constexpr std::string_view DEVELOPER_PAGE_CONSOLE = "";
inline constexpr std::string_view REVIEW_PAGE = "";
inline constexpr std::string_view PRIVACY_PAGE = "";
inline constexpr std::string_view CONTROLS_PAGE_HOST = "";   // with scheme; its page shows the keys of the game
inline constexpr std::string_view PRODUCT_PAGE = "";         // of the desktop store, before the query with the product's id
inline constexpr std::string_view LANGUAGE_TRACKING_ID = ""; // under which changes of language are counted

// Former hosts and those that took their place.
struct HostChange {
    std::string_view from, to;
};
inline constexpr HostChange HTTP_TO_HTTPS[] = {{"", ""}, {"", ""}, {"", ""}, {"", ""}, {"", ""}};

} // namespace lumistra::service_settings
