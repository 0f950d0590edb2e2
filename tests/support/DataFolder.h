#pragma once
// A data folder of its own for a test, and a resource folder with the files that the test puts there, or that the build has
// packed.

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
    void UsePackedContent() const; // instead of them
    void UseOwnResources() const;  // again

private:
    const std::string resources_; // the folder before, mostly that of the packed content
    std::string path_;
};

// For tests and measures that begin a world without the program around it:
//
//     class MyTest : public testing::Test {
//         test::PackedContent content; // first
//         test::TestWorld world;
class PackedContent : public DataFolder {
public:
    PackedContent() { UsePackedContent(); }
};

} // namespace lumistra::test
