/*
 * Leads from the logo to the menu, on to the saved games, and from there into a game. Update first
 * deals with what goes before the states: a growing town, the windows of a new game, an answered
 * question. Only then does the current state read its keys. Questions go out through Ask and come
 * back in ReadAnswer once the title updates again, so slot and kind must still be those that were
 * asked about. Keys and touches move the same selection fields.
 */
#include "game/start/TitleForm.h"

#include "app/IApplication.h"
#include "app/ResourceManager.h"
#include "app/SoundBase.h"
#include "game/draw/PersonView.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/GamePad.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "game/service/Offers.h"
#include "game/service/SpForm.h"
#include "game/start/BootForm.h"
#include "game/start/LanguageForm.h"
#include "game/start/RankForm.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/ZelunException.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/save/SaveRecords.h"

#include <algorithm>

namespace lumistra {

TitleForm::TitleForm() : MyFormBase(GameConstants::FORMID_TITLE) {}

// --- Life

bool TitleForm::Init() {
    MyFormBase::Init();
    udat_->Setting();
    PersonView::CreateDispHuman();
    ChangeState(STATE_LOGO);
    titleFrame_ = selMenu_ = 0;
    selectSave_ = apdat_->system.Int(SystemSave::SYSSAVEI_CURRENT_SAVE);
    SelectLatestGame();
    StartMusic();
    Screens::GetInstance().frmBoot_->LoadArt();
    LoadArt();
    guests_ = FindGuests();
    app_->ResetOrientation();
    return true;
}
bool TitleForm::Finish() {
    Screens::GetInstance().frmBoot_->resLoad_ = nullptr;
    resTitle_ = nullptr;
    GamePad::versionVisible_ = false;
    return MyFormBase::Finish();
}

void TitleForm::LoadArt() {
    if (resTitle_) return;
    // Stored in resTitle_ only once it is loaded, so a load that throws leaves that empty and the
    // next call tries again.
    const Ref<ResourceManager> art = New<ResourceManager>();
    art->Load(GameConstants::RS_RESOURCE, GameConstants::RSRES_TITLE);
    resTitle_ = art;
}

void TitleForm::ChangeState(State state) {
    const bool hasSite = state == STATE_MENU && Offers::Site();
    SetSoftLabel(hasSite ? GameConstants::softLabels_[GameConstants::SOFT_SITE] : "",
                 state == STATE_SAVESLOT ? GameConstants::softLabels_[GameConstants::SOFT_MODORU] : "");
    state_ = state;
    // The cursor goes back from the buttons to the saved games.
    button_ = 0;
}

// --- Music: a beginning, and a part that goes round

void TitleForm::StartMusic() {
    GameSound::SetLoudness(SoundBase::TYPE_BGM, apdat_->system.Int(SystemSave::SYSSAVEI_BGM_LEVEL));
    GameSound::SetLoudness(SoundBase::TYPE_SE, apdat_->system.Int(SystemSave::SYSSAVEI_SE_LEVEL));
    // It must end by itself, as KeepMusic waits for that before it starts the part that goes
    // round.
    apdat_->sound.resSound_->sound[GameConstants::RESSOUND_SND_BGM_TITLE_MAE]->SetLoop(SoundBase::LOOP_NONE);
    udat_->music.Change_bgm(GameConstants::RESSOUND_SND_BGM_TITLE_MAE);
}
void TitleForm::KeepMusic() {
    const auto& sounds = apdat_->sound.resSound_->sound;
    if (sounds[GameConstants::RESSOUND_SND_BGM_TITLE_MAE]->GetState() == SoundBase::PAUSED) // has ended
        udat_->music.Change_bgm(GameConstants::RESSOUND_SND_BGM_TITLE_USHIRO);
}

// --- Frames

bool TitleForm::Update() {
    MyFormBase::Update();
    KeepMusic();
    ++frame_;
    // While the town grows, no key, answer or state is handled and titleFrame_ rests; the music
    // and frame_ go on.
    if (isGrowing_) return true;
    ++titleFrame_;
    // The title is on top again, so the windows for a new game have closed.
    if (std::exchange(newGame_form_, nullptr) && newGame_form_result_ == NEWGAME_BEGINS) {
        NewGame();
        return true;
    }
    WindowTools::StepFingers();
    // An answer may have opened other windows or removed all forms, so the keys of this frame are
    // left alone.
    if (ReadAnswer()) return true;
    if (IsSupportWanted()) return Push(New<SpForm>());
    switch (state_) {
    case STATE_LOGO:
        // A key at frame 10 lifts the count to 78, and the next line opens the menu in the same
        // frame.
        if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) titleFrame_ = std::max(titleFrame_, LOGO_RESTS);
        if (titleFrame_ >= LOGO_RESTS) ChangeState(STATE_MENU);
        return true;
    case STATE_MENU: return StepMenu();
    default: return StepSaveSlot();
    }
}

