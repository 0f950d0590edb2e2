#pragma once
// The program's small settings. Every key is stored behind the application's own prefix, if it has one.

#include "engine/KeyValueStore.h"

#include <string>
#include <string_view>

namespace lumistra {

class Preferences {
public:
    static int GetInt(std::string_view key, int otherwise = 0) { return Store::GetInt(GetKey(key), otherwise); }
    static float GetFloat(std::string_view key, float otherwise = 0) { return Store::GetFloat(GetKey(key), otherwise); }
    static std::string GetString(std::string_view key, std::string_view otherwise = {}) {
        return Store::GetText(GetKey(key), otherwise);
    }
    static void SetInt(std::string_view key, int value) { Store::SetInt(GetKey(key), value); }
    static void SetFloat(std::string_view key, float value) { Store::SetFloat(GetKey(key), value); }
    static void SetString(std::string_view key, std::string_view value) { Store::SetText(GetKey(key), value); }
    static bool HasKey(std::string_view key) { return Store::Has(GetKey(key)); }
    static void DeleteKey(std::string_view key) { Store::Delete(GetKey(key)); }
    static void DeleteAll();
    static void Save() { Store::Save(); } // to disk
    // Sets one and saves.
    static void Keep(std::string_view key, int value);
    static void Keep(std::string_view key, std::string_view value);
    static bool IsFileSystem() { return false; }

    static std::string GetKey(std::string_view key);

private:
    using Store = engine::KeyValueStore;
};

} // namespace lumistra
