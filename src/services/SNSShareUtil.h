#pragma once
// Hands a text, a link and a picture to the share chooser of the device.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class SNSShareUtil {
public:
    using OnCaptureCompleted = std::function<void()>; // on the UI thread

    static void ShareText(std::string_view text, std::string_view url);
    // With a picture the chooser opens as soon as its file is there.
    static void Share(const std::string& text, const std::string& url, const std::string& imagePath);
    // Games no longer share pictures of the screen: only the callback comes, after two seconds.
    static void ShareScreenshot(std::string_view text, std::string_view url, OnCaptureCompleted callback);
    // Really takes and shares one.
    static void ShareScreenshot2(std::string_view text, std::string_view url, OnCaptureCompleted callback);
    static std::vector<std::string> GetCaptureTables(); // one picture of the whole canvas, as captureScreen takes it
};

} // namespace lumistra
