/*
 * Opens addresses through the desktop's opener and through a launcher set by the test, to see what
 * is passed on and what is refused. The first test runs a real process, the second only records
 * the argument.
 */
#include "engine/UrlOpener.h"

#include "engine/Files.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include <sys/stat.h>

namespace lumistra::engine {
namespace {

// The desktop's opener is a script here that writes down its arguments.
TEST(UrlOpener, GivesTheAddressAsOneArgument) {
    const test::DataFolder folder;
    const std::string script = folder.Path() + "/xdg-open", heard = folder.Path() + "/heard";
    // The text is written under another name and then moved, so the wait below never finds a
    // half-written file. Each argument gets its own brackets, which would show an address that was
    // split.
    Files::Write(script, AsBytes("#!/bin/sh\nprintf '<%s>' \"$@\" > " + heard + ".new\nmv " + heard + ".new " + heard + "\n"));
    ::chmod(script.c_str(), 0700);
    ::setenv("PATH", (folder.Path() + ":" + std::getenv("PATH")).c_str(), 1);
    // Full of characters that a shell would act on; they must arrive unchanged.
    const std::string address = "https://127.0.0.1/?a=$(id)&b=';\"`id`|#\xE5\xBA\x97";
    EXPECT_TRUE(UrlOpener::Open(address));
    while (!Files::Exists(heard)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(AsText(*Files::Read(heard)), "<" + address + ">");
}

TEST(UrlOpener, LetsOnlyWebAndMailPass) {
    std::string opened;
    UrlOpener::SetLauncher([&](const std::string& argument) {
        opened = argument;
        return true;
    });
    for (const char* address : {"http://a/b", "HTTPS://a", "mailto:a@b?subject=c"}) {
        EXPECT_TRUE(UrlOpener::Open(address));
        EXPECT_EQ(opened, address);
    }
    // Refused for a missing or different scheme, nothing after the slashes, or white space
    // anywhere.
    for (const char* address : {"", "http://", "a.example", "/etc", "file:///etc", "javascript:alert(1)", "-http://a",
                                " http://a", "http://a b", "http://a\n--flag", "httpx://a"}) {
        EXPECT_FALSE(UrlOpener::Open(address)) << address;
    }
    EXPECT_TRUE(UrlOpener::OpenFolder("/tmp"));
    EXPECT_FALSE(UrlOpener::OpenFolder("/etc/passwd"));
    EXPECT_FALSE(UrlOpener::OpenFolder("tmp"));
    // The launcher refers to a local variable, so it must not outlive this test.
    UrlOpener::SetLauncher(nullptr);
}

} // namespace
} // namespace lumistra::engine
