#pragma once
// Small settings under text keys: whole numbers, decimal numbers and texts. Reads see writes at once; Save puts them to disk.
// From any thread.

#include <string>
#include <string_view>

namespace lumistra::engine {

class KeyValueStore {
public:
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetText(std::string_view key, std::string_view otherwise = {});
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);
    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();
    static void Save();
};

} // namespace lumistra::engine
