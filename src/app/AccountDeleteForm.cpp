/*
 * Leads the player through deleting the account, page by page: a warning, four locks, a last
 * question, the deletion itself and a farewell. ChangePage is the one way between pages and starts
 * the work that belongs to a page. The deletion runs on a thread of its own and reports through
 * thState_, which Update polls. Draw also lays out the touch areas, whose events come back through
 * OnTouchEvent.
 */
#include "app/AccountDeleteForm.h"

#include "app/Dialog.h"
#include "app/DialogForm.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "base/JThread.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "input/surface/TouchComponent.h"
#include "input/surface/TouchEvent.h"
#include "online/ZelunBase.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "services/SHA256.h"

namespace lumistra {

using Pictures = R::Library::Vuvevuvu;

namespace {

constexpr const char* TITLE_MESSAGE = "アカウント削除";
// ChangePage uses the page number as the index, so the order must follow the PAGE_ constants.
constexpr const char* PAGE_MESSAGES[] = { // by page
    "<co=ff0000>アカウントの削除</co>を行います。<br><br>"
    "ゲーム内の全データが削除され、<br>有償アイテムの権利も全て失います。<br>"
    "※削除後は<co=ff0000>復旧不可</co>となります<br><br>アカウントを削除しますか？",
    "四隅の<co=0000ff>ロックを解除</co>してから、<br>中央の<co=ff0000>削除ボタン</co>を押してください。",
    "最終確認です。<br><br>本当に<co=ff0000>アカウントを削除</co>してもよろしいですか？", "通信中",
    "アカウントの削除が完了しました。<br>ゲームを終了します。"};
constexpr int BUTTON_WIDTH = 99;
constexpr int TEXT_X = 4, TEXT_Y = 28, BESIDE_TEXT = 62; // in the window; the last one is for title and buttons
constexpr int BUTTON_FROM_BELOW = 22;                    // its top, from the lower edge of the window

} // namespace

// The two touch ids come from the caller. The drawing methods attach them to touch areas, and
// OnTouchEvent tells buttons from locks by them.
AccountDeleteForm::AccountDeleteForm(int, std::string operationMode, std::string other, int touchDlgCmd, int touchSwitch)
    : LibraryFormBase(FORMID_ACCOUNT_DELETE), sendInfoOperationMode_(std::move(operationMode)), sendInfoOther_(std::move(other)),
      TOUCH_ID_DLGCMD(touchDlgCmd), TOUCH_ID_SWITCH(touchSwitch), buttonTexts_{LT("はい"), LT("いいえ")} {}

// Takes characters 22 to 37 of the hash over both ids. Without a valid user id the result is
// empty, and Draw then leaves the line out.
std::string AccountDeleteForm::MakePassword() {
    constexpr int FIRST = 22, LENGTH = 16;
    const ZelunBase& client = *ZelunBase::GetInstance();
    return client.CheckUserId() ? SHA256::GetValue(client.GetFriendId() + client.GetUserId()).substr(FIRST, LENGTH) : "";
}

bool AccountDeleteForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", "戻る");
    textLay_ = std::make_unique<TextLayout>(true, true);
    textLay_->SetSize(WINDOW_W - 2 * TEXT_X, WINDOW_H - BESIDE_TEXT);
    textLay_->SetLineSpace(4);
    textLay_->SetColor(TEXT_COLOR);
    password_ = MakePassword();
    // The text layout must exist by now, because ChangePage fills it.
    ChangePage(PAGE_0_SELECT);
    return true;
}

bool AccountDeleteForm::Finish() {
    textLay_ = nullptr;
    return LibraryFormBase::Finish();
}

// Entering a page has effects beyond the text: each entry into PAGE_3_DELETE starts a new
// deletion, also on a retry.
void AccountDeleteForm::ChangePage(int page) {
    page_ = page;
    select_ = SELECT_NO; // only a touch chooses yes
    // This also happens on the way back from the last question, so all locks must be opened again.
    if (page == PAGE_1_FOURCORNERS) lock_.fill(true);
    if (page == PAGE_3_DELETE) StartThread();
    if (page == PAGE_4_EXIT) {
        buttonTexts_ = {LT("了解")};
        SetSoftLabel("", "");
    }
    textLay_->SetText(LT(PAGE_MESSAGES[page]));
    textLay_->Flush();
}

