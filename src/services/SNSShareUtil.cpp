#include "services/SNSShareUtil.h"

#include "base/Hooks.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "engine/Files.h"
#include "engine/Screen.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/ServiceHooks.h"

namespace lumistra {

namespace {
constexpr int FRAME = 16;              // milliseconds
constexpr int WITHDRAWAL_PAUSE = 2000; // milliseconds

std::string InPlayersLanguage(std::string_view text) {
    return text.empty() ? "" : util::StringUtil::Replace(TranslateText(text), "<br>", "\n");
}
} // namespace

void SNSShareUtil::ShareText(std::string_view text, std::string_view url) {
    Share(InPlayersLanguage(text), std::string(url), "");
}

void SNSShareUtil::Share(const std::string& text, const std::string& url, const std::string& imagePath) {
    const auto choose = [=] {
        if (serviceHooks.showShareChooser) serviceHooks.showShareChooser(text, url, imagePath);
    };
    if (imagePath.empty()) return OnUiThread(choose);
    JThread([=] {
        while (engine::Files::Length(imagePath) < 0) JThread::Sleep(FRAME); // for as long as it takes
        JThread::Sleep(FRAME);                                              // the file may still be growing
        OnUiThread(choose);
    }).Start();
}

void SNSShareUtil::ShareScreenshot(std::string_view, std::string_view, OnCaptureCompleted callback) {
    Log::Info("ストレージにアクセス出来ないのでこの機能は廃止中");
    JThread([callback = std::move(callback)] {
        JThread::Sleep(WITHDRAWAL_PAUSE);
        if (callback) OnUiThread(callback);
    }).Start();
}

void SNSShareUtil::ShareScreenshot2(std::string_view text, std::string_view url, OnCaptureCompleted callback) {
    if (!serviceHooks.captureScreen) return;
    if (serviceHooks.deleteCaptures) serviceHooks.deleteCaptures();
    const auto share = [text = InPlayersLanguage(text), url = std::string(url),
                        callback = std::move(callback)](const std::vector<std::string>& files) {
        if (callback) OnUiThread(callback);
        if (files.empty()) return;
        const std::string path = engine::Files::PicturesFolder() + "/" + files.front();
        if (Config::PRINT) Log::Info("[SNSShareUtil.ShareScreenshot] textureUrl = " + path);
        Share(text, url, path);
    };
    serviceHooks.captureScreen(GetCaptureTables(), share);
}

std::vector<std::string> SNSShareUtil::GetCaptureTables() {
    const auto [width, height] =
        serviceHooks.canvasSize ? serviceHooks.canvasSize() : std::pair(engine::Screen::Width(), engine::Screen::Height());
    return {std::to_string(width) + ":" + std::to_string(height) + ",_share_screenshot"};
}

} // namespace lumistra
