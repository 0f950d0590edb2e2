#pragma once
// A point in time: milliseconds since the beginning of 1970, UTC.

#include <cstdint>

namespace lumistra {

class JDate {
public:
    JDate(); // now
    explicit JDate(std::int64_t time) { SetTime(time); }

    std::int64_t GetTime() const { return time_; }
    void SetTime(std::int64_t time); // years 1 to 9999

    friend bool operator==(const JDate&, const JDate&) = default;

private:
    std::int64_t time_ = 0;
};

} // namespace lumistra
