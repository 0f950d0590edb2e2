/*
 * Runs one text entry from its opening to its result. Init builds the caption, the text box and
 * the two buttons, and has to come before either Show, because the later steps use them. The
 * platform's answer arrives in ComponentAction, which stores a result or explains a refusal. One
 * Show returns at once and hands the result to a callback, the other loops until end_ is set and
 * returns it. Both need the canvas to live until Finish has run.
 */
#include "text/widgets/MainPanel.h"

#include "app/Dialog.h"
#include "app/IApplication.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "graphics/fonts/Font.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/Log.h"
#include "text/language/Language.h"

#include <algorithm>
#include <utility>

namespace lumistra::zfw::panel {

namespace {

constexpr char END_MARK = '\b';

// Cuts marks at both ends only: "\bAb\b" gives "Ab", and a text of nothing but marks gives an
// empty one.
std::string WithoutMarks(std::string_view text) {
    const std::size_t first = text.find_first_not_of(END_MARK);
    return first == text.npos ? "" : std::string(text.substr(first, text.find_last_not_of(END_MARK) - first + 1));
}

} // namespace

void MainPanel::Init(std::string_view label, const OptText& defaultText, int maxLength, int inputMode, const OptText& itemName) {
    constexpr int COLUMNS = 20;
    constexpr float ROOM = 1.3f; // times the width of that many wide letters
    originalText_ = defaultText;
    maxLength_ = maxLength;
    inputMode_ = inputMode;
    if (itemName) itemName_ = *itemName;
    // These two override the defaults, so SetEndMark and SetTrim have to be called after Init to
    // hold for such modes.
    if (inputMode != TextBox::KANA) {
        endMark_ = false;
        trim_ = true;
    }
    // A negative length would turn into a huge size, hence the 0. If the letters measure 55 pixels
    // together, maxWidth_ becomes 71, as the fraction of 71.5 is dropped.
    const std::string widest(static_cast<std::size_t>(std::max(maxLength, 0)), 'w');
    maxWidth_ = static_cast<int>(static_cast<float>(GetStringWidth(widest)) * ROOM);

    const std::string text = defaultText.value_or("");
    txtBox = New<TextBox>(Language::Japanese() ? text : Shorten(text), COLUMNS);
    txtBox->mode_ = inputMode;
    txtBox->maxLength_ = maxLength;
    // Taken from the box and not from the argument, because Accept compares with what the player
    // saw.
    defaultText_ = txtBox->text_;
    btn = New<Button>("決定");
    btn2 = New<Button>("戻る");
    Add(New<Label>(IsSupportsLanguage() ? label : "Change Name"));
    Add(txtBox);
    Add(btn);
    Add(btn2);
}

// On this one platform, the entry has an English caption instead of a Thai one.
bool MainPanel::IsSupportsLanguage() {
    const bool isThai = StringEx::ToLowerCase(Language::GetLanguageCode()).starts_with("th");
    return Config::Platform() != Platforms::NSwitch || !isThai;
}

int MainPanel::GetStringWidth(std::string_view text) {
    return Font().StringWidth(text);
}

// The longest beginning that fits.
std::string MainPanel::Shorten(std::string_view text) const {
    std::size_t fits = 0;
    // The step fits = end runs only after a sign has passed the width test, so the break leaves
    // fits before the sign that was too wide.
    for (std::size_t end = 0; end < text.size(); fits = end) {
        utf8::Next(text, end);
        if (GetStringWidth(text.substr(0, end)) > maxWidth_) break;
    }
    return std::string(text.substr(0, fits));
}

void MainPanel::Show(Canvas& canvas, OnFinishMethod onFinishMethod) {
    bkCanvas_ = &canvas;
    // The labels have to be read before the next call blanks them.
    for (int i = 0; i < static_cast<int>(bkSoftLabels_.size()); ++i) bkSoftLabels_[i] = canvas.GetSoftLabel(i);
    canvas.SetSoftLabel("", "", std::nullopt, std::nullopt);
    canvas.UpdateSoftLabel();
    end_ = isWaiting_ = false;
    onFinishMethod_ = std::move(onFinishMethod);
    Start();
}

OptText MainPanel::Show(Canvas& canvas) {
    bkCanvas_ = &canvas;
    isWaiting_ = true;
    // A refused text leaves end_ false, and the loop opens the entry again. The class name is
    // needed, since the two Show methods here hide the one without arguments.
    for (end_ = false; !end_; IApplication::Sleep(1)) FepPanel::Show();
    return result_;
}

void MainPanel::ComponentAction(const Ref<Component>& component, int type, int) {
    constexpr int GUARD_TIME = 100; // milliseconds in which the key that closed the entry does nothing else
    if (type == BUTTON_PRESSED && component == btn) {
        std::string text = util::StringUtil::Replace(txtBox->text_, "\n", " ");
        if (trim_) text = utf8::Trim(text);
        const Refusal refusal = Check(text);
        if (refusal == Refusal::None) {
            Accept(text);
        } else {
            Refuse(refusal);
            if (Config::GUI_DIALOG) return; // the dialog opens the entry again
        }
    } else if (type == BUTTON_PRESSED) {
        // No result means backing out, which the caller can tell from an empty text.
        result_ = std::nullopt;
        end_ = true;
        bkCanvas_->SetInputGuard(GUARD_TIME);
    }
    if (end_)
        Finish();
    else if (!isWaiting_)
        Start(); // the entry opens again
}

// The first rule that fails is the one the player is told. Blanks and end marks alone count as
// empty. In a debug build a number that is too long passes with a note in the log.
MainPanel::Refusal MainPanel::Check(std::string_view text) const {
    if (text.find("';") != text.npos) return Refusal::Quotes;
    if (utf8::Trim(WithoutMarks(text)).empty()) return Refusal::Empty;
    if (utf8::ToCodePoints(text).find_first_of(prohibition_) != std::u32string::npos) return Refusal::Prohibited;
    if (!IsTooLong(text)) return Refusal::None;
    if (!Config::DEBUG || inputMode_ != TextBox::NUMBER) return Refusal::TooLong;
    Log::Info("文字数を超えましたが無視します　※デバッグ版");
    return Refusal::None;
}

bool MainPanel::IsTooLong(std::string_view text) const {
    constexpr int SHORT = 3; // up to here every sign counts 1
    // With a limit of 3, three wide signs pass. With 4 in Japanese, two wide signs count 4 and
    // pass, three count 6 and do not.
    if (maxLength_ <= SHORT) return StringEx::Length(text) > maxLength_;
    return Language::Japanese() ? GetStringLength(text) > maxLength_ : GetStringWidth(text) > maxWidth_;
}

std::string MainPanel::Explain(Refusal refusal) const {
    const auto explain = [](const char* message, const std::string& value) {
        return util::StringUtil::Replace(Language::TranslateText(message), "<0>", value);
    };
    if (refusal == Refusal::Quotes) return explain("システムの都合上 <0> は使えません", "';");
    if (refusal == Refusal::Empty) return explain("<0>を入力して下さい", Language::TranslateText(itemName_));
    if (refusal == Refusal::Prohibited) {
        std::string signs;
        for (const char32_t sign : prohibition_) signs += (signs.empty() ? "" : " ") + JString::ValueOf(sign);
        return explain("システムの都合上 <0> は使えません", signs);
    }
    if (!Language::Japanese()) return explain("内容を短くして下さい", "");
    // A limit of 10 is told as 5 wide letters. Below 4 the plain number is right, since IsTooLong
    // counts each sign as 1 there.
    const bool isWide = inputMode_ == TextBox::KANA && maxLength_ >= 4;
    return isWide ? explain("全角<0>文字以内にして下さい", JString::ValueOf(maxLength_ / 2))
                  : explain("<0>文字以内にして下さい", JString::ValueOf(maxLength_));
}

void MainPanel::Refuse(Refusal refusal) {
    ui::Dialog dialog(ui::Dialog::DIALOG_WARNING, "ﾒｯｾｰｼﾞ", Explain(refusal));
    // The callback holds a reference, so the panel outlives its opener until the dialog closes. A
    // waiting Show gets no callback, because its own loop opens the entry and a Start here would
    // open it twice.
    if (Config::GUI_DIALOG && !isWaiting_)
        dialog.Show([self = ThisRef(this)](int) { self->Start(); });
    else
        dialog.Show();
}

// What the player left as it was is the caller's own text again, even where it was shown shortened.
void MainPanel::Accept(const std::string& text) {
    std::string result = text == defaultText_ ? originalText_.value_or("") : text + END_MARK;
    // For a text of marks alone the search gives npos, and npos + 1 is 0, so everything is erased.
    if (!endMark_) result.erase(result.find_last_not_of(END_MARK) + 1);
    result_ = result;
    end_ = true;
}

// The Show that waits has kept no labels, so that after it the canvas has none.
void MainPanel::Finish() {
    // The member is emptied before the call, so the callback runs once and can itself set a new
    // one.
    if (onFinishMethod_) std::exchange(onFinishMethod_, nullptr)(result_);
    bkCanvas_->SetSoftLabel(bkSoftLabels_[0], bkSoftLabels_[1], bkSoftLabels_[2], bkSoftLabels_[3]);
}

} // namespace lumistra::zfw::panel
