// What happens in one frame, at the start and at the end, in its order.

#include "engine/Files.h"
#include "engine/Keys.h"
#include "engine/Routine.h"
#include "engine/UrlOpener.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/Log.h"
#include "tests/app/TestApplication.h"

#include <algorithm>
#include <thread>

namespace lumistra::test {
namespace {

constexpr int YES = 4, NO = 8, OK = 1;

class SequenceTest : public ApplicationTest {
protected:
    // Another thread leaves a task for the UI thread, and does not wait.
    void Post(const std::string& entry) {
        // The join waits only until the task is queued. A call that waited for the task would hang
        // here, because the UI thread is the one standing in the join.
        std::thread([&] { app.RunOnUiThread([this, entry] { app.Say(entry); }, false); }).join();
    }
    // At the entry, so that the journal shows where it is served.
    void PostAt(const std::string& entry) {
        app.on[entry] = [this, entry] {
            Post("task from " + entry);
            return true;
        };
    }
};

// The engine gets the bare pointer on construction, so the camera must take itself out before it
// dies, and the application must outlive it.
class SayingCamera : public engine::ICamera {
public:
    explicit SayingCamera(TestApplication& app) : app_(app) { engine::Engine::AddCamera(this); }
    ~SayingCamera() override { engine::Engine::RemoveCamera(this); }
    float Depth() const override { return 0; }
    void OnLateFrame() override { app_.Say("camera's late frame"); }
    void Render() override { app_.Say("camera"); }

private:
    TestApplication& app_;
};

// Waits before it speaks, so starting it adds nothing to the journal. It never returns, and it
// holds a reference, so the application has to outlive it.
engine::Routine SayEachFrame(TestApplication& app) {
    for (;;) {
        co_await engine::NextFrame();
        app.Say("routine");
    }
}

void SayUpdated() {
    static_cast<TestApplication&>(*IApplication::instance_).Say("updated event");
}

TEST_F(SequenceTest, AFrameGoesInOneOrder) {
    Start();
    const SayingCamera camera(app);
    app.Push("A");
    host->Frames();
    engine::Routine::Start(SayEachFrame(app));
    app.AddUpdated(&SayUpdated);
    // The same function a second time: the journal still shows it once a frame.
    app.AddUpdated(&SayUpdated);
    app.RunOnUpdate([this] { app.Say("update task"); });
    Post("task from outside");
    // One entry in the update, one in the drawing of cameras and one at the very end. The expected
    // list shows that each task is served in the same frame, at the next of three places.
    for (const char* entry : {"A.Update", "camera", "Drawn"}) PostAt(entry);
    app.Journal();
    host->Frames(2);
    const Texts frame = {"OnUpdate",
                         "A.Update",
                         "Updated",
                         "updated event",
                         "routine",
                         "task from A.Update",
                         "camera's late frame",
                         "camera",
                         "task from camera",
                         "OnDraw",
                         "PreDraw",
                         "A.Draw",
                         "Drawn",
                         "task from Drawn"};
    // Both were handed over between frames, so they come once, ahead of the first OnUpdate, and
    // the task from outside goes first though it was posted last.
    Texts expected = {"task from outside", "update task"};
    for (int i = 0; i < 2; ++i) expected.insert(expected.end(), frame.begin(), frame.end());
    EXPECT_EQ(app.Journal(), expected);
    app.RemoveUpdated(&SayUpdated);
}

TEST_F(SequenceTest, StartsStepByStep) {
    app.AddStartHook([this] { app.Say("hook"); });
    Start();
    EXPECT_EQ(app.Journal(), Texts({"OnConfigure", "OnAwake", "hook", "OnCreate", "OnStart", "OnRestart"}));
    EXPECT_TRUE(app.Visibe());
    EXPECT_EQ(app.GetDataPath(), engine::Files::DataFolder());
}

TEST_F(SequenceTest, AFailedStartEndsInADialog) {
    app.on["OnCreate"] = []() -> bool { throw Exception("no first form"); };
    host->Answer(OK);
    Start();
    ASSERT_EQ(host->Dialogs().size(), 1u);
    EXPECT_EQ(host->Dialogs()[0].title, "ｴﾗｰ");
    EXPECT_NE(host->Dialogs()[0].message.find("no first form"), std::string::npos);
    EXPECT_FALSE(host->Frames());
    EXPECT_EQ(app.Journal(), Texts({"OnConfigure", "OnAwake", "OnCreate"}));
    EXPECT_EQ(host->TakeFailures(), 1);
}

TEST_F(SequenceTest, AFailedStartShowsWhereDialogsAreDrawn) {
    app.on["OnAwake"] = []() -> bool { throw Exception("no plugin"); };
    // OnConfigure speaks after Config::Create, so the value set here lasts; the assignment also
    // gives the true that Say returns.
    app.on["OnConfigure"] = [] { return Config::GUI_DIALOG = true; };
    Start();
    EXPECT_TRUE(host->Frames());
    const engine::Picture picture = host->Picture();
    EXPECT_TRUE(std::ranges::any_of(picture.pixels, [](const engine::Pixel& pixel) { return pixel.r > 128; })); // the text
    host->clock.Advance(2900);
    EXPECT_TRUE(host->Frames());
    // The message holds the program for about three seconds: after 2900 ms frames still go on,
    // after 100 more they end.
    host->clock.Advance(100);
    EXPECT_FALSE(host->Frames());
    EXPECT_TRUE(host->Dialogs().empty());
    EXPECT_EQ(host->TakeFailures(), 1);
    Config::GUI_DIALOG = false;
}

TEST_F(SequenceTest, ThePlayerQuits) {
    Start();
    app.Push("A");
    host->Frames();
    app.Journal();

    // The form answers false to the key, as Say returns true by default, so the manager asks the
    // player whether to quit.
    app.forms.ProcessBackKey();
    host->Answer(NO);
    EXPECT_TRUE(host->Frames());
    EXPECT_EQ(app.Journal("A."), Texts({"A.ProcessBackKey", "A.Update", "A.Draw"}));

    app.forms.ProcessBackKey();
    host->Answer(YES);
    EXPECT_TRUE(host->Frames());
    EXPECT_FALSE(host->Frames());
    EXPECT_EQ(app.Journal("A."), Texts({"A.ProcessBackKey", "A.Event3", "A.Finish"}));
    EXPECT_EQ(host->Dialogs()[1].message, "ゲームを終了します");
    // Destroying the host ends the application. The last call of Journal took out all entries,
    // also those it did not return, so only OnDestroy is left.
    host = nullptr;
    EXPECT_EQ(app.Journal(), Texts({"OnDestroy"}));
}

TEST_F(SequenceTest, TheProgramEndsItself) {
    Start();
    app.Push("A");
    host->Frames();
    app.Journal();
    app.Terminate();
    host->Frames(3);
    // Unlike a player's yes, Terminate brings the form neither Event3 nor Finish in these frames.
    EXPECT_EQ(app.Journal("A."), Texts());
    EXPECT_FALSE(host->Frames());
}

TEST_F(SequenceTest, ADeveloperLetsAPausedGameGoOnForAFrame) {
    Start();
    app.Push("A");
    host->Frames();
    app.forms.SetPause(true);
    Config::HOST_EDITOR = true;
    for (const int updates : {0, 1}) {
        app.Journal();
        host->Frames(3);
        // The key stays down for three frames but yields one update, so it counts when pressed and
        // not while held.
        EXPECT_EQ(app.Journal("A.Update"), Texts(static_cast<std::size_t>(updates), "A.Update"));
        if (updates == 0) host->Hold(engine::keys::KeypadPlus);
    }
    Config::HOST_EDITOR = false;
}

TEST_F(SequenceTest, TheWindowIsClosed) {
    Start();
    app.Push("A");
    host->Frames();
    app.Journal();
    Post("task before the end");
    host->Close();
    EXPECT_FALSE(host->Frames());
    host = nullptr;
    // The posted task is still served, and the form hears Event3 but is not finished.
    EXPECT_EQ(app.Journal(), Texts({"task before the end", "A.Event3", "OnDestroy"}));
}

TEST_F(SequenceTest, TheBrowserGetsTimeToOpen) {
    engine::UrlOpener::SetLauncher([](const std::string&) { return true; });
    Start();
    app.on["A.Finish"] = [] { return Canvas::OpenBrowser("https://example.org"); };
    const Ref<FormBase> form = app.Push("A");
    host->Frames();
    form->Pop();
    EXPECT_TRUE(host->Frames()); // the last form goes
    app.Journal();
    // With the browser asked to open, the program stays for two more frames without updates and
    // then ends.
    EXPECT_TRUE(host->Frames(2));
    EXPECT_FALSE(host->Frames());
    EXPECT_EQ(app.Journal("OnUpdate"), Texts());
    engine::UrlOpener::SetLauncher(nullptr);
}

TEST_F(SequenceTest, GoesToTheBackgroundAlthoughAFormFails) {
    Start();
    app.Push("A");
    app.Push("B");
    host->Frames();
    app.Journal();
    app.on["B.Suspend"] = []() -> bool { throw Exception("cannot sleep"); };
    host->SetAway(true);
    host->Frames(3);
    // The forms go from the top down, and the failure in B.Suspend keeps neither A nor the
    // application from its own turn. Three frames away add nothing more.
    EXPECT_EQ(app.Journal(), Texts({"OnStop", "B.Event0", "A.Event0", "B.Suspend", "A.Suspend", "OnSuspend"}));
    EXPECT_FALSE(app.Focus());
    host->SetAway(false);
    host->Frames();
    const Texts back = app.Journal();
    EXPECT_EQ(Texts(back.begin(), back.begin() + 6),
              Texts({"B.Event4", "A.Event4", "B.Resume", "A.Resume", "OnResume", "OnRestart"}));
    EXPECT_EQ(host->TakeFailures(), 1);
}

TEST_F(SequenceTest, LogsWhatAFrameDrew) {
    Start();
    app.Push("A");
    host->Frames(); // the first picture measures the depth buffer
    app.on["A.Draw"] = [] {
        for (const auto& [name, count] : {std::pair("B", 12), {"A", 3}}) Log::AddLogDrawCall(name, count);
        // Meshes are grouped by the last number, the highest first: the two lamps with 4 share one
        // line and the one with 2 comes after. Draw calls are sorted the other way, 3 before 12.
        for (const auto& [x, z] : {std::pair(1.0f, 2.0f), {5.0f, 4.0f}, {6.0f, 4.0f}}) Log::AddLogMesh("lamp", x, 0, z);
        return true;
    };
    Config::PRINT = Log::IsLoggingDrawCall = Log::IsLoggingMesh = true;
    testing::internal::CaptureStderr();
    host->Frames();
    const std::string log = testing::internal::GetCapturedStderr();
    Config::PRINT = Log::IsLoggingDrawCall = Log::IsLoggingMesh = false;
    EXPECT_NE(log.find("========== DrawCallLog ==========\ncalls ["), std::string::npos) << log;
    EXPECT_NE(log.find("]\n[ 3] A\n[12] B\n"), std::string::npos) << log;
    EXPECT_NE(log.find("========== Mesh ==========\n[4] lamp (5,0)(6,0)\n[2] lamp (1,0)"), std::string::npos) << log;
}

class FailingFrameTest : public ApplicationTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Places, FailingFrameTest, testing::Values("OnUpdate", "OnDraw"));

TEST_P(FailingFrameTest, EndsTheProgramAfterADialog) {
    Start();
    app.Push("A");
    host->Frames();
    // The handler stays, so every later frame that reaches this entry throws again; still only a
    // single dialog may show.
    app.on[GetParam()] = []() -> bool { throw Exception("broken frame"); };
    host->Answer(OK);
    // Counts the calls of Frames including the one that returns false; the limit of 10 keeps a
    // program that never ends from hanging the test.
    int frames = 1;
    while (host->Frames() && frames < 10) ++frames;
    EXPECT_LE(frames, 3);
    EXPECT_EQ(host->Dialogs().size(), 1u);
    EXPECT_GT(host->TakeFailures(), 0);
}

} // namespace
} // namespace lumistra::test
