/*
 * Checks the settings of a program and the services that read them: stored preferences, the log,
 * the profiler and the messages of errors. Config is one set of static values, which Create fills
 * from a table of names and Init then completes, so the order of these two calls matters. Several
 * tests write to Config directly to put a service into the state they need.
 */
#include "services/Config.h"

#include "engine/Files.h"
#include "services/Http.h"
#include "services/Log.h"
#include "services/Preferences.h"
#include "services/Profiler.h"
#include "services/ZelunException.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <thread>

namespace lumistra {
namespace {

// The values are numbers, switches and text mixed, and each is matched by its name, not by its
// place in the table.
constexpr Config::Value GAME[] = {{"APPLI_TYPE", 4}, {"PID", 111},           {"PRINT", false},        {"HOST_EDITOR", false},
                                  {"DEBUG", false},  {"APPLI_NAME", "Game"}, {"OF_THE_GAME_ALONE", 1}};

TEST(Config, TakesTheGamesTableByName) {
    Config::Create(GAME);
    EXPECT_EQ(Config::PID, 111);
    EXPECT_EQ(Config::APPLI_NAME, "Game");
    EXPECT_FALSE(Config::PRINT);
    EXPECT_EQ(Config::APPLI_TYPE, 2); // only an editor may pretend another one
    // Init builds the addresses from what Create took over, so it has to come second; this is how
    // 111 gets into both queries.
    Config::Init("");
    EXPECT_TRUE(Config::URL_RANKING.ends_with("ranking.php?&pid=111"));
    EXPECT_TRUE(Config::URL_SITE.ends_with("?pid=111&from=on50"));
}

TEST(Config, LeavesItsOwnSwitchesToTheRootApplication) {
    const test::DataFolder folder;
    // With false as the second argument PRINT and DEBUG keep their true although the table says
    // false, while PID is still taken.
    Config::Create(GAME, false);
    EXPECT_TRUE(Config::PRINT);
    EXPECT_TRUE(Config::DEBUG);
    EXPECT_EQ(Config::PID, 111);
}

TEST(Config, EmulatesInTheEditorWhatADeveloperChose) {
    namespace fs = std::filesystem;
    const test::DataFolder folder;
    const fs::path before = fs::current_path();
    // The project files are looked for in the current folder, and the relative names below are
    // written there too.
    fs::current_path(folder.Path());
    const auto write = [](const char* name, std::string_view text, int age) {
        engine::Files::Write(name, AsBytes(text));
        // Sets the age by hand, because files written one after the other could carry the same
        // time.
        fs::last_write_time(name, fs::file_time_type::clock::now() - std::chrono::hours(age));
    };
    write("old.project", "<definitions>TARGET_SWITCH</definitions>", 4);
    write("new.project", "<definitions>TARGET_ANDROID;TARGET_PS4</definitions>", 3);
    write("empty.project", "TARGET_SWITCH", 2);
    // The newest file of all, but the editor's own is passed over. "empty.project" has no
    // definitions element, so "new.project" is the newest that counts, and it leads to PS4.
    write("GameEditor.project", "<definitions>TARGET_SWITCH</definitions>", 1);
    Preferences::SetString("BUILD_EMULATION", "en");

    Config::HOST_EDITOR = Config::SCREEN_ROTATION = true;
    Config::Create({});
    Config::Init("");
    EXPECT_EQ(Config::LANGUAGE, 1);
    EXPECT_FALSE(Config::BUILD_TIMESTAMP.empty());
    EXPECT_EQ(Config::Platform(), Platforms::PS4);
    // The emulated platform changes other settings as well: rotation was switched on above and is
    // off after Init.
    EXPECT_FALSE(Config::SCREEN_ROTATION);
    // Outside the editor the emulation no longer has a say, and the platform is Android again.
    Config::HOST_EDITOR = false;
    EXPECT_EQ(Config::Platform(), Platforms::Android);
    // The chosen platform is kept in a static field, so it is cleared here for whatever runs next.
    Config::editorPlatform_ = -1;

    EXPECT_FALSE(Config::GetConfigValue("key"));
    // "keys" must not be taken for "key", the later of the two "key" lines gives the value, and
    // the blanks and the carriage return around "d1" are cut off.
    engine::Files::Write(engine::Files::DataFolder() + "/engine.conf", AsBytes("keys = a\nkey = b c\n key =  d1\r\n"));
    EXPECT_EQ(Config::GetConfigValue("key"), "d1");
    // The current folder belongs to the whole process, so it is put back.
    fs::current_path(before);
}

TEST(Config, NamesFilesAsTheyArePacked) {
    // The endings are replaced anywhere in the text, not just at its end.
    EXPECT_EQ(Config::ConvertExtension("a.gif b.mld"), "a.png b.ogg");
    Config::APPLI_TYPE = 0;
    EXPECT_EQ(Config::ConvertExtension("a.gif"), "a.gif");
}

TEST(Preferences, StandBehindTheApplicationsFolder) {
    const test::DataFolder folder;
    Preferences::SetInt("a", 5);
    Preferences::SetString("text", "line\n\ttab\\");
    Preferences::SetFloat("f", 0.1f);
    Preferences::Save();
    // The folder goes in front of each key, with its slashes turned into underscores. The 5 was
    // stored as "a", so a search for "one_two_a" misses it and gives the fallback 7.
    Config::ROOT_FOLDER = "one/two/";
    EXPECT_EQ(Preferences::GetKey("a"), "one_two_a");
    EXPECT_EQ(Preferences::GetInt("a", 7), 7);
    Config::MULTIPLE_PACKAGE = true;
    EXPECT_THROW(Preferences::DeleteAll(), Exception);
}

TEST(Log, ShortensTheNamesOfErrors) {
    const auto line = [](const auto& error, const char* text) {
        return Log::GetThrowableLog(text, std::make_exception_ptr(error));
    };
    // The name of the type loses its "Exception" and is joined to the text by a colon, which is
    // left out when there is no text.
    EXPECT_EQ(line(EOFException("x"), "text"), "EOF:text");
    EXPECT_EQ(line(ZelunException("x"), ""), "Zelun");

    struct Listener final : LogListener {
        void OnRecvLog(std::string_view text) override { heard = text; }
        std::string heard;
    } listener;
    // A listener still hears of errors while printing is off.
    Config::PRINT = false;
    Log::SetListener(&listener);
    Log::Error("trouble", std::make_exception_ptr(IOException()));
    EXPECT_EQ(listener.heard, "IO:trouble");
    // The log keeps a pointer to the listener, which is a local variable here, so it must be taken
    // out before the test ends.
    Log::SetListener(nullptr);
}

TEST(Profiler, CountsCallsAFrameAndPausesParents) {
    const auto run = [](Profiler::Modes mode, const char* innerName = "inner") {
        Profiler::SetEnabled(true);
        Profiler::SetMode(mode);
        for (int frame = 0; frame < 3; ++frame) {
            Profiler::FrameUpdate();
            const auto outer = Profiler::BeginSample("outer");
            const auto inner = Profiler::BeginSample(innerName);
            // The sleep falls into both samples, which end in reverse order with the scope: inner
            // first, then outer.
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        // Closes the third frame, so that SecondUpdate sums up three whole ones.
        Profiler::FrameUpdate();
        Profiler::SecondUpdate();
    };
    run(Profiler::Modes::Normal);
    ASSERT_EQ(Profiler::Logs().size(), 2u);
    // The wide blank in front shows the depth, and (1) is the number of calls in a frame: three
    // calls in three frames.
    EXPECT_EQ(Profiler::Logs()[1][1], "　inner (1)");
    EXPECT_GE(Profiler::GetSampleTime("outer"), Profiler::GetSampleTime("inner"));
    run(Profiler::Modes::Unit);
    // In this mode the outer sample pauses while the inner one runs, so the sleep counts for the
    // inner one alone.
    EXPECT_LT(Profiler::GetSampleTime("outer"), Profiler::GetSampleTime("inner"));
    run(Profiler::Modes::Flat, "outer");
    EXPECT_GE(Profiler::GetSampleTime("outer"), 5) << "both samples count";
}

TEST(NotPermitException, TellsThePlayerWhatToDo) {
    const NotPermitException error(NotPermitException::PermissionType::Storage, "denied", nullptr);
    EXPECT_TRUE(error.DisplayMessage().ends_with("<br>denied"));
    EXPECT_TRUE(error.DisplayMessage().starts_with("権限：ストレージ"));
}

} // namespace
} // namespace lumistra
