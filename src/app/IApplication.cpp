/*
 * Carries the program through its frames, changes of focus, the background and its end. Frame
 * polls input and devices and then calls Update, in which queued tasks, the game's OnUpdate and
 * the updated handlers take their turn; LateFrame serves tasks once more. When no form is left, or
 * by force, TerminateCheck has Terminate take things down and asks the engine to quit. After a
 * failed start bootError_ is set: frames then only wait for the end, and changes of focus or pause
 * are ignored.
 */
#include "app/IApplication.h"

#include "app/ActionReplay.h"
#include "app/AppEvent.h"
#include "app/CommonControl.h"
#include "app/Dialog.h"
#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/GameoverForm.h"
#include "app/Handler.h"
#include "app/InterfaceBase.h"
#include "app/SaveRecorderBase.h"
#include "app/SoundPlayer.h"
#include "app/SplashScreen.h"
#include "app/XboxManager.h"
#include "base/ClockTime.h"
#include "base/JSystem.h"
#include "engine/Audio.h"
#include "engine/DebugLog.h"
#include "engine/DialogBox.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/Keys.h"
#include "engine/Screen.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "input/keys/KInput.h"
#include "input/keys/SteamInputManager.h"
#include "native/ZelunPlugin.h"
#include "online/AnalyticsTracker.h"
#include "online/NotifyManager.h"
#include "online/ZelunAccount.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/DisplayMetrics.h"
#include "services/EngineUtil.h"
#include "services/Log.h"
#include "services/Profiler.h"
#include "services/Trophy.h"
#include "text/language/Language.h"
#include "text/widgets/FepPanel.h"

#include <algorithm>

