#pragma once
// Does jobs on worker threads, in order and at most so many at once.

#include <deque>
#include <exception>
#include <functional>
#include <mutex>

namespace lumistra {

class ThreadPool {
public:
    using Job = std::function<void()>;

    static void QueueThread(Job job);
    static int GetWorkCount(); // jobs that are not done yet
    static bool IsWork();      // false: all is done. Throws the first failure instead, once

    static void SetThreadCount(int count);
    static void SetThreadMin() { SetThreadCount(1); }
    static void SetThreadMax(); // as many as the device has processors

private:
    static void StartWorker();
    static void Work();

    inline static std::mutex lock_; // guards all that follows
    inline static std::deque<Job> waiting_;
    inline static int running_ = 0, workers_ = 0, threadMax_ = 1;
    inline static std::exception_ptr exception_; // the first that IsWork has not told yet
};

} // namespace lumistra
