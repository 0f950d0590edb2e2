// Work that other threads hand to the UI thread, and the waits of both sides.

#include "app/FormManagerBase.h"
#include "app/Handler.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "engine/Routine.h"
#include "services/Config.h"
#include "tests/app/TestApplication.h"
#include "tests/support/LocalServer.h"

#include <atomic>
#include <chrono>
#include <thread>

namespace lumistra::test {
namespace {

class TasksTest : public ApplicationTest {
protected:
    TasksTest() { Start(); }

    // Runs the function on a worker while the UI thread makes frames.
    void OnWorker(const std::function<void()>& function) {
        std::atomic<bool> isDone{false};
        JThread([&] {
            function();
            isDone = true;
        }).Start();
        app.Push("A");
        EXPECT_TRUE(host->Until([&] { return isDone.load(); }));
    }
};

TEST_F(TasksTest, WorkersGetResultsAndFailures) {
    OnWorker([&] {
        EXPECT_FALSE(IApplication::CheckUiThread());
        EXPECT_TRUE(OnUiThread([] { return IApplication::CheckUiThread(); }));
        EXPECT_EQ(OnUiThread([] { return std::string("picture"); }), "picture");
        EXPECT_THROW(OnUiThread([] { throw FormatException("broken"); }), FormatException);
    });
}

TEST_F(TasksTest, AFailedTaskDoesNotStopTheOthers) {
    int runs = 0;
    std::thread([&] {
        PostToUiThread([&] { ++runs; });
        PostToUiThread([] { throw Exception("broken"); });
        PostToUiThread([&] { PostToUiThread([&] { ++runs; }); }); // a task may bring another
    }).join();
    // Four functions begin here with the inner one, but the result is 2. The broken task fails
    // alone, and runs reaches 2 through the first and the inner task.
    EXPECT_EQ(app.ExecuteUIMethods(), 2);
    EXPECT_EQ(runs, 2);
    EXPECT_EQ(host->TakeFailures(), 1);
}

TEST_F(TasksTest, AFrameGoesOnAlthoughTasksComeAllTheTime) {
    constexpr int BACKLOG = 20;
    std::atomic<bool> isEnough{false};
    std::atomic<int> waiting{0};
    std::thread busy([&] {
        while (!isEnough) {
            // Keeps at most 20 tasks waiting, so new ones keep coming but the queue does not grow
            // without bound.
            if (waiting == BACKLOG) continue;
            ++waiting;
            PostToUiThread([&] {
                std::this_thread::sleep_for(std::chrono::microseconds(200));
                --waiting;
            });
        }
    });
    while (waiting < BACKLOG) std::this_thread::yield();
    const int served = app.ExecuteUIMethods();
    EXPECT_GE(served, BACKLOG);
    // The 20 waiting tasks are served in any case; after that 10 ms at 200 microseconds each allow
    // 50, plus one already begun when the time runs out.
    EXPECT_LE(served, BACKLOG + 51) << "ten milliseconds' worth";
    isEnough = true;
    busy.join();
    // The rest must run while waiting is alive, as the tasks refer to it.
    app.ExecuteUIMethods();
    EXPECT_EQ(waiting, 0);
}

TEST_F(TasksTest, TheUiThreadServesWorkersWhileItWaitsForThem) {
    std::atomic<int> steps{0};
    JThread([&] {
        // Each call blocks the worker until the UI thread has served it, so Wait has to serve
        // tasks between its checks or steps would stay at 0.
        for (int i = 0; i < 10; ++i) OnUiThread([&] { ++steps; });
    }).Start();
    EXPECT_TRUE(app.Wait([&] { return steps == 10; }, 1, 0));
    EXPECT_FALSE(app.IsWaiting());
    EXPECT_FALSE(app.Wait([] { return false; }, 10, 100));
    EXPECT_THROW(app.Wait([]() -> bool { throw Exception("no"); }, 1, 0), Exception);
}

TEST_F(TasksTest, AnAbortedWorkerTakesItsTaskWithIt) {
    std::atomic<bool> isQueued{false}, hasRun{false};
    JThread([&] {
        int local = 0;
        // Set before the call, as the worker is blocked afterwards; the 20 ms below give it time
        // to queue the task.
        isQueued = true;
        OnUiThread([&] { // must not run on the stack of a thread that is gone
            ++local;
            hasRun = true;
        });
    }).Start();
    while (!isQueued) std::this_thread::yield();
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_TRUE(JThread::EndAll(60'000));
    app.ExecuteUIMethods();
    EXPECT_FALSE(hasRun);
}

TEST_F(TasksTest, ServesLoadersForTheRestOfTheFrame) {
    app.Push("A");
    host->Frames();
    Config::FAST_LOADER = true;
    const std::int64_t start = JSystem::CurrentTimeMillis();
    host->Frames();
    // At 20 frames a second a frame lasts 50 ms, so half of it is 25.
    EXPECT_EQ(JSystem::CurrentTimeMillis() - start, 25 + 50); // half a frame without work, then the pause of the host
    Config::FAST_LOADER = false;
}

TEST_F(TasksTest, UpdateTasksWaitForTheNextUpdate) {
    app.Push("A");
    app.on["A.Update"] = [this] { return app.RunOnUpdate([this] { app.Say("at once"); }); };
    app.on["A.Draw"] = [this] { return app.RunOnUpdate([this] { app.Say("in the next frame"); }); };
    host->Frames(2);
    // Each of the two drawings leaves a task, but only the one of the first frame has had an
    // update to run in.
    EXPECT_EQ(app.Journal("the next frame").size(), 1u);
    EXPECT_FALSE(app.RunOnUpdate([] { throw Exception("broken"); }));
    bool hasRun = false;
    app.RunOnUpdate([&] { hasRun = true; });
    // The exception leaves the block at the call that meets the broken task. The task behind it is
    // kept and runs with the next call.
    EXPECT_THROW(
        {
            app.ExecuteUpdateMethods();
            app.ExecuteUpdateMethods();
        },
        Exception);
    EXPECT_FALSE(hasRun);
    app.ExecuteUpdateMethods();
    EXPECT_TRUE(hasRun);
}

TEST_F(TasksTest, SleepsInSlices) {
    // A slice is 50 ms, and there is one more than fit whole: 100 / 50 + 1 makes 3 and so does
    // 120, while 0 still sleeps for one.
    for (const auto& [millis, slept] : {std::pair(0, 50), std::pair(100, 150), std::pair(120, 150)}) {
        const std::int64_t start = JSystem::CurrentTimeMillis();
        IApplication::Sleep(millis);
        EXPECT_EQ(JSystem::CurrentTimeMillis() - start, slept) << millis;
    }
}

TEST_F(TasksTest, DeliversActionsLater) {
    std::vector<int> delivered;
    const auto deliver = [&](int number) { return [&, number] { delivered.push_back(number); }; };
    app.GetHandler().PostDelayed(deliver(2), 2500);
    app.GetHandler().PostAtTime(deliver(1), JSystem::CurrentTimeMillis() + 300);
    app.GetHandler().Post(deliver(0));
    // Posted in the order 2, 1, 0, due after 2500, 300 and 0 ms. The handler sleeps at most 1000
    // ms at a time, so the clock goes on in the steps it asks for until 2500 have passed.
    for (std::int64_t time = 0, sleep = 0; time < 2500; time += sleep) {
        sleep = host->clock.AwaitSleeper();
        ASSERT_GT(sleep, 0);
        ASSERT_LE(sleep, 1000);
        host->clock.Advance(sleep);
    }
    EXPECT_TRUE(app.Wait([&] { return delivered.size() == 3; }, 1, 0));
    EXPECT_EQ(delivered, std::vector({0, 1, 2}));
}

// The texts are taken by value because the routine goes on after the call has returned; reply is a
// reference and has to outlive it.
engine::Routine Ask(std::string address, Texts keys, OptText& reply) {
    co_await IApplication::DoProcOnSrv(std::move(address), std::move(keys));
    reply = IApplication::GetRetOfSrvProc();
}

TEST_F(TasksTest, PostsTextsAndWaitsForTheReply) {
    LocalServer server;
    server.Answer(200, "welcome");
    app.Push("A");
    OptText reply;
    engine::Routine::Start(Ask(server.Address(), {"player", "5 & more"}, reply));
    EXPECT_TRUE(host->Until([&] { return reply.has_value(); }));
    EXPECT_EQ(reply, "welcome");
    EXPECT_EQ(server.LastRequest().body, "keyword1=player&keyword2=5%20%26%20more");

    server.Hang();
    engine::Routine::Start(Ask(server.Address(), {"player", "5 & more"}, reply));
    // At 50 ms a frame 190 frames are 9.5 seconds, and the 20 below bring it to 10.5. The old
    // reply stays until the wait is given up, and an empty text replaces it.
    host->Frames(190);
    EXPECT_EQ(reply, "welcome");
    host->Frames(20); // more than ten seconds in all
    EXPECT_EQ(reply, "");
}

// Sixteen workers hand over tasks and change the forms; in the middle of it the program ends.
class EndingTest : public TasksTest, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(ClosedOrTerminated, EndingTest, testing::Bool());

TEST_P(EndingTest, LosesNoTaskThatWasThereBefore) {
    constexpr int WORKERS = 16, FRAMES = 15;
    std::atomic<int> asked{0}, done{0}, posting{0}, running{WORKERS};
    std::atomic<bool> isEnding{false};
    const Ref<FormBase> bottom = app.Push("bottom");
    for (int i = 0; i < WORKERS; ++i) {
        JThread([&, i] {
            // The loop has no way out, so the count falls only when the worker is ended and its
            // stack unwound.
            struct Leaving {
                std::atomic<int>& running;
                ~Leaving() { --running; }
            } leaving{running};
            for (int round = 0;; ++round) {
                Array<int> local(round % 7 + 1);
                OnUiThread([&] { local[0] = round; });
                EXPECT_EQ(local[0], round);
                // Raised before isEnding is read: once the test has set isEnding and seen posting
                // at 0, no worker can ask any more, and asked is final.
                ++posting;
                if (!isEnding) {
                    ++asked;
                    PostToUiThread([&] { ++done; });
                }
                --posting;
                const Ref<FormBase> form = New<TestForm>(app, i % 2 ? "Dialog" : "A");
                app.forms.Push(form);
                OnUiThread([form] { form->Pop(); });
            }
        }).Start();
    }
    host->Frames(FRAMES);
    EXPECT_GT(done, WORKERS);
    isEnding = true;
    while (posting > 0) std::this_thread::yield();
    if (GetParam())
        app.Terminate();
    else
        host->Close();
    while (host->Frames()) {
    }
    // This must end all workers, as they refer to the counters on this stack.
    host = nullptr;
    EXPECT_EQ(running, 0);
    EXPECT_EQ(done, asked);
}

} // namespace
} // namespace lumistra::test
