#pragma once
// The packed content and a data folder of its own, for tests and measures that begin a world without the program around it:
//
//     class MyTest : public testing::Test {
//         test::PackedContent content; // first
//         test::TestWorld world;

#include "engine/Resources.h"
#include "tests/support/DataFolder.h"

#include <string>

namespace lumistra::test {

class PackedContent {
public:
    PackedContent() { engine::Resources::SetFolder(content_); }
    const std::string& Folder() const { return folder_.Path(); }

private:
    const std::string content_ = engine::Resources::Folder(); // packed by the build
    const DataFolder folder_;
};

} // namespace lumistra::test