// Whom the support asks to send a game holds this key.
bool TitleForm::IsSupportWanted() {
    constexpr int LONG = 81;
    supportPress_ = Offers::Support() && canvas_->CheckKeyState(Canvas::KEY_POUND) ? supportPress_ + 1 : 0;
    // Equal, not at least: holding the key past 81 frames does not open the form again, and
    // letting go starts from 0.
    return supportPress_ == LONG;
}

bool TitleForm::StepMenu() {
    StepWalkers();
    // Three items with the language button, two without. Adding the number of items before the
    // remainder keeps it from going negative: up from 0 gives (0 + 3 - 1) % 3 = 2.
    const int items = Language::IsLanguageSwitch() ? MENU_LANGUAGE + 1 : MENU_LANGUAGE;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) selMenu_ = (selMenu_ + 1) % items;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) selMenu_ = (selMenu_ + items - 1) % items;
    if (Screens::IsPushSoftLabel(GameConstants::SOFT_END)) return Ask(QUIT, "ゲームを終了します");
    if (Offers::Site() && Screens::IsPushSoftLabel(GameConstants::SOFT_SITE)) return Canvas::OpenBrowser(Config::URL_SITE);
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return true;
    apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_06DECIDE);
    if (selMenu_ == MENU_RANKING) return Push(New<RankForm>());
    if (selMenu_ == MENU_LANGUAGE) return Push(New<LanguageForm>());
    ChangeState(STATE_SAVESLOT);
    return true;
}

// Up and down lead over the games of the slot to the buttons below them, left and right to the other slot or button.
void TitleForm::MoveInSaveSlot() {
    const bool isDown = canvas_->CheckKeyRepeat(Canvas::KEY_DOWN), isUp = canvas_->CheckKeyRepeat(Canvas::KEY_UP);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT | Canvas::KEY_RIGHT)) {
        if (IsOnButton()) {
            button_ = button_ == BUTTON_NEW ? BUTTON_DELETE : BUTTON_NEW;
        } else {
            // The slots are 0 and 1. The kind selected in one may not exist in the other, so the
            // latest is chosen anew.
            selectSave_ = 1 - selectSave_;
            SelectLatestGame();
        }
    } else if (isUp || isDown) {
        // From top to bottom come suspended, saved, buttons. Down from suspended reaches saved,
        // then the button for a new game. From a button either key only clears button_, which
        // brings back the kind selected before. Without a suspended game, up from saved goes to
        // the button too.
        const int next = isDown ? SAVED : SUSPENDED;
        const bool canSelectNext = next == SAVED || Exists(SUSPENDED);
        if (IsOnButton())
            button_ = 0;
        else if (selectSaveType_ != next && canSelectNext)
            selectSaveType_ = next;
        else
            button_ = BUTTON_NEW;
    }
}

bool TitleForm::StepSaveSlot() {
    MoveInSaveSlot();
    // The suspended game may just have been deleted, or a touch may have selected one that does
    // not exist.
    if (!Exists(SUSPENDED)) selectSaveType_ = SAVED;
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU)) ChangeState(STATE_MENU);
        return true;
    }
    apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_06DECIDE);
    // The cursor leaves the button at once, so no button is still chosen when the question closes.
    const int button = std::exchange(button_, 0);
    const bool exists = Exists(selectSaveType_);
    if (button == BUTTON_DELETE) {
        if (exists) Ask(DELETE, "今のセーブデータは<br>消えてしまいます");
    } else if (button == BUTTON_NEW || !exists) {
        BeginAnew();
    } else {
        ContinueGame();
    }
    return true;
}

void TitleForm::BeginAnew() {
    try {
        // Both records of the slot are tested before anything is asked, so a refusal leaves the
        // saved games as they are.
        for (const bool isAuto : {false, true}) SaveRecords::RefuseToReplaceNewer(SaveRecords::NumberOf(selectSave_, isAuto));
    } catch (const ZelunException& refusal) {
        Push(refusal.DisplayMessage());
        return;
    }
    if (!Exists(SAVED) && !Exists(SUSPENDED)) return PushInitSettingForm();
    Ask(OVERWRITE, "今のセーブデータに<br>上書きされます");
}

