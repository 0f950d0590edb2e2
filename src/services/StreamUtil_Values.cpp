// How geometry and fixed-point numbers are written and read.

#include "services/StreamUtil.h"

#include "base/Cylinder.h"
#include "base/FixedFloat.h"
#include "base/Location.h"
#include "base/Point.h"
#include "base/Rect.h"
#include "base/Size.h"

namespace lumistra {

namespace {

// The value comes in as a copy, so clearing its flag leaves the caller's object as it was.
void WriteNumbers(OutputStream& stream, auto value) {
    // Decided at compile time: types without an empty_ member skip the assignment. For the others
    // the flag is down before Serialize runs, so the numbers go out as they stand and the flag
    // does not tell that the value was empty.
    if constexpr (requires { value.empty_; }) value.empty_ = false; // its own writer refuses an empty value
    value.Serialize(stream);
}

template <class T>
T ReadNumbers(InputStream& stream) {
    // T needs a default constructor, since Deserialize fills an object that already exists.
    T value;
    value.Deserialize(stream);
    return value;
}

} // namespace

// The type's name is pasted into both functions: Rect gives WriteRect and ReadRect, which
// StreamUtil has to declare.
#define LUMISTRA_VALUE(Type)                                                                                                     \
    void StreamUtil::Write##Type(OutputStream& stream, const Type& value) {                                                      \
        WriteNumbers(stream, value);                                                                                             \
    }                                                                                                                            \
    Type StreamUtil::Read##Type(InputStream& stream) {                                                                           \
        return ReadNumbers<Type>(stream);                                                                                        \
    }

LUMISTRA_VALUE(Vector3D)
LUMISTRA_VALUE(Point)
LUMISTRA_VALUE(PointF)
LUMISTRA_VALUE(Location)
LUMISTRA_VALUE(Circle)
LUMISTRA_VALUE(CircleF)
LUMISTRA_VALUE(Cylinder)
LUMISTRA_VALUE(CylinderF)
LUMISTRA_VALUE(Rect)
LUMISTRA_VALUE(RectF)
LUMISTRA_VALUE(Size)
LUMISTRA_VALUE(SizeF)
LUMISTRA_VALUE(FixedFloat)

Vector3D StreamUtil::ReadVector3D_iOS_OLD(InputStream& stream) {
    // Declarators are evaluated from left to right, so x, y and z leave the stream in that order;
    // as function arguments their order would be unspecified.
    const float x = ReadFloat_iOS_OLD(stream), y = ReadFloat_iOS_OLD(stream), z = ReadFloat_iOS_OLD(stream);
    return {x, y, z};
}

void Codec<FixedFloat>::Write(OutputStream& stream, const FixedFloat& value) {
    StreamUtil::WriteFixedFloat(stream, value);
}
FixedFloat Codec<FixedFloat>::Read(InputStream& stream) {
    return StreamUtil::ReadFixedFloat(stream);
}

} // namespace lumistra
