/*
 * Takes a new date from the system clock and keeps set times within FIRST and LAST.
 */
#include "base/JDate.h"

#include "base/JSystem.h"
#include "core/Errors.h"

namespace lumistra {

JDate::JDate() : time_(JSystem::CurrentTimeMillis()) {}

void JDate::SetTime(std::int64_t time) {
    // Thrown before the assignment, so the old time stays.
    if (time < FIRST || time > LAST) throw OutOfRangeException("a date outside the years 1 to 9999");
    time_ = time;
}

} // namespace lumistra
