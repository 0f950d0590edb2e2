#pragma once
// A point in time: milliseconds since the beginning of 1970, UTC.

#include <chrono>
#include <cstdint>

namespace lumistra {

class JDate {
public:
    // The years 1 to 9999.
    static constexpr std::int64_t FIRST = -62135596800000, LAST = 253402300799999;
    using DateTime = std::chrono::sys_time<std::chrono::milliseconds>;

    JDate(); // now
    explicit JDate(std::int64_t time) { SetTime(time); }
    explicit JDate(DateTime time) { SetTime(time); }

    std::int64_t GetTime() const { return time_; }
    void SetTime(std::int64_t time); // years 1 to 9999
    DateTime GetDateTime() const { return DateTime(std::chrono::milliseconds(time_)); }
    void SetTime(DateTime time) { SetTime(std::int64_t(time.time_since_epoch().count())); }

    friend bool operator==(const JDate&, const JDate&) = default;

private:
    std::int64_t time_ = 0;
};

} // namespace lumistra
