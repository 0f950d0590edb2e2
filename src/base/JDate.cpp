#include "base/JDate.h"

#include "base/JSystem.h"
#include "core/Errors.h"

namespace lumistra {

namespace {
constexpr std::int64_t FIRST = -62135596800000; // the beginning of year 1
constexpr std::int64_t LAST = 253402300799999;  // the end of year 9999
} // namespace

JDate::JDate() : time_(JSystem::CurrentTimeMillis()) {}

void JDate::SetTime(std::int64_t time) {
    if (time < FIRST || time > LAST) throw OutOfRangeException("a date outside the years 1 to 9999");
    time_ = time;
}

} // namespace lumistra
