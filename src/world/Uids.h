#pragma once
// People, parties, objects and treasures of a shop name each other by number in saved games and in jobs.

#include "base/FastVector.h"
#include "core/Ref.h"

#include <algorithm>
#include <limits>
#include <vector>

namespace lumistra {

// None when it has gone.
template <class T>
Ref<T> FindByUid(const FastVector<Ref<T>>& list, int uid) {
    for (const Ref<T>& object : list)
        if (object->uid_ == uid) return object;
    return nullptr;
}

int FirstFreeUid(auto isTaken) {
    int uid = 0;
    while (isTaken(uid)) ++uid;
    return uid;
}

// One above the highest, or the lowest free one when there is no higher.
inline int NextUid(std::vector<int> taken) {
    constexpr int LIMIT = std::numeric_limits<int>::max() - 1;
    const int next = taken.empty() ? 1 : std::max(std::ranges::max(taken), 0) + 1;
    if (next < LIMIT) return next;
    std::ranges::sort(taken);
    return FirstFreeUid([&taken](int uid) { return std::ranges::binary_search(taken, uid); });
}

} // namespace lumistra
