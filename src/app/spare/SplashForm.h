#pragma once
// The first screen of a game that has something to do before its own: it sets up achievements, asks about a damaged or a
// differing save, and hands over to the form that the game chose. The game chooses by the first state how far it goes:
//     FADEIN, TROPHYINIT, CHECKBROKEN, READY
//     RESTART, READY or EXITGAME: the game has found a damaged save
//     SPLASHWAIT, READY, or ARCADESPLASH, CLOUDLOAD, READY: only a picture
//     AUTOSAVE, READY: a notice about automatic saves
//     RESUMECHECK: over a running game, whether the save in the cloud is another one

#include "app/LibraryFormBase.h"
#include "core/Ref.h"
#include "core/Utf8.h"

#include <atomic>
#include <optional>

namespace lumistra {

class DialogForm;

class SplashForm : public LibraryFormBase {
public:
    static constexpr int STATE_SPLASHWAIT = 0, STATE_FADEIN = 1, STATE_CHECKBROKEN = 2, STATE_TROPHYINIT = 3,
                         STATE_CHECKSPACE = 4, STATE_CHECKSPACE_C = 5, STATE_RESTART = 6, STATE_RESTORE = 7, STATE_AUTOSAVE = 8,
                         STATE_READY = 9, STATE_EXITGAME = 10, STATE_ARCADESPLASH = 11, STATE_CLOUDLOAD = 12,
                         STATE_CLOUDWAIT = 13, STATE_RESUMECHECK = 14;

    SplashForm() : LibraryFormBase(FORMID_SPLASH) {}
    const char* ClassName() const override { return "SplashForm"; }
    void SetState(int state) { ChangeState(state); } // also before it is shown
    void ChangeState(int state) { state_ = state, frame_ = 0; }
    void SetNextForm(const Ref<FormBase>& form) { nextForm_ = form; }
    void SetTrophyData(int trophyMax); // -1: none

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;

private:
    static constexpr int FADE_MAX = 8;

    void Ask(int type, const char* message, const OptText& buttons = std::nullopt);
    int TakeAnswer(); // of the question that was asked last, or NO_ANSWER
    void AskAboutSave();
    bool CompareCloud();

    int state_ = STATE_SPLASHWAIT, frame_ = 0;
    Ref<FormBase> nextForm_;
    Ref<DialogForm> dialogForm_;
    bool trophySkip_ = false;
    std::optional<bool> saveAutoTextLayout_;                  // from before Init
    std::atomic<bool> isComparing_{false}, tagChange_{false}; // a worker looks at the cloud; it has another save
};

} // namespace lumistra
