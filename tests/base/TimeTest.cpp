/*
 * Tests time zones, calendars, the texts for durations and the clock that follows the server's
 * time. Times are milliseconds, counted from 1970 where they name a moment. The clock tests put a
 * ManualClock in place of the real one and move it themselves, so hours pass at once.
 */
#include "base/ClockTime.h"
#include "base/Hooks.h"
#include "base/JCalendar.h"
#include "base/JLocale.h"
#include "base/JThread.h"
#include "base/JavaPlugin.h"
#include "base/TimeUtil.h"
#include "core/Errors.h"
#include "engine/Clock.h"

#include <gtest/gtest.h>

#include <atomic>

namespace lumistra {
namespace {

constexpr std::int64_t SECOND = 1000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

// Set takes no milliseconds, so the calendar starts from time 0 to have none left over from the
// present moment.
JCalendar Tokyo(int year, int month, int day, int hour = 0, int minute = 0) {
    JCalendar calendar(JTimeZone("Asia/Tokyo"));
    calendar.SetTimeInMillis(0);
    calendar.Set(year, month, day, hour, minute, 0);
    return calendar;
}

std::string Date(const JCalendar& calendar) {
    return calendar.GetString("[YYYY]-[MM]-[DD] [HH]:[mm]");
}

TEST(JavaPlugin, KnowsTheOffsetsOfItsTable) {
    // The offsets leave out summer time: Los Angeles has -8 hours. In the Etc names the sign is
    // reversed, so GMT+5 is five hours behind. Names are matched by case, and an unknown one gives
    // 0.
    for (const auto& [id, offset] : {std::pair("Asia/Tokyo", 32400000),
                                     {"America/Los_Angeles", -28800000},
                                     {"Etc/GMT+5", -18000000},
                                     {"Etc/GMT-5", 18000000},
                                     {"Asia/Kathmandu", 20700000},
                                     {"Mideast/Riyadh88", 11220000},
                                     {"PST", -28800000},
                                     {"asia/tokyo", 0},
                                     {"Europe/Kyiv", 0},
                                     {"", 0}}) {
        EXPECT_EQ(JavaPlugin::GetUtcOffset(id), offset) << id;
    }
}

TEST(JCalendar, ReadsFieldsInItsZone) {
    JCalendar calendar = Tokyo(2015, JCalendar::JULY, 5, 0, 30);
    EXPECT_EQ(calendar.Get(JCalendar::DAY_OF_WEEK), JCalendar::SUNDAY);
    // The first six months of 2015 have 181 days, and 181 + 5 = 186.
    EXPECT_EQ(calendar.Get(JCalendar::DAY_OF_YEAR), 186);
    EXPECT_EQ(calendar.GetString("[YY] [M]/[D] [h][ap] [w][wj] [tz]"), "15 7/5 0AM Sun.日 Asia/Tokyo");
    calendar.SetTimeZone(JTimeZone("America/New_York"));
    // 0:30 in Tokyo is 15:30 of the day before in Greenwich. New York is taken as five hours
    // behind that, even in July.
    EXPECT_EQ(Date(calendar), "2015-07-04 10:30");
    EXPECT_THROW(calendar.Get(3), NotSupportedException);
    EXPECT_THROW(calendar.Set(JCalendar::YEAR, 70000), OutOfRangeException);
}

TEST(JCalendar, CarriesAndClamps) {
    JCalendar calendar = Tokyo(2015, JCalendar::JANUARY, 31, 10);
    // February 2015 has no 31st, so the day is clamped to 28 instead of running on into March.
    calendar.Set(JCalendar::MONTH, JCalendar::FEBRUARY);
    EXPECT_EQ(Date(calendar), "2015-02-28 10:00");
    // Day 0 is the day before the first, which leads back into January.
    calendar.Set(JCalendar::DATE, 0);
    EXPECT_EQ(Date(calendar), "2015-01-31 10:00");
    calendar.Add(JCalendar::HOUR_OF_DAY, 25);
    EXPECT_EQ(Date(calendar), "2015-02-01 11:00");
    // Months count from 0, so 12 is January of the next year.
    calendar.Set(JCalendar::MONTH, 12);
    EXPECT_EQ(Date(calendar), "2016-01-01 11:00");
    JCalendar leap = Tokyo(2016, JCalendar::FEBRUARY, 29);
    leap.Add(JCalendar::YEAR, 1);
    EXPECT_EQ(Date(leap), "2017-02-28 00:00");
    // A change that fails leaves the calendar as it was, which the next line checks.
    EXPECT_THROW(leap.Set(JCalendar::YEAR, 10000), OutOfRangeException);
    EXPECT_EQ(Date(leap), "2017-02-28 00:00");
    leap.Clear();
    EXPECT_EQ(leap.Get(JCalendar::YEAR), 1);
    // SetTime accepts this moment, but in Tokyo it is already the year 10000, so reading the year
    // throws.
    leap.SetTime(JDate(253402300799999)); // the last moment of 9999, in Greenwich
    EXPECT_THROW(leap.Get(JCalendar::YEAR), OutOfRangeException);
    leap.SetTime(JDate(253402300799999 - 9 * 3600000)); // the last moment of 9999 in Tokyo
    EXPECT_THROW(leap.Add(JCalendar::SECOND, 1), OutOfRangeException);
    EXPECT_EQ(leap.Get(JCalendar::YEAR), 9999);
}

// Here 29 February 2015 runs on to 1 March, unlike in JCalendar, which clamps. Months count from 1
// in this class, hence 3 * 100 + 1 = 301.
TEST(Calendar, CorrectsDatesThatDoNotExist) {
    Calendar date(2015, 2, 29, 1, 2, 3, 4);
    EXPECT_EQ(date.Month() * 100 + date.Day(), 301);
    date.SetDeyOfWeek(date.DeyOfWeek());
    EXPECT_EQ(date.Day(), 1);
    EXPECT_EQ(TimeUtil::GetCalendar(date.GetTime()).Milisecond(), 4);
}

TEST(TimeElements, CarryOverTheirParts) {
    TimeElements time(DAY + HOUR + MINUTE + SECOND + 1);
    EXPECT_EQ(time.GetTime(), DAY + HOUR + MINUTE + SECOND + 1);
    // 25 hours are one day and one hour, so the single day becomes two and the hour 1.
    time.SetHour(25);
    EXPECT_EQ(time.Days() * 100 + time.Hour(), 201);
}

TEST(TimeUtil, TellsDurations) {
    // The text stops after the two largest units, so the three seconds are left out.
    EXPECT_EQ(TimeUtil::GetTimeText(HOUR + 2 * MINUTE + 3 * SECOND), "1時間と2分");
    EXPECT_EQ(TimeUtil::GetTimeText(0), "0秒");
    EXPECT_EQ(TimeUtil::GetTimeText(DAY + HOUR + MINUTE + SECOND, true), "1d 01:01:01");
    // Leading units that are zero are left out: 5 seconds give just "05". The second argument
    // forces the hours to appear and the third the minutes. A negative time counts as 0.
    EXPECT_EQ(TimeUtil::GetTimeDigital(65000, false, false), "1:05");
    EXPECT_EQ(TimeUtil::GetTimeDigital(5000, false, false), "05");
    EXPECT_EQ(TimeUtil::GetTimeDigital(5000, true, false), "0:00:05");
    EXPECT_EQ(TimeUtil::GetTimeDigital(-1, false, true), "0:00");
}

TEST(TimeUtil, RoundsTheLastUnitUp) {
    // The one second beyond 30 minutes does not fit into two units and lifts the minutes to 31.
    EXPECT_EQ(TimeUtil::GetTimeTextUnit(HOUR + 30 * MINUTE + SECOND, true, 2, false, '0'), "1時間31分");
    // Rounding 59 minutes up carries into the hours, which go to 24 and not on to a day. The
    // fourth argument keeps the empty minutes and pads them; without it, as in the next case,
    // units that are zero vanish.
    EXPECT_EQ(TimeUtil::GetTimeTextUnit(23 * HOUR + 59 * MINUTE + 30 * SECOND, true, 2, true, '0'), "24時間00分");
    EXPECT_EQ(TimeUtil::GetTimeTextUnit(2 * DAY - 30 * SECOND, true, 3, false, '0'), "2日");
    EXPECT_EQ(TimeUtil::GetTimeTextUnit(59 * MINUTE + 30 * SECOND, true, 1, false, '0'), "1時間");
    // Without days, their hours are added to the rest: 2 * 24 + 5 = 53.
    EXPECT_EQ(TimeUtil::GetTimeTextUnit(2 * DAY + 5 * HOUR, false, 4, false, '0'), "53時間");
    EXPECT_EQ(TimeUtil::GetTimeTextUnit(0, true, 2, false, '0'), "0秒");
}

TEST(ClockTime, DoesNotFollowAClockThatIsTurned) {
    constexpr long long START = 1000 * DAY;
    engine::ManualClock clock(START);
    EXPECT_EQ(ClockTime::GetTime(), START);
    ClockTime::SetTime(1000000, 10);
    clock.Advance(100);
    EXPECT_EQ(ClockTime::GetTime(), 1000100);
    // Turning the wall clock back by an hour changes nothing: the time given out does not go
    // backward.
    clock.SetWall(START - HOUR);
    EXPECT_EQ(ClockTime::GetTime(), 1000100);
    // Of a leap forward by an hour, just 1000 milliseconds are counted.
    clock.SetWall(START + HOUR);
    EXPECT_EQ(ClockTime::GetTime(), 1001100);
    TimeUtil::TimeOffset = 5;
    EXPECT_EQ(TimeUtil::GetTimeMillis(), 1001105);
    EXPECT_TRUE(JThread::EndAll(60'000));
}

TEST(ClockTime, AsksTheServerUntilItAnswersOrHasNoTime) {
    // Static, because the hook below captures nothing, and atomic, because the test's thread and
    // the asking one both use it.
    static std::atomic<int> asked{0};
    engine::ManualClock clock;
    hooks.requestServerTime = [] {
        // Three timeouts are each followed by another try; the 404 of the fourth ends the asking.
        if (++asked < 4) throw IOException("timeout");
        throw IOException("404 Not Found");
    };
    ClockTime::SetTime(1000, 1000 * SECOND);
    // The loop below moves the clock by exactly the time the asking thread wants to sleep, so the
    // pauses between tries take no real time.
    ClockTime::UpdateServerTime();
    ClockTime::UpdateServerTime(); // one at a time
    while (ClockTime::IsServerConnection()) clock.Advance(clock.AwaitSleeper());
    EXPECT_EQ(asked, 4);
    EXPECT_TRUE(JThread::EndAll(60'000));
}

TEST(JLocale, PrintsAndCompares) {
    EXPECT_EQ(JLocale("ja").ToString(), "ja");
    // Language and country are joined by a hyphen, and a locale without a country prints the
    // language alone.
    EXPECT_EQ(JLocale::US.ToString(), "en-US");
    EXPECT_EQ(JLocale("en", "US"), JLocale::US);
    EXPECT_EQ(JLocale::GetDefault(), JLocale::JAPAN);
}

} // namespace
} // namespace lumistra
