/*
 * Turns marked values into text, bytes and hash codes by walking the tuples that the types tie
 * from their own numbers. Bytes and hash follow Fields, text follows TextFields, so the order
 * within those tuples fixes the layout of a record. The templates are defined here and not in the
 * header, so a further type needs its own line in the list at the end.
 */
#include "base/MarkedValue.h"

#include "base/Cylinder.h"
#include "base/JString.h"
#include "base/Location.h"
#include "base/Padding.h"
#include "base/Point.h"
#include "base/Rect.h"
#include "base/Size.h"
#include "services/StreamUtil.h"

#include <functional>

namespace lumistra {

template <class Self>
std::string MarkedValue<Self>::ToString() const {
    if (IsEmpty()) return "null";
    std::string text = "( ";
    // The names advance in step with the values, so FIELD_NAMES needs a name for each value of
    // TextFields. A Size of 3 and 4 becomes "( Width:3 Height:4 )".
    auto name = std::begin(Self::FIELD_NAMES);
    const auto append = [&](auto value) { text += std::string(*name++) + ":" + JString::ValueOf(value) + " "; };
    std::apply([&](auto... values) { (append(values), ...); }, Self::TextFields(This()));
    return text + ")";
}

template <class Self>
void MarkedValue<Self>::Serialize(OutputStream& stream) const {
    // Checked before the first number is written, so a failure leaves no partial record in the
    // stream.
    if (IsEmpty()) ThrowNullReference();
    const auto write = [&](auto value) { Codec<decltype(value)>::Write(stream, value); };
    std::apply([&](auto... values) { (write(values), ...); }, Self::Fields(This()));
}

template <class Self>
void MarkedValue<Self>::Deserialize(InputStream& stream) {
    // The tuple holds references, so assigning to value changes the object itself. The fold runs
    // from left to right, which keeps reading in the order of writing.
    const auto read = [&](auto& value) { value = Codec<std::remove_cvref_t<decltype(value)>>::Read(stream); };
    std::apply([&](auto&... values) { (read(values), ...); }, Self::Fields(static_cast<Self&>(*this)));
}

template <class Self>
int MarkedValue<Self>::GetHashCode() const {
    // Starting from the marks keeps the hash in line with Equals. It does not fit ==, which takes
    // two empty values with different numbers as equal.
    std::size_t hash = This().Marks();
    const auto add = [&](auto value) { hash = hash * 31 + std::hash<decltype(value)>()(value); };
    std::apply([&](auto... values) { (add(values), ...); }, Self::Fields(This()));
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
LUMISTRA_MARKED_VALUE(Circle);
LUMISTRA_MARKED_VALUE(CircleF);
LUMISTRA_MARKED_VALUE(Cylinder);
LUMISTRA_MARKED_VALUE(CylinderF);
LUMISTRA_MARKED_VALUE(Location);

} // namespace lumistra
