/*
 * Shares one queue among worker threads that start when jobs come and end when none is left.
 * QueueThread and SetThreadCount start workers up to threadMax_; each runs Work, which takes jobs
 * from the front and lets go of lock_ while one runs. A caller polls IsWork, through which the
 * failure of a job reaches it.
 */
#include "game/kit/spare/ThreadPool.h"

#include "base/JThread.h"
#include "services/Log.h"

#include <algorithm>
#include <thread>
#include <utility>

namespace lumistra {

void ThreadPool::QueueThread(Job job) {
    const std::lock_guard lock(lock_);
    if (workers_ < threadMax_) StartWorker(); // it waits for the lock
    waiting_.push_back(std::move(job));
}

// A worker ends when nothing is left to do, so that none sleeps through the rest of the program.
void ThreadPool::StartWorker() {
    JThread(Work).Start();
    ++workers_;
}
void ThreadPool::Work() {
    std::unique_lock lock(lock_);
    // A lowered threadMax_ takes effect here, between jobs: of 4 workers with a maximum of 2, the
    // first two to come by end.
    while (!waiting_.empty() && workers_ <= threadMax_) {
        const Job job = std::move(waiting_.front());
        waiting_.pop_front();
        ++running_;
        lock.unlock();
        std::exception_ptr failure;
        try {
            job();
        } catch (const std::exception&) {
            failure = std::current_exception();
            Log::Info(failure);
        }
        lock.lock();
        --running_;
        if (!exception_) exception_ = failure;
    }
    --workers_;
}

int ThreadPool::GetWorkCount() {
    const std::lock_guard lock(lock_);
    return static_cast<int>(waiting_.size()) + running_;
}
bool ThreadPool::IsWork() {
    const std::lock_guard lock(lock_);
    if (!waiting_.empty() || running_ > 0) return true;
    if (exception_) std::rethrow_exception(std::exchange(exception_, {}));
    return false;
}

void ThreadPool::SetThreadCount(int count) {
    const std::lock_guard lock(lock_);
    threadMax_ = count;
    // No more workers than waiting jobs: 2 jobs, 1 worker and a maximum of 8 start 2, not 7.
    for (int needed = static_cast<int>(waiting_.size()); needed > 0 && workers_ < threadMax_; --needed) StartWorker();
}
void ThreadPool::SetThreadMax() {
    SetThreadCount(std::max(static_cast<int>(std::thread::hardware_concurrency()), 1));
}

} // namespace lumistra