bool AccountDeleteForm::GoBack() {
    if (page_ == PAGE_0_SELECT) return Pop();
    ChangePage(page_ - 1);
    return true;
}

bool AccountDeleteForm::Update() {
    LibraryFormBase::Update();
    // The exchange empties the field, so an answer is read only once. Any answer but yes closes
    // this form.
    if (const Ref<DialogForm> retry = std::exchange(dialogForm_, nullptr)) { // updated again, so the dialog has gone
        if (retry->Result() != ui::Dialog::BUTTON_YES) return Pop();
        ChangePage(PAGE_3_DELETE);
    }
    // Returning here keeps keys from being handled while the deletion runs, so the player cannot
    // leave the page halfway.
    if (page_ == PAGE_3_DELETE) {
        TakeResult();
        return true;
    }
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT)) {
        // This page must be tested before the selection: ChangePage has set SELECT_NO, which would
        // otherwise lead back to the deletion.
        if (page_ == PAGE_4_EXIT) {
            result_ = RESLUT_DELETE;
            return FormManagerBase::GetInstance()->RemoveAllForms();
        }
        if (select_ == SELECT_NO) return GoBack();
        // On the page with the locks a yes has no effect until IsUnlocked agrees.
        if (page_ != PAGE_1_FOURCORNERS || IsUnlocked()) ChangePage(page_ + 1);
    } else if (page_ != PAGE_4_EXIT && IsPushSoftLabel("戻る", 0)) {
        return GoBack();
    }
    return true;
}

// --- The deletion

void AccountDeleteForm::StartThread() {
    SetSoftLabel("", "");
    // The state must be set before the thread starts. Otherwise a quick result could be
    // overwritten with THSTATE_RUN, and TakeResult would wait forever.
    thState_ = THSTATE_RUN;
    // The captured reference keeps the form alive until Run has returned, even if the form is
    // closed meanwhile.
    JThread([this, self = ThisRef(this)] { Run(); }).Start();
}

// The order matters: when ConnectUser throws, the local records and deleteFunc_ are left
// untouched. The state is written last, since it tells the other thread that the work is over. A
// retry repeats all steps from the first.
void AccountDeleteForm::Run() {
    try {
        ZelunBase::GetInstance()->ConnectUser(sendInfoOperationMode_, sendInfoOther_); // without an account it does nothing
        RecordStore::OpenRecordStore(0).RemoveAllRecord();
        if (deleteFunc_) deleteFunc_();
        thState_ = THSTATE_SUCCEED;
    } catch (const std::exception&) {
        Log::Error("the deletion of an account", std::current_exception());
        thState_ = THSTATE_FAILURE;
    }
}

void AccountDeleteForm::TakeResult() {
    // One read into a local variable makes all tests below see the same value, though the thread
    // may write in between.
    const int state = thState_;
    if (state == THSTATE_NONE || state == THSTATE_RUN) return;
    // After a failure the page stays the same, so without this reset the next update on it would
    // take the same result again.
    thState_ = THSTATE_NONE;
    if (state == THSTATE_SUCCEED) return ChangePage(PAGE_4_EXIT);
    dialogForm_ = New<DialogForm>(ui::Dialog::DIALOG_YESNO, LT("メッセージ"), LT("エラーが発生しました<br>リトライしますか？"),
                                  std::nullopt, false);
    Push(dialogForm_);
}

// --- Touches

int AccountDeleteForm::GetTouchValue(int type, int index) {
    // For a lock the index is its number, and at() throws when it is out of range.
    return type == VALUE_BOOL ? lock_.at(index) : LibraryFormBase::GetTouchValue(type, index);
}

// The value of a lock's touch area is its number; a touch switches the lock.
void AccountDeleteForm::SetTouchValue(int type, int value) {
    if (type != VALUE_BOOL) return LibraryFormBase::SetTouchValue(type, value);
    bool& lock = lock_.at(value);
    lock = !lock;
}

