/*
 * Finds and replaces parts of addresses by plain text search, without splitting them into their
 * URL parts. GetBrowserAddress lets FindPackage look for a store link: if there is one, a store
 * page takes the address's place, else the language is added as a parameter. GetConsoleAddress and
 * FindAppli work apart from that, and nothing is kept between calls.
 */
#include "graphics/screen/BrowserAddress.h"

#include "base/StringEx.h"
#include "base/StringUtil.h"

#include <algorithm>

namespace lumistra {

constexpr std::string_view PACKAGE_SIGNS = // placeholders stand between < and >
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789._<>";

std::string_view FindPackage(std::string_view url, std::string_view appLink) {
    // Searching for an empty text would succeed at position 0, so it is ruled out first.
    const std::size_t link = appLink.empty() ? std::string_view::npos : url.find(appLink);
    if (link == std::string_view::npos) return {};
    const std::string_view rest = url.substr(link + appLink.size());
    // The result points into url and lives no longer than its text. Where no other sign follows,
    // the position is npos and substr takes all the rest.
    return rest.substr(0, rest.find_first_not_of(PACKAGE_SIGNS));
}

Ptr<const GameAppli> FindAppli(std::span<const GameAppli> list, std::string_view package, bool isJapanese) {
    Ptr<const GameAppli> found;
    for (const GameAppli& appli : list) {
        const bool isMeant =
            StringEx::EqualsIgnoreCase(appli.AndPkg, package) || StringEx::EqualsIgnoreCase(appli.IOSPkg, package);
        if (appli.IOSId.empty() || !isMeant) continue;
        if ((appli.Language == "ja") == isJapanese) return &appli;
        // The first match in another language is only a fallback; the search goes on for a better
        // one.
        if (!found) found = &appli;
    }
    return found;
}

std::string GetConsoleAddress(std::string_view url, const ConsolePages& pages) {
    // The pages are sought in lowered text, so a capital letter in them would prevent a match.
    std::string address = StringEx::ToLowerCase(url);
    if (!pages.developerPage.empty()) {
        address = util::StringUtil::Replace(address, pages.developerPage, pages.ownDeveloperPage);
    }
    if (pages.reviewPage.empty() || pages.gamePage.empty()) return address;
    // The & closes the id, so that a page ending in 12 is not found in one ending in 123.
    const std::size_t review = address.find(std::string(pages.reviewPage) + "&");
    const bool isReview = review != address.npos && address.find("action=write-review", review) != address.npos;
    return isReview ? std::string(pages.gamePage) : address;
}

std::string GetBrowserAddress(std::string_view url, std::string_view languageCode, const StoreLinks& store) {
    const std::string_view package = FindPackage(url, store.appLink);
    if (!package.empty() && !store.gamePage.empty()) return std::string(store.gamePage);
    if (!package.empty()) return std::string(store.appPage).append(package).append(store.referrer);
    std::string address(url);
    const std::string parameter = (address.find('?') == std::string::npos ? "?_lh=" : "&_lh=") + std::string(languageCode);
    // The parameter goes before the last #: a/b#c becomes a/b?_lh=ja#c. Without a # rfind gives
    // npos, and min turns that into the end.
    return address.insert(std::min(address.rfind('#'), address.size()), parameter);
}

} // namespace lumistra
