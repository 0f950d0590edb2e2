#pragma once
// Hands a text, a link and a picture to the share chooser of the device.

#include <functional>
#include <string>
#include <string_view>

namespace lumistra {

class SNSShareUtil {
public:
    static void ShareText(std::string_view text, std::string_view url);
    // With a picture the chooser opens as soon as its file is there.
    static void Share(const std::string& text, const std::string& url, const std::string& imagePath);
    // Pictures of the screen are no longer shared: only the callback comes, on the UI thread.
    static void ShareScreenshot(std::string_view text, std::string_view url, std::function<void()> callback);
};

} // namespace lumistra
