/*
 * Checks that a counter sees each kind of heap allocation exactly once, by making one at a time
 * and comparing after it. The numbers are allocated before the counter starts, so they stay out of
 * the count.
 */
#include "tests/support/AllocationCount.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

namespace lumistra::test {
namespace {

struct alignas(64) Wide {
    int value = 0;
};

// Each way in which the program's code comes to its memory counts once.
TEST(AllocationCount, CountsEveryWay) {
    std::vector<int> numbers{3, 1, 2};
    const AllocationCount count;
    int expected = 0;
    const auto expectOneMore = [&](const char* way) { EXPECT_EQ(count.Get(), ++expected) << way; };

    const auto single = std::make_unique<int>(1);
    expectOneMore("one object");
    const auto row = std::make_unique<int[]>(3);
    expectOneMore("a row");
    const auto wide = std::make_unique<Wide>();
    expectOneMore("an aligned object");
    // 100 characters are too many for the string's internal buffer.
    const std::string text(100, 'x');
    expectOneMore("inside the C++ library");
    std::stable_sort(numbers.begin(), numbers.end());
    expectOneMore("a buffer that may be refused");
    // std::sort works in place, so the count must not move.
    std::sort(numbers.begin(), numbers.end());
    EXPECT_EQ(count.Get(), expected);
}

} // namespace
} // namespace lumistra::test
