/*
 * Drives the engine frame by frame through a TestHost and checks the order of callbacks, failures,
 * quitting, pausing, resizing and modal dialogs. Recorder appends a word for each callback to one
 * string, and NamedCamera writes into the same string, so a single comparison covers the order
 * between host and cameras. Take empties the string, which makes each check start from the one
 * before. The last test leaves the engine aside and measures how FramePacer sleeps and serves
 * another thread.
 */
#include "engine/Engine.h"

#include "engine/FramePacer.h"
#include "engine/Input.h"
#include "engine/Renderer.h"
#include "engine/Routine.h"
#include "engine/Screen.h"
#include "tests/support/AllocationCount.h"
#include "tests/support/TestHost.h"

#include <gtest/gtest.h>

#include <atomic>
#include <ctime>
#include <thread>

namespace lumistra::engine {
namespace {

using test::TestHost;

// Writes down its callbacks, and does in them what a test puts in.
struct Recorder : IHost {
    std::string calls;
    std::function<void()> inCreation, inFrame = [] {}, inPause = [] {};

    explicit Recorder(std::function<void()> inCreation = [] {}) : inCreation(std::move(inCreation)) {}
    void OnCreated() override { calls += "created ", inCreation(); }
    void OnStart() override { calls += "start "; }
    void OnFrame() override { calls += "frame ", inFrame(); }
    void OnLateFrame() override { calls += "late "; }
    void OnBeforeRender() override { calls += "render "; }
    void OnGuiEvent(GuiEvent event) override {
        // An event that is not in this map makes at() throw, so an unexpected kind does not pass
        // silently.
        const std::map<GuiEvent, const char*> names{{GuiEvent::PointerDown, "down "},
                                                    {GuiEvent::PointerUp, "up "},
                                                    {GuiEvent::PointerDrag, "drag "},
                                                    {GuiEvent::Repaint, "repaint "},
                                                    {GuiEvent::Layout, "layout "}};
        calls += names.at(event);
    }
    void OnFocus(bool isFocused) override { calls += isFocused ? "focus " : "blur "; }
    // inPause runs on pausing and on resuming alike.
    void OnPause(bool isPaused) override { calls += isPaused ? "pause " : "resume ", inPause(); }
    void OnQuit() override { calls += "quit "; }

    std::string Take() { return std::exchange(calls, {}); }
};

// Adds itself to the engine for as long as it lives. It keeps a reference to the recorder, so it
// must be destroyed before the recorder; the test declares its cameras after the host for that.
struct NamedCamera : ICamera {
    Recorder& recorder;
    const std::string name;
    const float depth;

