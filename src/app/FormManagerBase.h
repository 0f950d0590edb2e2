#pragma once
// The stack of forms and what drives it: once a frame every form moves through its life, the top one is updated, and at the
// repaint those that show are drawn. There is one manager; the game derives its own. Any thread may push and pop: the change
// itself happens on the UI thread, and the caller waits for it.

#include "base/JThread.h"
#include "base/Vector.h"
#include "core/Ref.h"

#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace lumistra {

class FormBase;
class Graphics;
class SurfaceBase;
enum class AppEventType;
struct AppEvent;

class FormManagerBase {
public:
    // The life of a form. It is live from MODE_PREUPDATE to MODE_DRAW.
    static constexpr int MODE_INIT = 0;      // its Init is due
    static constexpr int MODE_PREUPDATE = 1; // touches and keys first, then its update
    static constexpr int MODE_UPDATE = 2;    // its Update is due
    static constexpr int MODE_DRAW = 3;      // updated, waits for the repaint
    static constexpr int MODE_FINISH = 4;    // its Finish is due, then it leaves
    enum class CallMethodType { Init = 0, Update = 1, Draw = 2, Resume = 3, Suspend = 4, Finish = 5 };

    // Draws the screen that shows while forms change on a worker; time in milliseconds since it was first drawn.
    using AsyncMethod = std::function<void(Graphics& g, std::int64_t time)>;
    using CaptureTables = std::optional<std::vector<std::string>>;
    using OnCaptureCompleted = std::function<void(const std::vector<std::string>& files)>; // on a worker

    FormManagerBase();
    virtual ~FormManagerBase();
    FormManagerBase(const FormManagerBase&) = delete;
    static Ptr<FormManagerBase> GetInstance() { return instance_; }

    // --- The stack; index 0 is the bottom
    Ref<FormBase> GetForm(int index) const { return formStack_.ElementAt(index); }
    int GetFormIndex(Ptr<const FormBase> form) const; // -1 when it is not there
    int GetFormsNum() const { return formStack_.Size(); }
    Ref<FormBase> GetTopForm() const { return formStack_.LastElement(); }
    Ref<FormBase> GetDownForm() const { return formStack_.FirstElement(); }
    // The one whose method runs, else the top one.
    Ref<FormBase> GetCurrentForm() const { return currentForm_ ? currentForm_ : GetTopForm(); }
    static bool CheckUsable(const FormBase& form);

    // Right above the position, or with before right below it. Where that form is none, new or leaving: on top, or at the bottom.
    // A form that is there already is moved and goes on as it was: one that is leaving still leaves.
    bool Push(const Ref<FormBase>& form) { return Push(nullptr, form); }
    bool Push(Ptr<FormBase> position, const Ref<FormBase>& form, bool before = false);
    bool Pop(Ptr<FormBase> form = nullptr); // none: the top one
    // The form becomes the only live one. With async the change runs on a worker, behind a loading screen.
    bool ChangeCurrentForm(const Ref<FormBase>& form, bool async = false);
    bool RemoveAllForms(); // but no dialogs
    void RemoveAllDialogs();
    void MoveToTop(const Ref<FormBase>& form) { MoveTo(form, true); }
    void MoveToDown(const Ref<FormBase>& form) { MoveTo(form, false); }

    // --- Frames
    bool Execute();         // once a frame; always true
    virtual void OnDraw();  // once a repaint
    void Draw(Graphics& g); // the forms, for the surface that shows them
    void DrawLoading(Graphics& g, int screenAlpha, int screenColor, std::string_view text);
    void ExecuteInitAndFinish();
    bool CheckInitOrFinish() const;
    void DoTouchEvents(); // at any time: touches wait until the top form is about to be updated

    int GetTargetFps() const;
    void SetTargetFps(int fps) { tagFps_ = fps; }
    int GetFps() const { return fps_; }
    std::int64_t GetUpdateStartTime() const { return updateStartTime_; } // differs from step to step
    bool IsFrameSkipped() const { return frameSkipped_; }
    bool IsFormChanging() const { return asyncThread_ || asyncChange_; }
    void SetAsyncMethod(AsyncMethod method) { asyncMethod_ = std::move(method); }
    void StopAsyncThread();

