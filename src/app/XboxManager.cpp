#include "app/XboxManager.h"

#include "app/Dialog.h"
#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/JThread.h"
#include "services/Config.h"

namespace lumistra {

void XboxManager::Finish() {
    if (!Config::HOST_EDITOR) stopExecution_ = true;
}

void XboxManager::ShowErrorDialog(const std::string& title, int code) {
    constexpr int PAUSE_BEFORE_RETRY = 1000;
    OnUiThread([&] {
        const bool isJapanese = IsJapanese();
        ui::Dialog dialog(ui::Dialog::DIALOG_INFO, title + " " + JInteger::ToHexString(static_cast<std::uint32_t>(code)));
        dialog.SetText(isJapanese ? "起動に失敗しました" : "Startup failed.");
        dialog.SetButtons({isJapanese ? "再試行" : "Retry"});
        dialog.ShowSelection();
    });
    JThread::Sleep(PAUSE_BEFORE_RETRY);
}

} // namespace lumistra
