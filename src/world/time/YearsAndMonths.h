#pragma once

#include <string>

namespace lumistra {

std::string YearsAndMonths(int months); // "2年3ヶ月", "2 yr 3 mo"; without what is 0

} // namespace lumistra