namespace lumistra {

using zelun::analytics::AnalyticsTracker;

namespace {

constexpr int FRAMES_BEFORE_BROWSER_QUIT = 3; // the browser needs them to start
constexpr int BOOT_ERROR_MILLIS = 3000, METRICS_MILLIS = 1000;
constexpr int FRAMES_OF_LAYOUT = 20; // in which a changed height moves the touches

// Failures go on to the engine, which reports them.
template <class Callback>
void Logged(const Callback& callback) {
    try {
        callback();
    } catch (const std::exception&) {
        Log::Info(std::current_exception());
        throw;
    }
}

// From the top down. A form that fails does not keep the others from their turn.
void CallForms(Ptr<FormManagerBase> forms, FormManagerBase::CallMethodType method) {
    if (!forms) return;
    // If there are three forms and the call on index 2 removes two of them, index 1 is skipped and
    // index 0 still gets its turn.
    for (int i = forms->GetFormsNum() - 1; i >= 0; --i) {
        if (i >= forms->GetFormsNum()) continue; // a call has removed forms
        try {
            forms->DoMethod(forms->GetForm(i), method);
        } catch (const std::exception&) {
            engine::Failures::Report("suspending or resuming a form");
        }
    }
}

} // namespace

IApplication::IApplication() : handler_(std::make_unique<Handler>()), commonControl_(std::make_unique<CommonControl>()) {}

IApplication::~IApplication() {
    if (instance_ == this) Unhook();
}

Ptr<FormManagerBase> IApplication::GetFormManager() {
    return FormManagerBase::GetInstance();
}

// --- Frames

void IApplication::Frame() {
    if (bootError_) return AwaitBootErrorEnd();
    Profiler::FrameUpdate();
    const Profiler::Controller sample = Profiler::BeginSample("Update");
    Logged([this] {
        SceneComponent::StartNew();
        XboxManager::Update();
        Canvas::GetInstance().Update();
        KInput::Update();
        Trophy::Update();
        measureCPUTime_ = JSystem::CurrentTimeMillis();
        WatchScreenHeight();
        PollAdvertisingId();
        // IsQuitting has to be asked in each frame, because it also counts the delay down;
        // TerminateCheck refuses while that runs.
        if (IsQuitting() || TerminateCheck(false)) return;
        // Developers switch the translation on and off with this key.
        const bool isDeveloperPhone = Config::DEBUG && Config::Platform() == Platforms::Android;
        if (isDeveloperPhone && engine::Input::GetKeyDown('q')) Language::SetTranslateEnable(!Language::IsTranslateEnable());
        // A paused editor still polls input and can still end, but totalFrames_ stands still.
        if (Config::HOST_EDITOR && isPause_) return;
        Update();
    });
}

void IApplication::Update() {
    Image::ResetAsyncTime();
    UpdateResolution();
    ++totalFrames_;
    const std::int64_t start = JSystem::CurrentTimeMillis();
    if (start - lastUpdateDisplayMetrics_ > METRICS_MILLIS && !FepPanel::Current()) {
        DisplayMetrics::Update();
        lastUpdateDisplayMetrics_ = start;
    }
    // RunOnUpdate goes by this flag. Failures are caught below, before the reset, so that a failed
    // update does not leave it set.
    update_ = true;
    try {
        // Behind the splash screen neither tasks nor the game are served, but the updated handlers
        // are. Tasks come before OnUpdate, so the game sees their results in the same frame.
        if (!splash_) {
            SoundPlayer::GetInstance().UpdateJingle();
            ExecuteUIMethods();
            ExecuteUpdateMethods();
            OnUpdate();
        }
        RaiseUpdated();
    } catch (const std::exception&) {
        EndWith(std::current_exception());
    }
    update_ = false;
    if (Config::USE_STEAM) SteamInputManager::Update();
    updateTime_ = JSystem::CurrentTimeMillis() - start;
}

// A frame that still fails when the end was asked for has no use for its forms.
void IApplication::EndWith(const std::exception_ptr& error) {
    // Once termination_ is set, the dialog of Error would lead nowhere, as its Terminate returns
    // at once. The forced check asks the engine to quit although forms may be left.
    if (!termination_) return Error(error);
    engine::Failures::Report("a frame at the end", error);
    TerminateCheck(true);
}

void IApplication::LateFrame() {
    if (bootError_) return;
    Logged([this] {
        if (TerminateCheck(false)) return;
        UpdateResolution();
        if (!splash_) ExecuteUIMethods();
        // Asked a second time because the tasks just served may have removed the last form.
        if (!TerminateCheck(false) && Config::HOST_EDITOR) AdvanceByKey();
    });
}

// A developer lets a paused game go on for one frame.
void IApplication::AdvanceByKey() {
    const Ptr<FormManagerBase> forms = GetFormManager();
    if (forms && forms->IsPause() && engine::Input::GetKeyDown(engine::keys::KeypadPlus)) forms->FrameAdvance();
}

// The first call only remembers the height. If it goes from 800 to 760 in frame 5, touchOffset_ is
// set; from frame 20 on, changes are ignored.
void IApplication::WatchScreenHeight() {
    const int height = engine::Screen::Height();
    if (lastScreenHeight_ == 0) lastScreenHeight_ = height;
    if (height == lastScreenHeight_ || totalFrames_ >= FRAMES_OF_LAYOUT) return;
    touchOffset_ = true;
    lastScreenHeight_ = height;
}

void IApplication::PollAdvertisingId() {
    if (splash_ || !updateAdvertisingId_) return;
    const int state = ZelunPlugin::CheckAdvertisingId();
    const bool hasEnded = state == 0 || state == 1;
    // With any state but 0 and 1 the next frame asks again.
    if (!hasEnded) return;
    advertisingId_ = ZelunPlugin::GetAdvertisingId();
    updateAdvertisingId_ = false;
}

void IApplication::AddUpdated(UpdatedHandler handler) {
    const std::lock_guard guard(lockUpdated_);
    if (std::ranges::find(updated_, handler) == updated_.end()) updated_.push_back(handler);
}
void IApplication::RemoveUpdated(UpdatedHandler handler) {
    const std::lock_guard guard(lockUpdated_);
    std::erase(updated_, handler);
}
void IApplication::RaiseUpdated() {
    {
        const std::lock_guard guard(lockUpdated_);
        // The handlers run from the copy and without the lock, which is not recursive: one that
        // calls AddUpdated would otherwise block itself. A handler removed during the round is
        // still called in it.
        raised_ = updated_; // handlers may add and remove
    }
    for (const UpdatedHandler handler : raised_) handler();
}

// --- Focus and background

void IApplication::FocusChange(bool focused) {
    if (bootError_) return;
    Logged([this, focused] {
        // In the editor a lost focus goes no further than this block, and it pauses the program
        // only after a browser was opened.
        if (Config::HOST_EDITOR) {
            if (openBrowsing_) Pause(!focused);
            if (!focused) return;
        }
        isFocus_ = focused;
        if (focused) {
            // The hook runs before visible_ is set, so Focus() is still false inside it unless the
            // program was visible already.
            OnRestart();
            visible_ = true;
        } else {
            visible_ = false;
            Deactivate();
            OnStop();
            SoundPlayer::GetInstance().Suspend();
        }
    });
}

void IApplication::Pause(bool paused) {
    if (bootError_) return;
    isPause_ = paused;
    if (paused)
        EnterBackground();
    else
        LeaveBackground();
}

void IApplication::EnterBackground() {
    if (const Ptr<NotifyManager> notices = NotifyManager::GetInstance()) notices->DoNotify();
    ZelunPlugin::SetNotificationBackground(true);
    // Forms hear of the change and are suspended before the game's own hook, so OnSuspend finds
    // them at rest. LeaveBackground keeps the same order with OnResume.
    FormManagerBase::ProcessEvent(AppEventType::Hidden);
    CallForms(GetFormManager(), FormManagerBase::CallMethodType::Suspend);
    Deactivate();
    OnSuspend();
}

void IApplication::LeaveBackground() {
    if (const Ptr<NotifyManager> notices = NotifyManager::GetInstance()) notices->DoCancel();
    ZelunPlugin::SetNotificationBackground(false);
    FormManagerBase::ProcessEvent(AppEventType::Resume);
    AnalyticsTracker::DispatchPageView();
    CallForms(GetFormManager(), FormManagerBase::CallMethodType::Resume);
    if (ZelunAccount::IsOpendLoginPage()) ZelunAccount::Resume();
    OnResume();
    StartAsyncConnectThread();
    ClockTime::UpdateServerTime();
    // Older engines stay silent on some devices.
    if (!EngineUtil::CheckEngineVersion("2021.3.11") && ZelunPlugin::IsDeviceSoundStopOnResume()) engine::Audio::Reset();
}

void IApplication::Deactivate() {
    if (const Ptr<FormManagerBase> forms = GetFormManager()) forms->Deactivate();
}

// --- The end

void IApplication::Quit() {
    // Queued tasks get their turn before the things they may use are taken down.
    ServeTasks(0);
    if (const Ptr<NotifyManager> notices = NotifyManager::GetInstance()) notices->DoNotify();
    if (ZelunPlugin::IsInitialised()) ZelunPlugin::SetNotificationBackground(true); // the start may have failed before
    FormManagerBase::ProcessEvent(AppEventType::Exit);
    termination_ = true; // a closed window comes here without Terminate
    if (const Ptr<SaveRecorderBase> saves = SaveRecorderBase::GetInstance()) saves->Unlock(true); // the last chance for them
    XboxManager::Finish();
    // Has to stay ahead of ZelunPlugin::Finish, since the hook may still use the plugin.
    OnDestroy();
    ZelunPlugin::Finish();
    ActionReplay::Finish();
    ActionReplay::Restore();
}

bool IApplication::TerminateCheck(bool force) {
    // Force overrides only the count of forms, not a check that is switched off or a countdown
    // that is running. Without a form manager there is no form to wait for.
    if (!terminateCheckEnable_ || delayQuitFrames_ >= 1) return false;
    const Ptr<FormManagerBase> forms = GetFormManager();
    if (!force && forms && forms->GetFormsNum() > 0) return false;
    Terminate();
    // A browser opened in this very frame puts the quit off; otherwise the request goes out now,
    // and again with each later check.
    if (Canvas::LastOpenBrowserFrame() == totalFrames_)
        delayQuitFrames_ = FRAMES_BEFORE_BROWSER_QUIT;
    else
        engine::Engine::RequestQuit();
    return true;
}

// True while a delayed quit counts down. At its end it asks again in every frame.
bool IApplication::IsQuitting() {
    // From 3, two frames count down to 1 and the third makes the request. The count stays at 1, so
    // it never falls back to 0, which means no delay.
    if (delayQuitFrames_ < 1) return false;
    if (delayQuitFrames_ > 1)
        --delayQuitFrames_;
    else
        engine::Engine::RequestQuit();
    return true;
}

void IApplication::Terminate() {
    // The exchange lets a single caller through, even when several threads arrive together. The
    // engine is not asked to quit here: the forms are removed below, and the next TerminateCheck
    // finds none and does that.
    if (termination_.exchange(true)) return;
    ServeTasks(0);
    JThread::Abort();
    if (const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance()) forms->RemoveAllForms();
    FormManagerBase::ProcessEvent(AppEventType::Exit); // the manager hears of it, and dialogs; all other forms are leaving
    ZelunBase::GetInstance()->Finish();
    ClockTime::Destroy();
}

// On a console the program does not end itself.
void IApplication::Gameover() {
    const Ptr<FormManagerBase> forms = GetFormManager();
    const Platforms platform = Config::Platform();
    const bool isConsole = platform == Platforms::NSwitch || platform == Platforms::PS4 || Config::IsXboxConsole();
    // Without a form manager nothing could show the form, so a console ends like the other
    // platforms.
    if (!forms || !isConsole) return Terminate();
    forms->Push(New<GameoverForm>());
}

void IApplication::Error(const std::exception_ptr& error) {
    engine::Failures::Report("IApplication", error);
    const std::string text = error ? ErrorText(error) : "";
    if (Config::DEBUG) Log::Info(text);
    try {
        // The program goes on until the dialog is answered. If the dialog itself fails, the end
        // comes at once.
        ui::Dialog(ui::Dialog::DIALOG_ERROR, "ｴﾗｰ", text).Show([this](int) { Terminate(); });
    } catch (const std::exception&) {
        engine::Failures::Report("error dialog");
        Terminate();
    }
}

void IApplication::BootError(const std::exception_ptr& error) {
    if (!Config::GUI_DIALOG) return Error(error);
    engine::Failures::Report("IApplication", error);
    if (Config::DEBUG) Log::Info(ErrorText(error));
    // From here on Frame goes no further than AwaitBootErrorEnd.
    bootError_ = error;
}

void IApplication::AwaitBootErrorEnd() {
    const std::int64_t now = JSystem::CurrentTimeMillis();
    // The time runs from the first frame after the failure, with 0 for not yet begun. Begun at
    // 10000, the end is forced in the first frame later than 13000.
    if (bootErrorBeginTime_ == 0) bootErrorBeginTime_ = now;
    if (now - bootErrorBeginTime_ > BOOT_ERROR_MILLIS) TerminateCheck(true);
}

} // namespace lumistra
