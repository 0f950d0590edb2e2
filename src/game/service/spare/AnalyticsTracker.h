#pragma once
// Counts the pages of this game under its own id. The path of a page is told as one text, and may begin with the
// package's name.

#include "base/StringUtil.h"
#include "online/AnalyticsTracker.h"
#include "services/ServiceSettings.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra::analytics {

struct AnalyticsTracker {
    static void TrackPageView(bool packageName, const std::vector<std::string>& path) {
        TrackPageViewId(packageName, service_settings::ANALYTICS_TRACKING_ID, path);
    }
    static void TrackPageViewId(bool packageName, std::string_view id, const std::vector<std::string>& path) {
        zelun::analytics::AnalyticsTracker::TrackPageView(packageName, id, {util::StringUtil::Join("/", path)});
    }
};

} // namespace lumistra::analytics
