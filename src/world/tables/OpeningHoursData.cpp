/*
 * Tells whether any opening hours are still marked as new, clears those marks, and puts hours into
 * words.
 */
#include "world/tables/OpeningHoursData.h"

#include "world/AppData.h"
#include "world/Words.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

bool OpeningHoursData::IsExistNew() {
    return std::ranges::any_of(AppData::GetInstance().tables.openingHoursData_, &OpeningHoursData::new_);
}

void OpeningHoursData::ForgetNew() {
    for (OpeningHoursData& hours : AppData::GetInstance().tables.openingHoursData_) hours.new_ = false;
}

bool OpeningHoursData::NeverCloses() const {
    constexpr int ALL_DAY = 24;
    // Only the distance counts: 0 and 24 give 24 and never close, 9 and 20 give 11 and do.
    return std::abs(close_hour_ - open_hour_) >= ALL_DAY;
}

std::string OpeningHoursData::GetOpeningHourStr() const {
    if (NeverCloses()) return Words::LT("24時間営業");
    return Words::LT("<0>:00〜<1>:00", std::to_string(open_hour_) + "\t" + std::to_string(close_hour_));
}

} // namespace lumistra
