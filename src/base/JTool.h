#pragma once
// Builds nested arrays of a given shape.

#include "core/Array.h"

namespace lumistra {

class JTool {
public:
    // MakeArray<Array<Array<int>>>({2, 3}) has 2 arrays of 3 zeros. Levels without a count stay empty.
    template <class T>
    static T MakeArray(std::span<const int> counts) {
        if (counts.empty()) return T();
        T array(counts[0]);
        if constexpr (requires { typename T::value_type::value_type; })
            for (auto& inner : array) inner = MakeArray<typename T::value_type>(counts.subspan(1));
        return array;
    }
    template <class T>
    static T MakeArray(std::initializer_list<int> counts) {
        return MakeArray<T>(std::span(counts.begin(), counts.size()));
    }
};

} // namespace lumistra
