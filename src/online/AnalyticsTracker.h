#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace lumistra::zelun::analytics {

// Counts which screens are seen. Not built yet.
class AnalyticsTracker {
public:
    static void Setup() {}
    static void TrackPageView(bool /*packageName*/, std::string_view /*id*/, const std::vector<std::string>& /*path*/) {}
    static void DispatchPageView() {}
};

} // namespace lumistra::zelun::analytics
