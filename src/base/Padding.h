/*
 * Keeps four independent margins and sums them into the extra width and height around a thing.
 * Text form, records, equality and hash come from MarkedValue, which reaches the numbers through
 * Fields; changing the order there changes the stored record.
 */
#pragma once
// The four margins around something: Padding in whole numbers, PaddingF in fractions.

#include "base/MarkedValue.h"
#include "base/Size.h"

#include <concepts>

namespace lumistra {

template <class T>
struct BasicPadding : MarkedValue<BasicPadding<T>> {
    T Left = 0, Top = 0, Right = 0, Bottom = 0;
    bool empty_ = false;

    constexpr BasicPadding() = default;
    explicit constexpr BasicPadding(T all) : BasicPadding(all, all, all, all) {}
    constexpr BasicPadding(T left, T top, T right, T bottom, bool empty = false)
        : Left(left), Top(top), Right(right), Bottom(bottom), empty_(empty) {}
    // Whole margins convert by themselves, but fractions must be converted explicitly because they
    // are cut toward zero: 2.7 becomes 2 and -2.7 becomes -2. The mark is carried over in both
    // directions.
    template <class U>
    explicit(std::floating_point<U>) constexpr BasicPadding(const BasicPadding<U>& padding)
        : BasicPadding(ConvertTo<T>(padding.Left), ConvertTo<T>(padding.Top), ConvertTo<T>(padding.Right),
                       ConvertTo<T>(padding.Bottom), padding.empty_) {}

    // Neither Set touches the mark, so an empty padding stays empty whatever numbers it is given.
    constexpr void Set(T all) { Set(all, all, all, all); }
    constexpr void Set(T left, T top, T right, T bottom) {
        Left = left;
        Top = top;
        Right = right;
        Bottom = bottom;
    }

    // What the margins add to the thing that they surround.
    constexpr BasicSize<T> Size() const { return {Left + Right, Top + Bottom}; }

    static constexpr const char* FIELD_NAMES[] = {"Left", "Top", "Right", "Bottom"};
    static constexpr auto Fields(auto& padding) { return std::tie(padding.Left, padding.Top, padding.Right, padding.Bottom); }
};

using Padding = BasicPadding<int>;
using PaddingF = BasicPadding<float>;

} // namespace lumistra