// --- Questions

bool TitleForm::Ask(Question question, std::string_view text) {
    // Where a saved game would be lost the cursor starts on no, index 1 of the two answers; for
    // leaving the game it starts on yes.
    constexpr int NO = 1;
    question_ = question;
    return Push(text, "はい\tいいえ", question == QUIT ? 0 : NO);
}

// True: the player agreed, and it was done.
bool TitleForm::ReadAnswer() {
    const Ref<SubForm> dialog = std::exchange(dialog_, nullptr);
    if (!dialog || dialog->result_ != GameConstants::YES) return false;
    switch (question_) {
    case QUIT: formMan_->RemoveAllForms(); break;
    case DELETE: apdat_->save.EraseGame(selectSave_, selectSaveType_ == SUSPENDED); break;
    case OVERWRITE:
        selectSaveType_ = SAVED;
        PushInitSettingForm();
        break;
    }
    return true;
}

// --- Saved games

int TitleForm::DateOf(int kind) const {
    return apdat_->system.Int(SystemSave::SaveDateSlot(selectSave_, kind == SUSPENDED));
}
bool TitleForm::Exists(int kind) const {
    return apdat_->system.HasGame(selectSave_, kind == SUSPENDED);
}
void TitleForm::SelectLatestGame() {
    selectSaveType_ = SaveRecords::IsAutoLatest(selectSave_) ? SUSPENDED : SAVED;
}

void TitleForm::ContinueGame() {
    canvas_->SetSoftLabel("", "", std::nullopt, std::nullopt);
    try {
        apdat_->save.LoadGame(selectSave_, selectSaveType_ == SUSPENDED);
        // Which view to open is read only after loading has succeeded. If loading throws, the form
        // is not changed and the title stays.
        ChangeGameForm(udat_->camera.isTownField_, false);
    } catch (const ZelunException& refusal) {
        Recover(refusal.DisplayMessage());
    } catch (const std::exception&) {
        const std::exception_ptr failure = std::current_exception();
        const std::string reason = ErrorMessage(failure); // which begins with the path where a file cannot be read
        Log::Error("loading a saved game", failure);
        // A message such as "/saves/1: cannot open" is shown below the general text; one that does
        // not begin with a slash goes only to the log.
        Recover(LT("ロードに失敗しました") + (reason.starts_with('/') ? "<br>" + reason : ""));
    }
}

void TitleForm::Recover(std::string_view message) {
    // RankForm takes a set save_ for a loaded game and would use its shop's name, so a half-loaded
    // one must not remain.
    apdat_->save.save_ = nullptr;
    ChangeState(state_); // with its soft keys, which have gone
    Push(message);
}

// The view that a game begins in comes up as for the first time, the other one as if the player had been there.
void TitleForm::ChangeGameForm(bool isTown, bool isNewGame) {
    Screens::GetInstance().frmGame_->isGameStart_ = !isTown;
    // A loaded town sets neither flag, a new town only its own, and a game that begins in the
    // other view only that of frmGame_.
    Screens::GetInstance().frmTown_->isGameStart_ = isTown && isNewGame;
    Screens::GetInstance().frmTown_->initChangeState_ = TownForm::STATE_MAIN;
    udat_->camera.isTownField_ = isTown;
    udat_->music.Change_bgm(Music::TOWN_MUSIC);
    formMan_->ChangeCurrentForm(isTown ? Ref<FormBase>(Screens::GetInstance().frmTown_)
                                       : Ref<FormBase>(Screens::GetInstance().frmGame_));
}

// --- Touches

bool TitleForm::OnTouchEvent(TouchEvent& e) {
    return LanguageForm::OnButtonTouch(e);
}
int TitleForm::GetTouchValue(int type, int index) {
    // These are the fields that the keys move, so both ways of input agree. A kind handled here
    // needs its counterpart in SetTouchValue.
    switch (GameView::KindOf(type)) {
    case GameView::VALUE_SELECT: return selectSaveType_;
    case GameView::VALUE_PAGE: return button_;
    case GameView::VALUE_SELMENU: return selMenu_;
    default: return MyFormBase::GetTouchValue(type, index);
    }
}
void TitleForm::SetTouchValue(int type, int value) {
    switch (GameView::KindOf(type)) {
    case GameView::VALUE_SELECT: selectSaveType_ = value; break;
    case GameView::VALUE_PAGE: button_ = value; break;
    case GameView::VALUE_SELMENU: selMenu_ = value; break;
    default: MyFormBase::SetTouchValue(type, value);
    }
}

} // namespace lumistra
