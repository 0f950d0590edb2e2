/*
 * Runs a question as a form on the stack of the form manager. The constructor derives labels,
 * results and window size from the type and the message. Update moves the selection until Decide
 * or Back stores a result and sets end_; the update after that pops the form. Finish then passes
 * the result to the attached dialog. The result is also kept in a static that all dialogs share,
 * so GetResult knows only the latest one.
 */
#include "app/DialogForm.h"

#include "app/Dialog.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/RecordStore.h"

#include <algorithm>
#include <utility>

namespace lumistra {

namespace {

constexpr int TITLE_H = 21, BUTTON_H = 21, DEFAULT_WINDOW_W = 200, FONT_HEIGHT = 12;
constexpr int COLUMN_BUTTON_W = 192, ROW_BUTTON_W = 100; // in a row it may be less
constexpr int MESSAGE_X = 8, MESSAGE_Y = 31;             // in the window, below its title
constexpr int BACKGROUND = static_cast<int>(0xC0000000);

int CountLines(std::string_view message) {
    // An empty message counts as one line, so FittingLineSpace never divides by zero.
    return 1 + static_cast<int>(std::count(message.begin(), message.end(), '\n'));
}
// Few lines stand further apart: they share this height.
int FittingLineSpace(int lines) {
    constexpr int SHARED = 24;
    // Up to 4 lines get the full 6, 8 lines get 24 / 8 = 3, and from 24 lines on it stays at 1.
    return std::clamp(SHARED / lines, 1, 6);
}

} // namespace

DialogForm::Buttons DialogForm::GetButtons(int type, const OptText& cmds) {
    using ui::Dialog;
    Buttons buttons;
    if (cmds) buttons.labels = util::StringUtil::Split(*cmds, ",");
    switch (type) {
    case Dialog::DIALOG_YESNO:
        if (!cmds) buttons.labels = {LT("はい"), LT("いいえ")};
        buttons.results = {Dialog::BUTTON_YES, Dialog::BUTTON_NO};
        break;
    case Dialog::DIALOG_YESNOCANCEL:
        if (!cmds) buttons.labels = {LT("はい"), LT("いいえ"), LT("中止")};
        buttons.results = {Dialog::BUTTON_YES, Dialog::BUTTON_NO, Dialog::BUTTON_CANCEL};
        break;
    default:
        if (!cmds) buttons.labels = {LT("了解")};
        // The yes/no types have cases of their own, so this takes types from 5 up. With labels A,
        // B, C the results are 0, 1, 2.
        if (cmds && type > Dialog::DIALOG_ERROR) { // a choice answers with the number of the button
            for (int i = 0; i < static_cast<int>(buttons.labels.size()); ++i) buttons.results.push_back(i);
        } else {
            buttons.results = {Dialog::BUTTON_OK};
        }
    }
    return buttons;
}

DialogForm::DialogForm(int type, std::string title, std::string message, const OptText& cmds, bool cmdsVertical)
    : LibraryFormBase(FORMID_DIALOG), cmdsVertical_(cmdsVertical), title_(std::move(title)),
      message_(util::StringUtil::Replace(message, "<br>", "\n")), buttonWidth_(cmdsVertical ? COLUMN_BUTTON_W : ROW_BUTTON_W),
      buttons_(GetButtons(type, cmds)) {
    constexpr int ROW_W = 198, LANDSCAPE_MARGIN = 20, PORTRAIT_MARGIN = 60;
    // Building a new dialog already wipes the shared result of the one before, even if the form is
    // never pushed.
    dialogResult_ = NO_RESULT;
    const int count = static_cast<int>(buttons_.labels.size());
    // Two buttons get 99 less BUTTON_PADING each. A single button and a column keep their full
    // width.
    if (!cmdsVertical && count > 1) buttonWidth_ = std::min(buttonWidth_, (ROW_W - BUTTON_PADING * count) / count);

    const int lines = CountLines(message_), lineSpace = FittingLineSpace(lines);
    // Two lines and one row of buttons: 21 + 21 + 16 = 58 beside the message, plus 2 * (6 + 12) =
    // 36, makes 94.
    int height = HeightBesideMessage() + lines * (lineSpace + FONT_HEIGHT);
    if (IApplication::GetCurrentApp()) {
        const SizeF screen = GetScreenSize();
        const int margin = screen.Height < screen.Width ? LANDSCAPE_MARGIN : PORTRAIT_MARGIN;
        // A landscape screen 320 high allows at most 300. Without an application the height has no
        // such limit.
        height = std::min(height, ToInt(screen.Height) - margin);
    }
    ResizeWindow(DEFAULT_WINDOW_W, height, lineSpace);
}

int DialogForm::HeightBesideMessage() const {
    constexpr int GAPS = 16;
    const int rows = cmdsVertical_ ? static_cast<int>(buttons_.labels.size()) : 1;
    return TITLE_H + rows * BUTTON_H + GAPS;
}

void DialogForm::ResizeWindow(int windowW, int windowH, int lineSpace) {
    if (lineSpace == -1) lineSpace = FittingLineSpace(CountLines(message_));
    windowWidth_ = windowW;
    windowHeight_ = windowH;
    // The layout is new each time, so size, spacing, colour and text must all be set again.
    textLay_ = std::make_unique<TextLayout>(true, true);
    textLay_->SetSize(static_cast<float>(windowW - 2 * MESSAGE_X), static_cast<float>(windowH - HeightBesideMessage()));
    textLay_->SetLineSpace(lineSpace);
    textLay_->SetColor(TEXT_COLOR);
    // The parameter is a copy, so moving it back into message_ does not lose the text.
    SetMessage(message_);
}
void DialogForm::SetMessage(std::string message) {
    message_ = std::move(message);
    textLay_->SetText(message_);
    textLay_->Flush();
}

Ref<DialogForm> DialogForm::Start(int type, const std::string& title, const std::string& message, const OptText& cmds) {
    const Ref<DialogForm> form = New<DialogForm>(type, title, message, cmds, false);
    IApplication::GetCurrentApp()->GetFormManager()->Push(form);
    return form;
}
bool DialogForm::IsEnd() {
    const Ref<FormBase> top = IApplication::GetCurrentApp()->GetFormManager()->GetTopForm();
    // Looks at the top form alone: a dialog with another form above it counts as ended too.
    return !top || top->GetId() != FORMID_DIALOG;
}

void DialogForm::Decide() {
    // There can be more labels than results. A DIALOG_INFO with two labels has only BUTTON_OK, so
    // its second button answers BACK.
    const bool hasResult = select_ >= 0 && select_ < static_cast<int>(buttons_.results.size());
    result_ = dialogResult_ = hasResult ? buttons_.results[select_] : BACK;
    end_ = true;
}
void DialogForm::Back() {
    result_ = dialogResult_ = BACK;
    end_ = true;
}

bool DialogForm::Init() {
    select_ = 0;
    SetSoftLabel("", "戻る");
    return LibraryFormBase::Init();
}

bool DialogForm::Update() {
    LibraryFormBase::Update();
    // Comes before the keys are read, so an answer that was given cannot be changed by a later
    // press.
    if (end_) return Pop();
    MoveSelection();
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT)) {
        Decide();
        // Leaves at once, or the back key in the same frame would overwrite the result.
        return true;
    }
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) CountDeletePresses();
    if (IsPushSoftLabel("戻る", 0)) Back();
    return true;
}

