/*
 * Finds the extremes of a list of ints and the positions that hold them, and keeps the quick
 * sort's spare memory and the shuffle's random numbers for each thread.
 */
#include "base/ArrayUtil.h"

#include <limits>
#include <random>

namespace lumistra {

namespace {

Array<int> IndicesOf(std::span<const int> numbers, int value) {
    std::vector<int> indices;
    for (std::size_t i = 0; i < numbers.size(); ++i)
        if (numbers[i] == value) indices.push_back(static_cast<int>(i));
    return Array<int>(std::span<const int>(indices));
}

} // namespace

// A sort takes this memory and returns it at its end; one begun inside its compare finds it empty
// and uses its own.
thread_local std::vector<std::pair<int, int>> ArrayUtil::PendingRanges::spare_;

int ArrayUtil::GetHigh(std::span<const int> numbers) {
    return numbers.empty() ? std::numeric_limits<int>::min() : std::ranges::max(numbers);
}
int ArrayUtil::GetLow(std::span<const int> numbers) {
    return numbers.empty() ? std::numeric_limits<int>::max() : std::ranges::min(numbers);
}
Array<int> ArrayUtil::GetHighIndices(std::span<const int> numbers) {
    return IndicesOf(numbers, GetHigh(numbers));
}
Array<int> ArrayUtil::GetLowIndices(std::span<const int> numbers) {
    return IndicesOf(numbers, GetLow(numbers));
}

std::size_t ArrayUtil::RandomBelow(std::size_t count) {
    thread_local std::mt19937 random{std::random_device{}()};
    // count must not be 0.
    return random() % count;
}

} // namespace lumistra
