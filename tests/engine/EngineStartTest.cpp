/*
 * Starts the engine with a locked folder, an unwritable place and damaged files, and checks the
 * message the player gets. StartAgain turns a StartException into its text, so an empty string
 * means that the start succeeded. Tests that expect a refusal queue a dialog answer before the
 * start. The last test leaves the engine in a forked process and reads the store afterwards.
 */
#include "core/CheckValue.h"
#include "engine/ByteStore.h"
#include "engine/DebugLog.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Resources.h"
#include "engine/Window.h"
#include "tests/support/SlowDisk.h"
#include "tests/support/TestHost.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/wait.h>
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
    // A flock belongs to the opened file, not to the process, so the engine's own open of the same
    // file meets this lock although both happen in one program.
    ASSERT_EQ(::flock(other, LOCK_EX), 0);
    host.Answer(DialogResult::OK), host.Answer(DialogResult::OK);
    EXPECT_EQ(StartAgain("ja-JP"), "Lumistra はすでに起動しています。");
    EXPECT_EQ(StartAgain("fr-FR"), "Lumistra is already running.");
    EXPECT_EQ(host.Dialogs().at(1).message, "Lumistra is already running.");
    ::close(other);
    // Closing the descriptor has released the lock, so the same folder can be opened now.
    EXPECT_EQ(StartAgain("ja-JP"), "");
}

TEST(EngineStartTest, APlaceThatCannotBeWrittenIsTold) {
    test::TestHost host;
    Files::Write(host.folder.Path() + "/file", {});
    Files::Write(host.folder.Path() + "/player2/store", {});
    // The first place lies below a plain file, so its folder cannot be made. In the second, a file
    // has the name that the store's folder needs.
    for (const char* place : {"/file/below", "/player2"}) {
        host.Answer(DialogResult::OK);
        Files::SetDataFolder(host.folder.Path() + place);
        EXPECT_TRUE(StartAgain("en-US").starts_with("Nothing can be saved.")) << place;
    }
}

TEST(EngineStartTest, MissingAndDamagedFilesAreNamed) {
    test::TestHost host;
    const auto isTold = [&](const std::string& file) {
        host.Answer(DialogResult::OK);
        return StartAgain("en-US").ends_with("/program/Data/" + file);
    };
    // The list starts with the number of entries, followed by a line with check value and path for
    // each.
    const std::string list = "2\n" + std::to_string(CheckValue("here")) + " Data/map.dat\n" +
                             std::to_string(CheckValue("whole")) + " Data/title.dat\n";
    host.folder.AddResource("files.txt", list);
    host.folder.AddResource("map.dat", "here");
    EXPECT_TRUE(isTold("title.dat"));
    // An empty file, a shorter one, and one of the right length: "whale" has five bytes like
    // "whole", so its length alone does not give it away.
    for (const char* damaged : {"", "who", "whale"}) {
        host.folder.AddResource("title.dat", damaged);
        EXPECT_TRUE(isTold("title.dat")) << damaged;
    }
    host.folder.AddResource("title.dat", "whole");
    EXPECT_EQ(StartAgain("en-US"), "");
    // Cut to nothing, and cut just before the second path: the count still says 2, but the last
    // line holds a check value without a name.
    for (const std::size_t length : {std::size_t{0}, list.find("Data/title")}) {
        host.folder.AddResource("files.txt", list.substr(0, length));
        EXPECT_TRUE(isTold("files.txt")) << length;
    }
    Files::DeleteFolder(Resources::Folder() + "/Data");
    EXPECT_TRUE(isTold("files.txt"));
}

TEST(EngineStartTest, TheProgramEndsWhenAllIsWritten) {
    const test::DataFolder folder;
    folder.AddResource("files.txt", "0");
    const pid_t program = ::fork();
    if (program == 0) {
        // A static variable can be used in the answer function below without being captured.
        static const std::string store = Files::DataFolder() + "/store";
        const test::SlowDisk disk(std::chrono::milliseconds(50));
        Engine::Open({});
        ByteStore::Main().Put("game", Bytes{1});
        ByteStore::Main().Finish();
        // A plain file in place of the store's folder makes the next write fail until the dialog's
        // answer has deleted it.
        Files::DeleteFolder(store);
        Files::Write(store, {});
        Overlay::SetDialogAnswers([](const DialogRequest&) { // the player makes room and tries again
            Files::Delete(store);
            return DialogResult::YES;
        });
        ByteStore::Main().Put("game", Bytes{2});
        // No Finish comes after the second Put, so the parent finds the value 2 only if Leave
        // itself waits for the write and its retry.
        Engine::Leave(0);
    }
    int status = 0;
    ::waitpid(program, &status, 0);
    // The status is 0 only for a normal end with exit code 0; a signal or a failed start would
    // change it.
    EXPECT_EQ(status, 0);
    EXPECT_EQ(ByteStore(Files::DataFolder() + "/store").Get("game"), Bytes{2});
}

} // namespace
} // namespace lumistra::engine
