/*
 * Holds the parts of the vector that need the square root or the streams. Writing and reading both
 * go through x, y, z in that order, which has to stay the same on both sides.
 */
#include "base/Vector3D.h"

#include "base/FastMath.h"
#include "core/Errors.h"
#include "services/StreamUtil.h"

namespace lumistra {

void Vector3D::Normalize() {
    if (x_ == 0 && y_ == 0 && z_ == 0) throw ArithmeticException();
    const float length = FastMath::Sqrt(Dot(*this));
    if (length != 0) *this = *this / length; // 0 also where the squares are too small for a float
}

void Vector3D::Serialize(OutputStream& stream) const {
    for (const float value : {x_, y_, z_}) StreamUtil::WriteFloat(stream, value);
}

void Vector3D::Deserialize(InputStream& stream) {
    for (float* value : {&x_, &y_, &z_}) *value = StreamUtil::ReadFloat(stream);
}

} // namespace lumistra
