#include "graphics/screen/BrowserAddress.h"

#include <algorithm>

namespace lumistra {

namespace {

bool IsPackageSign(char sign) {
    return (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z') || (sign >= '0' && sign <= '9') || sign == '.' ||
           sign == '_' || sign == '<' || sign == '>';
}

// The name behind the first link to the store, or an empty text.
std::string_view FindPackage(std::string_view url, std::string_view appLink) {
    const std::size_t link = appLink.empty() ? std::string_view::npos : url.find(appLink);
    if (link == std::string_view::npos) return {};
    const std::string_view rest = url.substr(link + appLink.size());
    return {rest.begin(), std::ranges::find_if_not(rest, IsPackageSign)};
}

} // namespace

std::string GetBrowserAddress(std::string_view url, std::string_view languageCode, const StoreLinks& store) {
    const std::string_view package = FindPackage(url, store.appLink);
    if (!package.empty()) return std::string(store.appPage).append(package).append(store.referrer);
    std::string address(url);
    const std::string parameter = (address.find('?') == std::string::npos ? "?_lh=" : "&_lh=") + std::string(languageCode);
    return address.insert(std::min(address.rfind('#'), address.size()), parameter);
}

} // namespace lumistra
