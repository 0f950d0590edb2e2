#pragma once
// Plain rectangles of the engine, given by a corner and a size. The game's own rectangles, which can also be absent, are
// Rect and RectF.

#include <algorithm>

namespace lumistra {

template <class T>
struct BasicBox {
    T x{}, y{}, width{}, height{};

    constexpr T Right() const { return x + width; }
    constexpr T Bottom() const { return y + height; }
    constexpr bool IsEmpty() const { return width <= 0 || height <= 0; }
    constexpr bool Contains(T px, T py) const { return px >= x && px < Right() && py >= y && py < Bottom(); }
    // The smallest that covers both.
    constexpr BasicBox Union(const BasicBox& other) const {
        if (IsEmpty()) return other;
        if (other.IsEmpty()) return *this;
        const T left = std::min(x, other.x), top = std::min(y, other.y);
        return {left, top, std::max(Right(), other.Right()) - left, std::max(Bottom(), other.Bottom()) - top};
    }
    // What both cover, which may be empty.
    constexpr BasicBox Intersection(const BasicBox& other) const {
        const T left = std::max(x, other.x), top = std::max(y, other.y);
        return {left, top, std::min(Right(), other.Right()) - left, std::min(Bottom(), other.Bottom()) - top};
    }

    friend constexpr bool operator==(const BasicBox&, const BasicBox&) = default;
};

using Box = BasicBox<int>;
using BoxF = BasicBox<float>;

} // namespace lumistra
