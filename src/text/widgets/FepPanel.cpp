/*
 * Collects a label, a text box and two buttons, passes them to the plugin's input panel and brings
 * the answer back. Start opens the panel and Update is then called until it returns true, while
 * Show gets the result in a single call. Both ways finish in End.
 */
#include "text/widgets/FepPanel.h"

#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/Log.h"
#include "text/language/Language.h"

#include <utility>

namespace lumistra {

Label::Label(std::string_view text) : text_(Language::TranslateText(text)) {}

TextBox::TextBox(std::string_view text, int columns) : text_(text), columns_(columns) {
    std::erase(text_, '\b');
}

Button::Button(std::string_view label) : label_(Language::TranslateSoftLabel(Language::TranslateText(label))) {}

// The first button confirms and the second cancels; a further one replaces the second. Start and
// Show use all four parts without a check, so they must be added before.
void FepPanel::Add(const Ref<Component>& component) {
    if (const Ref<Label> label = As<Label>(component)) label_ = label;
    if (const Ref<TextBox> text = As<TextBox>(component)) text_ = text;
    if (const Ref<Button> button = As<Button>(component)) (btn1_ ? btn2_ : btn1_) = button;
}

void FepPanel::Start() {
    constexpr int FIRST_POLL = 2; // the editor's entry opens late, so the first call of Update does not ask yet
    current_ = ThisRef(this);
    isOpen_ = true;
    delay_ = FIRST_POLL;
    ZelunPlugin::StartFepPanel(label_->text_, text_->text_, text_->mode_, btn1_->label_, btn2_->label_, text_->maxLength_);
}

bool FepPanel::Update() {
    if (Config::HOST_EDITOR && --delay_ > 0) return false;
    if (!ZelunPlugin::IsFepPanelFinish()) return false;
    // Cleared before End, so that a handler which starts the panel again does not lose its new
    // state.
    const Ref<FepPanel> self = std::exchange(current_, nullptr); // alive until the end of this call
    isOpen_ = false;
    const ZelunPlugin::PanelResult result = ZelunPlugin::GetFepPanelResult();
    End(result.confirmation, result.text);
    return true;
}

void FepPanel::Show() {
    if (Config::PRINT) // asks the developer for MainPanel::Show with a handler, which does not hold up the game
        Log::Info("入力パネルはiPhone対応に向けて処理をブロックさせず、zfw.paenl.MainPanel.Show() "
                  "の第二引数にイベントハンドラを指定する方式に書き換えてください。");
    const ZelunPlugin::PanelResult result =
        ZelunPlugin::ShowFepPanel(label_->text_, text_->text_, text_->mode_, btn1_->label_, btn2_->label_, text_->maxLength_);
    End(result.confirmation, result.text);
}

// The text is stored before the action, so the handler already reads the new one. Without a text
// the box becomes empty, even on cancelling.
void FepPanel::End(const OptText& confirmation, const OptText& text) {
    text_->text_ = text.value_or("");
    ComponentAction(confirmation ? btn1_ : btn2_, BUTTON_PRESSED, 0);
}

int FepPanel::GetStringLength(std::string_view text) {
    int length = 0;
    // Three units of which one is simple count 1 + 2 + 2 = 5.
    for (const char16_t unit : utf8::ToUnits(text)) length += IsSimpleChara(unit) ? 1 : 2;
    return length;
}

} // namespace lumistra
