#pragma once
// Reads the files that come with the program. A file may have variants for the screen's density and for the language, which
// come first. Data files at the top level are packed scrambled. From any thread.

#include "base/InputStream.h"
#include "core/Array.h"
#include "core/Ref.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class AssetReader {
public:
    static constexpr int DPI_LDPI = 0, DPI_MDPI = 1, DPI_HDPI = 2, DPI_XHDPI = 3;

    static OptBytes GetData(std::string_view file);
    // The same without a copy. Large files that are asked for again and again stay in memory for a while.
    static Ref<const Bytes> GetSharedData(std::string_view file);
    static bool Exist(std::string_view file);                                  // by its plain name, without the variants
    static std::unique_ptr<InputStream> GetInputStream(std::string_view file); // none where Exist finds nothing
    // From any other packaged folder; never unscrambled.
    static OptBytes GetCustomResource(std::string_view customFolder, std::string_view file);

    // The names to be tried for a file, in order; the plain one is last.
    static std::vector<std::string> GetAccessFilesList(std::string_view file);

    // From then on top-level data files are unscrambled. None may be read before.
    static void SetSecurity(bool encrypt);
    // Whether a file is one of those: its name has no folder and ends as data does.
    static bool IsData(std::string_view file);
    // One of DPI_...; a density of 1 is 160 dots an inch.
    static int DensityClass(float density);

    static void Forget(); // as if nothing had been read yet: Config::ROOT_FOLDER has changed
};

} // namespace lumistra
