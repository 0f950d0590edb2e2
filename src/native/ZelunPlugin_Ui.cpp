// Dialogs, notices, text entry and the choice of a language.

#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/LanguageSelectForm.h"
#include "engine/DebugLog.h"
#include "native/NativeCall.h"
#include "native/util/StringUtil.h"
#include "text/language/Language.h"

namespace lumistra {

namespace {

Ref<LanguageSelectForm>& TheLanguageForm() { // the open one, until its result was taken
    static Ref<LanguageSelectForm>& form = *new Ref<LanguageSelectForm>;
    return form;
}

// Whatever the player does with the platform's own panels must not reach the forms.
void Deactivate() {
    if (IApplication::instance_) IApplication::instance_->Deactivate();
}

ZelunPlugin::PanelResult ReadPanel(const OptText& answer) {
    auto texts = native::util::StringUtil::GetStrArray(answer).value_or(native::util::StringUtil::Texts());
    texts.resize(2);
    return {texts[0], texts[1]};
}

} // namespace

int ZelunPlugin::ShowDialog(int type, const std::string& title, const std::string& msg, const OptText& buttons) {
    return OnUiThread([&] {
        Deactivate();
        if (lumistra::Config::GUI_DIALOG) return -1; // the dialog draws itself
        return native::Ask<std::int32_t>("showDialog", -1, type, title, msg,
                                         buttons ? engine::NativeValue(*buttons) : engine::NativeValue());
    });
}

std::string ZelunPlugin::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
    return OnUiThread([&] {
        Deactivate();
        return native::Ask("imeOnBlock", text, text, displayMode, inputMode);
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
        if (!native::IsDevice()) return {text, text};
        return ReadPanel(Utility->Ask<OptText>("showInputPanel", title, text, mode, positive, negative, maxLength));
    });
}

void ZelunPlugin::StartFepPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                                const std::string& negative, int maxLength) {
    OnUiThread([&] {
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
        if (!lumistra::Config::GUI_INPUTPANEL) return ReadPanel(native::Ask<OptText>("getInputPanelResult", std::nullopt));
        const OptText entered = IApplication::instance_->GetGUI_InputText();
        return {entered, entered};
    });
}

void ZelunPlugin::StartLanguagePanel(const std::vector<std::string>& languages, int index, const OptText& customPackLocation,
                                     int mode) {
    OnUiThread([&] {
        Deactivate();
        if (lumistra::Config::FORM_LANGUAGESELECT) {
            TheLanguageForm() = New<LanguageSelectForm>(languages, index, customPackLocation);
            FormManagerBase::GetInstance()->Push(TheLanguageForm());
        } else {
            native::Call("startLanguagePanel", std::vector<OptText>(languages.begin(), languages.end()), index,
                         customPackLocation ? engine::NativeValue(*customPackLocation) : engine::NativeValue(), mode);
        }
    });
    Language::SaveNewLanguage();
}

bool ZelunPlugin::IsLanguagePanelFinish() {
    if (lumistra::Config::FORM_LANGUAGESELECT || lumistra::Config::BUILD_TYPE == lumistra::Config::BUILDTYPE_HATCH) return true;
    return native::Ask("isLanguagePanelFinish", true);
}

ZelunPlugin::PanelResult ZelunPlugin::GetLanguagePanelResult() {
    return OnUiThread([]() -> PanelResult {
        if (!lumistra::Config::FORM_LANGUAGESELECT)
            return ReadPanel(native::Ask<OptText>("getLanguagePanelResult", std::nullopt));
        const Ref<LanguageSelectForm> form = std::exchange(TheLanguageForm(), nullptr);
        return form ? PanelResult{form->GetResult(0), form->GetResult(1)} : PanelResult();
    });
}

} // namespace lumistra
