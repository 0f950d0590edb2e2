#pragma once
// The rows of the lists by which an archive numbers its resources: "12<tab>tree.png,bi,@2", a number, a file and options. Rows
// without a number take the free ones.

#include "graphics/image/Image.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

struct ImageEntry {
    static constexpr int NO_ATLAS = -1;

    explicit ImageEntry(std::string_view entry);

    std::string file, paletteFile;
    bool isKeptEncoded = false; // "bin": decoded when it is used
    bool isLoose = false;       // "res": a packaged file of its own
    Image::Format format = Image::Format::Default;
    Image::Filter filter = Image::Filter::Default;
    int renderQueue = 0;
    int atlas = NO_ATLAS;
    int width = 0, height = 0; // as it is drawn; 0 for its own size

private:
    bool Take(const std::string& option); // false: there is no such option
    bool TakeSize(const std::string& option);
};

struct SebEntry {
    explicit SebEntry(std::string_view entry);

    std::string file;
    bool reverseU = false, reverseV = false; // "u", "v": mirrored
    int cacheSize = 0;                       // "c100"
};

namespace resource_rows {

// The entries by their numbers, with gaps. Of rows with the same number the last one holds.
std::vector<std::string> ByNumber(const std::vector<std::string>& rows);
// The rows of an archive's own list whose numbers the list of a language pack lacks. In this comparison alone, a row without a
// number has the one behind the row before it: after "1<tab>a", the row "b" has 2. ByNumber then gives such a row a free number
// all the same, so lists for which there are packs should number every row.
std::vector<std::string> Missing(const std::vector<std::string>& packRows, const std::vector<std::string>& ownRows);

// An entry that only another archive can serve, which is loaded later.
bool IsOfOtherArchive(std::string_view entry);

} // namespace resource_rows
} // namespace lumistra
