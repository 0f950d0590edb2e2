#pragma once
// Hosts, ids and keys of the services around the game. A build that has services fills the empty ones in. An empty host sends
// nothing, an empty id or prefix matches nothing. They are set before the program starts, by a build or by a test.

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

namespace lumistra::service_settings {

inline constinit std::string_view PORTAL_HOST = "";         // with scheme, such as "https://example.org"; hosts never end in "/"
inline constinit std::string_view ACCESS_PATH = "00000000"; // path segment before the game's folder
inline constinit std::string_view DATA_FOLDER = "000";      // folder of downloadable data
inline constinit std::string_view SITE_ANDROID = "";        // ends in "/"
inline constinit std::string_view SITE_IPHONE_JA = "";
inline constinit std::string_view SITE_IPHONE_EN = "";
inline constinit std::string_view SITE_PC_STORE = "";
inline constinit std::string_view SITE_CAMPAIGN = "";
inline constinit std::string_view SITE_CAMPAIGN_STAGING = "";
inline constinit std::string_view GAME_PAGE_HOST = "";
inline constinit std::string_view ACCOUNT_HOST = "";
inline constinit std::string_view ACCOUNT_HOST_DEVELOPMENT = "";
inline constinit std::string_view NOTIFICATION_HOST = "";
inline constinit std::string_view SERVICE_HOST_DEVELOPMENT = "";
inline constinit std::string_view STORE_APP_PAGE = "";  // the platform store's page of an application, before its name
inline constinit std::string_view STORE_APP_LINK = "";  // the same for the store's own program
inline constinit std::string_view STORE_REFERRER = "";  // behind the name, before the game's id
inline constinit std::string_view STORE_IPHONE_JA = ""; // an application's page in the other phone's store, before its id
inline constinit std::string_view STORE_IPHONE = "";
inline constinit std::string_view STORE_CONSOLE = "";  // the game's page in the console's store, before its id
inline constinit std::string_view DEVELOPER_PAGE = ""; // the maker's in the desktop store, and that which consoles show
inline constinit std::string_view DEVELOPER_PAGE_CONSOLE = "";
inline constinit std::string_view REVIEW_PAGE = "";
inline constinit std::string_view PRIVACY_PAGE = "";
inline constinit std::string_view DECLINED_PAYMENTS_PAGE_JA = "";
inline constinit std::string_view DECLINED_PAYMENTS_PAGE = "";
inline constinit std::string_view CONTROLS_PAGE_HOST = "";   // with scheme; its page shows the keys of the game
inline constinit std::string_view PRODUCT_PAGE = "";         // of the desktop store, before the query with the product's id
inline constinit std::string_view LANGUAGE_HELP_PAGE = "";   // how players make languages
inline constinit std::string_view LANGUAGE_TRACKING_ID = ""; // under which changes of language are counted
inline constinit std::string_view SERVICE_HOST = "";         // the game's scripts: scores, gifts, purchases
inline constinit std::string_view OFFER_WALL_KEY = "";
inline constinit std::string_view BANNER_ID = "";       // of the advertising network
inline constinit std::string_view INTERSTITIAL_ID = ""; // the same for whole-screen adverts

// The online client's other servers, each with its scheme or without, and the ones for development builds.
inline constinit std::string_view COMMON_HOST = ""; // the scripts that all games share
inline constinit std::string_view COMMON_HOST_DEVELOPMENT = "";
inline constinit std::string_view BACKUP_HOST = "";
inline constinit std::string_view BACKUP_HOST_DEVELOPMENT = "";
inline constinit std::string_view PAYMENT_HOST = "";
inline constinit std::string_view COIN_LOG_HOST = "";
inline constinit std::string_view SUPPORT_UPLOADS = ""; // folder of the script that takes saves for the support
inline constinit std::string_view CLOUD_HOST = "";      // keeps data for an account of the companion program,
inline constinit std::string_view CLOUD_SCRIPT = "";    // with this script
inline constinit std::string_view NEWS_HOST = "";       // news about the game, and their banners
inline constinit std::string_view BLOCKED_DOMAIN = "";  // rented servers, whose names some countries block

inline constinit std::string_view ANALYTICS_ENDPOINT = ""; // takes page views
inline constinit std::string_view ANALYTICS_PORTAL = "";   // told to it as their place
inline constinit std::string_view ANALYTICS_TRACKING_ID = "";
inline constinit std::string_view CLUB_PACKAGE = ""; // the companion program
inline constinit std::string_view CLUB_PAGE_JA = "";
inline constinit std::string_view CLUB_PAGE = "";

// What the store sells; the game's shop lists those that its table billingData names. Flags are a "1" or "0" each: consumable,
// only for the present game, not for sale, new.
struct Product {
    int id; // 0 to 999
    std::string_view flags, productId, name, price;
    int type = 0; // 1: a subscription
    std::string_view explanation, platforms = "";
};
inline constinit std::span<const Product> STORE_PRODUCTS;
inline constinit std::string_view STORE_WEB_PAGE = "";      // an application's page in the store's web site, before its name
inline constinit std::string_view STORE_AMAZON_PAGE = "";   // the same in the second store, for BUILDTYPE_AMAZON
inline constinit std::string_view OFFER_WALL_PUSH_KEY = ""; // where the offer wall sends notices, too

// What the servers know, too: keys that hide queries and texts, and the mark that closes every request body.
inline constinit std::array<std::uint8_t, 3> QUERY_KEY = {0x5A, 0x3C, 0x69};
inline constinit std::array<std::uint8_t, 4> TEXT_KEY = {0x2D, 0x71, 0xB4, 0x0E};
inline constinit std::int32_t BODY_MARK = 0x4C754D69;
inline constinit std::array<std::uint8_t, 6> RECEIPT_KEY = {0x6B, 0x1F, 0xC2, 0x58, 0x93, 0x2E}; // hides stored receipts

// Former hosts and those that took their place.
struct HostChange {
    std::string_view from, to;
};
inline constinit HostChange HTTP_TO_HTTPS[] = {{"", ""}, {"", ""}, {"", ""}, {"", ""}, {"", ""}};

} // namespace lumistra::service_settings
