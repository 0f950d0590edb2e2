#pragma once
// The first screen of a game that has something to do before its own: it sets up achievements, asks about a damaged or a
// differing save, and hands over to the form that the game chose.

#include "app/LibraryFormBase.h"

#include <atomic>

namespace lumistra {

class DialogForm;

class SplashForm : public LibraryFormBase {
public:
    enum {
        STATE_SPLASHWAIT,
        STATE_FADEIN,
        STATE_CHECKBROKEN,
        STATE_TROPHYINIT,
        STATE_CHECKSPACE,
        STATE_CHECKSPACE_C,
        STATE_RESTART,
        STATE_RESTORE,
        STATE_AUTOSAVE,
        STATE_READY,
        STATE_EXITGAME,
        STATE_ARCADESPLASH,
        STATE_CLOUDLOAD,
        STATE_CLOUDWAIT,
        STATE_RESUMECHECK,
    };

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

    void Ask(int type, const char* message);
    int TakeAnswer(); // of the question that was asked last, or NO_ANSWER
    bool CompareCloud();

    int state_ = STATE_SPLASHWAIT, frame_ = 0;
    Ref<FormBase> nextForm_;
    Ref<DialogForm> dialogForm_;
    bool trophySkip_ = false;
    std::optional<bool> saveAutoTextLayout_; // from before Init
    std::atomic<bool> isComparing_{false}, tagChange_{false};
};

} // namespace lumistra
