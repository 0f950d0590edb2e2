// What the framework's frame costs when nothing happens, and how quickly a worker hands tasks to the UI thread.

#include "app/ApplicationHost.h"
#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "base/Hooks.h"
#include "benchmarks/Bench.h"
#include "engine/Engine.h"
#include "engine/Window.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/Config.h"
#include "tests/support/DataFolder.h"

#include <array>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace lumistra::bench {
namespace {

using engine::Engine;

class IdleForm : public FormBase {
public:
    IdleForm() : FormBase(1) {}
    const char* ClassName() const override { return "IdleForm"; }
};

// Both measures run this application with a single form that adds nothing but its class name, so
// what they count is the framework's own share of a frame.
class IdleApplication : public IApplication {
public:
    IdleApplication() {
        Init(this);
        native::DesktopPlugin::Install({"measures"});
        if (engine::Window::IsOpen()) engine::Window::Close(); // another measure's
        folder_.AddResource("files.txt", "0");                 // the program needs none
        Engine::Open({});
    }
    // abort_ is static and outlives this object, so it goes back to false for whatever runs later
    // in the same process.
    ~IdleApplication() override {
        JThread::EndAll(1000);
        JThread::abort_ = false;
    }
    void OnConfigure() override {
        Config::Create(std::to_array<Config::Value>({{"HOST_EDITOR", false}, {"DEBUG", false}, {"PRINT", false}}));
    }
    void OnCreate() override { forms_.Push(New<IdleForm>()); }
    // The engine gets its rate from forms_ after Execute, so a rate that the forms change while
    // they run already counts for this frame.
    void OnUpdate() override {
        constexpr int FRAME_RATE = 20;
        forms_.SetTargetFps(FRAME_RATE);
        forms_.Execute();
        Engine::SetTargetFrameRate(forms_.GetTargetFps());
    }
    void OnDraw() override { forms_.OnDraw(); }

private:
    const test::DataFolder folder_;
    FormManagerBase forms_;
};

// A thread that answers another one, by nothing but a condition variable.
class Echo {
public:
    Echo() : thread_([this] { Answer(); }) {}
    // The thread must leave Answer and be joined before the members go, since destroying a
    // std::thread that is still joinable ends the program.
    ~Echo() {
        Tell(ENDED);
        thread_.join();
    }
    // If the answer comes before this side has taken the lock again, the state is already QUIET
    // and the wait returns at once. There is one state for both sides, so only one thread may ask
    // at a time.
    void RoundTrip() {
        Tell(ASKED);
        std::unique_lock guard(lock_);
        changed_.wait(guard, [this] { return state_ == QUIET; });
    }

private:
    // ASKED is set by the asking side and turned back to QUIET by the answering one. ENDED is
    // final.
    enum State { QUIET, ASKED, ENDED };

    void Tell(State state) {
        const std::lock_guard guard(lock_);
        state_ = state;
        changed_.notify_all();
    }
    // Holds the lock except while it waits, so the state can't change between the check and the
    // answer. The asking side goes on once the next wait lets go of the lock.
    void Answer() {
        std::unique_lock guard(lock_);
        for (;;) {
            changed_.wait(guard, [this] { return state_ != QUIET; });
            if (state_ == ENDED) return;
            state_ = QUIET;
            changed_.notify_all();
        }
    }

    std::mutex lock_;
    std::condition_variable changed_;
    State state_ = QUIET;
    // Stays the last member: the thread starts at once and uses the lock, the condition and the
    // state, which must exist by then.
    std::thread thread_;
};

template <class Work>
double SecondsOf(const Work& work) {
    constexpr int TIMES = 10000;
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < TIMES; ++i) work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// After 20 frames to settle, Allocations runs ten uncounted frames and ten counted ones. A single
// allocation in those ten gives 0.1, which is already over the bar of 0.
const Measure quiet("allocations of an idle frame with one form", 0, [] {
    constexpr int FRAMES_OF_A_SECOND = 20;
    IdleApplication app;
    ApplicationHost host(app);
    Engine::Begin(host);
    for (int i = 0; i < FRAMES_OF_A_SECOND; ++i) Engine::Step();
    const double allocations = Allocations([] { Engine::Step(); });
    Engine::End();
    return allocations;
});

// This thread has to run the engine, so the timing happens in the worker. The ratio needs no lock
// because it is read only after the join.
const Measure handingOver("10,000 tasks of a worker, against condition variables", 30, [] {
    IdleApplication app;
    ApplicationHost host(app);
    double ratio = 0;
    std::thread worker([&] {
        while (!app.Visibe()) std::this_thread::yield();
        const double ours = SecondsOf([] { OnUiThread([] {}); });
        Echo echo;
        ratio = ours / SecondsOf([&] { echo.RoundTrip(); });
        // Ends Engine::Run below, without which this thread would never get to the join.
        PostToUiThread([] { Engine::RequestQuit(); });
    });
    Engine::Run(host);
    worker.join();
    return ratio;
});

} // namespace
} // namespace lumistra::bench