    NamedCamera(Recorder& recorder, std::string name, float depth) : recorder(recorder), name(std::move(name)), depth(depth) {
        Engine::AddCamera(this);
    }
    ~NamedCamera() override { Engine::RemoveCamera(this); }
    float Depth() const override { return depth; }
    void OnLateFrame() override { recorder.calls += "late" + name + " "; }
    void Render() override { recorder.calls += "render" + name + " "; }
};

TEST(EngineTest, AFrameKeepsItsOrder) {
    TestHost host;
    Recorder& program = host.Start<Recorder>();
    // Rendering goes by rising depth, so B at -100 comes first, and A and C with the same depth
    // keep the order in which they were added. OnLateFrame follows the order of adding alone: A,
    // B, C.
    const NamedCamera far(program, "A", 2), near(program, "B", -100), equal(program, "C", 2);
    const auto blink = [](Recorder& recorder) -> Routine {
        recorder.calls += "step1 ";
        co_await NextFrame();
        recorder.calls += "step2 ";
    };
    program.inFrame = [&] {
        // The condition holds in the first frame only, so one routine is started. It runs up to
        // its co_await inside Start, which puts step1 before late; step2 follows in the next
        // frame, after OnFrame.
        if (Engine::FrameCount() == 1) Routine::Start(blink(program));
    };
    host.Frames();
    EXPECT_EQ(program.Take(), "created start frame step1 late lateA lateB lateC renderB renderA renderC render layout repaint ");
    // Two fingers go down, but the GUI gets one down event, with a layout of its own before it.
    host.Touch(0, 5, 5), host.Touch(1, 9, 9);
    host.Frames();
    EXPECT_EQ(program.Take(), "frame step2 late lateA lateB lateC renderB renderA renderC render layout down layout repaint ");
}

TEST(EngineTest, FailuresEndOnlyTheirCallback) {
    TestHost host;
    const auto fail = [] { throw IOException("expected by the test"); };
    Recorder& program = host.Start<Recorder>(fail);
    program.inFrame = fail;
    host.Frames(2);
    const std::string frame = "frame late render layout repaint ";
    EXPECT_EQ(program.Take(), "created start " + frame + frame);
    // One failure from OnCreated and one from OnFrame in each of the two frames. The callbacks
    // after a failed one still run.
    EXPECT_EQ(host.TakeFailures(), 3);
}

TEST(EngineTest, EndsWhenTheProgramAsksOrThePlayerClosesTheWindow) {
    TestHost host;
    Recorder& program = host.Start<Recorder>();
    // Asked twice, the program still gets a single OnQuit.
    program.inFrame = [] { Engine::RequestQuit(), Engine::RequestQuit(); };
    EXPECT_FALSE(host.Frames());
    Engine::End();
    EXPECT_EQ(program.Take(), "created start frame late render layout repaint quit ") << "the frame is finished before";
    Engine::Begin(program);
    host.Close();
    EXPECT_FALSE(Engine::Step());
    EXPECT_EQ(program.Take(), "created start ") << "no frame without a window";
}

TEST(EngineTest, WithoutItsWindowTheProgramRests) {
    TestHost host;
    Recorder& program = host.Start<Recorder>();
    host.Hold('w');
    host.Frames();
    program.Take();
    host.SetAway(true);
    // Three rounds without the window bring one blur and one pause, and no frame callbacks.
    host.Frames(3);
    EXPECT_EQ(program.Take(), "blur pause ");
    // Changes between two frames are not reported one by one: from away, the last state is
    // present, so a single resume and focus follow.
    host.SetAway(false), host.SetAway(true), host.SetAway(false);
    host.Frames();
    EXPECT_EQ(program.Take(), "resume focus frame late render layout repaint ");
}

TEST(EngineTest, AWindowThatOpensMinimisedIsWaitedFor) {
    // Engine::Run takes the program by reference, so it is made here, before the host, and
    // outlives it.
    Recorder program;
    TestHost host;
    host.SetAway(true);
    // The window comes back from inside the pause callback, as Run does not return to the test in
    // between. Without this no frame would come and nothing would ask to quit.
    program.inPause = [&] { host.SetAway(false); };
    program.inFrame = Engine::RequestQuit;
    Engine::Run(program);
    EXPECT_EQ(program.Take(), "created start blur pause resume focus frame late render layout repaint quit ");
}

TEST(EngineTest, ANewSizeIsCompleteInTheNextFrame) {
    TestHost host;
    Recorder& program = host.Start<Recorder>();
    EXPECT_EQ(Screen::Width(), 270);
    std::string sizes;
    // Width and height are read in OnFrame, so a size that changed later in the frame or by halves
    // would show up in the text.
    program.inFrame = [&] { sizes += std::to_string(Screen::Width()) + "x" + std::to_string(Screen::Height()) + " "; };
    host.Frames();
    host.Resize(640, 360);
    host.Frames();
    EXPECT_EQ(sizes, "270x480 640x360 ");
    EXPECT_EQ(host.Picture().width, 640);
}

TEST(EngineTest, APictureStaysUntilAnotherIsPainted) {
    struct Painter : IHost {
        bool isPainting = true;
        void OnGuiEvent(GuiEvent event) override {
            if (event != GuiEvent::Repaint) return;
            isPainting ? Renderer::ClearColor({1, 0, 0, 1}) : Engine::KeepPicture();
        }
    };
    TestHost host;
    Painter& program = host.Start<Painter>();
    host.Frames();
    program.isPainting = false;
    // The clear to red happened in the first frame alone, so after three kept frames the pixel
    // must still come from that one.
    host.Frames(3);
    EXPECT_EQ(host.PixelAt(10, 10), (Pixel{255, 0, 0, 255}));
}

TEST(EngineTest, AFrameAllocatesNothing) {
    struct Idle : IHost, ICamera {
        Idle() { Engine::AddCamera(this); }
        float Depth() const override { return 0; }
        void Render() override {}
    };
    TestHost host;
    host.Start<Idle>();
    const auto play = [&] { host.Tap(5, 5), host.Press('a'); };
    // Two rounds beforehand let buffers grow to their size, so the count covers a program that is
    // already running steadily.
    play(), play();
    const test::AllocationCount count;
    play();
    EXPECT_EQ(count.Get(), 0);
}

TEST(EngineTest, DialogsRunInsideACallbackWithoutAnyOther) {
    TestHost host;
    Recorder& program = host.Start<Recorder>();
    host.Hold('w'), host.Touch(0, 1, 1);
    host.Frames();
    program.Take();
    program.inFrame = [&] {
        // The close at picture 70 is told to picture 71, which returns false and ends the dialog,
        // hence READ + 1. Had the close from before the dialog been passed on, the count would
        // have ended much earlier.
        constexpr int READ = 70;
        host.Close();
        int pictures = 0;
        Engine::RunModal([&](bool isClosing) {
            if (++pictures == READ) host.Close();
            return !isClosing;
        });
        EXPECT_EQ(pictures, READ + 1) << "who has closed the window before may not have seen it";
        EXPECT_TRUE(Input::GetKey('w')) << "the frame keeps its snapshot";
    };
    host.Frames();
    // The pictures of the dialog add no callbacks: the text is that of one ordinary frame.
    EXPECT_EQ(program.Take(), "frame late render layout repaint ");
    EXPECT_FALSE(host.Frames()) << "the window is closed after the dialog";
}

TEST(EngineTest, AfterADialogEverythingIsReleased) {
    TestHost host;
    host.Start<Recorder>();
    host.Hold('w'), host.Touch(0, 1, 1);
    host.Frames();
    // The dialog ends with its first picture. The host has released neither key nor finger, yet
    // the next frame reports the key as up and the touch as cancelled.
    Engine::RunModal([](bool) { return false; });
    host.Frames();
    EXPECT_TRUE(Input::GetKeyUp('w'));
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Cancelled);
}

TEST(FramePacerTest, SleepsUntilTheNextFrameAndServesWorkersMeanwhile) {
    FramePacer pacer;
    std::atomic<int> served{0};
    pacer.SetIdleWork([&] { ++served; });
    // The first wait sets the rhythm, so that the time measured below covers whole frames.
    pacer.AwaitNextFrame(20);
    const long long start = Clock::SteadyNanos();
    const auto processorMillis = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        // Processor time of this thread alone, in milliseconds: 1 s and 250'000'000 ns give 1250.
        return time.tv_sec * 1000 + time.tv_nsec / 1'000'000;
    };
    const long processorStart = processorMillis();
    std::thread worker([&] {
        // Each request waits until the one before has been served, so that two wakes cannot merge
        // into one and the sum is exactly 3.
        for (int asked = 1; asked <= 3; ++asked) {
            pacer.Wake();
            while (served < asked) std::this_thread::yield();
        }
    });
    for (int i = 0; i < 4; ++i) pacer.AwaitNextFrame(20);
    worker.join();
    EXPECT_EQ(served, 3);
    // 20 frames a second are 50 ms each, so four waits take at least 200 ms. Being woken for idle
    // work must not shorten them.
    EXPECT_GE(Clock::SteadyNanos() - start, 4 * 50'000'000);
    EXPECT_LT(processorMillis() - processorStart, 50) << "it sleeps";
}

} // namespace
} // namespace lumistra::engine
