#pragma once
// Measures arrays that are indexed by an enumeration.

#include <algorithm>
#include <initializer_list>

namespace lumistra {

class EnumArray {
public:
    // The length of an array that is indexed by these values of an enumeration.
    template <class Enum>
    static constexpr int GetLength(std::initializer_list<Enum> values) {
        int length = 0;
        for (const Enum value : values) length = std::max(length, static_cast<int>(value) + 1);
        return length;
    }
};

} // namespace lumistra
