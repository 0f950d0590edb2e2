#pragma once
// The program's own time, calendar dates in the player's zone, and texts for durations.

#include "base/Calendar.h"
#include "base/JTimeZone.h"
#include "base/TimeElements.h"

#include <atomic>
#include <cstdint>
#include <string>

namespace lumistra {

class TimeUtil {
public:
    // Asked of the device once and kept.
    static JTimeZone TimeZone();
    static void SetTimeZone(JTimeZone zone);

    inline static std::atomic<std::int64_t> TimeOffset{0}; // milliseconds that a developer skipped
    static std::int64_t GetTimeMillis();
    static float GetTimeMillisF(); // since the first call, on a clock that never jumps

    // "1日と2時間"; digital "1d 02:03:04".
    static std::string GetTimeText(std::int64_t time, bool digital = false);
    // Clock form without leading parts that are 0, unless they are asked for: "1:05" for 65 seconds, with hour "0:01:05".
    static std::string GetTimeDigital(std::int64_t time, bool hour, bool minute);
    // At most so many units, rounded up: in two units 1:30:01 is "1時間31分". With fig, later units are written even when they
    // are 0, filled up to two signs.
    static std::string GetTimeTextUnit(std::int64_t time, bool useDay, int unitMax, bool fig, char fill);

    static TimeElements GetTimeElements(std::int64_t time) { return TimeElements(std::max<std::int64_t>(0, time)); }
    static Calendar GetCalendar() { return GetCalendar(GetTimeMillis()); }
    static Calendar GetCalendar(std::int64_t time);
    static std::string GetString(std::int64_t time, std::string_view format); // as JCalendar writes it
    static std::int64_t GetCalendarTime(int year, int month, int day, int hour, int minute, int second, int ms);
};

} // namespace lumistra
