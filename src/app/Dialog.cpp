#include "app/Dialog.h"

#include "base/Hooks.h"
#include "base/StringUtil.h"
#include "engine/Overlay.h"
#include "graphics/screen/Canvas.h"
#include "native/ZelunPlugin.h"

namespace lumistra::ui {

Dialog::Dialog(int type, std::string_view title) : type_(type), title_(TranslateText(title)) {}

void Dialog::SetText(std::string_view msg) {
    const std::vector<std::string> parts = util::StringUtil::Split(msg, "\t");
    msg_ = parts.empty() ? "" : util::StringUtil::Replace(TranslateText(parts[0]), "<br>", "\n");
    url_ = parts.size() > 1 ? OptText(parts[1]) : std::nullopt;
}

int Dialog::ShowSelection() {
    std::string labels;
    for (const std::string& label : cmds_) labels += (labels.empty() ? "" : ",") + label;
    // A failure of the start can come before the plugin is there.
    const int result = ZelunPlugin::IsInitialised()
                           ? ZelunPlugin::ShowDialog(type_, title_, msg_, cmds_.empty() ? OptText() : labels)
                           : OnUiThread([&] {
                                 return engine::Overlay::ShowDialog({type_, title_, msg_, cmds_});
                             });
    if (url_ && (result == BUTTON_YES || result == BUTTON_OK)) Canvas::OpenBrowser(*url_);
    Canvas::GetInstance().ClearKeyBuffer();
    return result;
}

} // namespace lumistra::ui
