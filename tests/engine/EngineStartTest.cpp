#include "engine/DebugLog.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Window.h"
#include "tests/support/TestHost.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace lumistra::engine {
namespace {

// Starts the program once more, in the same data folder, and gives what the player reads then.
std::string StartAgain(const std::string& language) {
    Window::Close();
    Settings settings;
    settings.language = language;
    try {
        Engine::Open(settings);
    } catch (const StartException& e) {
        return e.Message();
    }
    return "";
}

TEST(EngineStartTest, ASecondProgramIsRefusedInThePlayersLanguage) {
    test::TestHost host;
    Files::SetDataFolder(host.folder.Path() + "/other");
    Files::MakeFolder(Files::DataFolder());
    const int other = ::open((Files::DataFolder() + "/lock").c_str(), O_RDWR | O_CREAT, 0600);
    ASSERT_EQ(::flock(other, LOCK_EX), 0);
    host.Answer(DialogResult::OK), host.Answer(DialogResult::OK);
    EXPECT_EQ(StartAgain("ja-JP"), "Lumistra はすでに起動しています。");
    EXPECT_EQ(StartAgain("fr-FR"), "Lumistra is already running.");
    EXPECT_EQ(host.Dialogs().at(1).message, "Lumistra is already running.");
    ::close(other);
    EXPECT_EQ(StartAgain("ja-JP"), "");
}

TEST(EngineStartTest, APlaceThatCannotBeWrittenIsTold) {
    test::TestHost host;
    host.Answer(DialogResult::OK);
    Files::Write(host.folder.Path() + "/file", {});
    Files::SetDataFolder(host.folder.Path() + "/file/below");
    EXPECT_TRUE(StartAgain("en-US").starts_with("Nothing can be saved."));
}

} // namespace
} // namespace lumistra::engine
