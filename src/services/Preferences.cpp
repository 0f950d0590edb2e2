#include "services/Preferences.h"

#include "core/Errors.h"
#include "engine/KeyValueStore.h"
#include "services/Config.h"

#include <algorithm>

namespace lumistra {

using engine::KeyValueStore;

int Preferences::GetInt(std::string_view key, int defaultValue) {
    return KeyValueStore::GetInt(GetKey(key), defaultValue);
}
float Preferences::GetFloat(std::string_view key, float defaultValue) {
    return KeyValueStore::GetFloat(GetKey(key), defaultValue);
}
std::string Preferences::GetString(std::string_view key, std::string_view defaultValue) {
    return KeyValueStore::GetText(GetKey(key), defaultValue);
}
void Preferences::SetInt(std::string_view key, int value) {
    KeyValueStore::SetInt(GetKey(key), value);
}
void Preferences::SetFloat(std::string_view key, float value) {
    KeyValueStore::SetFloat(GetKey(key), value);
}
void Preferences::SetString(std::string_view key, std::string_view value) {
    KeyValueStore::SetText(GetKey(key), value);
}
bool Preferences::HasKey(std::string_view key) {
    return KeyValueStore::Has(GetKey(key));
}
void Preferences::DeleteKey(std::string_view key) {
    KeyValueStore::Delete(GetKey(key));
}
void Preferences::Save() {
    KeyValueStore::Save();
}

void Preferences::DeleteAll() {
    if (Config::MULTIPLE_PACKAGE) throw Exception("DeleteAll は使えません。");
    KeyValueStore::DeleteAll();
}

std::string Preferences::GetKey(std::string_view key) {
    std::string prefix = Config::ROOT_FOLDER;
    std::ranges::replace(prefix, '/', '_');
    if (prefix.empty() && Config::MULTIPLE_PACKAGE) prefix = "root_";
    return prefix.append(key);
}

} // namespace lumistra
