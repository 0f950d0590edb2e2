/*
 * Writes, reads, lists and deletes files in a temporary data folder and checks what callers are
 * told when something is missing or refused. A missing file is an ordinary result, while refused
 * access and other trouble are exceptions of different classes. Further tests let threads write
 * one file at once and look up the pictures folder from the environment and a settings file.
 */
#include "engine/Files.h"

#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

#include <sys/stat.h>
#include <unistd.h>

namespace lumistra::engine {
namespace {

class FilesTest : public testing::Test {
protected:
    const test::DataFolder folder_;
    // Built from folder_, which therefore must be declared first. The folders a and b do not exist
    // until something is written.
    const std::string path_ = folder_.Path() + "/a/b/c";
};

TEST_F(FilesTest, KeepsWholeFiles) {
    EXPECT_FALSE(Files::Read(path_));
    EXPECT_EQ(Files::Length(path_), -1);
    EXPECT_FALSE(Files::Delete(path_));
    EXPECT_TRUE(Files::List(folder_.Path() + "/a").empty());

    Files::Write(path_, AsBytes("first"));
    Files::Write(path_, {});
    // An empty file gives empty bytes, unlike the missing file above, which gives no value.
    EXPECT_EQ(Files::Read(path_), Bytes());
    Files::Write(path_, AsBytes("last"));
    EXPECT_EQ(AsText(*Files::Read(path_)), "last");
    EXPECT_EQ(Files::Length(path_), 4);

    Files::Write(folder_.Path() + "/a/a", {});
    Files::Write(path_ + ".part", AsBytes("what a killed program left"));
    // The listing goes into subfolders, gives paths relative to the folder and is sorted. The
    // .part file does not appear in it.
    EXPECT_EQ(Files::List(folder_.Path() + "/a"), (std::vector<std::string>{"a", "b/c"}));
    EXPECT_TRUE(Files::Delete(path_));
    EXPECT_FALSE(Files::Exists(path_));
    Files::DeleteFolder(folder_.Path() + "/a");
    EXPECT_FALSE(Files::IsFolder(folder_.Path() + "/a"));
}

TEST_F(FilesTest, TellsRefusedAccessFromOtherTrouble) {
    Files::Write(path_, AsBytes("kept"));
    const std::string locked = folder_.Path() + "/a/b";
    ::chmod(locked.c_str(), 0);
    const uid_t player = ::geteuid();
    // Only an administrator changes to another user here; for others the call sets the user they
    // already are.
    EXPECT_EQ(::seteuid(player == 0 ? 65534 : player), 0); // nothing is refused to the administrator
    EXPECT_THROW(Files::Read(path_), AccessDeniedException);
    EXPECT_THROW(Files::Exists(path_), AccessDeniedException);
    EXPECT_THROW(Files::Write(path_, {}), AccessDeniedException);
    EXPECT_THROW(Files::Delete(path_), AccessDeniedException);
    EXPECT_THROW(Files::List(locked), AccessDeniedException);
    EXPECT_THROW(Files::MakeFolder(locked + "/d"), AccessDeniedException);
    // The first user must be back before the folder's rights can be restored, since chmod is
    // allowed only to the owner or the administrator.
    EXPECT_EQ(::seteuid(player), 0);
    ::chmod(locked.c_str(), 0700);
    EXPECT_EQ(AsText(*Files::Read(path_)), "kept");

    // A path below a plain file, and a path that is a folder itself.
    for (const std::string& impossible : {path_ + "/below a file", locked}) {
        try {
            Files::Write(impossible, AsBytes("x"));
            ADD_FAILURE() << impossible;
        } catch (const IOException& e) {
            // The class name is compared because the catch would also take a class derived from
            // IOException.
            EXPECT_STREQ(e.ClassName(), "IOException") << e.Message();
        }
    }
}

TEST_F(FilesTest, LetsSeveralThreadsWriteOneFile) {
    std::vector<std::thread> writers;
    for (int number = 1; number <= 4; ++number) {
        writers.emplace_back([this, number] {
            Bytes data(10'000 * number);
            std::ranges::fill(data, static_cast<std::uint8_t>(number));
            for (int i = 0; i < 20; ++i) Files::Write(path_, data);
        });
    }
    for (std::thread& writer : writers) writer.join();
    const Bytes data = Files::Read(path_).value();
    // The first byte tells whose data was kept: if it is 3, there must be 30'000 bytes, each of
    // them 3. A mixture of two writers would break one of the two checks.
    EXPECT_EQ(data.Length(), 10'000 * data[0]);
    EXPECT_EQ(std::ranges::count(data, data[0]), data.Length());
}

TEST_F(FilesTest, FindsThePlayersPictures) {
    ::unsetenv("XDG_PICTURES_DIR");
    ::setenv("HOME", "/home/somebody", 1);
    ::setenv("XDG_CONFIG_HOME", folder_.Path().c_str(), 1);
    // With neither the variable nor the settings file, the folder is Pictures below HOME. The file
    // written below then takes precedence, with $HOME replaced and absolute paths left as they
    // are.
    EXPECT_EQ(Files::PicturesFolder(), "/home/somebody/Pictures");
    for (const auto& [line, expected] : {std::pair("XDG_PICTURES_DIR=\"$HOME/Bilder\"", "/home/somebody/Bilder"),
                                         {"XDG_PICTURES_DIR=\"/media/p\"", "/media/p"}}) {
        Files::Write(folder_.Path() + "/user-dirs.dirs", AsBytes(std::string("# Written by the desktop\n") + line + "\n"));
        EXPECT_EQ(Files::PicturesFolder(), expected);
    }
}

} // namespace
} // namespace lumistra::engine
