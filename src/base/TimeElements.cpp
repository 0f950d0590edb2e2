#include "base/TimeElements.h"

namespace lumistra {

void TimeElements::Set(std::int64_t millis) {
    days_ = static_cast<std::int16_t>(millis / 86400000);
    hour_ = static_cast<std::int8_t>(millis / 3600000 % 24);
    minute_ = static_cast<std::int8_t>(millis / 60000 % 60);
    second_ = static_cast<std::int8_t>(millis / 1000 % 60);
    milisecond_ = static_cast<std::int16_t>(millis % 1000);
}

void TimeElements::Set(int days, int hour, int minute, int second, int milisecond) {
    Set((((days * 24LL + hour) * 60 + minute) * 60 + second) * 1000 + milisecond);
}

std::int64_t TimeElements::GetTime() const {
    return (((days_ * 24LL + hour_) * 60 + minute_) * 60 + second_) * 1000 + milisecond_;
}

} // namespace lumistra
