/*
 * Puts a number of months into words: 27 gives 2 years and 3 months, 24 only the years, and 0
 * still reads as 0 months.
 */
#include "world/time/YearsAndMonths.h"

#include "world/GameConstants.h"
#include "world/Words.h"

namespace lumistra {

std::string YearsAndMonths(int months) {
    const int years = months / GameConstants::MONTHS_OF_A_YEAR, rest = months % GameConstants::MONTHS_OF_A_YEAR;
    if (years == 0) return Words::LT("<0>ヶ月", rest);
    const std::string whole = Words::LT(Words::Jp() ? "<0>年" : "<0>年_2", years);
    return rest == 0 ? whole : whole + (Words::Jp() ? "" : " ") + Words::LT("<0>ヶ月", rest);
}

} // namespace lumistra
