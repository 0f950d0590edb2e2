#pragma once
// Reads the program's resource archives: many named entries in one file. An archive that was opened by folder also finds
// loose files there, which come first. Once loaded it never changes, and any thread may read it.

#include "base/InputStream.h"
#include "base/OrderedMap.h"
#include "core/Array.h"
#include "core/Ref.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class JarInflater {
public:
    static constexpr int FLAG_DEFLATE = 1; // a compressed entry, which this program does not read

    struct FileInfo {
        std::string Name;
        int Offset = 0, Size = 0;
        std::uint8_t Flag = 0;
    };

    JarInflater() = default;
    explicit JarInflater(Ref<const Bytes> data); // no data is a failure
    explicit JarInflater(Bytes data) : JarInflater(New<const Bytes>(std::move(data))) {}
    explicit JarInflater(InputStream& stream);
    static JarInflater OpenFolder(std::string_view directory);
    // A resource of the framework itself; its failure names it.
    static JarInflater OpenLibrary(std::string_view name);

    std::unique_ptr<InputStream> GetInputStream(std::string_view name) const; // none when there is no such entry
    OptBytes GetData(std::string_view name) const;
    int GetSize(std::string_view name) const; // -1 when there is no such entry
    bool Exist(std::string_view name) const;  // for an archive that was opened by folder: whether the loose file is there
    // The names in lower case and in the order of the archive; none for one that was opened by folder.
    std::optional<std::vector<std::string>> GetFiles() const;
    // A packaged file outside of archives, also under its name with ".bytes". Whatever goes wrong, it counts as missing.
    static std::unique_ptr<InputStream> GetResourceAsStream(std::string_view file);
    static bool CheckResourceAsStream(std::string_view file);
    const std::string& GetDirectory() const { return directory_; }
    std::string ConvertExtension(std::string_view file) const;
    void Close() { *this = JarInflater(); }

    bool UseLanguagePack = true; // false: entries stay as they were packed, whatever language is loaded

private:
    void Load(InputStream& stream);
    const FileInfo* Search(std::string_view name) const;
    const FileInfo* FindVariant(std::string_view name) const; // for the screen and the language, if there is one
    std::span<const std::uint8_t> Content(const FileInfo& file) const;

    OrderedMap<FileInfo> files_; // by lower-case name
    bool isLoaded_ = false, hasFolders_ = false;
    Ref<const Bytes> block_;             // the whole archive
    std::span<const std::uint8_t> data_; // its data part
    std::string directory_;              // of loose files, with "/" at its end
};

namespace util {

// The lines of a text entry; none when there is no such entry. Lines are not trimmed.
std::optional<std::vector<std::string>> LoadStringArray(const JarInflater& jar, std::string_view fileName, bool zeroSkip = false);
std::vector<std::string> LoadStringArray(InputStream& stream, bool zeroSkip = false);

} // namespace util
} // namespace lumistra
