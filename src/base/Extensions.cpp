/*
 * Builds fixed-width decimal text from the whole part and the cut-off decimals, each formatted
 * separately.
 */
#include "base/Extensions.h"

#include "base/StringUtil.h"
#include "core/IntMath.h"

#include <cmath>

namespace lumistra {

using util::StringUtil;

std::string Extensions::ToString(double value, int figures, int decimals) {
    // The sign is written apart, so -0.5 keeps its minus although its whole part is 0.
    const double size = std::abs(value);
    const std::string text = StringUtil::FormatString((value < 0 ? "-" : "") + JString::ValueOf(ToLong(size)), figures);
    if (decimals < 1) return text;
    const int digits = ToInt(GetDecimals(size) * std::pow(10, decimals));
    return text + "." + StringUtil::Format(digits, decimals, U'0');
}

} // namespace lumistra
