/*
 * Runs bodies on detached threads and lets threads sleep, wait, be interrupted and be ended
 * together. Each thread has one Record, shared by its handles and its thread_local slot: Sleep and
 * Await block on it, while Wake, Interrupt and Abort rouse it. A started worker stands in Workers
 * until its body has ended, so that Abort can reach it and EndAll can tell when none is left.
 * Where both locks are needed, the one of Workers is taken before the one of the Record.
 */
#include "base/JThread.h"

#include "core/Lasting.h"
#include "engine/Clock.h"
#include "engine/DebugLog.h"

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <set>
#include <thread>

namespace lumistra {

struct JThread::Record {
    std::function<void()> body;
    bool isWorker = false; // made here, so that the end of the program may end it
    std::atomic<bool> isStarted{false};

    std::mutex lock;
    std::condition_variable woken;
    // Both stay set until a Block takes them, so a call that comes before the thread sleeps is not
    // lost.
    bool isWoken = false, isInterrupted = false;

    // Wakes the thread from Block. The reason is isWoken or isInterrupted, which is set; none when the program ends.
    void Rouse(bool Record::*reason = nullptr) {
        const std::lock_guard guard(lock);
        if (reason) this->*reason = true;
        woken.notify_all();
    }

    // Sleeps until Wake is called and answers true, or until the deadline and answers false.
    bool Block(long long deadlineNanos) {
        std::unique_lock guard(lock);
        const auto mustEnd = [this] { return isWorker && abort_; };
        engine::Clock::WaitUntil(deadlineNanos, guard, woken, [&] { return isWoken || isInterrupted || mustEnd(); });
        // The end of the program goes before an interrupt, and an interrupt before a wake. An
        // interrupt leaves isWoken set for the next Block.
        if (mustEnd()) throw ThreadAbort();
        if (std::exchange(isInterrupted, false)) throw InterruptedException("the thread was interrupted");
        return std::exchange(isWoken, false);
    }
};

struct JThread::Workers {
    std::mutex lock;
    std::condition_variable ended;
    std::set<std::shared_ptr<Record>> running;

    // Never destroyed: a worker may outlive the static objects.
    static Workers& All() { return Only<Workers>(); }
    void Add(const std::shared_ptr<Record>& record) {
        const std::lock_guard guard(lock);
        running.insert(record);
    }
    void Remove(const std::shared_ptr<Record>& record) {
        const std::lock_guard guard(lock);
        running.erase(record);
        ended.notify_all();
    }
};

std::atomic<bool> JThread::abort_{false};

namespace {

long long DeadlineAfter(std::int64_t millis) {
    // The cast keeps the low 32 bits: 4294967295 becomes -1 and sleeps without limit, 4294967296
    // becomes 0.
    const auto duration = static_cast<std::int32_t>(millis);
    if (duration < -1) throw ArgumentException("a thread cannot sleep " + std::to_string(duration) + " ms");
    return duration == -1 ? engine::Clock::NEVER : engine::Clock::SteadyNanos() + duration * 1'000'000LL;
}

} // namespace

JThread::JThread(Ref<JRunnable> target) : JThread([target] { target->Run(); }) {}
JThread::JThread(std::function<void()> start) : record_(std::make_shared<Record>()) {
    record_->body = std::move(start);
    record_->isWorker = true;
}
JThread::JThread(const JThread& other) : record_(other.Shared()), priority_(other.GetPriority()) {}
JThread& JThread::operator=(const JThread& other) {
    std::atomic_store(&record_, other.Shared());
    priority_ = other.GetPriority();
    return *this;
}

void JThread::Start() {
    const auto record = Shared();
    if (!record) return;
    if (!record->isWorker || record->isStarted.exchange(true)) throw InvalidOperationException("the thread was started before");
    // Added before the thread exists: a short body could otherwise reach Remove first, and its
    // record would then stay in the set and hold up EndAll.
    Workers::All().Add(record);
    try {
        std::thread(RunBody, record).detach();
    } catch (...) {
        Workers::All().Remove(record);
        throw;
    }
}

void JThread::RunBody(const std::shared_ptr<Record>& record) {
    Current() = record;
    // An exception that left the entry of a std::thread would terminate the program. The first two
    // are ordinary ends of a worker; others are reported.
    try {
        record->body();
    } catch (const ThreadAbort&) {
    } catch (const InterruptedException&) {
    } catch (...) {
        engine::Failures::Report("JThread");
    }
    // Frees what the body captured even while handles keep the record, and before Remove, so that
    // EndAll does not report the end too early.
    record->body = nullptr;
    Workers::All().Remove(record);
}

void JThread::Interrupt() {
    if (const auto record = Shared()) record->Rouse(&Record::isInterrupted);
}
void JThread::Wake() {
    if (const auto record = Shared()) record->Rouse(&Record::isWoken);
}

std::shared_ptr<JThread::Record>& JThread::Current() {
    // A thread not made here gets its own record at its first use. Its isWorker stays false, so
    // Abort does not end it and Start refuses it.
    thread_local std::shared_ptr<Record> current = std::make_shared<Record>();
    return current;
}
JThread JThread::CurrentThread() {
    JThread current;
    current.record_ = Current();
    return current;
}
void JThread::Sleep(std::int64_t millis) {
    const long long deadline = DeadlineAfter(millis);
    while (Current()->Block(deadline)) {
        // woken by Wake, which does not shorten a sleep
    }
}
void JThread::Yield() {
    std::this_thread::yield();
}

bool JThread::Await(const std::function<bool()>& condition, std::int64_t millis) {
    const long long deadline = DeadlineAfter(millis);
    // A Wake between the test and Block leaves isWoken set, so that Block returns at once and the
    // condition is tested again. At the deadline it is tested one last time.
    while (!condition())
        if (!Current()->Block(deadline)) return condition();
    return true;
}

void JThread::Abort() {
    abort_ = true;
    const std::lock_guard guard(Workers::All().lock);
    for (const auto& record : Workers::All().running) record->Rouse();
}
bool JThread::EndAll(std::int64_t timeoutMillis) {
    Abort();
    Workers& workers = Workers::All();
    std::unique_lock guard(workers.lock);
    return workers.ended.wait_for(guard, std::chrono::milliseconds(timeoutMillis), [&] { return workers.running.empty(); });
}

} // namespace lumistra
