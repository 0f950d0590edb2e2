#pragma once
// Does jobs on worker threads, in order and at most so many at once. Whoever waits for them hears of the first that failed.

#include "base/JThread.h"

#include <deque>
#include <exception>
#include <functional>
#include <mutex>
#include <vector>

namespace lumistra {

class ThreadPool {
public:
    using Job = std::function<void()>;

    static void QueueThread(Job job);
    static int GetWorkCount(); // jobs that are not done yet
    static bool IsWork();      // false: all is done. Throws the first failure instead
    static void ForgetFailures();

    // Sleeps until all is done. `onProgress` hears from the waiting thread how many jobs are left.
    static void Wait(const std::function<void(int left)>& onProgress);

    static void SetThreadCount(int count);
    static void SetThreadMin() { SetThreadCount(1); }
    static void SetThreadMax(); // as many as the device has processors

private:
    static void StartWorker();
    static void Work();

    inline static std::mutex lock_; // guards all that follows
    inline static std::deque<Job> waiting_;
    inline static int running_ = 0, workers_ = 0, threadMax_ = 1;
    inline static std::vector<std::exception_ptr> exception_;
    inline static JThread waiter_;
};

} // namespace lumistra
