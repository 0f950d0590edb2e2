/*
 * Runs a chain of states before the game's own first form, or checks the cloud over a running
 * game. Update does the work of the current state and moves on with ChangeState, which also
 * restarts frame_, so each wait counts from the entry into its state. Questions go through a pair
 * of methods: Ask pushes a dialog and keeps it, and a later Update fetches the result with
 * TakeAnswer. The first state has to be set before Init, which chooses the soft label and starts
 * the arcade splash or the cloud worker by it.
 */
#include "app/spare/SplashForm.h"

#include "app/Dialog.h"
#include "app/DialogForm.h"
#include "app/FormManagerBase.h"
#include "app/Vuvevuvu.h"
#include "base/Graph.h"
#include "base/JThread.h"
#include "core/IntMath.h"
#include "core/Rgb.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/Trophy.h"

#include <utility>

namespace lumistra {

using Pictures = R::Library::Vuvevuvu;

namespace {

constexpr int NO_ANSWER = DialogForm::NO_RESULT;
constexpr float OUTLINE = 0.5f;

} // namespace

void SplashForm::SetTrophyData(int trophyMax) {
    Trophy::SetData(trophyMax);
    // Both conditions are needed: with -1 but without DEBUG, TROPHYINIT still calls
    // Trophy::Initialise.
    trophySkip_ = trophyMax == -1 && Config::DEBUG;
}

bool SplashForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", state_ == STATE_RESUMECHECK ? "ｷｬﾝｾﾙ" : "");
    // The setting belongs to Graphics as a whole, not to this form, so Finish has to put it back.
    saveAutoTextLayout_ = Graphics::IsAutoTextLayout();
    Graphics::SetAutoTextLayout(false);
    if (state_ == STATE_ARCADESPLASH) ZelunPlugin::StartArcadeSplash();
    if (state_ == STATE_RESUMECHECK) {
        // Set before the worker starts. Otherwise an Update in between would take the comparison
        // for finished without a difference, and close the form.
        isComparing_ = true;
        JThread([this, self = ThisRef(this)] {
            // The result is written before isComparing_ is cleared, because CompareCloud reads
            // tagChange_ as soon as it sees that flag down.
            tagChange_ = ZelunPlugin::iCloudCheckUpdateSync();
            isComparing_ = false;
        }).Start();
    }
    return true;
}

bool SplashForm::Finish() {
    // Empty when Init has not run; then there is nothing to restore.
    if (saveAutoTextLayout_) Graphics::SetAutoTextLayout(*saveAutoTextLayout_);
    return LibraryFormBase::Finish();
}

void SplashForm::Ask(int type, const char* message, const OptText& buttons) {
    dialogForm_ = New<DialogForm>(type, LT("メッセージ"), LT(message), buttons, buttons.has_value());
    Push(dialogForm_);
}

int SplashForm::TakeAnswer() {
    // Taking the dialog out makes an answer count only once. Otherwise the answer that leads from
    // RESTART to EXITGAME would be read again there, and its notice would never be shown.
    const Ref<DialogForm> asked = std::exchange(dialogForm_, nullptr);
    return asked ? asked->Result() : NO_ANSWER;
}

bool SplashForm::Update() {
    constexpr int SPLASH = 60, NOTICE = 120;
    LibraryFormBase::Update();
    ++frame_;
    // Both splash states leave through here, so the outline width is set whichever was chosen.
    const auto endSplash = [this](int next) {
        Graphics::SetOutlineWidth(OUTLINE);
        ChangeState(next);
    };
    switch (state_) {
    case STATE_SPLASHWAIT:
        // The 61st update leaves the state.
        if (frame_ > SPLASH) endSplash(STATE_READY);
        break;
    case STATE_ARCADESPLASH:
        if (ZelunPlugin::IsEndArcadeSplash()) endSplash(STATE_CLOUDLOAD);
        break;
    case STATE_FADEIN:
        if (frame_ > FADE_MAX) ChangeState(STATE_TROPHYINIT);
        break;
    case STATE_TROPHYINIT:
        if (!trophySkip_) Trophy::Initialise();
        ChangeState(STATE_CHECKBROKEN);
        break;
    case STATE_CHECKBROKEN:
    case STATE_RESTORE:
    case STATE_RESTART:
    case STATE_EXITGAME: AskAboutSave(); break;
    case STATE_AUTOSAVE:
        if (frame_ > NOTICE) ChangeState(STATE_READY);
        break;
    case STATE_CHECKSPACE:
    case STATE_CLOUDLOAD:
    case STATE_CLOUDWAIT: ChangeState(STATE_READY); break; // this device has nothing to wait for
    case STATE_READY:
        // Without a next form this one just closes.
        if (nextForm_) FormManagerBase::GetInstance()->ChangeCurrentForm(nextForm_);
        return Pop();
    case STATE_RESUMECHECK: return CompareCloud();
    default: break;
    }
    return true;
}

