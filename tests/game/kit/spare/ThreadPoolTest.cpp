/*
 * Checks that a job that throws neither stops the job queued after it nor loses its exception.
 */
#include "game/kit/spare/ThreadPool.h"

#include "base/JThread.h"
#include "core/Errors.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(ThreadPoolTest, AFailureKeepsNoJobFromItsTurn) {
    std::string done;
    ThreadPool::QueueThread([&done] {
        done += 'a';
        throw FormatException("a broken job");
    });
    ThreadPool::QueueThread([&done] { done += 'b'; });
    const auto wait = [] {
        while (ThreadPool::IsWork()) JThread::Sleep(1);
    };
    // IsWork rethrows the failure to whoever polls it, once; by then the second job has run, and
    // the next call answers normally.
    EXPECT_THROW(wait(), FormatException);
    EXPECT_EQ(done, "ab");
    EXPECT_FALSE(ThreadPool::IsWork());
}

} // namespace
} // namespace lumistra
