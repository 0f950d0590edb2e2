/*
 * Pairs a width with a height and leaves text form, records, equality and hash to MarkedValue,
 * which works through Fields.
 */
#pragma once
// A width and a height: Size in whole numbers, SizeF in fractions.

#include "base/MarkedValue.h"

#include <concepts>

namespace lumistra {

template <class T>
struct BasicSize : MarkedValue<BasicSize<T>> {
    T Width = 0, Height = 0;
    bool empty_ = false;

    constexpr BasicSize() = default;
    constexpr BasicSize(T width, T height, bool empty = false) : Width(width), Height(height), empty_(empty) {}
    // Takes only whole sizes as its source: a Size becomes a SizeF without a cast, mark included,
    // while a SizeF does not convert to a Size.
    template <std::integral U>
    constexpr BasicSize(const BasicSize<U>& size) : BasicSize(ConvertTo<T>(size.Width), ConvertTo<T>(size.Height), size.empty_) {}

    // The mark stays as it was, so this does not make an empty size present.
    constexpr void Set(T width, T height) {
        Width = width;
        Height = height;
    }

    static constexpr const char* FIELD_NAMES[] = {"Width", "Height"};
    static constexpr auto Fields(auto& size) { return std::tie(size.Width, size.Height); }
};

using Size = BasicSize<int>;
using SizeF = BasicSize<float>;

} // namespace lumistra
