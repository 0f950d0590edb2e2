#pragma once
// Builds nested arrays of a given shape.

#include "core/Array.h"

#include <span>

namespace lumistra {

class JTool {
public:
    // MakeArray<Array<Array<int>>>({2, 3}) has 2 arrays of 3 zeros. Levels without a count stay empty.
    template <class T>
    static T MakeArray(std::span<const int> counts) {
        return counts.empty() ? T() : MakeArrayRecursive<T>(counts, 0);
    }
    template <class T>
    static T MakeArray(std::initializer_list<int> counts) {
        return MakeArray<T>(std::span(counts.begin(), counts.size()));
    }
    // From one of the levels on.
    template <class T>
    static T MakeArrayRecursive(std::span<const int> counts, int index) {
        CheckIndex(index, counts.size());
        using Inner = typename T::value_type;
        T array(counts[index]);
        if constexpr (requires(Inner inner) { inner.Length(); }) {
            if (static_cast<std::size_t>(index) + 1 == counts.size()) return array;
            for (Inner& inner : array) inner = MakeArrayRecursive<Inner>(counts, index + 1);
        }
        return array;
    }
};

} // namespace lumistra
