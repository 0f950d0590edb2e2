#pragma once
// The address that the browser gets for one that the program wants to open.

#include <string>
#include <string_view>

namespace lumistra {

// What leads to applications in the platform's store. An empty appLink matches nothing.
struct StoreLinks {
    std::string_view appLink;  // before the package's name, for the store's own program
    std::string_view appPage;  // before the package's name, for the browser
    std::string_view referrer; // behind it
};

// The page in the language of the player. A link to the store becomes the page of the application.
std::string GetBrowserAddress(std::string_view url, std::string_view languageCode, const StoreLinks& store);

} // namespace lumistra
