/*
 * Checks that only files below Data can be read or found, the folder that comes with the program.
 */
#include "engine/Resources.h"

#include "engine/Files.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

namespace lumistra::engine {
namespace {

TEST(Resources, ReadsOnlyWhatComesWithTheProgram) {
    const test::DataFolder folder;
    folder.AddResource("a/b.txt", "text");
    Files::Write(folder.Path() + "/secret", {});
    EXPECT_EQ(Resources::Read("Data/a/b.txt")->Length(), 4);
    EXPECT_TRUE(Resources::Exists("Data/a/b.txt"));
    // Besides names that lead nowhere there is a folder, which is no readable file, and two ways
    // up to secret, which does exist.
    for (const char* path : {"", "Data/a", "Data/none", "../secret", "Data/../../secret"}) {
        EXPECT_FALSE(Resources::Read(path)) << path;
        EXPECT_FALSE(Resources::Exists(path)) << path;
    }
    EXPECT_FALSE(Resources::Read(folder.Path() + "/secret"));
}

} // namespace
} // namespace lumistra::engine