void DialogForm::MoveSelection() {
    const int count = static_cast<int>(buttons_.labels.size());
    if (count < 2) return;
    // Adding count keeps the remainder from going negative: from 0 of 3 buttons, (0 + 3 - 1) % 3 =
    // 2, the last one.
    if (GetCanvas().CheckKeyRepeat(cmdsVertical_ ? Canvas::KEY_UP : Canvas::KEY_LEFT)) select_ = (select_ + count - 1) % count;
    if (GetCanvas().CheckKeyRepeat(cmdsVertical_ ? Canvas::KEY_DOWN : Canvas::KEY_RIGHT)) select_ = (select_ + 1) % count;
}

// Ten presses of the 0 key delete the saves, with a warning in good time.
void DialogForm::CountDeletePresses() {
    constexpr int WARNING = 5, DELETION = 10;
    // The key test stands first, so the count rises only on a press. Presses 1 to 4 show nothing,
    // the 5th announces 5 more, the 9th one more, the 10th deletes, and later ones do nothing. The
    // count belongs to the form, so a new dialog starts at zero.
    if (!GetCanvas().CheckKeyPulse(Canvas::KEY_0) || ++removeCount_ < WARNING || removeCount_ > DELETION) return;
    if (removeCount_ < DELETION)
        return SetMessage("セーブデータ削除まで\nあと " + std::to_string(DELETION - removeCount_) + "回");
    SetMessage("セーブデータを削除しました");
    RecordStore::OpenRecordStore(0).RemoveAllRecord();
}

void DialogForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    if (end_) return;
    g.PushOrigin(0, 0);
    const SizeF view = GetViewSize(g);
    if (bgDraw_) g.FillRect(0, 0, view.Width, view.Height, BACKGROUND);

    const float x = view.Width / 2 - static_cast<float>(windowWidth_ / 2),
                y = view.Height / 2 - static_cast<float>(windowHeight_ / 2);
    DrawWindow(g, x, y, windowWidth_, windowHeight_, title_);
    textLay_->Draw(g, x + MESSAGE_X, y + MESSAGE_Y);

    // In a window 200 wide a button of 100 starts 50 from the left edge, one of 192 starts 4 from
    // it.
    DrawButtons(g, ToInt(x) + (windowWidth_ - buttonWidth_) / 2, ToInt(y) + windowHeight_ + 1);
    g.PopOrigin();
}

void DialogForm::DrawButtons(Graphics& g, int x, int bottom) const {
    constexpr int REACH = 12; // of the touch areas at the ends of a column, which do not meet within it
    const int count = static_cast<int>(buttons_.labels.size());
    if (!cmdsVertical_ || count < 2) return DrawButtonRow(g, buttons_.labels, x, bottom - BUTTON_H, buttonWidth_, ID_DLGCMD);
    for (int i = 0; i < count; ++i) {
        // Counts up from the bottom edge: at 200 three buttons start at 137, 158 and 179.
        const int top = bottom - (count - i) * BUTTON_H;
        DrawButton(g, buttons_.labels[i], static_cast<float>(x), static_cast<float>(top), buttonWidth_, i == select_);
        const int above = i == 0 ? REACH : 0, below = i == count - 1 ? REACH : 0;
        // Neighbouring areas touch without overlapping. With tops at 137 and 158 the first area
        // runs from 123 to 156, where the second begins.
        AddTouch(ID_DLGCMD, x, top - 2 - above, buttonWidth_, BUTTON_H + above + below, VALUE_SELECT | i);
    }
}

bool DialogForm::Finish() {
    LibraryFormBase::Finish();
    // The reference is cleared before the call, so a repeated Finish does not report twice. A form
    // that leaves without an answer passes on NO_RESULT.
    if (dialog_) std::exchange(dialog_, nullptr)->Finish(result_);
    return true;
}

} // namespace lumistra
