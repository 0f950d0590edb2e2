/*
 * Ranks touch areas by their option's flags and sorts them by that rank, for
 * SurfaceManagerBase::DoEvents to walk from the end.
 */
#include "input/surface/TouchComponent.h"

#include <algorithm>

namespace lumistra {

int TouchComponent::GetPriority() const {
    constexpr int TOP = 3, MAX = 2, USUAL = 1, MIN = 0, HELD = -10; // the last for areas that a picture keeps
    const int flag = option ? option->flag : 0;                     // also where it is denied
    // The first flag that matches wins, and each of them outranks hasCount.
    if (flag & TouchOption::FLAG_TOP_PRIORITY) return TOP;
    if (flag & TouchOption::FLAG_MAX_PRIORITY) return MAX;
    if (flag & TouchOption::FLAG_MIN_PRIORITY) return MIN;
    return hasCount > 0 ? HELD : USUAL;
}

void TouchComponent::SortByPriority(std::span<Ptr<TouchComponent>> components) {
    const auto isBefore = [](const auto& a, const auto& b) { return a->GetPriority() < b->GetPriority(); };
    // An insertion sort: each area moves behind the last one not above it, so ranks 1, 3, 1, 2
    // become 1, 1, 3, 2 and then 1, 1, 2, 3.
    for (auto next = components.begin(); next != components.end(); ++next)
        std::rotate(std::upper_bound(components.begin(), next, *next, isBefore), next, next + 1);
}

} // namespace lumistra
