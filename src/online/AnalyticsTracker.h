#pragma once

namespace lumistra::zelun::analytics {

// Counts which screens are seen. Not built yet.
class AnalyticsTracker {
public:
    static void Setup() {}
    static void DispatchPageView() {}
};

} // namespace lumistra::zelun::analytics
