/*
 * Checks on x86 that a division the processor refuses arrives as an ArithmeticException and
 * unwinds the stack, so that the Witness in Divide is destroyed. BecomeExceptions comes before the
 * first such division.
 */
#include "engine/ProcessorFaults.h"

#include "core/Errors.h"

#include <gtest/gtest.h>

#include <thread>

namespace lumistra::engine {
namespace {

#if defined(__x86_64__) || defined(__i386__)

struct Witness {
    int& count;
    ~Witness() { ++count; }
};

[[gnu::noinline]] int Divide(int a, int b, int& destroyed) {
    const Witness witness{destroyed};
    return a / b + a % b;
}

TEST(ProcessorFaultsTest, ARefusedDivisionIsAnOrdinaryExceptionAgainAndAgainOnEveryThread) {
    ProcessorFaults::BecomeExceptions();
    int failures = 0, destroyed = 0;
    const auto fail = [&] {
        for (int i = 0; i < 3; ++i) {
            try {
                // i % 1 is 0 in each round, so the divisor is zero without being written as a
                // constant.
                Divide(7, i % 1, destroyed);
            } catch (const ArithmeticException&) {
                ++failures;
            }
        }
    };
    fail();
    std::thread(fail).join();
    EXPECT_EQ(failures, 6);
    EXPECT_EQ(destroyed, 6);
    EXPECT_EQ(Divide(7, 2, destroyed), 4);
}

#endif

} // namespace
} // namespace lumistra::engine
