#include "services/Preferences.h"

#include "base/Hooks.h"
#include "core/Errors.h"
#include "services/Config.h"

#include <algorithm>

namespace lumistra {

void Preferences::DeleteAll() {
    if (Config::MULTIPLE_PACKAGE) throw Exception("DeleteAll は使えません。");
    Store::DeleteAll();
}

// On the UI thread, which changes Config::ROOT_FOLDER for a while, and with it the keys.
void Preferences::Keep(std::string_view key, int value) {
    OnUiThread([&] {
        SetInt(key, value);
        Save();
    });
}
void Preferences::Keep(std::string_view key, std::string_view value) {
    OnUiThread([&] {
        SetString(key, value);
        Save();
    });
}

std::string Preferences::GetKey(std::string_view key) {
    std::string prefix = Config::ROOT_FOLDER;
    std::ranges::replace(prefix, '/', '_');
    if (prefix.empty() && Config::MULTIPLE_PACKAGE) prefix = "root_";
    return prefix.append(key);
}

} // namespace lumistra
