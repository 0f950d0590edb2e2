/*
 * Holds the two conversions that throw on input outside their range instead of returning a value.
 */
#include "base/FastMath.h"

#include "base/JString.h"
#include "core/Errors.h"
#include "core/IntMath.h"

namespace lumistra {

float FastMath::Asin(float a) {
    if (a < -1 || a > 1) throw ArithmeticException("asin OutOfRange:" + JString::ValueOf(a) + " / [-1, 1]");
    // Not-a-number passes both comparisons above, so it needs its own test.
    if (std::isnan(a)) throw ArgumentException();
    return JMath::ToDegrees(std::asin(double(a)));
}

int FastMath::FloatToInnerInt(float v) {
    constexpr float LIMIT = 2147483648.0f;
    const float scaled = v * 4096;
    if (scaled > LIMIT || scaled < -LIMIT) throw ArgumentException();
    // With 12 binary places, 1.5 becomes 6144.
    return ToInt(scaled);
}

} // namespace lumistra