    void DrawAllForms(bool /*flush*/ = false) { drawall_ = true; }
    void DrawSkip() { drawskip_ = true; }
    bool IsDrawSkip() const { return drawskip_; }
    void SurfaceChanged() { surfaceChanged_ = true; }
    // A form that is drawn over everything and is not on the stack.
    void SetPrintForm(const Ref<FormBase>& form);
    void DrawPrintForm(Graphics& g);

    // Pictures of the screen or the surface, with a table as ScreenCapture::Run takes it, or in the sizes that stores ask for.
    // They go to the player's pictures, once the player permits it. Capture2 does not ask. onCompleted is not called after a
    // refusal or a failure, nor while another capture is at work.
    void Capture(Ptr<SurfaceBase> view, const CaptureTables& captureTables, OnCaptureCompleted onCompleted,
                 bool saveToTmpDirectory, bool fullscreen);
    void Capture2(Ptr<SurfaceBase> view, const CaptureTables& captureTables, OnCaptureCompleted onCompleted,
                  bool saveToTmpDirectory, bool fullscreen);
    bool IsCapturing() const { return capturing_; }

    // --- What the game's manager may override
    virtual bool DoTerminationDialog(); // true: the player wants to quit
    virtual void Resume();              // the top form alone resumes, unlike at the program's return; call the base
    virtual void PreUpdate();           // call the base first
    virtual void Updated() {}
    virtual void PreDraw() {}
    virtual void Drawn() {}
    virtual void OnProcessEvent(const AppEvent&) {}
    virtual bool DoMethod(const Ref<FormBase>& form, CallMethodType method, Ptr<Graphics> g = nullptr);
    virtual void SetWait(int frame); // update steps in which no form is updated
    virtual void OnWaitFinished() {}

    // --- Pauses and waits
    void SetPause(bool pause);
    bool IsPause() const { return pause_; }
    void FrameAdvance() { frameAdvance_ |= std::exchange(pause_, false); } // one update step while paused
    void SetSlow(bool slow);                                               // debug builds only
    bool IsSlow() const { return slow_; }
    void Deactivate() { endUpdateForm_ = 0; } // late updates are not caught up after this
    bool IsWait() const { return wait_ > 0; }
    Ref<FormBase> GetWaitForm() const;
    void ProcWait();

    // --- Events and keys
    static void ProcessEvent(AppEventType type, std::vector<std::string> args = {}); // to the application's manager
    void ProcessEvent(const AppEvent& event);
    void ProcessBackKey(bool terminate = true);
    void ShowTerminationDialog(); // at the next update step
    bool CheckShowTerminationDialog() const { return showTerminationDialog_; }

    // --- For workers that need the frame loop to stand still
    void BeginSynchronize(); // OnUiThread works meanwhile
    void EndSynchronize();
    bool WaitLateUpdate();       // for the end of an update step; false when the UI thread went into a wait of its own
    void LockUpdate();           // until UnlockUpdate the worker must not call OnUiThread: both would wait for ever
    std::int64_t UnlockUpdate(); // milliseconds that the frame loop waited

    void StartVibrator(int /*ms*/) { isVibrationAsked_ = true; }
    void StopVibrator() { isVibrationAsked_ = false; }

private:
    // A form is remembered by its serial number where it may be gone by the time of the comparison; 0 is none.
    using FormSerial = std::uint64_t;

    // While a form's method runs.
    class CurrentForm {
    public:
        CurrentForm(FormManagerBase& manager, const Ref<FormBase>& form) : manager_(manager) { manager_.currentForm_ = form; }
        ~CurrentForm() {
            manager_.currentForm_.Reset();
            manager_.frameSkipped_ = false;
        }
        CurrentForm(const CurrentForm&) = delete;

    private:
        FormManagerBase& manager_;
    };

    // FormManagerBase.cpp
    void Place(Ptr<FormBase> position, const Ref<FormBase>& form, bool before);
    void MoveTo(const Ref<FormBase>& form, bool isTop);
    void WakeNextForm();
    void RestoreGameState(const FormBase& form);
    bool AskLiveForms(const std::function<bool(FormBase&)>& question);

