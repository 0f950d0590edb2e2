/*
 * Keeps a date as separate small fields that are always replaced together. Each single setter
 * passes its new value and the other stored ones to Set, which works out the whole date again.
 * Changing one field can therefore change others, and the order of setters matters: from 31
 * January, SetMonth(2) lands in March.
 */
#pragma once
// A local date and time, field by field: months from 1, days of the week from 0 for Sunday.

#include <cstdint>

namespace lumistra {

class JCalendar;

class Calendar {
public:
    // Month 0 and day 0 are no date, so call the full Set before any single setter, which would
    // reuse these zeros.
    Calendar() = default;
    Calendar(int year, int month, int day, int hour, int minute, int second, int milisecond);
    explicit Calendar(const JCalendar& calendar) { Read(calendar); }

    void Set(int year, int month, int day, int hour, int minute, int second, int milisecond);
    std::int64_t GetTime() const; // milliseconds since 1970

    int Year() const { return year_; }
    int Month() const { return month_; }
    int Day() const { return day_; }
    int Hour() const { return hour_; }
    int Minute() const { return minute_; }
    int Second() const { return second_; }
    int Milisecond() const { return milisecond_; }
    int DeyOfWeek() const { return deyOfWeek_; }
    void SetYear(int year) { Set(year, month_, day_, hour_, minute_, second_, milisecond_); }
    void SetMonth(int month) { Set(year_, month, day_, hour_, minute_, second_, milisecond_); }
    void SetDay(int day) { Set(year_, month_, day, hour_, minute_, second_, milisecond_); }
    void SetHour(int hour) { Set(year_, month_, day_, hour, minute_, second_, milisecond_); }
    void SetMinute(int minute) { Set(year_, month_, day_, hour_, minute, second_, milisecond_); }
    void SetSecond(int second) { Set(year_, month_, day_, hour_, minute_, second, milisecond_); }
    void SetMilisecond(int milisecond) { Set(year_, month_, day_, hour_, minute_, second_, milisecond); }
    // From a Friday (5) to Sunday (0) it is (0 - 5 + 7) % 7 = 2 days. Expects 0 to 6; a day past
    // the month's end is carried over by Set.
    void SetDeyOfWeek(int value) { SetDay(day_ + (value - deyOfWeek_ + 7) % 7); } // this day or a later one

private:
    void Read(const JCalendar& calendar);

    std::int16_t year_ = 0;
    std::int8_t month_ = 0, day_ = 0, hour_ = 0, minute_ = 0, second_ = 0;
    std::int16_t milisecond_ = 0;
    std::int8_t deyOfWeek_ = 0;
};

} // namespace lumistra
