/*
 * Tests threads: which thread is the caller, sleep on a clock moved by hand, interruption, the
 * ending of workers and the report of an exception that leaves a body. Workers record their steps
 * in Events, and the test's thread waits there until enough of them have come in. The flag
 * JThread::abort_ is static, so a test here that calls EndAll sets it back to false before the
 * next one starts threads.
 */
#include "base/JThread.h"
#include "engine/Clock.h"
#include "engine/DebugLog.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// Lets the test's thread wait for what its workers do.
class Events {
public:
    // The event is stored before the wake, so the waiting thread finds it when it counts again.
    void Add(const std::string& event) {
        const std::lock_guard guard(lock_);
        events_.push_back(event);
        owner_.Wake();
    }
    // The outcome of the wait is not looked at: once the limit of 5000 has passed, the caller gets
    // what there is, and its comparison fails instead of the test hanging.
    std::vector<std::string> Await(std::size_t count) {
        JThread::Await([&] { return Copy().size() >= count; }, 5000);
        return Copy();
    }

private:
    // Takes the lock itself, so it must not be called with lock_ held: a std::mutex cannot be
    // locked twice by one thread.
    std::vector<std::string> Copy() {
        const std::lock_guard guard(lock_);
        return events_;
    }
    // Taken when the object is made, so Events has to be created on the thread that will call
    // Await.
    JThread owner_ = JThread::CurrentThread();
    std::mutex lock_;
    std::vector<std::string> events_;
};

using Texts = std::vector<std::string>;

TEST(JThread, KnowsTheCallingThread) {
    const JThread here = JThread::CurrentThread();
    EXPECT_EQ(here, JThread::CurrentThread());
    EXPECT_FALSE(JThread::IsCurrentThread(JThread()));
    Events events;
    JThread worker;
    // The body refers to the variable worker, which is assigned before Start lets the body run.
    // That is how it can compare itself with its own handle.
    worker = JThread([&] {
        events.Add(JThread::IsCurrentThread(worker) ? "the worker" : "?");
        events.Add(JThread::IsCurrentThread(here) ? "?" : "another");
    });
    EXPECT_NE(worker, here);
    worker.Start();
    EXPECT_EQ(events.Await(2), (Texts{"the worker", "another"}));
    EXPECT_THROW(worker.Start(), InvalidOperationException);
    EXPECT_TRUE(JThread::EndAll(60'000));
    JThread::abort_ = false;
}

TEST(JThread, SleepsByTheClock) {
    engine::ManualClock clock;
    Events events;
    JThread([&] {
        JThread::Sleep(60'000);
        events.Add("woke");
    }).Start();
    // AwaitSleeper gives the time the sleeper still has to wait: 60,000 at first, and 1 after
    // 59,999 have passed.
    EXPECT_EQ(clock.AwaitSleeper(), 60'000);
    clock.Advance(59'999);
    EXPECT_EQ(clock.AwaitSleeper(), 1);
    clock.Advance(1);
    EXPECT_EQ(events.Await(1), Texts{"woke"});
    EXPECT_THROW(JThread::Sleep(-2), ArgumentException);
    JThread::Sleep(1LL << 32); // only the low half counts: no sleep
}

TEST(JThread, InterruptBreaksThePresentOrNextSleep) {
    Events events;
    JThread worker([&] {
        for (int i = 0; i < 2; ++i) {
            try {
                JThread::Sleep(-1);
            } catch (const InterruptedException&) {
                events.Add("interrupted");
            }
        }
    });
    // An interrupt before Start is kept and breaks the first sleep. The second one may come before
    // or during the next sleep, and works in both cases.
    worker.Interrupt();
    worker.Start();
    events.Await(1);
    worker.Interrupt();
    EXPECT_EQ(events.Await(2), (Texts{"interrupted", "interrupted"}));
    EXPECT_TRUE(JThread::EndAll(60'000));
    JThread::abort_ = false;
}

TEST(JThread, EndingAllWakesAndEndsWorkersButNotTheUiThread) {
    // Neither "?" may appear: what ends the sleeping worker gets past a handler for std::exception
    // and leaves Run at once.
    struct Body : JRunnable {
        explicit Body(Events& events) : events(events) {}
        ~Body() override { events.Add("released"); }
        void Run() override {
            events.Add("sleeps");
            try {
                JThread::Sleep(1'000'000);
            } catch (const std::exception&) {
                events.Add("?");
            }
            events.Add("?");
        }
        Events& events;
    };
    Events events;
    // This handle lives on to the end of the test, yet "released" is expected: the thread lets go
    // of its body when it ends.
    const JThread worker(New<Body>(events));
    JThread(worker).Start();
    events.Await(1);
    EXPECT_TRUE(JThread::EndAll(60'000));
    EXPECT_EQ(events.Await(2), (Texts{"sleeps", "released"}));
    // Called before abort_ is cleared, to show that the test's own thread can still sleep.
    JThread::Sleep(1);
    JThread::abort_ = false;
}

TEST(JThread, FailureOfABodyIsReported) {
    // The count of failures is shared by the program, so it is cleared before and after.
    engine::Failures::Reset();
    JThread([] { throw IOException("lost"); }).Start();
    EXPECT_TRUE(JThread::EndAll(60'000));
    JThread::abort_ = false;
    EXPECT_EQ(engine::Failures::Count(), 1);
    engine::Failures::Reset();
}

} // namespace
} // namespace lumistra
