#pragma once
// A time zone: an id and an offset from UTC, the same for every date. It is the standard one; only a desktop's own zone has the
// offset of the moment when it was asked.

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace lumistra {

class JTimeZone {
public:
    explicit JTimeZone(std::string id); // asks the device for the offset
    static JTimeZone GetDefault();      // asks the device twice: keep the zone where many dates are made
    static std::optional<JTimeZone> GetTimeZone(std::string_view id);

    const std::string& GetID() const { return id_; }
    const std::string& ToString() const { return id_; }
    std::int64_t UtcOffset() const { return utcOffset_; } // milliseconds

    // The zone as other date libraries take it.
    struct TimeZoneInfo {
        std::string Id;
        std::chrono::milliseconds BaseUtcOffset;
        std::string DisplayName, StandardName;
    };
    TimeZoneInfo GetTimeZoneInfo() const { return {id_, std::chrono::milliseconds(utcOffset_), id_, id_}; }

private:
    std::string id_;
    std::int64_t utcOffset_;
};

} // namespace lumistra
