#include "base/TimeUtil.h"

#include "base/ClockTime.h"
#include "base/Hooks.h"
#include "base/JCalendar.h"
#include "base/StringUtil.h"
#include "engine/Clock.h"

#include <algorithm>
#include <array>
#include <memory>

namespace lumistra {

using util::StringUtil;

namespace {

std::shared_ptr<const JTimeZone> timezone; // exchanged whole

std::string Unit(std::string_view pattern, const std::string& number) {
    return StringUtil::Replace(TranslateText(pattern), number);
}
std::string Unit(std::string_view pattern, int count) {
    return Unit(pattern, std::to_string(count));
}

std::string Two(std::int64_t value) {
    return StringUtil::Format(value, 2, U'0');
}

constexpr int UNITS = 4; // days, hours, minutes, seconds
constexpr std::int64_t UNIT_SECONDS[UNITS] = {86400, 3600, 60, 1};
using UnitCounts = std::array<std::int64_t, UNITS>;

// Counts one more of the last unit. Where that makes it full, it goes into the unit above, up to the first one.
void RoundUp(UnitCounts& counts, int first, int last) {
    ++counts[last];
    for (int i = last; i > first && counts[i] * UNIT_SECONDS[i] >= UNIT_SECONDS[i - 1]; --i) {
        if (i < last && counts[i - 1] == 0) break; // 24 hours become a day only beside other days
        ++counts[i - 1];
        counts[i] = 0;
    }
}

// The seconds in at most so many units, from the first one that they fill. What is cut off rounds the last one up: in two units
// 1:30:01 becomes 1 hour 31 minutes, 23:59:30 becomes 24 hours.
UnitCounts CountUnits(std::int64_t seconds, bool useDay, int unitMax) {
    const int first = useDay ? 0 : 1;
    UnitCounts counts{};
    for (int i = first, used = 0; i < UNITS && seconds > 0; ++i) {
        counts[i] = seconds / UNIT_SECONDS[i];
        seconds %= UNIT_SECONDS[i];
        if (used > 0 || counts[i] > 0) ++used;
        if (used != unitMax) continue;
        if (seconds > 0) RoundUp(counts, first, i);
        break;
    }
    return counts;
}

} // namespace

JTimeZone TimeUtil::TimeZone() {
    std::shared_ptr<const JTimeZone> zone = std::atomic_load(&timezone);
    if (!zone) {
        zone = std::make_shared<const JTimeZone>(JTimeZone::GetDefault());
        std::atomic_store(&timezone, zone);
    }
    return *zone;
}

void TimeUtil::SetTimeZone(JTimeZone zone) {
    std::atomic_store(&timezone, std::make_shared<const JTimeZone>(std::move(zone)));
}

std::int64_t TimeUtil::GetTimeMillis() {
    return ClockTime::GetTime() + TimeOffset;
}

float TimeUtil::GetTimeMillisF() {
    static const long long start = engine::Clock::SteadyNanos();
    return static_cast<float>(engine::Clock::SteadyNanos() - start) / 1e6f;
}

std::string TimeUtil::GetTimeText(std::int64_t time, bool digital) {
    const TimeElements t(std::max<std::int64_t>(0, time));
    if (digital) {
        const std::string clock = Two(t.Hour()) + ":" + Two(t.Minute()) + ":" + Two(t.Second());
        return t.Days() > 0 ? std::to_string(t.Days()) + "d " + clock : clock;
    }
    if (t.Days() > 0) return Unit("<0>日", t.Days()) + (t.Hour() != 0 ? Unit("と<0>時間", t.Hour()) : "");
    if (t.Hour() != 0) return Unit("<0>時間", t.Hour()) + (t.Minute() != 0 ? Unit("と<0>分", t.Minute()) : "");
    if (t.Minute() != 0) return Unit("<0>分", t.Minute()) + (t.Second() != 0 ? Unit("と<0>秒", t.Second()) : "");
    return Unit("<0>秒", t.Second());
}

std::string TimeUtil::GetTimeDigital(std::int64_t time, bool hour, bool minute) {
    const TimeElements t(std::max<std::int64_t>(0, time));
    const std::string minuteSecond = ":" + Two(t.Minute()) + ":" + Two(t.Second());
    if (t.Days() > 0) return std::to_string(t.Days()) + "d " + Two(t.Hour()) + minuteSecond;
    if (t.Hour() != 0 || hour) return std::to_string(t.Hour()) + minuteSecond;
    if (t.Minute() != 0 || minute) return std::to_string(t.Minute()) + ":" + Two(t.Second());
    return Two(t.Second());
}

std::string TimeUtil::GetTimeTextUnit(std::int64_t time, bool useDay, int unitMax, bool fig, char fill) {
    static constexpr const char* PATTERNS[UNITS] = {"<0>日", "<0>時間", "<0>分", "<0>秒"};
    const UnitCounts counts = CountUnits(std::max<std::int64_t>(0, time) / 1000, useDay, unitMax);
    std::string text;
    int written = 0;
    for (int i = 0; i < UNITS && written < unitMax; ++i) {
        const bool isFirst = written == 0, showsZero = isFirst ? i == UNITS - 1 : fig;
        if (counts[i] == 0 && !showsZero) continue;
        if (!isFirst && !IsJapanese()) text += ' ';
        const std::string number =
            fig && !isFirst ? StringUtil::Format(counts[i], 2, static_cast<char32_t>(fill)) : std::to_string(counts[i]);
        text += Unit(PATTERNS[i], number);
        ++written;
    }
    return text;
}

Calendar TimeUtil::GetCalendar(std::int64_t time) {
    JCalendar calendar(TimeZone());
    calendar.SetTimeInMillis(std::max<std::int64_t>(0, time));
    return Calendar(calendar);
}

std::string TimeUtil::GetString(std::int64_t time, std::string_view format) {
    JCalendar calendar(TimeZone());
    calendar.SetTimeInMillis(time);
    return calendar.GetString(format);
}
std::int64_t TimeUtil::GetCalendarTime(int year, int month, int day, int hour, int minute, int second, int ms) {
    JCalendar calendar(TimeZone());
    calendar.Set(year, month - 1, day, hour, minute, second);
    calendar.Set(JCalendar::MILLISECOND, ms);
    return calendar.GetTimeInMillis();
}

} // namespace lumistra
