// Asking the platform, and through it the player, for permissions.

#include "app/Dialog.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/Hooks.h"
#include "native/ZelunPlugin.h"
#include "services/Preferences.h"

#include <algorithm>

namespace lumistra {

// Only WRITE_EXTERNAL_STORAGE has a name here; any other value gives an empty string rather than
// an error.
std::string IApplication::GetPermissionName(Permissions p) {
    return p == Permissions::WRITE_EXTERNAL_STORAGE ? "android.permission.WRITE_EXTERNAL_STORAGE" : "";
}

// Ends in one of three ways: true at once when the permission is held, false at once when asking
// again is pointless, or a record in the table that waits for OnPermit or OnNotPermit.
void IApplication::RequestPermission(const std::string& permissionName, const OptText& message, bool reboot,
                                     const OnRequestPermissionResult& method) {
    if (ZelunPlugin::HasPermission(permissionName)) {
        if (method) OnUiThread([&] { method(true); });
        return;
    }
    // The part after the last dot makes the key, so "android.permission.WRITE_EXTERNAL_STORAGE"
    // counts under "REQUEST_WRITE_EXTERNAL_STORAGE". Without a dot, npos + 1 wraps to 0 and the
    // whole name is used.
    const std::string key = "REQUEST_" + permissionName.substr(permissionName.rfind('.') + 1);
    // The first request reads 1 and stores 2, so count > 1 holds from the second request on, also
    // after a restart.
    const int count = Preferences::GetInt(key, 1);
    Preferences::SetInt(key, count + 1);
    Preferences::Save();
    // After a first refusal the platform may never ask again.
    if (count > 1 && ZelunPlugin::CheckPermissionConfirmAfter(permissionName)) {
        if (method)
            OnUiThread([&] {
                // What the method returns for a refusal decides whether the error is shown; its
                // return for true is ignored.
                if (method(false)) ShowPermissionError(message);
            });
        return;
    }
    if (message) ui::Dialog(ui::Dialog::DIALOG_INFO, "確認", *message).Show();
    // Recorded before the platform is asked, so that an answer finds its request however soon it
    // comes.
    requestPermissionTable_.push_back({permissionName, reboot, method});
    ZelunPlugin::RequestPermission2(permissionName);
}

// Takes the oldest record of that name, so two requests for one permission need two answers. It is
// out of the table before its method runs, which may therefore ask again.
std::optional<IApplication::RequestPermissionRecord> IApplication::TakePermissionRequest(const std::string& permissionName) {
    const auto found = std::ranges::find(requestPermissionTable_, permissionName, &RequestPermissionRecord::name_);
    if (found == requestPermissionTable_.end()) return std::nullopt;
    RequestPermissionRecord record = std::move(*found);
    requestPermissionTable_.erase(found);
    return record;
}

void IApplication::OnPermit(const std::string& permissionName) {
    lastPermitPermissionName_ = permissionName;
    const std::optional<RequestPermissionRecord> request = TakePermissionRequest(permissionName);
    if (!request) return;
    if (request->method_) request->method_(true);
    if (request->reboot_) RestartForPermission();
}

void IApplication::RestartForPermission() {
    ui::Dialog(ui::Dialog::DIALOG_INFO, "確認", "アプリを再起動してください。").Show([](int) {
        const Ptr<FormManagerBase> forms = instance_->GetFormManager();
        forms->RemoveAllForms();
        if (forms->GetFormsNum() == 0) instance_->Terminate();
    });
}

void IApplication::OnNotPermit(const std::string& permissionName) {
    lastNotPermitPermissionName_ = permissionName;
    const std::optional<RequestPermissionRecord> request = TakePermissionRequest(permissionName);
    // The record does not keep the request's message, so a refusal arriving here shows the general
    // text and opens no settings.
    if (request && request->method_ && request->method_(false)) ShowPermissionError(std::nullopt);
}

void IApplication::ShowPermissionError(const OptText& message) {
    ui::Dialog(ui::Dialog::DIALOG_INFO, message ? "確認" : "ｴﾗｰ",
               message.value_or("アプリ情報>権限から権限を許可して頂く必要があります。"))
        .Show();
    if (message) ZelunPlugin::ShowDetailsSettings();
}

} // namespace lumistra
