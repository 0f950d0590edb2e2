#pragma once
// Named files on four media: the player's data folder, the program's memory, the packaged files and the folder of records.
// A name that ends in "/" means a folder. None leads out of its medium's folder but one with a drive ("C:"), which nobody uses.

#include "core/Array.h"
#include "core/Utf8.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Storage {
public:
    // MEDIA_HEAP is the program's memory; MEDIA_MEMORY was a medium of former phones, and there is none.
    static constexpr int MEDIA_MEMORY = 0, MEDIA_DATAFOLDER = 1, MEDIA_HEAP = 2, MEDIA_RESOURCE = 3, MEDIA_RECORDSTORE = 4;
    static constexpr int ACCESS_UIM = 1, ACCESS_PLATFORM = 2, ACCESS_SERIES = 4, SHARE_APPLICATION = 8,
                         SHARE_CONTENTS_PROVIDER = 16;
    static constexpr int FILENAME_MAX_ = 8, FILEEXT_MAX = 3;

    // Setup with its constants, and security wherever it is asked for, change nothing here.
    static void Setup(int access, int share, std::string_view root);
    // The folder of the data folder and of the records; none for other media.
    static std::optional<std::string> GetFolder(int media);
    // None for a medium that does not exist; a MEDIA_HEAP that is off fails. A contained application has a folder of its own.
    static std::optional<Storage> Open(int media, bool security, std::string_view assemblyName = {});
    // As Open does it, below any other folder. Only Open uses it.
    Storage(const OptText& folder, int media, bool security, std::string_view assemblyName = {});
    void Close() { folder_.clear(); }

    OptBytes Read(std::string_view filename) const;
    bool Exists(std::string_view filename) const;
    void Write(std::string_view filename, const OptBytes& data) const; // no data makes an empty file
    void Delete(std::string_view filename) const;
    int GetSize(std::string_view filename) const; // -1 when missing
    std::optional<std::vector<std::string>> GetFiles() const;

    static OptBytes Read(int media, bool security, std::string_view filename) { return Opened(media, security).Read(filename); }
    static void Write(int media, bool security, std::string_view filename, const OptBytes& data) {
        Opened(media, security).Write(filename, data);
    }
    static bool Exists(int media, std::string_view filename) { return Opened(media, false).Exists(filename); }
    static void Delete(int media, std::string_view filename) { Opened(media, false).Delete(filename); }

    static bool _filenameCheck(std::string_view filename); // at most 8 signs and an extension of 3

    // The folder in which the program keeps everything; set at start, before anything is opened.
    static void SetDataPath(std::string path);

private:
    static Storage Opened(int media, bool security); // fails where there is none
    bool IsFile() const { return media_ == MEDIA_DATAFOLDER || media_ == MEDIA_RECORDSTORE; }
    std::optional<std::string> PathOf(std::string_view filename) const; // none outside the medium's folder

    int media_;
    std::string folder_;
};

} // namespace lumistra
