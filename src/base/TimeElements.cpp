#include "base/TimeElements.h"

namespace lumistra {

void TimeElements::Set(std::int64_t millis) {
    constexpr int SECOND = 1000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    days_ = static_cast<std::int16_t>(millis / DAY);
    hour_ = static_cast<std::int8_t>(millis / HOUR % 24);
    minute_ = static_cast<std::int8_t>(millis / MINUTE % 60);
    second_ = static_cast<std::int8_t>(millis / SECOND % 60);
    milisecond_ = static_cast<std::int16_t>(millis % SECOND);
}

void TimeElements::Set(int days, int hour, int minute, int second, int milisecond) {
    Set((((days * 24LL + hour) * 60 + minute) * 60 + second) * 1000 + milisecond);
}

std::int64_t TimeElements::GetTime() const {
    return (((days_ * 24LL + hour_) * 60 + minute_) * 60 + second_) * 1000 + milisecond_;
}

} // namespace lumistra