// What is to become of a damaged save. RESTART and EXITGAME ask when they find no answer. CHECKBROKEN and RESTORE only take one,
// and without it go on to the game. Only the game knows its saves: the next form deletes them.
void SplashForm::AskAboutSave() {
    const int answer = TakeAnswer();
    const bool isAnswered = answer != NO_ANSWER, isYes = answer == ui::Dialog::BUTTON_YES;
    switch (state_) {
    case STATE_CHECKBROKEN: return ChangeState(!isAnswered ? STATE_READY : isYes ? STATE_RESTORE : STATE_RESTART);
    case STATE_RESTORE: return ChangeState(isAnswered ? STATE_RESTART : STATE_READY);
    case STATE_RESTART:
        // Yes goes on to the game. No leads to EXITGAME, whose notice leads back here once it is
        // answered, so the question returns until the player agrees.
        if (isAnswered) return ChangeState(isYes ? STATE_READY : STATE_EXITGAME);
        return Ask(ui::Dialog::DIALOG_YESNO, "破損したセーブデータを削除して<br>ゲームを開始しますか？");
    default:
        if (isAnswered) return ChangeState(STATE_RESTART);
        return Ask(ui::Dialog::DIALOG_INFO, "ゲームを終了してください。");
    }
}

// The save in the cloud may be another one than here.
bool SplashForm::CompareCloud() {
    // Cancelling closes the form without waiting for the worker, which keeps its own reference to
    // it.
    if (isComparing_) return IsPushSoftLabel("ｷｬﾝｾﾙ", 0) ? Pop() : true;
    // Yes, to receive the other save, removes all forms; any other answer returns to the running
    // game.
    if (const int answer = TakeAnswer(); answer != NO_ANSWER)
        return answer == ui::Dialog::BUTTON_YES ? FormManagerBase::GetInstance()->RemoveAllForms() : Pop();
    if (!tagChange_) return Pop();
    // The two button texts are passed as one string with a comma between them.
    Ask(ui::Dialog::DIALOG_YESNO,
        "別の端末でiCloudのセーブデータが更新されました。<br>iCloudから受信すると現在のこの端末のデータに上書きされます。<br>"
        "<br>このまま続けてプレイした後にセーブをすると、現在のデータがサーバーに上書きされます。",
        LT("データを受信してこの端末に上書きする") + "," + LT("このまま続けてプレイする"));
    dialogForm_->SetDrawBG(false);
    return true;
}

void SplashForm::Draw(Graphics& g) {
    constexpr int DARK = Rgb(0x1E1E1E), HIDDEN = 3, SMALL = 10, LOWER_RIGHT = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM;
    constexpr int MASCOT_X = 24, MASCOT_Y = 8, TEXT_X = 48, TEXT_Y = 14; // from the lower right corner
    constexpr int BESIDE_MIDDLE = 12;
    LibraryFormBase::Draw(g);
    const SizeF screen = GetViewSize(g);
    const float w = screen.Width, h = screen.Height;
    g.FillRect(0, 0, w, h, Graphics::BLACK);
    if (state_ == STATE_RESUMECHECK) {
        Pictures::DrawConnectingAnim(g, ToInt(w) / 2, ToInt(h) / 2 + BESIDE_MIDDLE, false);
    } else if (state_ != STATE_SPLASHWAIT || frame_ >= HIDDEN) {
        if (const Ref<Seb> mascot = Pictures::GetSeb(Pictures::VADEVIVA)) mascot->Draw(g, w - MASCOT_X, h - MASCOT_Y);
        g.SetColor(Graphics::WHITE);
        g.DrawStringBold(LT("システム準備中"), w - TEXT_X, h - TEXT_Y, DARK, LOWER_RIGHT);
    }
    if (state_ == STATE_AUTOSAVE) {
        g.PushFont(SMALL);
        g.DrawString2(LT("このゲームはオートセーブに対応しています。<br><br>このアイコンが表示されている間は<br>"
                         "電源を切らないでください。"),
                      w / 2, h / 2 - BESIDE_MIDDLE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM, Graphics::WHITE);
        g.PopFont();
    }
    // Drawn last, so that the black cover lies over everything else while its opacity falls from
    // 255 to 0.
    if (state_ == STATE_FADEIN)
        g.FillRect(0, 0, w, h, Graphics::GetColorOfRGB(0, 0, 0, Graph::Easing(255, 0, FADE_MAX, frame_, 0)));
}

} // namespace lumistra
