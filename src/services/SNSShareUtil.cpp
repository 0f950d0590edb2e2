#include "services/SNSShareUtil.h"

#include "base/Hooks.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "engine/Files.h"
#include "services/Log.h"
#include "services/ServiceHooks.h"

namespace lumistra {

namespace {
constexpr int FRAME = 16;              // milliseconds
constexpr int WITHDRAWAL_PAUSE = 2000; // milliseconds
} // namespace

void SNSShareUtil::ShareText(std::string_view text, std::string_view url) {
    Share(text.empty() ? "" : util::StringUtil::Replace(TranslateText(text), "<br>", "\n"), std::string(url), "");
}

void SNSShareUtil::Share(const std::string& text, const std::string& url, const std::string& imagePath) {
    const auto choose = [=] {
        if (serviceHooks.showShareChooser) serviceHooks.showShareChooser(text, url, imagePath);
    };
    if (imagePath.empty()) return OnUiThread(choose);
    JThread([=] {
        while (engine::Files::Length(imagePath) < 0) JThread::Sleep(FRAME);
        JThread::Sleep(FRAME); // the file may still be growing
        OnUiThread(choose);
    }).Start();
}

void SNSShareUtil::ShareScreenshot(std::string_view, std::string_view, std::function<void()> callback) {
    Log::Info("ストレージにアクセス出来ないのでこの機能は廃止中");
    JThread([callback = std::move(callback)] {
        JThread::Sleep(WITHDRAWAL_PAUSE);
        if (callback) OnUiThread(callback);
    }).Start();
}

} // namespace lumistra
