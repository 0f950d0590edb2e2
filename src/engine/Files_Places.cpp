// Where the player's files lie, as desktops agree on it.

#include "core/Lasting.h"
#include "engine/Files.h"

#include <cstdlib>

#include <pwd.h>
#include <unistd.h>

namespace lumistra::engine {

namespace {

// Falls back to the user database when HOME is unset or empty, and to an empty string when that
// has no entry.
std::string Home() {
    if (const char* home = std::getenv("HOME"); home && *home) return home;
    const passwd* user = ::getpwuid(::getuid());
    return user ? user->pw_dir : "";
}

// A relative path in the variable is ignored like an unset one.
std::string Place(const char* variable, const std::string& usual) {
    const char* set = std::getenv(variable);
    return set && *set == '/' ? set : usual;
}

// The name of the folder depends on the desktop's language and stands in a line like XDG_PICTURES_DIR="$HOME/Bilder".
std::string DesktopsPictures() {
    constexpr std::string_view START = "\nXDG_PICTURES_DIR=\"", HOME = "$HOME";
    const Bytes names = Files::Read(Place("XDG_CONFIG_HOME", Home() + "/.config") + "/user-dirs.dirs").value_or(Bytes());
    // The added line break lets START match on the first line too, while a line that begins with
    // "#" does not match.
    const std::string text = "\n" + std::string(AsText(names));
    const std::size_t line = text.find(START);
    if (line == std::string::npos) return Home() + "/Pictures";
    const std::size_t begin = line + START.size();
    // Without a closing quote the count is huge, and substr takes the rest of the text.
    const std::string place = text.substr(begin, text.find('"', begin) - begin);
    return place.starts_with(HOME) ? Home() + place.substr(HOME.size()) : place;
}

// The environment is read once, at the first call; later changes to it have no effect.
std::string& TheDataFolder() {
    static std::string& folder = Lasting(new std::string(Place("XDG_DATA_HOME", Home() + "/.local/share") + "/lumistra"));
    return folder;
}

} // namespace

const std::string& Files::DataFolder() {
    return TheDataFolder();
}
void Files::SetDataFolder(std::string folder) {
    TheDataFolder() = std::move(folder);
}

std::string Files::PicturesFolder() {
    // The variable wins over the desktop's file.
    return Place("XDG_PICTURES_DIR", DesktopsPictures());
}

} // namespace lumistra::engine
