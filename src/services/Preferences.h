#pragma once
// The program's small settings. Every key is stored behind the application's own prefix, if it has one.

#include <string>
#include <string_view>

namespace lumistra {

class Preferences {
public:
    static int GetInt(std::string_view key, int defaultValue = 0);
    static float GetFloat(std::string_view key, float defaultValue = 0);
    static std::string GetString(std::string_view key, std::string_view defaultValue = {});
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);
    static bool HasKey(std::string_view key);
    static void DeleteKey(std::string_view key);
    static void DeleteAll();
    static void Save(); // to disk
    static bool IsFileSystem() { return false; }

    static std::string GetKey(std::string_view key);
};

} // namespace lumistra
