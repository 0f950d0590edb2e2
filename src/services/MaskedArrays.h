#pragma once
// Arrays of plain values as arrays of masked ones and back, also nested and missing ones.

#include "core/Array.h"

#include <optional>

namespace lumistra {

template <class Masked, class Plain>
class MaskedArrays {
public:
    template <class Element>
    static auto ToArray(const Array<Element>& array) {
        Array<decltype(Convert(array[0]))> result(array.Length());
        for (int i = 0; i < result.Length(); ++i) result[i] = Convert(array[i]);
        return result;
    }
    template <class Element>
    static auto ToArray(const std::optional<Array<Element>>& array) {
        return array ? std::optional(ToArray(*array)) : std::nullopt;
    }

private:
    static Masked Convert(const Plain& value) { return Masked(value); }
    static Plain Convert(const Masked& value) { return Plain(value); }
    template <class Element>
    static auto Convert(const Array<Element>& inner) {
        return ToArray(inner);
    }
    template <class Element>
    static auto Convert(const std::optional<Array<Element>>& inner) {
        return ToArray(inner);
    }
};

} // namespace lumistra
