#include "world/time/YearsAndMonths.h"

#include "world/GameConstants.h"
#include "world/Words.h"

namespace lumistra {

std::string YearsAndMonths(int months) {
    return YearsAndMonths(months / GameConstants::MONTHS_OF_A_YEAR, months % GameConstants::MONTHS_OF_A_YEAR);
}

std::string YearsAndMonths(int years, int months) {
    const std::string rest = Words::LT("<0>ヶ月", months);
    if (years == 0) return rest;
    return (Words::Jp() ? Words::LT("<0>年", years) : Words::LT("<0>年_2", years) + " ") + rest;
}

} // namespace lumistra