bool AccountDeleteForm::OnTouchEvent(TouchEvent& e) {
    if (!e.component) return false;
    if (e.component->id == TOUCH_ID_DLGCMD) OnTouchDlgCmd(e.type, e.component->value, e);
    // Locks react to the release only, so that the press and release of one tap do not switch a
    // lock twice.
    if (e.component->id == TOUCH_ID_SWITCH && e.type == TouchEvent::TYPE_UP) Set(e.component->value, e.component);
    return false;
}

// --- Picture

void AccountDeleteForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    g.PushOrigin(0, 0);
    const SizeF view = GetViewSize(g);
    g.FillRect(0, 0, view.Width, view.Height, Graphics::BLACK);
    // The window's corner is kept in whole numbers, because the touch areas are placed from it as
    // well as the picture.
    const int left = ToInt(view.Width) / 2 - WINDOW_W / 2, top = ToInt(view.Height) / 2 - WINDOW_H / 2;
    const float x = static_cast<float>(left), y = static_cast<float>(top);
    DrawWindow(g, x, y, WINDOW_W, WINDOW_H, LT(TITLE_MESSAGE));
    textLay_->Draw(g, x + TEXT_X, y + TEXT_Y);
    if (page_ == PAGE_0_SELECT && !password_.empty()) {
        constexpr int GAP = 4;
        const float below = y + TEXT_Y + GAP + static_cast<float>(textLay_->GetHeight());
        g.DrawString2("Password:<co=0000ff>" + password_ + "</co>", x + TEXT_X, below);
    }
    // Neither locks nor buttons are drawn during the deletion, and so their touch areas are not
    // added either.
    if (page_ == PAGE_3_DELETE)
        Pictures::DrawConnectingAnim(g, false);
    else if (page_ == PAGE_1_FOURCORNERS)
        DrawLocks(g, left, top);
    else
        DrawButtons(g, left, top);
    g.PopOrigin();
}

void AccountDeleteForm::DrawLocks(Graphics& g, int left, int top) {
    constexpr float HALF = 0.5f;
    constexpr int REACH = 32;                                                         // of the touch area around a lock
    constexpr int LOCK_X = 16, LOCK_Y = 100, ACROSS = 181, DOWN = 80, BUTTON_Y = 128; // in the window
    for (int i = 0; i < static_cast<int>(lock_.size()); ++i) {
        // Even numbers stand on the left, odd ones on the right, two to a row: lock 3 lies at 16 +
        // 181 = 197 across and 100 + 80 = 180 down in the window.
        const int x = left + LOCK_X + ACROSS * (i % 2), y = top + LOCK_Y + DOWN * (i / 2);
        g.PushMatrix(Matrix::Scale(HALF, HALF));
        if (const Ref<Seb> lock = Pictures::GetSeb(lock_[i] ? Pictures::LINKED : Pictures::UNLINKED))
            lock->Draw(g, static_cast<float>(x), static_cast<float>(y));
        g.PopMatrix();
        // The area is a square of 64 around the lock's position, and its value joins the kind
        // VALUE_BOOL with the lock's number.
        AddTouch(TOUCH_ID_SWITCH, x - REACH, y - REACH, 2 * REACH, 2 * REACH, VALUE_BOOL | i);
    }
    const int x = left + (WINDOW_W - BUTTON_WIDTH) / 2, y = top + BUTTON_Y;
    DrawButton(g, LT(TITLE_MESSAGE), static_cast<float>(x), static_cast<float>(y), BUTTON_WIDTH, IsUnlocked());
    // The delete button is drawn in either case, but can be touched only once the locks are open.
    if (IsUnlocked())
        AddTouch(TOUCH_ID_DLGCMD, x, y - BUTTON_REACH, BUTTON_WIDTH, BUTTON_TOUCH_HEIGHT, VALUE_SELECT | SELECT_YES);
}

void AccountDeleteForm::DrawButtons(Graphics& g, int left, int top) {
    const int x = left + (WINDOW_W - BUTTON_WIDTH) / 2, y = top + WINDOW_H - BUTTON_FROM_BELOW;
    DrawButtonRow(g, buttonTexts_, x, y, BUTTON_WIDTH, TOUCH_ID_DLGCMD);
}

} // namespace lumistra
