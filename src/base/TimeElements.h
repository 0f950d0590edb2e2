#pragma once
// A duration taken apart into days, hours, minutes, seconds and milliseconds. What is too much for a part carries on.

#include <cstdint>

namespace lumistra {

class TimeElements {
public:
    TimeElements() = default;
    explicit TimeElements(std::int64_t millis) { Set(millis); }

    void Set(std::int64_t millis);
    void Set(int days, int hour, int minute, int second, int milisecond);
    std::int64_t GetTime() const;

    int Days() const { return days_; }
    int Hour() const { return hour_; }
    int Minute() const { return minute_; }
    int Second() const { return second_; }
    int Milisecond() const { return milisecond_; }
    void SetDays(int days) { Set(days, hour_, minute_, second_, milisecond_); }
    void SetHour(int hour) { Set(days_, hour, minute_, second_, milisecond_); }
    void SetMinute(int minute) { Set(days_, hour_, minute, second_, milisecond_); }
    void SetSecond(int second) { Set(days_, hour_, minute_, second, milisecond_); }
    void SetMilisecond(int milisecond) { Set(days_, hour_, minute_, second_, milisecond); }

private:
    std::int16_t days_ = 0;
    std::int8_t hour_ = 0, minute_ = 0, second_ = 0;
    std::int16_t milisecond_ = 0;
};

} // namespace lumistra
