// Dialogs, notices, text entry and the choice of a language.

#include "app/Dialog.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/LanguageSelectForm.h"
#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "core/Lasting.h"
#include "engine/DebugLog.h"
#include "native/ZelunPlugin.h"
#include "native/util/Dialog.h"
#include "text/language/Language.h"

namespace lumistra {

using native::util::Dialog;
using native::util::StringUtil;

namespace {

using Texts = StringUtil::Texts;

constexpr auto& TheLanguageForm = Only<Ref<LanguageSelectForm>>; // the open one, until its result was taken

// The editor's dialogs show at once and wait, while the program starts a panel and takes its result later.
struct HostPanels {
    Texts entry;                   // what to ask when the result is taken
    std::optional<Texts> language; // the answer, which is there already
};
constexpr auto& TheHostPanels = Only<HostPanels>;

// Whatever the player does with the platform's own panels must not reach the forms.
void Deactivate() {
    if (IApplication::instance_) IApplication::instance_->Deactivate();
}

bool IsPhoneWithoutPlugin() {
    return Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && !Config::HOST_EDITOR;
}

// Who closes a panel without an answer has backed out.
ZelunPlugin::PanelResult ReadPanel(std::optional<Texts> answer) {
    Texts texts = std::move(answer).value_or(Texts());
    texts.resize(2);
    return {texts[0], texts[1]};
}
ZelunPlugin::PanelResult ReadPanel(const OptText& answer) {
    return ReadPanel(StringUtil::GetStrArray(answer));
}

// A dialog that cannot be shown with its own labels is tried once more without them. If that fails, too, the program goes on as
// if it had only told something.
int AskHost(int type, const std::string& title, const std::string& msg, const OptText& buttons) {
    auto answer = Dialog::ShowHostDialog({"dialog", std::to_string(type), title, msg, buttons});
    if (!answer) answer = Dialog::ShowHostDialog({"dialog", std::to_string(type), title, msg});
    return answer && !answer->empty() ? JInteger::ParseInt(answer->front().value_or("")) : -1;
}

} // namespace

int ZelunPlugin::ShowDialog(int type, const std::string& title, const std::string& msg, const OptText& buttons) {
    return OnUiThread([&] {
        Deactivate();
        if (lumistra::Config::GUI_DIALOG) return -1; // the dialog draws itself
        if (!native::IsDevice()) return AskHost(type, title, msg, buttons);
        return Utility->Ask<std::int32_t>("showDialog", type, title, msg, buttons);
    });
}

std::string ZelunPlugin::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
    return OnUiThread([&] {
        Deactivate();
        if (native::IsDevice()) return Utility->Ask<std::string>("imeOnBlock", text, displayMode, inputMode);
        const auto answer = IsPhoneWithoutPlugin() ? std::nullopt : Dialog::ShowHostDialog({"ime", text});
        return answer && !answer->empty() ? answer->front().value_or(text) : text;
    });
}

void ZelunPlugin::ShowToast(const std::string& text, int duration) {
    OnUiThread([&] {
        if (native::IsDevice() && Utility)
            Utility->Call("showToast", text, duration);
        else
            engine::DebugLog::Write(text);
    });
}

ZelunPlugin::PanelResult ZelunPlugin::ShowFepPanel(const std::string& title, const std::string& text, int mode,
                                                   const std::string& positive, const std::string& negative, int maxLength) {
    return OnUiThread([&]() -> PanelResult {
        Deactivate();
        if (lumistra::Config::GUI_INPUTPANEL) throw Exception("\t\t<<< DA ME DEATH >>>\tCustom Keyboard Change! [A]\t\t");
        if (IsPhoneWithoutPlugin()) return {text, text};
        if (!native::IsDevice()) return ReadPanel(Dialog::ShowHostDialog({"input", title, text, positive, negative}));
        return ReadPanel(Utility->Ask<OptText>("showInputPanel", title, text, mode, positive, negative, maxLength));
    });
}

void ZelunPlugin::StartFepPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                                const std::string& negative, int maxLength) {
    OnUiThread([&] {
        TheHostPanels().entry = {"input", title, text, positive, negative};
        if (lumistra::Config::GUI_INPUTPANEL)
            IApplication::instance_->StartGUI_Input(title, text, mode, positive, negative);
        else
            native::Call("startInputPanel", title, text, mode, positive, negative, maxLength);
    });
}

bool ZelunPlugin::IsFepPanelFinish() {
    return OnUiThread([] {
        return lumistra::Config::GUI_INPUTPANEL ? IApplication::instance_->IsEndGUI() : native::Ask("isInputPanelFinish", true);
    });
}

ZelunPlugin::PanelResult ZelunPlugin::GetFepPanelResult() {
    return OnUiThread([]() -> PanelResult {
        if (lumistra::Config::GUI_INPUTPANEL) {
            const IApplication& box = *IApplication::instance_;
            if (box.GetGUI_Result() != ui::Dialog::BUTTON_OK) return {};
            return {box.GetGUI_InputText(), box.GetGUI_InputText()};
        }
        if (native::IsDevice()) return ReadPanel(Utility->Ask<OptText>("getInputPanelResult"));
        return ReadPanel(Dialog::ShowHostDialog(TheHostPanels().entry));
    });
}

void ZelunPlugin::StartLanguagePanel(const std::vector<std::string>& languages, int index, const OptText& customPackLocation,
                                     int mode) {
    OnUiThread([&] {
        Deactivate();
        if (lumistra::Config::FORM_LANGUAGESELECT) {
            TheLanguageForm() = New<LanguageSelectForm>(languages, index, customPackLocation);
            FormManagerBase::GetInstance()->Push(TheLanguageForm());
        } else if (native::IsDevice()) {
            Utility->Call("startLanguagePanel", Texts(languages.begin(), languages.end()), index, customPackLocation, mode);
        } else {
            TheHostPanels().language = Dialog::ShowHostDialog({"lang", lumistra::util::StringUtil::Join(",", languages),
                                                               std::to_string(index), customPackLocation, std::to_string(mode)});
        }
    });
    Language::SaveNewLanguage(); // the player sees the new ones now
}

bool ZelunPlugin::IsLanguagePanelFinish() {
    // The form that asks is not updated before the language form over it has closed.
    return lumistra::Config::FORM_LANGUAGESELECT || native::Ask("isLanguagePanelFinish", true);
}

ZelunPlugin::PanelResult ZelunPlugin::GetLanguagePanelResult() {
    return OnUiThread([]() -> PanelResult {
        if (lumistra::Config::FORM_LANGUAGESELECT) {
            const Ref<LanguageSelectForm> form = std::exchange(TheLanguageForm(), nullptr);
            return form ? PanelResult{form->GetResult(0), form->GetResult(1)} : PanelResult();
        }
        if (native::IsDevice()) return ReadPanel(Utility->Ask<OptText>("getLanguagePanelResult"));
        return ReadPanel(TheHostPanels().language);
    });
}

} // namespace lumistra
