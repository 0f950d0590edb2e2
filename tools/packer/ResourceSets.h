#pragma once
// Archives with numbered pictures and animations, as the game opens them: every set has its lists of what has which number.

#include "core/Array.h"
#include "services/JarWriter.h"

#include <map>
#include <string>
#include <string_view>

namespace lumistra::packer {

class PackedFiles;
class SourceLine;

// A set: the archive that it lies in, and what its lists are called beyond "img" and "seb".
struct SetName {
    std::string archive, list;
};

class ResourceSets {
public:
    static constexpr const char* IMAGES = "img";
    static constexpr const char* ANIMATIONS = "seb";
    static constexpr std::string_view FRAMEWORK = "vuvevuvu"; // the archive of the framework's own pictures
    static constexpr int HIGHEST_NUMBER = 9999;

    // What has which number, as the game reads it.
    static std::string ListText(const std::map<int, std::string>& entries);

    // A file may be added again with the same content.
    void AddFile(const SetName& set, const std::string& name, const Bytes& content, const SourceLine& source);
    // The entry is the name of a file that was added, and its options. A number that is taken is a mistake of the source.
    void AddEntry(const SetName& set, const char* kind, int number, const std::string& entry, const SourceLine& source);
    void Write(const PackedFiles& files) const;

private:
    struct Archive {
        std::map<std::string, Bytes> files;
        std::map<std::string, std::map<int, std::string>> lists;
    };

    std::map<std::string, Archive> archives_;
};

} // namespace lumistra::packer
