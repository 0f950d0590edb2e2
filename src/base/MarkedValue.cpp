#include "base/MarkedValue.h"

#include "base/Padding.h"
#include "base/Point.h"
#include "base/Rect.h"
#include "base/Size.h"

namespace lumistra {

template <class Self>
int MarkedValue<Self>::GetHashCode() const {
    const auto addHash = [](std::size_t hash, auto value) { return hash * 31 + std::hash<decltype(value)>()(value); };
    const std::size_t hash = std::apply(
        [&](auto... fields) {
            std::size_t sum = This().Marks();
            ((sum = addHash(sum, fields)), ...);
            return sum;
        },
        Self::Fields(This()));
    return static_cast<int>(hash ^ (hash >> 32));
}

// The type is completed first, as its own base refers to it.
#define LUMISTRA_MARKED_VALUE(Type)                                                                                              \
    static_assert(std::is_trivially_copyable_v<Type>);                                                                           \
    template struct MarkedValue<Type>

LUMISTRA_MARKED_VALUE(Point);
LUMISTRA_MARKED_VALUE(PointF);
LUMISTRA_MARKED_VALUE(Size);
LUMISTRA_MARKED_VALUE(SizeF);
LUMISTRA_MARKED_VALUE(Rect);
LUMISTRA_MARKED_VALUE(RectF);
LUMISTRA_MARKED_VALUE(Padding);
LUMISTRA_MARKED_VALUE(PaddingF);

} // namespace lumistra
