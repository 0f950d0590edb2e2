/*
 * Reads and changes a point in time field by field, in the local time of a zone. The stored date
 * stays in UTC: Get adds the zone's offset and takes the local time apart. Set turns the wanted
 * value into a number of steps from the present one, moves the local time that far and takes the
 * offset off again. The setters of several fields run Set once per field, from the year downwards.
 */
#include "base/JCalendar.h"

#include "base/StringUtil.h"
#include "core/Errors.h"

#include <algorithm>
#include <chrono>

namespace lumistra {

using namespace std::chrono;

namespace {

constexpr std::int64_t SECOND_MS = 1000, MINUTE_MS = 60 * SECOND_MS, HOUR_MS = 60 * MINUTE_MS, DAY_MS = 24 * HOUR_MS;

void CheckYear(std::int64_t year) {
    if (year < 1 || year > 9999) throw OutOfRangeException("a date outside the years 1 to 9999");
}

// The local time of a calendar, taken apart.
struct LocalTime {
    // Rounded down, not towards zero, so that millis stays positive before 1970: local -1 gives
    // day -1 and millis 86399999. Members are filled in the order of declaration, and the other
    // two need day.
    sys_days day;
    year_month_day date;
    std::int64_t millis; // of the day

    explicit LocalTime(std::int64_t local)
        : day(floor<days>(sys_time<milliseconds>(milliseconds(local)))), date(day),
          millis(local - day.time_since_epoch().count() * DAY_MS) {
        // The offset can push a valid UTC time over the edge of year 1 or 9999.
        CheckYear(static_cast<int>(date.year()));
    }
};

// The local time so many months later, on the last day of a month that is too short.
std::int64_t AddMonths(const LocalTime& local, std::int64_t months) {
    const std::int64_t year0 = static_cast<int>(local.date.year()), month0 = static_cast<unsigned>(local.date.month()) - 1;
    const std::int64_t month = year0 * 12 + month0 + months; // counted from year 0
    // Comes before the narrowing casts, and also refuses totals below 12, so that the remainder is
    // never negative.
    CheckYear(month / 12);
    const auto target = year(static_cast<int>(month / 12)) / static_cast<int>(month % 12 + 1);
    year_month_day date = target / local.date.day();
    // 31 January 2023 plus one month: 2023 * 12 + 0 + 1 = 24277, which is year 2023, month 2.
    // There is no 31 February, so it becomes the 28th.
    if (!date.ok()) date = target / last;
    return sys_days(date).time_since_epoch().count() * DAY_MS + local.millis;
}

// How far one step of a field moves the time, for fields of fixed length.
std::int64_t StepOf(int field) {
    switch (field) {
    case JCalendar::DATE:
    case JCalendar::DAY_OF_YEAR:
    case JCalendar::DAY_OF_WEEK: return DAY_MS;
    case JCalendar::AM_PM: return 12 * HOUR_MS;
    case JCalendar::HOUR:
    case JCalendar::HOUR_OF_DAY: return HOUR_MS;
    case JCalendar::MINUTE: return MINUTE_MS;
    case JCalendar::SECOND: return SECOND_MS;
    // Milliseconds. Set has already refused unknown fields by calling Get.
    default: return 1;
    }
}

// The local time so many steps of a field later.
std::int64_t Moved(std::int64_t local, int field, std::int64_t steps) {
    // Years differ in length, so they go by months: 29 February 2024 less one year is 28 February
    // 2023.
    if (field == JCalendar::YEAR) return AddMonths(LocalTime(local), 12 * steps);
    if (field == JCalendar::MONTH) return AddMonths(LocalTime(local), steps);
    return local + steps * StepOf(field);
}

} // namespace

int JCalendar::Get(int field) const {
    const LocalTime local(LocalMillis());
    const int hour = static_cast<int>(local.millis / HOUR_MS);
    switch (field) {
    case YEAR: return static_cast<int>(local.date.year());
    case MONTH: return static_cast<int>(static_cast<unsigned>(local.date.month())) - 1;
    case DATE: return static_cast<int>(static_cast<unsigned>(local.date.day()));
    case DAY_OF_YEAR: return static_cast<int>((local.day - sys_days(local.date.year() / January / 1)).count()) + 1;
    case DAY_OF_WEEK: return static_cast<int>(weekday(local.day).c_encoding()) + 1;
    case AM_PM: return hour >= 12 ? PM : AM;
    // Noon and midnight both give 0, not 12.
    case HOUR: return hour % 12;
    case HOUR_OF_DAY: return hour;
    case MINUTE: return static_cast<int>(local.millis / MINUTE_MS % 60);
    case SECOND: return static_cast<int>(local.millis / SECOND_MS % 60);
    case MILLISECOND: return static_cast<int>(local.millis % SECOND_MS);
    default: throw NotSupportedException("a calendar has no field " + std::to_string(field));
    }
}

void JCalendar::Set(int field, int value) {
    // In 64 bits, as the difference of two ints can overflow. Day 0 set on 15 March is -15 steps,
    // to the last day of February. SUNDAY set on a Wednesday is 1 - 4 = -3 days.
    const std::int64_t steps = static_cast<std::int64_t>(value) - Get(field);
    const JDate local(Moved(LocalMillis(), field, steps)); // fails where that is no date
    // The range is checked again in UTC. If either check throws, date_ keeps its old value.
    date_.SetTime(local.GetTime() - timezone_.UtcOffset());
}

// The day comes last because it is counted within the month that is then set: 31 set while still
// in February would run on into March. If one step throws, the fields set before it stay changed.
void JCalendar::Set(int year, int month, int date) {
    Set(YEAR, year);
    Set(MONTH, month);
    Set(DATE, date);
}

// Seconds and milliseconds keep their old values.
void JCalendar::Set(int year, int month, int date, int hourOfDay, int minute) {
    Set(year, month, date);
    Set(HOUR_OF_DAY, hourOfDay);
    Set(MINUTE, minute);
}

void JCalendar::Set(int year, int month, int date, int hourOfDay, int minute, int second) {
    Set(year, month, date, hourOfDay, minute);
    Set(SECOND, second);
}

// At an offset of +9 hours the time becomes FIRST, which reads as 09:00 local time; at -5 hours it
// becomes FIRST plus 5 hours, which reads as midnight.
void JCalendar::Clear() {
    // East of Greenwich midnight would lie before the first date.
    date_.SetTime(std::max(JDate::FIRST, JDate::FIRST - timezone_.UtcOffset()));
}

std::string JCalendar::GetString(std::string_view format) const {
    static constexpr const char* WEEKDAYS[] = {"Sun.", "Mon.", "Tue.", "Wed.", "Thu.", "Fri.", "Sat."};
    static constexpr const char* WEEKDAYS_JA[] = {"日", "月", "火", "水", "木", "金", "土"};
    std::string text(format);
    // The brackets belong to the token, so "[M]" does not match inside "[MM]". Case matters too:
    // "[MM]" is the month, "[mm]" the minute.
    const auto fill = [&text](std::string_view token, const std::string& value) {
        text = util::StringUtil::Replace(text, token, value);
    };
    const auto number = [&fill](std::string_view token, int value, int width) {
        fill(token, util::StringUtil::Format(value, width, U'0'));
    };
    // Get counts Sunday as 1, the tables below have it at index 0.
    const int hour = Get(HOUR_OF_DAY), weekday = Get(DAY_OF_WEEK) - 1;
    number("[YYYY]", Get(YEAR), 4);
    number("[YY]", Get(YEAR) % 100, 2);
    number("[MM]", Get(MONTH) + 1, 2);
    number("[M]", Get(MONTH) + 1, 1);
    number("[DD]", Get(DATE), 2);
    number("[D]", Get(DATE), 1);
    number("[HH]", hour, 2);
    number("[H]", hour, 1);
    number("[hh]", hour % 12, 2);
    number("[h]", hour % 12, 1);
    fill("[ap]", hour >= 12 ? "PM" : "AM");
    number("[mm]", Get(MINUTE), 2);
    number("[m]", Get(MINUTE), 1);
    number("[ss]", Get(SECOND), 2);
    number("[s]", Get(SECOND), 1);
    number("[ms]", Get(MILLISECOND), 3);
    fill("[w]", WEEKDAYS[weekday]);
    fill("[wj]", WEEKDAYS_JA[weekday]);
    fill("[we]", WEEKDAYS[weekday]);
    for (const std::string_view token : {"[tz]", "[tzs]", "[tzd]"}) fill(token, timezone_.GetID());
    fill("[date]", std::to_string(GetTimeInMillis()));
    return text;
}

} // namespace lumistra
