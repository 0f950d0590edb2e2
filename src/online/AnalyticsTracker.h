#pragma once
// Counts which pages are seen: each view waits in a queue that survives the program until the collecting service has it.
// Without an endpoint nothing is queued.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::zelun::analytics {

class AnalyticsTracker {
public:
    static constexpr const char* HIT_TYPES[] = {"pageview", "screenview", "event",     "transaction",
                                                "item",     "social",     "exception", "timing"};
    struct AnalyticsData {
        std::string Url;
        int Retry = 0;
        std::int64_t Date = 0;
    };

    static void Setup(); // once, when the program starts
    // The id under which the service counts; with packageName the path begins with the program's package.
    static void TrackPageView(bool packageName, std::string_view id, const std::vector<std::string>& path);
    static void DispatchPageView(); // sends what waits, on a worker
    static void Save();

    static std::string MakeClientId();                // another one each time: views are counted, not visitors
    static std::string Encode(std::string_view text); // everything that is special in an address
    static std::string GetApplicationName();
};

} // namespace lumistra::zelun::analytics
