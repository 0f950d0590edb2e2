#pragma once
// A handle of a thread, or of none. Copies stand for the same thread. A handle may be cleared by one thread while another
// reads it, as workers do with the handle of their owner.
//
// A worker ends early in two ways: Interrupt breaks its present or next sleep with an InterruptedException, and when the
// program ends every sleep throws ThreadAbort, which nobody but the thread's entry may swallow. Threads that were not made
// here, the UI thread above all, are never ended.

#include "core/Ref.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>

namespace lumistra {

class JRunnable { // the body of a thread
public:
    virtual ~JRunnable() = default;
    virtual void Run() = 0;
};

class JThread {
public:
    static constexpr int MAX_PRIORITY = 1, MIN_PRIORITY = 2, NORM_PRIORITY = 0;

    JThread() = default;
    explicit JThread(Ref<JRunnable> target);
    explicit JThread(std::function<void()> start);
    JThread(const JThread& other);
    JThread& operator=(const JThread& other);

    explicit operator bool() const { return Shared() != nullptr; }
    friend bool operator==(const JThread& a, const JThread& b) { return a.Shared() == b.Shared(); }

    void Start();
    void Interrupt();
    // Only kept: all threads run alike.
    int GetPriority() const { return priority_; }
    void SetPriority(int newPriority) { priority_ = newPriority; }

    static JThread CurrentThread();
    static bool IsCurrentThread(const JThread& thread) { return thread.Shared() == Current(); }

    // Milliseconds, taken as a signed 32-bit number; -1 sleeps until interrupted.
    static void Sleep(std::int64_t millis);
    static void Yield();

    // Sleeps until the condition holds and answers true, or false when it does not within the time; -1 waits without limit.
    // Whoever makes the condition hold calls Wake on the waiting thread afterwards.
    static bool Await(const std::function<bool()>& condition, std::int64_t millis = -1);
    void Wake();

    // Ends all workers: they are woken, and every later sleep ends its thread. EndAll also waits for them and answers
    // whether none is left.
    static void Abort();
    static bool EndAll(std::int64_t timeoutMillis);

    static std::atomic<bool> abort_; // set by Abort; only tests take it back

private:
    struct Record;
    struct Workers;

    std::shared_ptr<Record> Shared() const { return std::atomic_load(&record_); }
    static std::shared_ptr<Record>& Current();
    static void RunBody(const std::shared_ptr<Record>& record);

    std::shared_ptr<Record> record_;
    std::atomic<int> priority_{NORM_PRIORITY};
};

} // namespace lumistra
