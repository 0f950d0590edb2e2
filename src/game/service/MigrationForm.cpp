/*
 * Lets the player send all games to the service or fetch them by a code. Step runs the whole
 * course: it takes finished requests first, then the answer to the question, then the keys.
 * Sending goes from the question through Migration::PackRecords to Migration::Begin, which keeps
 * the code; receiving goes from the entered code through the download to Install and on to the
 * boot form. While either request runs, IsWaiting holds and the base class reports no keys.
 */
#include "game/service/MigrationForm.h"

#include "app/Dialog.h"
#include "base/Hooks.h"
#include "core/Rgb.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/service/MainPanel.h"
#include "game/service/Migration.h"
#include "game/service/ZelunText.h"
#include "game/start/BootForm.h"
#include "online/ZelunBase.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/GameConstants.h"

namespace lumistra {

void MigrationForm::Step() {
    if (const auto outcome = sending_.Take()) {
        // A request that succeeds without a code, or with an empty one, is a failure too.
        // FailureText then gives the general message, as its HTTP code is OK.
        if (!outcome->value || outcome->value->value_or("").empty()) return Tell(Migration::FailureText(*outcome));
        // Two optionals lie around the code: whether the request gave a value, and whether that
        // value is a text. The line above has checked both.
        Migration::GetInstance()->Begin(**outcome->value);
        Pop();
        return;
    }
    if (const auto outcome = receiving_.Take())
        return outcome->value ? Install(*outcome->value) : Tell(Migration::FailureText(*outcome));
    // It has been answered: only the top form steps.
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr); question && question->result_ == GameConstants::YES)
        sending_.Start([] { return ZelunBase::ConnectMigrationStart(OnUiThread(&Migration::PackRecords)); });
    // If a yes has just started the sending, this and the two checks below do nothing, so no
    // second request can begin.
    MoveCursor(CHOICES);
    if (IsBack()) {
        Pop();
        return;
    }
    if (!IsDecided()) return;
    if (select_ == SEND)
        MyFormBase::Push("ゲームデータの移行を始めます", "はい\tいいえ");
    else
        AskForCode();
}

void MigrationForm::AskForCode() {
    constexpr int LONGEST = 12;
    const Ref<InputPanel> entry =
        New<InputPanel>(ZelunText::LT("ﾃﾞｰﾀｺｰﾄﾞを入力して下さい"), "", LONGEST, TextBox::ALPHA, ZelunText::LT("ﾃﾞｰﾀｺｰﾄﾞ"));
    entry->SetEndMark(false);
    // self holds a reference to the form for as long as the entry keeps this callback. No code
    // means that nothing is fetched.
    entry->Show(*canvas_, [this, self = ThisRef(this)](const OptText& code) {
        if (!code) return;
        // Kept beyond the request, because Install names the move by it when reporting the end.
        code_ = *code;
        // A missing answer becomes empty data. InstallRecords finds no records in it and throws,
        // so the player gets the general failure message.
        receiving_.Start([code = code_] { return ZelunBase::ConnectMigrationRead(code).value_or(Bytes()); });
    });
}

// The service hears that all has arrived when it is stored here; the old device is then told to forget it.
void MigrationForm::Install(const Bytes& data) {
    // Must come before the report below: after a failure here the service hears nothing of an end,
    // and the form stays open.
    if (!Log::ErrorOnFailure("moved games", [&] { Migration::InstallRecords(data); })) return Tell(Migration::FAILURE);
    // The thread has its own copy of the code, as the form may be gone before the request ends. A
    // failure there is just logged and leaves the stored games as they are.
    JThread([code = code_] {
        Log::InfoOnFailure("the end of a move", [&] { ZelunBase::ConnectMigrationComplete(code); });
    }).Start();
    ui::Dialog(ui::Dialog::DIALOG_INFO, ZelunText::LT("完了"),
               ZelunText::LT("データの移行が完了しました。\nアプリを再起動します"))
        .Show();
    apdat_->sound.StopBgm();
    formMan_->ChangeCurrentForm(Screens::GetInstance().frmBoot_);
}

void MigrationForm::Tell(const std::string& text) {
    MyFormBase::Push(text);
}

// Replaces the large sign of the base class by a small line at the lower right, with one more dot
// after 20 frames each.
void MigrationForm::PaintWaiting(Graphics& g) const {
    constexpr int SMALL = 10, TIME = 20, ROOM = 48, BELOW = 8, COLOR = Rgb(0x202020);
    WindowTools::DrawStringBold_colorAndFontSize(g, ZelunText::LT("読込中") + Dots(TIME), view_->GetGameWidth() - ROOM,
                                                 view_->GetGameHeight() - BELOW, COLOR, Graphics::WHITE, SMALL,
                                                 Graphics::ANCHOR_BOTTOM);
}

void MigrationForm::Paint(Graphics& g) {
    constexpr int EDGE = 0x858585, PAPER = 0xFFFFFF, TITLE = 0xFFEBBE;
    // The rows begin at 178 and 178 + 24 = 202, with 4 pixels between them.
    constexpr int ROWS = 178, PITCH = 24, HEIGHT = 20, ROW_CENTER = ROW_LEFT + ROW_WIDTH / 2; // the choices below the text
    constexpr const char* LABELS[] = {"ゲームデータを送る", "ゲームデータを受け取る"};
    WindowTools::DrawPanel(g, 8, 4, 224, 228, EDGE, PAPER);
    WindowTools::FillBox(g, 11, 7, 219, 17, TITLE);
    WindowTools::DrawLabel(g, "<co=60,100,200>◆ ゲームデータの移行方法 ◆</co>", CENTER, 10, WindowTools::SC_WINDOW_BLACK,
                           WindowTools::CENTERED, 210);
    // The tab separates the two values, so <0> becomes Android and <1> becomes iOS.
    const std::string way =
        ZelunText::LT("① 現在プレイしている端末で\n「ゲームデータを送る」を選び、\n表示されるデータコードをメモします。\n\n② "
                      "移行先の端末でアプリを起動し\n"
                      "「ゲームデータを受け取る」を選び、\nパスワードを入力してダウンロードします。\n\n<co=255,64,0>"
                      "データコードの有効期限は1週間です\n"
                      "移行元の端末ではプレイ出来なくなります\n<0>から<1>へのデータ移行は出来ません</co>",
                      "Android\tiOS");
    DrawText(g, way, 16, 28, 210, 146, WindowTools::SC_WINDOW_BLACK, 3);
    for (int row = 0; row < CHOICES; ++row) {
        const int y = ROWS + row * PITCH;
        PaintRow(g, row, y, HEIGHT);
        WindowTools::DrawLabel(g, LABELS[row], ROW_CENTER, y + 5, WindowTools::SC_WINDOW_BLACK, WindowTools::CENTERED,
                               ROW_WIDTH - 12);
    }
}

} // namespace lumistra
