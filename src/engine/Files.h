#pragma once
// Whole files, and where the player's own lie. A write goes to a temporary name, is synced and renamed before it returns, so
// that a file is always the old one or the new one. A refused access is an AccessDeniedException, any other trouble an
// IOException. A missing file reads as none.

#include "core/Array.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace lumistra::engine {

class Files {
public:
    static OptBytes Read(const std::string& path);
    static void Write(const std::string& path, std::span<const std::uint8_t> data); // creates missing folders
    static bool Exists(const std::string& path);
    static bool IsFolder(const std::string& path);
    static long long Length(const std::string& path); // -1 when missing
    static bool Delete(const std::string& path);
    static void DeleteFolder(const std::string& path);
    static void MakeFolder(const std::string& path);
    // All files below the folder by their names relative to it, sorted.
    static std::vector<std::string> List(const std::string& folder);

    static const std::string& DataFolder();        // saves and settings; $XDG_DATA_HOME/lumistra unless set
    static void SetDataFolder(std::string folder); // before anything is read
    static bool LockDataFolder();                  // until the program ends; false when another running one has it
    static std::string PicturesFolder();
};

} // namespace lumistra::engine