    // FormManagerBase_Update.cpp
    bool _execute();
    bool ExecuteStep();
    void BeginStep();
    bool SleepUnseen();
    bool EndAllForms();
    void ServeResume();
    bool AskForTermination();
    void EndByPlayer();
    bool IsSlowStep();
    void DispatchTouches();
    bool UpdateForms();
    bool UpdateService();
    bool IsUpdateBlocked();
    bool UpdateTopForms();
    bool UpdateForm(const Ref<FormBase>& form);
    int TakeDueUpdates(const FormBase& form);
    int MissedUpdates(const FormBase& form) const;
    void EndStep();
    void OnUpdated();
    void CountFrame(std::int64_t now);
    void Vibrate();
    void _executeInitAndFinish();
    Ref<FormBase> FormIn(int mode, int index) const;
    bool BeginOrEnd(const Ref<FormBase>& form, CallMethodType method, const char* name);
    void WarnOnce(const FormBase& form, const char* method);

    // FormManagerBase_Workers.cpp
    void StandStill();
    void AwaitUnlock();

    // FormManagerBase_Draw.cpp
    void Paint();
    void DrawForms(Graphics& g);
    void DrawForm(Graphics& g, const Ref<FormBase>& form, bool isTop);
    void DrawFloatingComponents(Graphics& g);
    void DrawChange(Graphics& g);
    int FirstToDraw() const;
    int LastToDraw(int first) const;
    bool IsSeenThrough(int index, int last) const;

    inline static Ptr<FormManagerBase> instance_;

    Vector<Ref<FormBase>> formStack_;
    Ref<FormBase> currentForm_, printForm_;
    std::unordered_map<FormSerial, bool> formIsGame_; // whether the player was in a game when the form first came up
    int tagFps_ = 0;

    bool resume_ = false;                // the top form is to resume
    bool showTerminationDialog_ = false; // the question whether to quit is due
    bool termination_ = false;           // the player quits: no form comes any more
    bool notifiedExitEvent_ = false;     // the forms hear of the end once

    bool drawall_ = true;   // the next picture shows all forms
    bool drawskip_ = false; // the next picture is the last one again
    bool softlabel_ = true; // the labels of the soft keys show after the step
    bool surfaceChanged_ = false, surfaceInitialized_ = false;

    bool pause_ = false, frameAdvance_ = false; // the latter: pauses again after one step
    bool slow_ = false;
    int slowCount_ = 0;
    int wait_ = 0;               // update steps without an update,
    FormSerial waitForm_ = 0;    // which this form asked for
    bool serviceUpdate_ = false; // the online client had its turn in this frame
    bool frameSkipped_ = false;  // the update that runs catches up on a missed one
    bool capturing_ = false, warning_ = false, isVibrationAsked_ = false;

    std::atomic<std::int64_t> updateStartTime_{0}; // all times in milliseconds
    std::int64_t endUpdateTime_ = 0, fpsTime_ = 0, profilerTime_ = 0;
    FormSerial endUpdateForm_ = 0; // the live top form after the last update
    int frameRateBuf_ = 0;         // updates that are due, in parts of one by the target frame rate
    int fps_ = 0, frameCount_ = 0;

    std::atomic<bool> asyncChange_{false}; // forms are to change on a worker,
    JThread asyncThread_;                  // which is there while they do
    std::exception_ptr asyncException_;    // its failure, for the UI thread
    std::int64_t asyncBeginTime_ = 0;
    AsyncMethod asyncMethod_;

    std::atomic<bool> requestSynchronize_{false}, synchronizing_{false}; // a worker asks for a standstill, and has it
    std::atomic<bool> waitLateUpdate_{false};                            // a worker waits for the end of a step
    std::atomic<bool> lockUpdate_{false};                                // no step begins
    std::atomic<std::int64_t> lockUpdateTime_{0};                        // since when one has waited for that; 0: none
    std::mutex lockUpdateLock_;
    int lockUpdateCount_ = 0;
};

} // namespace lumistra
