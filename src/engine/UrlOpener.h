#pragma once
// Opens addresses with the player's own programs. Only http, https and mailto pass, as one argument and never through a
// shell. False when nothing was opened.

#include <functional>
#include <string>

namespace lumistra::engine {

class UrlOpener {
public:
    static bool Open(const std::string& address);
    static bool OpenFolder(const std::string& path); // an existing folder of the player's

    // Tests take what would be opened, in place of the desktop. None gives it back to the desktop.
    static void SetLauncher(std::function<bool(const std::string& argument)> launcher);
};

} // namespace lumistra::engine
