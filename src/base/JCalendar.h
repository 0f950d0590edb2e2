#pragma once
// A date in a time zone, read and changed field by field. Values beyond a field's range carry on: day 0 is the last day of
// the month before.

#include "base/JDate.h"
#include "base/JTimeZone.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace lumistra {

class JCalendar {
public:
    static constexpr int YEAR = 1, MONTH = 2, DATE = 5, DAY_OF_MONTH = 5, DAY_OF_YEAR = 6, DAY_OF_WEEK = 7, AM_PM = 9, HOUR = 10,
                         HOUR_OF_DAY = 11, MINUTE = 12, SECOND = 13, MILLISECOND = 14;
    static constexpr int SUNDAY = 1, MONDAY = 2, TUESDAY = 3, WEDNESDAY = 4, THURSDAY = 5, FRIDAY = 6, SATURDAY = 7;
    static constexpr int JANUARY = 0, FEBRUARY = 1, MARCH = 2, APRIL = 3, MAY = 4, JUNE = 5, JULY = 6, AUGUST = 7, SEPTEMBER = 8,
                         OCTOBER = 9, NOVEMBER = 10, DECEMBER = 11;
    static constexpr int AM = 0, PM = 1;

    JCalendar() : JCalendar(JTimeZone::GetDefault()) {}
    explicit JCalendar(JTimeZone zone) : timezone_(std::move(zone)) {}
    static JCalendar GetInstance() { return JCalendar(); }
    static JCalendar GetInstance(JTimeZone zone) { return JCalendar(std::move(zone)); }

    int Get(int field) const; // months count from 0, days of the week from 1 for Sunday
    void Set(int field, int value);
    void Add(int field, int value) { Set(field, Get(field) + value); }
    void Set(int year, int month, int date);
    void Set(int year, int month, int date, int hourOfDay, int minute);
    void Set(int year, int month, int date, int hourOfDay, int minute, int second);
    void Clear(); // midnight of the first day of year 1

    std::int64_t GetTimeInMillis() const { return date_.GetTime(); }
    void SetTimeInMillis(std::int64_t millis) { date_.SetTime(millis); }
    JDate GetTime() const { return date_; }
    void SetTime(JDate date) { date_ = date; }
    const JTimeZone& GetTimeZone() const { return timezone_; }
    void SetTimeZone(JTimeZone zone) { timezone_ = std::move(zone); }

    bool After(const JCalendar& when) const { return when.GetTimeInMillis() < GetTimeInMillis(); }
    bool Before(const JCalendar& when) const { return GetTimeInMillis() < when.GetTimeInMillis(); }
    friend bool operator==(const JCalendar& a, const JCalendar& b) { return a.date_ == b.date_; }

    // The format with tokens such as "[YYYY]", "[MM]", "[DD]", "[HH]", "[mm]", "[ss]" filled in.
    std::string GetString(std::string_view format) const;

private:
    std::int64_t LocalMillis() const { return GetTimeInMillis() + timezone_.UtcOffset(); }

    JDate date_;
    JTimeZone timezone_;
};

} // namespace lumistra
