// One frame of the forms. Execute runs steps until one is complete. A step (ExecuteStep) does in this order:
//     the top form resumes, if Resume asked for it
//     forms end and begin, as they were popped and pushed
//     the player is asked whether to quit, if that is due
//     the online client has its turn, in the first step only
//     the top form gets touches and keys, and then its updates
// A step that updated a form is followed by another one, in which a form that was pushed meanwhile begins its life and is updated
// too. An updated form waits in MODE_DRAW; the repaint sets it back to MODE_PREUPDATE for the next frame.

#include "app/AppEvent.h"
#include "app/Dialog.h"
#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/SaveRecorderBase.h"
#include "app/SoundPlayer.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "core/IntMath.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/ZelunPlugin.h"
#include "online/NotifyManager.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Profiler.h"
#include "text/widgets/FepPanel.h"

#include <algorithm>
#include <utility>

namespace lumistra {

namespace {

constexpr int SECOND = 1000;

Ptr<SurfaceManagerBase> Surfaces() {
    return Canvas::GetInstance().GetSurfaceManager();
}

bool IsTerminating() {
    return IApplication::instance_->IsTermination();
}

// After each call that begins or ends a form: no touch and no key may reach the next one.
void ClearInput() {
    if (const Ptr<SurfaceManagerBase> surfaces = Surfaces()) {
        for (const auto& surface : surfaces->GetSurfaceList()) {
            if (surface->IsGameSurface()) surface->ClearTouchComponent();
        }
    }
    Canvas::GetInstance().ClearKeyBuffer();
}

void HoldSaves() {
    if (const Ptr<SaveRecorderBase> saves = SaveRecorderBase::GetInstance()) saves->Lock();
}
// Also runs the saves that were asked for meanwhile.
void ReleaseSaves() {
    if (const Ptr<SaveRecorderBase> saves = SaveRecorderBase::GetInstance()) saves->Unlock(true);
}

ui::Dialog QuitQuestion() {
    return {ui::Dialog::DIALOG_YESNO, "確認", "ゲームを終了します"};
}

} // namespace

bool FormManagerBase::Execute() {
    serviceUpdate_ = false;
    while (!_execute()) {
    }
    const Ref<FormBase> top = GetTopForm();
    const bool isHeldBack = Config::DEBUG_SLOW && Canvas::GetInstance().CheckKeyState(Canvas::KEY_ASTERISK);
    const bool catchesUp = top && top->IsAlive() && !isHeldBack;
    endUpdateTime_ = JSystem::CurrentTimeMillis();
    endUpdateForm_ = catchesUp ? top->Serial() : 0;
    return true;
}

bool FormManagerBase::_execute() {
    try {
        const bool isComplete = ExecuteStep();
        ZelunBase::GetInstance()->SaveReserved();
        return isComplete;
    } catch (...) {
        if (const Ptr<SaveRecorderBase> saves = SaveRecorderBase::GetInstance()) saves->DropReserved();
        ZelunBase::GetInstance()->SaveAfterFailure();
        throw;
    }
}

bool FormManagerBase::ExecuteStep() {
    if (formStack_.IsEmpty()) return true;
    if (IsTerminating()) return EndAllForms();
    if (!IApplication::instance_->Visibe()) return SleepUnseen();
    BeginStep();
    HoldSaves();
    ServeResume();
    ExecuteInitAndFinish();
    if (IsTerminating()) return EndAllForms();
    if (AskForTermination()) {
        ReleaseSaves();
        return true;
    }
    ExecuteInitAndFinish(); // again, as a form's Init and the question may have changed the stack
    if (IsSlowStep()) {
        Canvas::GetInstance().DecideKeyState(); // no more than that: the game's PreUpdate has no part in slow steps
        DispatchTouches();
    } else if (pause_ || asyncThread_) {
        PreUpdate();
        DispatchTouches();
    } else if (!UpdateForms()) {
        return false; // the saves stay held back until the frame's last step
    }
    ReleaseSaves();
    EndStep();
    return true;
}

// The end was asked for: the forms go without their Finish.
bool FormManagerBase::EndAllForms() {
    StopAsyncThread();
    ReleaseSaves();
    formStack_.Clear();
    return true;
}

bool FormManagerBase::SleepUnseen() {
    constexpr int PAUSE = 100;
    Deactivate();
    SoundPlayer::GetInstance().Suspend();
    IApplication::Sleep(PAUSE);
    return true;
}

void FormManagerBase::BeginStep() {
    SoundPlayer::GetInstance().Resume();
    const Ptr<SurfaceManagerBase> surfaces = Surfaces();
    if (surfaces && !std::exchange(surfaceInitialized_, true)) surfaces->DoAdjustSurfaceLayout();
    if (const Ptr<NotifyManager> notices = NotifyManager::GetInstance()) notices->UpdateValues();
    AwaitUnlock();
    const std::int64_t now = JSystem::CurrentTimeMillis();
    updateStartTime_ = now == updateStartTime_ ? now + 1 : now;
}

void FormManagerBase::Resume() {
    resume_ = true;
    if (const Ptr<SurfaceManagerBase> surfaces = Surfaces()) surfaces->ClearTouchComponent();
    Canvas::GetInstance().ClearKeyBuffer();
}

void FormManagerBase::ServeResume() {
    const Ref<FormBase> top = GetTopForm();
    if (!resume_ || !top) return;
    const CurrentForm current(*this, top);
    resume_ = !(top->IsAlive() && DoMethod(top, CallMethodType::Resume));
    if (resume_) WarnOnce(*top, "Resume");
}

bool FormManagerBase::DoTerminationDialog() {
    return QuitQuestion().ShowSelection() == ui::Dialog::BUTTON_YES;
}

// True when the step ends here: the player quits, or the question stays open.
bool FormManagerBase::AskForTermination() {
    if (!std::exchange(showTerminationDialog_, false)) return false;
    if (Config::GUI_DIALOG) {
        QuitQuestion().Show([this](int answer) {
            if (answer == ui::Dialog::BUTTON_YES) EndByPlayer();
        });
        return true;
    }
    if (!DoTerminationDialog()) return false;
    EndByPlayer();
    return true;
}

void FormManagerBase::EndByPlayer() {
    ProcessEvent(AppEventType::Exit);
    termination_ = true;
    RemoveAllForms();
}

bool FormManagerBase::IsSlowStep() {
    constexpr int SLOWNESS = 20;
    return slow_ && ++slowCount_ % SLOWNESS != 0;
}

void FormManagerBase::DoTouchEvents() {
    const Ref<FormBase> top = GetTopForm();
    if (!top || top->GetProcessMode() == MODE_PREUPDATE)
        DispatchTouches();
    else if (CheckInitOrFinish())
        ExecuteInitAndFinish();
}
void FormManagerBase::DispatchTouches() {
    if (const Ptr<SurfaceManagerBase> surfaces = Surfaces()) surfaces->DoEvents();
    if (CheckInitOrFinish()) ExecuteInitAndFinish();
}

void FormManagerBase::PreUpdate() {
    Canvas::GetInstance().DecideKeyState();
}

// --- Updates

// False: a form was updated, or another one came up, so that another step must follow.
bool FormManagerBase::UpdateForms() {
    if (!UpdateService()) return false;
    const Ref<FormBase> top = GetTopForm();
    for (const Ref<FormBase>& form : formStack_) {
        if (form != top) form->continuousUpdate_ = 0;
    }
    return IsUpdateBlocked() || UpdateTopForms();
}

// The online client has its turn once a frame. It may bring up another form.
bool FormManagerBase::UpdateService() {
    if (std::exchange(serviceUpdate_, true)) return true;
    const Ref<FormBase> top = GetTopForm();
    ZelunBase::GetInstance()->Update();
    return GetTopForm() == top;
}

// The player types a text, or a form has asked for a wait.
bool FormManagerBase::IsUpdateBlocked() {
    if (const Ptr<FepPanel> panel = FepPanel::Current()) {
        if (panel->Update()) ExecuteInitAndFinish();
        if (Config::GUI_INPUTPANEL) {
            PreUpdate();
            return true;
        }
    }
    if (!formStack_.IsEmpty()) ProcWait();
    return IsWait();
}

// The top form, and whatever comes up in its place when it has ended.
bool FormManagerBase::UpdateTopForms() {
    while (const Ref<FormBase> form = GetTopForm()) {
        if (form->GetProcessMode() == MODE_PREUPDATE) {
            DoTouchEvents();
            if (GetTopForm() != form) continue;
            PreUpdate();
            form->MoveOn(MODE_PREUPDATE, MODE_UPDATE);
        }
        if (form->GetProcessMode() != MODE_UPDATE) break;
        if (!UpdateForm(form)) {
            ++form->continuousUpdate_;
            return false;
        }
        ExecuteInitAndFinish();
    }
    return true;
}

// Updates the form as often as is due. True when it was ended meanwhile.
bool FormManagerBase::UpdateForm(const Ref<FormBase>& form) {
    const int count = TakeDueUpdates(*form);
    const CurrentForm current(*this, form);
    if (count < 1) form->MoveOn(MODE_UPDATE, MODE_DRAW); // its turn comes in a later frame
    bool isEnded = false;
    for (int i = 0; i < count; ++i) {
        frameSkipped_ = i > 0;
        const bool isTyping = FepPanel::Current() != nullptr; // the form rests meanwhile
        if (isTyping || DoMethod(form, CallMethodType::Update)) form->MoveOn(MODE_UPDATE, MODE_DRAW);
        if (GetTopForm() != form) break;
        isEnded |= !CheckUsable(*form);
        if (i + 1 < count) form->MoveOn(MODE_DRAW, MODE_UPDATE);
    }
    return isEnded;
}

// With 30 updates and 60 frames a second, every other step has one: a form that asks again at once waits for the next frame.
int FormManagerBase::TakeDueUpdates(const FormBase& form) {
    const bool isContinued = form.Serial() == endUpdateForm_;
    int count = 1;
    if (form.updateFrameRate_ != -1) {
        const int target = GetTargetFps();
        if (!isContinued) frameRateBuf_ = std::max(target - form.updateFrameRate_, 0); // the first frame has an update
        frameRateBuf_ += form.updateFrameRate_;
        count = Div(frameRateBuf_, target);
        frameRateBuf_ = Mod(frameRateBuf_, target);
    }
    return isContinued && form.frameSkip_ ? std::max(count, MissedUpdates(form)) : count;
}

// As many updates as fit into the time since the last one, at most two frames' worth. After a long pause none was missed.
int FormManagerBase::MissedUpdates(const FormBase& form) const {
    constexpr float ALMOST = 0.1f; // times are whole milliseconds: an update that is almost due counts
    const int target = GetTargetFps();
    const int rate = form.updateFrameRate_ == -1 ? target : form.updateFrameRate_;
    const std::int64_t elapsed = JSystem::CurrentTimeMillis() - endUpdateTime_;
    if (elapsed >= SECOND) return 0;
    const auto counted = static_cast<float>(std::min<std::int64_t>(elapsed, Div(2 * SECOND, target)));
    return ToInt(counted / (static_cast<float>(SECOND) / static_cast<float>(rate)) + ALMOST);
}

int FormManagerBase::GetTargetFps() const {
    constexpr int WHILE_FORMS_CHANGE = 120;
    if (IsFormChanging()) return WHILE_FORMS_CHANGE;
    const Ref<FormBase> top = GetTopForm();
    return top && top->frameRate_ != -1 ? top->frameRate_ : tagFps_;
}

// --- The end of a step

void FormManagerBase::EndStep() {
    if (std::exchange(frameAdvance_, false)) SetPause(true);
    waitLateUpdate_ = false;
    OnUpdated();
    while (requestSynchronize_) StandStill();
    if (IsTerminating()) EndAllForms();
}

void FormManagerBase::OnUpdated() {
    Canvas& canvas = Canvas::GetInstance();
    if (std::exchange(softlabel_, true)) canvas.UpdateSoftLabel();
    canvas.BackLight(true);
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (now - profilerTime_ >= SECOND) {
        Profiler::SecondUpdate();
        profilerTime_ = now;
    }
    if (tagFps_ > 0) {
        CountFrame(now);
        Vibrate();
    }
    Updated();
}

void FormManagerBase::CountFrame(std::int64_t now) {
    if (now - fpsTime_ < SECOND) {
        ++frameCount_;
        return;
    }
    fps_ = std::max(frameCount_, 1);
    frameCount_ = 0;
    fpsTime_ = now;
}

void FormManagerBase::Vibrate() {
    constexpr int PULSE = 50; // whatever length was asked for
    if (std::exchange(isVibrationAsked_, false)) Canvas::GetInstance().Vibrator(PULSE);
}

// --- Beginning and end of forms

bool FormManagerBase::CheckInitOrFinish() const {
    return std::ranges::any_of(formStack_.List(), [](const Ref<FormBase>& form) {
        return form->formProcMode_ == MODE_INIT || form->formProcMode_ == MODE_FINISH;
    });
}

void FormManagerBase::ExecuteInitAndFinish() {
    if (asyncThread_) return;
    if (asyncException_) std::rethrow_exception(std::exchange(asyncException_, nullptr));
    if (!asyncChange_.exchange(false)) return _executeInitAndFinish();
    asyncBeginTime_ = 0;
    asyncThread_ = JThread([this] {
        try {
            _executeInitAndFinish();
        } catch (const std::exception&) {
            asyncException_ = std::current_exception();
        }
        if (JThread::IsCurrentThread(asyncThread_)) asyncThread_ = JThread();
        PostToUiThread([this] { WakeNextForm(); }); // the loading screen had no labels
    });
    asyncThread_.Start();
}

void FormManagerBase::StopAsyncThread() {
    asyncThread_.Interrupt();
    asyncThread_ = JThread();
}

// On a worker only the forms' own methods run there; the stack belongs to the UI thread.
void FormManagerBase::_executeInitAndFinish() {
    for (int i = OnUiThread([this] { return formStack_.Size(); }) - 1; i >= 0; --i) {
        const Ref<FormBase> form = FormIn(MODE_FINISH, i);
        if (!form || !BeginOrEnd(form, CallMethodType::Finish, "Finish")) continue;
        OnUiThread([&] {
            if (!CheckUsable(*form)) formStack_.RemoveElement(form);
        });
    }
    for (int i = 0; i < OnUiThread([this] { return formStack_.Size(); }); ++i) {
        const Ref<FormBase> form = FormIn(MODE_INIT, i);
        if (form && BeginOrEnd(form, CallMethodType::Init, "Init")) form->MoveOn(MODE_INIT, MODE_PREUPDATE);
    }
}

// The form at the index if it is in that mode, else none.
Ref<FormBase> FormManagerBase::FormIn(int mode, int index) const {
    return OnUiThread([&]() -> Ref<FormBase> {
        const bool isThere = index < formStack_.Size() && formStack_.ElementAt(index)->formProcMode_ == mode;
        return isThere ? GetForm(index) : nullptr;
    });
}

bool FormManagerBase::BeginOrEnd(const Ref<FormBase>& form, CallMethodType method, const char* name) {
    OnUiThread([&] { currentForm_ = form; });
    bool isDone = false;
    try {
        isDone = DoMethod(form, method);
    } catch (...) {
        PostToUiThread([this] { currentForm_.Reset(); });
        throw;
    }
    OnUiThread([&] {
        if (!isDone) WarnOnce(*form, name);
        currentForm_.Reset();
        ClearInput();
    });
    return isDone;
}

// Tells developers, in every build, as they may not have meant it.
void FormManagerBase::WarnOnce(const FormBase& form, const char* method) {
    if (!std::exchange(warning_, true))
        ZelunPlugin::ShowToast(form.ToString() + " の " + method + "() で false が返されました。");
}

} // namespace lumistra
