/*
 * Holds a failed start behind a retry dialog, and marks the end of the program except in the
 * editor.
 */
#include "app/XboxManager.h"

#include "app/Dialog.h"
#include "app/DialogForm.h"
#include "app/FormManagerBase.h"
#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/JThread.h"
#include "services/Config.h"

namespace lumistra {

void XboxManager::Finish() {
    if (!Config::HOST_EDITOR) stopExecution_ = true;
}

void XboxManager::ShowErrorDialog(const std::string& title, int code) {
    constexpr int POLL = 50, PAUSE_BEFORE_RETRY = 1000;
    const bool isJapanese = IsJapanese();
    // The dialog is made on the UI thread but awaited here, so the caller has to be another
    // thread: waiting on the UI thread would block the one that the dialog needs.
    const Ref<DialogForm> dialog = OnUiThread([&] {
        return DialogForm::Start(ui::Dialog::DIALOG_INFO, title + " " + JInteger::ToHexString(static_cast<std::uint32_t>(code)),
                                 isJapanese ? "起動に失敗しました" : "Startup failed.", isJapanese ? "再試行" : "Retry");
    });
    while (dialog->GetProcessMode() != FormManagerBase::MODE_FINISH) JThread::Sleep(POLL);
    JThread::Sleep(PAUSE_BEFORE_RETRY);
}

} // namespace lumistra
