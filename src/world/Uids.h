#pragma once
// People, parties, objects and treasures of a shop name each other by number in saved games and in jobs.

#include "base/FastVector.h"
#include "core/Ref.h"

#include <vector>

namespace lumistra {

// None when it has gone.
template <class T>
Ref<T> FindByUid(const FastVector<Ref<T>>& list, int uid) {
    for (const Ref<T>& object : list)
        if (object->uid_ == uid) return object;
    return nullptr;
}

// One above the highest, or the lowest free one when there is no higher.
int NextUid(std::vector<int> taken);

int FirstFreeUid(auto isTaken) {
    int uid = 0;
    while (isTaken(uid)) ++uid;
    return uid;
}

} // namespace lumistra
