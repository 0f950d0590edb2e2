/*
 * Finds a number for a new object: one above the highest taken, so {3, 7} gives 8, or the lowest
 * gap from 0 near the top of int.
 */
#include "world/Uids.h"

#include <algorithm>
#include <limits>

namespace lumistra {

int NextUid(std::vector<int> taken) {
    constexpr int LIMIT = std::numeric_limits<int>::max() - 1;
    const int next = taken.empty() ? 1 : std::max(std::ranges::max(taken), 0) + 1;
    if (next < LIMIT) return next;
    std::ranges::sort(taken);
    return FirstFreeUid([&taken](int uid) { return std::ranges::binary_search(taken, uid); });
}

} // namespace lumistra
