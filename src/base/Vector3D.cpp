#include "base/Vector3D.h"

#include "base/FastMath.h"
#include "core/Errors.h"

namespace lumistra {

void Vector3D::Normalize() {
    if (x_ == 0 && y_ == 0 && z_ == 0) throw ArithmeticException();
    const float length = FastMath::Sqrt(Dot(*this));
    if (length != 0) *this = *this / length;
}

} // namespace lumistra
