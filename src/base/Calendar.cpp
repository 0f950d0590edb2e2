/*
 * Fills the calendar's fields by way of a JCalendar. Set puts the values in, lets it carry the
 * excess, and Read takes all fields back, the day of the week included. The two count differently,
 * so months and weekdays are shifted by one on the way.
 */
#include "base/Calendar.h"

#include "base/JCalendar.h"
#include "base/TimeUtil.h"

namespace lumistra {

Calendar::Calendar(int year, int month, int day, int hour, int minute, int second, int milisecond) {
    Set(year, month, day, hour, minute, second, milisecond);
}

void Calendar::Set(int year, int month, int day, int hour, int minute, int second, int milisecond) {
    JCalendar calendar; // carries on what is too much for a field
    calendar.Set(year, month - 1, day, hour, minute, second);
    calendar.Set(JCalendar::MILLISECOND, milisecond);
    Read(calendar);
}

void Calendar::Read(const JCalendar& calendar) {
    // The narrow types suffice because the values are read after carrying; only the year must
    // itself fit into 16 bits.
    year_ = static_cast<std::int16_t>(calendar.Get(JCalendar::YEAR));
    month_ = static_cast<std::int8_t>(calendar.Get(JCalendar::MONTH) + 1);
    day_ = static_cast<std::int8_t>(calendar.Get(JCalendar::DATE));
    deyOfWeek_ = static_cast<std::int8_t>(calendar.Get(JCalendar::DAY_OF_WEEK) - 1);
    hour_ = static_cast<std::int8_t>(calendar.Get(JCalendar::HOUR_OF_DAY));
    minute_ = static_cast<std::int8_t>(calendar.Get(JCalendar::MINUTE));
    second_ = static_cast<std::int8_t>(calendar.Get(JCalendar::SECOND));
    milisecond_ = static_cast<std::int16_t>(calendar.Get(JCalendar::MILLISECOND));
}

std::int64_t Calendar::GetTime() const {
    // The month goes out counted from 1, without the shift that Set makes.
    return TimeUtil::GetCalendarTime(year_, month_, day_, hour_, minute_, second_, milisecond_);
}

} // namespace lumistra
