// The price of checked access to arrays.

#include "benchmarks/Bench.h"
#include "core/Array.h"

#include <numeric>
#include <vector>

namespace lumistra::bench {
namespace {

constexpr int LENGTH = 4096;

// The vector is copied from the array, so both sides run the same loop over equal numbers and
// differ only in their access. A value of 2 means that the checked side takes twice as long.
const Measure reading("reading an array, each index checked", 2, [] {
    Array<int> checked(LENGTH);
    std::iota(checked.begin(), checked.end(), 0);
    const std::vector<int> plain(checked.begin(), checked.end());
    const auto sum = [](const auto& numbers) {
        int result = 0;
        for (int i = 0; i < LENGTH; ++i) result += numbers[i] * i;
        Keep(result);
    };
    return TimeRatio([&] { sum(checked); }, [&] { sum(plain); });
});

} // namespace
} // namespace lumistra::bench
