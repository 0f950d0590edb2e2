/*
 * Checks that a run of the game can be recorded and repeated, and that a replay exchanges the
 * saves without losing the developer's own. The first test runs a whole program twice through
 * Play, once to record and once to repeat, and compares what the surface heard. The other two call
 * ActionReplay directly, with bytes that they saved or put together themselves. The fixture makes
 * a project folder the current one, as replays lie under a relative path.
 */
#include "app/ActionReplay.h"

#include "app/Dialog.h"
#include "base/ByteArrayOutputStream.h"
#include "engine/Files.h"
#include "engine/KeyValueStore.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/Config.h"
#include "services/Storage.h"
#include "services/StreamUtil.h"
#include "tests/input/PlayedGame.h"

#include <filesystem>
#include <string>
#include <tuple>
#include <vector>

namespace lumistra::test {
namespace {

using engine::Files;
using Names = std::vector<std::string>;

class ActionReplayTest : public testing::Test {
protected:
    ActionReplayTest() { std::filesystem::current_path(project_.Path()); }
    ~ActionReplayTest() override { std::filesystem::current_path(before_); }

    // What the surface hears: frame, action and place.
    using Heard = std::vector<std::tuple<int, int, float, float>>;

    // Plays a game in the editor with a developer's choice.
    static Heard Play(const char* choice, const char* value, const std::function<void(TestHost& host)>& play) {
        native::DesktopPlugin::Install({"lumistra"});
        PlayedGame game;
        game.isEditor = true;
        TestHost host;
        // Stored before the start, so that the choice is there when the program begins.
        engine::KeyValueStore::SetText(choice, value);
        host.Start<ApplicationRun>(game);
        host.Frames(12); // the first ones have no touch
        game.forms.ChangeCurrentForm(game.form);
        // Frames count from here, so that two runs can be compared whatever their starts took.
        const int start = IApplication::TotalFrames();
        Heard heard;
        game.onRecord = [&](const MotionEvent& event) {
            heard.emplace_back(IApplication::TotalFrames() - start, event.GetAction(), event.GetX(), event.GetY());
        };
        host.Answer(ui::Dialog::BUTTON_NO); // to what a recording asks at its end
        play(host);
        return heard;
    }

private:
    // Both members are set before the constructor's body changes the folder, so before_ holds the
    // earlier one. The destructor's body goes back there before project_ is destroyed.
    const DataFolder project_;
    const std::filesystem::path before_ = std::filesystem::current_path();
};

TEST_F(ActionReplayTest, RepeatsARecordedRun) {
    const Heard recorded = Play("DEVCMD_REPLAY_RECORD", "on", [](TestHost& host) {
        host.Click(100, 200);
        host.MoveMouse(50, 60);
        host.Frames(3);
        host.Click(70, 80);
    });
    // Two events for either click; the mouse move between them adds none.
    EXPECT_EQ(recorded.size(), 4u);
    const Heard played = Play("DEVCMD_REPLAY_PLAY", "default", [](TestHost& host) {
        // A move by hand during the replay must leave no trace in what is heard.
        host.MoveMouse(1, 2);
        // Frames gives false once the program has ended; the limit keeps a replay without an end
        // from hanging the test.
        int frames = 0;
        while (host.Frames() && frames < 100) ++frames;
        EXPECT_LT(frames, 100) << "the end of the replay ends the program";
    });
    EXPECT_EQ(played, recorded);
}

// The developer's own saves come back whatever happens.
TEST_F(ActionReplayTest, PutsOnlyWholeReplaysInThePlaceOfSaves) {
    const std::string saves = Files::DataFolder() + "/rs";
    Storage::SetDataPath(Files::DataFolder());
    Files::Write(saves + "/0001", Bytes{1, 2});
    // The replay takes 0001 with it. Then the folder gets other content, so that the checks below
    // can tell the replay's saves from the developer's.
    const Bytes replay = ActionReplay::Save();
    Files::Delete(saves + "/0001");
    Files::Write(saves + "/own", Bytes{3});

    // Tries each length from nothing up to one byte short of the whole.
    for (int length = 0; length < replay.Length(); ++length) {
        EXPECT_THROW(ActionReplay::Load(Bytes(std::span(replay).first(length))), EOFException);
    }
    // The names put over 0001 have four characters as well, so the lengths inside the replay stay
    // right and the name alone is the reason to refuse it.
    const auto name = std::ranges::search(replay, std::string_view("0001"));
    for (const std::string_view outside : {"../x", "/tmp", "a:\\b"}) {
        Bytes hostile = replay;
        std::ranges::copy(outside, hostile.begin() + (name.begin() - replay.begin()));
        EXPECT_THROW(ActionReplay::Load(hostile), IOException) << outside;
    }
    // The refused replays have neither removed the developer's save nor left one of theirs.
    EXPECT_EQ(Files::List(saves), Names{"own"});

    ActionReplay::Load(replay);
    EXPECT_EQ(Files::List(saves), Names{"0001"});
    EXPECT_EQ(Files::Read(saves + "/0001"), (Bytes{1, 2}));
    Config::HOST_EDITOR = true;
    ActionReplay::Create();
    ActionReplay::Init(); // the next start after a run that broke off
    EXPECT_EQ(Files::List(saves), Names{"own"});
}

// 11 is the first number of records that the old layout can have: one button, no wheel, no saves.
TEST_F(ActionReplayTest, HoldsAnOldReplayBackUntilTheGameBegins) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, 11);
    for (int i = 0; i < 11; ++i) {
        // The third float is the x position. It holds the record's number, 0 to 10, so that the
        // order shows when the records come out.
        for (const int value : {0, 0, i, 5, 0}) StreamUtil::WriteFloat(stream, static_cast<float>(value));
        for (const bool value : {true, false, false}) StreamUtil::WriteBoolean(stream, value);
    }
    Files::Write("Assets/Resources/Replay/old.bin", stream.ToByteArray());
    engine::KeyValueStore::SetText("DEVCMD_REPLAY_PLAY", "old");
    Config::HOST_EDITOR = true;
    ActionReplay::Create();
    ActionReplay::Init();
    // Nothing comes out yet, but the replay isn't over either: its records are waiting for the
    // game's form.
    EXPECT_FALSE(ActionReplay::Pop());
    EXPECT_FALSE(ActionReplay::IsOver());

    struct Named : FormBase {
        explicit Named(const char* name) : FormBase(1), name_(name) {}
        const char* ClassName() const override { return name_; }
        const char* name_;
    };
    // The form's class name decides: TitleForm leaves the records waiting, GameForm lets them out.
    ActionReplay::Start(*New<Named>("TitleForm"));
    EXPECT_FALSE(ActionReplay::Pop());
    ActionReplay::Start(*New<Named>("GameForm"));
    for (int i = 0; i < 11; ++i) EXPECT_EQ(ActionReplay::Pop()->position_.x_, static_cast<float>(i));
    EXPECT_TRUE(ActionReplay::IsOver());
}

} // namespace
} // namespace lumistra::test
