#pragma once

#include <string>

namespace lumistra {

std::string YearsAndMonths(int months); // "2年3ヶ月", "2 yr 3 mo"; below a year only the months
std::string YearsAndMonths(int years, int months);

} // namespace lumistra
