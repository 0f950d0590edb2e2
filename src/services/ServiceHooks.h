#pragma once
// What the framework services need of the layers above them. Each is set once, at start; the defaults serve tests and tools.

#include "core/Array.h"
#include "engine/ByteStore.h"

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace lumistra {

struct ServiceHooks {
    // The device's store of byte values under text keys.
    using Store = engine::ByteStore;
    using Entries = Store::Entries;
    void (*putPreference)(const std::string& key, std::span<const std::uint8_t> value) =
        [](const std::string& key, std::span<const std::uint8_t> value) { Store::Main().Put(key, value); };
    void (*putPreferences)(const Entries& entries) = [](const Entries& entries) { Store::Main().Put(entries); }; // all or none
    OptBytes (*getPreference)(const std::string& key) = [](const std::string& key) { return Store::Main().Get(key); };
    void (*removePreference)(const std::string& key) = [](const std::string& key) { Store::Main().Remove(key); };
    std::vector<std::string> (*getPreferenceKeys)() = [] { return Store::Main().Keys(); };

    // Folders for language variants of packaged files, the most special first.
    std::vector<std::string> (*languageFolders)() = nullptr;
    // The entry as a loaded language pack rewrites it, or none where it stays as it is.
    OptBytes (*convertLanguagePack)(std::string_view name, std::span<const std::uint8_t> data) = nullptr;
    bool (*isJapanesePackage)() = nullptr;
    // Tells the player that the connection failed; true when they want to try again. The labels of yes and no have a comma
    // between them.
    bool (*askRetry)(const std::string& title, const std::string& message, const std::string& buttons) = nullptr;
    void (*askYesNo)(const std::string& title, const std::string& message, std::function<void()> onYes) = nullptr;
    void (*showToast)(const std::string& text) = nullptr;
    void (*showShareChooser)(const std::string& text, const std::string& url, const std::string& imagePath) = nullptr;
    // Takes pictures of the screen and tells, on a worker, the names under which they stand among the player's pictures.
    // Each table is the size of one and the end of its name: "640:960,_small".
    void (*captureScreen)(const std::vector<std::string>& captureTables,
                          std::function<void(const std::vector<std::string>& files)> onCompleted) = nullptr;
    void (*deleteCaptures)() = nullptr; // the temporary ones
    std::pair<int, int> (*canvasSize)() = nullptr;
    bool (*isReplayChosen)() = nullptr;   // this run records or plays a replay,
    bool (*isReplayActive)() = nullptr;   // and the game has begun
    float (*resolutionScale)() = nullptr; // percent
    bool (*hasScreenLimit)() = nullptr;   // very wide screens are not used whole
};
inline constinit ServiceHooks serviceHooks;

} // namespace lumistra
