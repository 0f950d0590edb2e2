#pragma once
// A data folder of its own for a test, and a resource folder with the files that the test puts there.

#include "core/Array.h"

#include <string>
#include <string_view>

namespace lumistra::test {

class DataFolder {
public:
    DataFolder(); // both folders are empty; the whole program uses them
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;

    const std::string& Path() const { return path_; }
    void AddResource(std::string_view name, const Bytes& data) const; // below "Data/"
    void AddResource(std::string_view name, std::string_view text) const;

private:
    const std::string resources_; // the folder before, which is used again at the end
    std::string path_;
};

} // namespace lumistra::test
