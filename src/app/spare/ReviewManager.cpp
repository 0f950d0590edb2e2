/*
 * Carries the question through its states, from START over SHOW to FINISH, and writes each change
 * to the preferences. Update counts frames and pushes the form, which itself reports FINISH when
 * answered.
 */
#include "app/spare/ReviewManager.h"

#include "app/FormManagerBase.h"
#include "app/spare/ReviewForm.h"
#include "input/surface/SurfaceBase.h"
#include "input/surface/SurfaceManagerBase.h"
#include "services/Config.h"
#include "services/Preferences.h"

namespace lumistra {

void ReviewManager::Initialize() {
    if (initialized_) return;
    state_ = Preferences::GetInt(PREF_STATE);
    frame_ = Preferences::GetInt(PREF_FRAME);
    initialized_ = true;
}

void ReviewManager::Start(int wait) {
    Initialize();
    if (state_ != STATE_NONE || Config::URL_REVIEW.empty()) return;
    wait_ = wait;
    ChangeState(STATE_START, 0);
    if (wait != -1) return;
    Show();
    ChangeState(STATE_FINISH, 0); // whatever the answer will be
}

bool ReviewManager::Update() {
    Initialize();
    // With a wait of 3 the third update shows it. frame_ is stored only by ChangeState, not at
    // each count.
    if (state_ == STATE_START && ++frame_ >= wait_) ChangeState(STATE_SHOW, 0);
    // The state stays SHOW until the player answers, so form_ keeps a second form from being
    // pushed.
    if (state_ != STATE_SHOW || form_) return false;
    Show();
    return true;
}

void ReviewManager::Show() {
    SurfaceBase& view = *SurfaceManagerBase::FirstSurface();
    form_ = New<ReviewForm>(view.GetGameWidth(), view.GetGameHeight(), ReviewForm::ID_DLGCMD);
    // After a wait of -1 the window comes without a fade.
    if (wait_ >= 0) form_->FadeIn();
    FormManagerBase::GetInstance()->Push(form_);
}

void ReviewManager::ChangeState(int state, int frame) {
    state_ = state;
    frame_ = frame;
    Save();
}

void ReviewManager::Save() {
    Preferences::SetInt(PREF_STATE, state_);
    Preferences::SetInt(PREF_FRAME, frame_);
    Preferences::Save();
}

void ReviewManager::Reset() {
    ChangeState(STATE_NONE, 0);
    form_ = nullptr;
}

} // namespace lumistra
