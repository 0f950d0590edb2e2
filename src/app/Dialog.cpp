/*
 * Puts a question to the player in one of two ways, chosen by Config::GUI_DIALOG. The platform's
 * box gives its result within the call, and the address is opened before the callback runs. A
 * DialogForm answers later through Finish, where the callback comes first and the address second.
 */
#include "app/Dialog.h"

#include "app/DialogForm.h"
#include "base/Hooks.h"
#include "base/StringUtil.h"
#include "engine/Overlay.h"
#include "graphics/screen/Canvas.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"

namespace lumistra::ui {

Dialog::Dialog(int type, std::string_view title, std::string_view msg) : type_(type), title_(TranslateText(title)) {
    SetText(msg);
}

void Dialog::SetText(std::string_view msg) {
    // Only the part before the first tab is translated and shown, the second is the address. A
    // text without a tab clears an earlier address.
    const std::vector<std::string> parts = util::StringUtil::Split(msg, "\t");
    msg_ = parts.empty() ? "" : util::StringUtil::Replace(TranslateText(parts[0]), "<br>", "\n");
    url_ = parts.size() > 1 ? OptText(parts[1]) : std::nullopt;
}

int Dialog::ShowSelection() {
    if (Config::GUI_DIALOG) {
        // A callback from an earlier Show must not hear this answer. Show with a callback calls
        // Start itself and so keeps its own.
        onFinishMethod_ = nullptr;
        Start();
        return DialogForm::BACK;
    }
    const int result = Ask();
    OpenUrl(result);
    Canvas::GetInstance().ClearKeyBuffer();
    return result;
}

int Dialog::Ask() const {
    if (ZelunPlugin::IsInitialised()) return ZelunPlugin::ShowDialog(type_, title_, msg_, Labels());
    // A failure of the start can come before the plugin is there.
    return OnUiThread([this] { return engine::Overlay::ShowDialog({type_, title_, msg_, cmds_}); });
}

void Dialog::Show(const OnFinishMethod& onFinish) {
    onFinishMethod_ = onFinish;
    if (Config::GUI_DIALOG) return Start();
    const int result = ShowSelection();
    if (onFinish) onFinish(result);
}

// The form keeps a copy, since the caller's dialog may be gone by then.
void Dialog::Start() const {
    // The copy takes the callback and the address along, so later changes to this dialog do not
    // reach the form.
    DialogForm::Start(type_, title_, msg_, Labels())->SetDialog(New<Dialog>(*this));
}
void Dialog::Finish(int result) {
    if (onFinishMethod_) onFinishMethod_(result);
    OpenUrl(result);
}

void Dialog::OpenUrl(int result) const {
    if (url_ && (result == BUTTON_YES || result == BUTTON_OK)) Canvas::OpenBrowser(*url_);
}
OptText Dialog::Labels() const {
    if (cmds_.empty()) return std::nullopt;
    // DialogForm splits this at the commas again, so a label must not contain one.
    return util::StringUtil::Join(",", cmds_);
}

} // namespace lumistra::ui
