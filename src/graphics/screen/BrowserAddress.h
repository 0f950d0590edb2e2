#pragma once
// The address that the browser gets for one that the program wants to open.

#include "core/Ref.h"
#include "online/GameAppli.h"

#include <span>
#include <string>
#include <string_view>

namespace lumistra {

// What leads to applications in the platform's store. An empty appLink matches nothing.
struct StoreLinks {
    std::string_view appLink;       // before the package's name, for the store's own program
    std::string_view appPage;       // before the package's name, for the browser
    std::string_view referrer;      // behind it
    std::string_view gamePage = {}; // where it is set, all links lead there
};

// The page in the language of the player. A link to the store becomes the page of the application.
std::string GetBrowserAddress(std::string_view url, std::string_view languageCode, const StoreLinks& store);

// The package behind the first link to the store, or an empty text.
std::string_view FindPackage(std::string_view url, std::string_view appLink);
// By either phone's name of it, among those that the iPhone's store has; of several, one in the player's language.
Ptr<const GameAppli> FindAppli(std::span<const GameAppli> list, std::string_view package, bool isJapanese);

// What consoles show in place of other pages. Empty texts match nothing.
struct ConsolePages {
    std::string_view developerPage, ownDeveloperPage;
    std::string_view reviewPage; // of this game, up to its id
    std::string_view gamePage;
};
std::string GetConsoleAddress(std::string_view url, const ConsolePages& pages); // in lower case

} // namespace lumistra
