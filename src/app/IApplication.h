#pragma once
// The application: what the engine drives, and what everything else runs in. It starts the framework, makes the frames, gives
// other threads their way to the UI thread, and ends the program in order. A game derives its main object from it, overrides
// the hooks, and hands it to the engine in an ApplicationHost.

#include "app/MethodTask.h"
#include "base/JThread.h"
#include "base/Point.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "engine/Host.h"

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <exception>
#include <functional>
#include <limits>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace lumistra {

namespace engine {
class DialogBox;
class Routine;
class WebRequest;
enum class Orientation;
} // namespace engine

class CommonControl;
class FormManagerBase;
class Handler;
class ResourceManager;
class SplashScreen;

class IApplication {
public:
    using WaitMethod = std::function<bool()>;
    using UpdatedHandler = void (*)();

    IApplication();
    virtual ~IApplication();
    IApplication(const IApplication&) = delete;

    inline static Ptr<IApplication> instance_;                   // for the framework; games ask GetCurrentApp
    static void Init(Ptr<IApplication> app) { instance_ = app; } // from the constructor of the game's main object
    static Ptr<IApplication> GetCurrentApp() { return instance_; }

    // --- Hooks for the game, in the order in which they first come
    virtual void OnConfigure() {} // applies the game's settings to Config
    virtual void OnAwake() {}     // only settings and data folder are there
    virtual void OnCreate() {}    // everything but languages: makes the first form current
    virtual void OnStart() {}     // languages are there
    virtual void OnRestart() {}   // focus gained
    virtual void OnStop() {}      // focus lost
    virtual void OnResume() {}    // back in the foreground, the forms have resumed
    virtual void OnSuspend() {}   // in the background, the forms are suspended
    virtual void OnUpdate() = 0;  // once a frame; a failure ends the program after a dialog
    virtual void OnDraw() = 0;    // at every repaint
    virtual void OnDestroy() {}   // the end, while the platform's plugin is still there
    virtual Ptr<FormManagerBase> GetFormManager();
    virtual void InitGUI(float /*scale*/) {} // before a box is drawn
    virtual void OnRender() {}               // never called; for games that override it

    // --- Before the engine starts the program
    // What begins together with the application, after OnAwake. A failure is one of the start.
    void AddStartHook(std::function<void()> onCreate) { startHooks_.push_back(std::move(onCreate)); }
    // A packaged set of resources that is loaded after OnCreate, and who gets it.
    using SetResourceMethod = std::function<void(const Ref<ResourceManager>&)>;
    void AddResourceFolder(std::string_view name, SetResourceMethod setResource);

    // --- The end, and failures
    void Terminate();                // once; the engine is asked to quit when the forms are gone
    bool TerminateCheck(bool force); // ends the program once no form is left, or by force; true when it ends
    bool IsTermination() const { return termination_; }
    static bool IsTerminateCheckEnable() { return terminateCheckEnable_; }
    static void SetTerminateCheckEnable(bool enable) { terminateCheckEnable_ = enable; }
    void Gameover();
    void Error(const std::exception_ptr& error);     // a dialog, then the end
    void BootError(const std::exception_ptr& error); // the same for a failed start

    // --- Work for the UI thread. OnUiThread and PostToUiThread of the base library lead here, and bring results back.
    static bool CheckUiThread();
    void RunOnUiThread(std::function<void()> task, bool wait);
    int ExecuteUIMethods(); // how many succeeded
    // On the UI thread only: runs the action now when a frame's update is at work, else in the next one. True: it has run.
    bool RunOnUpdate(std::function<void()> action);
    int ExecuteUpdateMethods();

    // Waits that keep the layout alive and, on the UI thread, serve the other threads.
    static void Sleep(int ms);                                                           // longer by up to 50
    bool Wait(const WaitMethod& condition, std::int64_t interval, std::int64_t timeout); // false: time-out; 0 is none
    bool IsWaiting() const { return isWaiting_; }

    Handler& GetHandler() { return *handler_; }
    void StartAsyncConnectThread(); // sends the requests that the online client put off
    // Posts the texts as a form. The routine that awaits it then finds the reply, empty after a failure.
    static engine::Routine DoProcOnSrv(std::string url, std::vector<std::string> keys);
    static const std::string& GetRetOfSrvProc() { return instance_->ret_; }
    static engine::Routine CheckTimeOut(const engine::WebRequest& request, float timeout);
    static Bytes LoadBytes(const std::string& path);

    // --- State
    bool Visibe() const { return visible_; }
    bool Focus() const { return visible_ && isFocus_; }
    bool HasWindowFocus() const { return isFocus_; }
    void Deactivate();
    static int TotalFrames() { return instance_->totalFrames_; }
    int GetTotalFrames() const { return totalFrames_; }
    std::int64_t GetUpdateTime() const { return updateTime_; } // milliseconds of the last frame's work
    std::int64_t GetRenderTime() const { return renderTime_; }
    bool IsRendering() const;
    static bool IsCommonFramesUpdate() { return true; } // sprite and text animations go on
    // Called at the end of every frame's update; adding twice counts once. From any thread.
    void AddUpdated(UpdatedHandler handler);
    void RemoveUpdated(UpdatedHandler handler);

    const std::string& GetDataPath() const { return dataPath_; }
    static const std::string& GetSourceURL();
    static OptText GetProperty(std::string_view key);
    static std::string GetPackageName();
    static int GetBattery(); // percent
    static bool IsBatteryCharging();
    const std::string& GetAdvertisingId() const { return advertisingId_; }
    const std::vector<std::string>& GetLaunchArguments();
    static std::vector<std::string> SplitArguments(std::string_view text);
    Ref<ResourceManager> GetResource(); // the framework's own pictures and animations
    CommonControl& GetCommonControl() { return *Ptr(commonControl_.get()); }
    void SetCommonControl(std::unique_ptr<CommonControl> control);

    static void SetReadyAd(bool ready) { readyAd_ = ready; }
    static bool GetReadyAd() { return readyAd_; }
    // Editor only: the program opened a browser. From then on it pauses whenever it loses the focus.
    void SetOpenBrowsing() { openBrowsing_ = true; }
    static bool IsPaintModeEnable();
    static bool IsMetaKeyEnable();
    static bool IsTimeSkipEnable();
    static bool GetRotateCheck() { return false; }
    static void SetRotateCheck(bool) {}

    // --- Screen. Scales are percentages; a scale ratio of 100 shows a design of 240 by 240 pixel by pixel.
    float GetScaleRatio(bool forceAuto) const;
    void SetScaleRatio(float scaleRatio) { fixedScaleRatio_ = scaleRatio; }
    float GetResolutionScaleRatio() const { return resolutionScaleRatio_; }
    void SetResolutionScaleRatio(float scaleRatio); // draws at this percentage of the screen's own resolution
    void SetResolutionScaleMax(float scaleRatio) { resolutionScaleMax_ = scaleRatio; } // from the start on
    void UpdateResolution();
    float GetHalfResolutionScaleRatio() const;
    int GetWidth() const;
    int GetHeight() const;
    int GetWidth2() const; // at a resolution scale of 100
    int GetHeight2() const;
    void SetViewport(int width, int height);      // the game's own screen
    Ref<Array<std::int32_t>> GetViewport() const; // always the same array, newly filled
    // 0 portrait, 1 landscape right, 2 portrait upside down, 3 landscape left; set also takes degrees.
    int GetOrientation() const;
    void SetOrientation(int orientation);
    static bool IsAutoOrientation() { return true; } // the window has the shape that the player gives it
    void ResetOrientation();
    bool IsSide() const;
    static bool IsTablet();
    static int GetSystemBarHeight();
    static void SetScreenLimit(bool enable); // very wide screens are not used whole
    static bool IsScreenLimit() { return screenLimit_; }
    bool IsTouchOffset() const { return touchOffset_; }
    void SetTouchOffset(bool enable) { touchOffset_ = enable; }
    Point GetMouseCursor() const;
    static void SetMouseCursor(const Point& cursor) { mouseCursor_ = cursor; }

    // --- Boxes that the application draws itself, where the platform's are switched off
    static constexpr int GUI_MODE_NONE = 0, GUI_MODE_INPUT = 1, GUI_MODE_DIALOG = 2;
    void StartGUI_Input(const std::string& title, const std::string& text, int mode, const std::string& positive,
                        const std::string& negative);
    void StartGUI_Dialog(int type, const std::string& title, const std::string& msg, const OptText& cmds);
    bool UpdateGUI(); // true: the box has just ended
    bool IsEndGUI() { return guiMode_ == GUI_MODE_NONE || UpdateGUI(); }
    void CancelGUI_Dialog();
    void DrawGUI();
    OptText GetGUI_InputText() const { return inputText_; }
    int GetGUI_Result() const { return guiResult_; } // ui::Dialog::BUTTON_*, or the button's index
    int GetGuiMode() const { return guiMode_; }
    static bool IsImeComposition() { return imeComposition_; }
    static void SetImeComposition(bool composes) { imeComposition_ = composes; }

    // --- Permissions of the platform. The answer tells whether it was granted; true after a refusal explains it.
    enum class Permissions { WRITE_EXTERNAL_STORAGE = 0 };
    using OnRequestPermissionResult = std::function<bool(bool isGranted)>;
    // With reboot the player is asked to start the program again once it is granted.
    void RequestPermission(const std::string& permissionName, const OptText& message, bool reboot,
                           const OnRequestPermissionResult& method);
    void RequestPermission(Permissions permission, const OptText& message, bool reboot, const OnRequestPermissionResult& method) {
        RequestPermission(GetPermissionName(permission), message, reboot, method);
    }
    static std::string GetPermissionName(Permissions p);
    void OnPermit(const std::string& permissionName); // the platform's answers
    void OnNotPermit(const std::string& permissionName);
    static void ShowPermissionError(const OptText& message);
    const std::string& GetLastPermitPermissionName() const { return lastPermitPermissionName_; }
    const std::string& GetLastNotPermitPermissionName() const { return lastNotPermitPermissionName_; }

private:
    friend class ApplicationHost;

    // What the engine calls
    void Create();
    void Start();
    void Frame();
    void LateFrame();
    void BeforeRender();
    void GuiEvent(engine::GuiEvent event);
    void FocusChange(bool focused);
    void Pause(bool paused);
    void Quit();

    // IApplication_Start.cpp
    void Hook();
    void Unhook();
    void StartPlugin();
    void LoadResourceFolders();

    // IApplication.cpp
    void Update();
    void EndWith(const std::exception_ptr& error);
    void AdvanceByKey();
    void WatchScreenHeight();
    void PollAdvertisingId();
    void RaiseUpdated();
    void EnterBackground();
    void LeaveBackground();
    bool IsQuitting();
    void AwaitBootErrorEnd();

    // IApplication_GuiEvents.cpp
    bool IsReadyToPaint();
    bool TouchOrDraw(engine::GuiEvent event);
    void PassTouches(engine::GuiEvent event);
    void DrawFrame();
    void DrawSplash();
    void DrawBootError();
    void FinishFrame();
    void ServeLoaders();

    // IApplication_GuiBoxes.cpp
    void OpenGUI(int mode, std::unique_ptr<engine::DialogBox> box, std::vector<int> results);
    void EndGUI(int result);

    // IApplication_Tasks.cpp
    void AwaitTask(const Ref<MethodTask>& task);
    void Withdraw(const Ref<MethodTask>& task);
    Ref<MethodTask> TakeTask();
    bool RunTask(MethodTask& task);
    int ServeTasks(long long nanos);

    // IApplication_Permissions.cpp
    struct RequestPermissionRecord {
        std::string name_;
        bool reboot_;
        OnRequestPermissionResult method_;
    };
    std::optional<RequestPermissionRecord> TakePermissionRequest(const std::string& permissionName);
    static void RestartForPermission();

    inline static bool terminateCheckEnable_ = true, readyAd_ = true, screenLimit_ = false, imeComposition_ = false;
    inline static Point mouseCursor_ = Point::Null;

    std::atomic<bool> termination_{false}, visible_{false};
    bool created_ = false, isFocus_ = false, isPause_ = false, openBrowsing_ = false;
    bool update_ = false, rendering_ = false; // a frame's update or drawing is at work
    std::atomic<int> totalFrames_{0};
    int delayQuitFrames_ = 0;      // until the engine is asked to quit; 0: no quit was put off
    std::exception_ptr bootError_; // why the start failed; then only its text shows, and after a while the program ends
    std::int64_t bootErrorBeginTime_ = 0;
    std::int64_t measureCPUTime_ = 0, renderBeginTime_ = 0; // when the frame and its drawing began
    std::int64_t updateTime_ = 0, renderTime_ = 0;          // how long they took
    std::int64_t lastUpdateDisplayMetrics_ = 0;

    std::mutex lockUpdated_;
    std::vector<UpdatedHandler> updated_, raised_; // those that are there, and a copy of them while they are called

    std::unique_ptr<Handler> handler_;
    std::unique_ptr<CommonControl> commonControl_;
    JThread ExecuteAsyncConnectThread_;
    std::string dataPath_, advertisingId_, ret_;
    bool updateAdvertisingId_ = false;
    std::optional<std::vector<std::string>> launchArguments_;

    std::vector<std::function<void()>> startHooks_;
    std::vector<std::pair<std::string, SetResourceMethod>> resourceFolders_;
    std::unique_ptr<SplashScreen> splash_;

    // Tasks of other threads, and those for the next update
    JThread uiThread_;
    std::mutex lockUITask_;
    std::condition_variable uiTaskFinished_;
    std::deque<Ref<MethodTask>> uiMethodTasks_;
    std::atomic<int> uiTaskCount_{0}; // of those that wait
    std::deque<std::function<void()>> updateMethodTasks_;
    std::atomic<bool> isWaiting_{false};

    // Screen
    static constexpr int DESIGN_SIZE = 240; // of the shorter side, in the pixels of a layout
    static constexpr float UNSET = std::numeric_limits<float>::quiet_NaN();
    std::atomic<float> fixedScaleRatio_{UNSET}, resolutionScaleRatio_{100};
    float resolutionScaleMax_ = UNSET;
    bool changeResolution_ = false, touchOffset_ = false;
    int changeResolutionWidth_ = 0, changeResolutionHeight_ = 0; // of the screen, once a change has come through
    float changeResolutionScaleRatio_ = 0;
    int resolutionChangedWait_ = 0; // GUI events that draw nothing after a change
    int lastScreenHeight_ = 0, viewportWidth_ = DESIGN_SIZE, viewportHeight_ = DESIGN_SIZE;
    engine::Orientation defaultOrientation_{};

    // The box that is open
    int guiMode_ = GUI_MODE_NONE, guiResult_ = 0;
    long long guiFrame_ = 0; // the last one whose input it had
    std::unique_ptr<engine::DialogBox> guiBox_;
    std::vector<int> guiResults_; // of its buttons
    OptText inputText_;

    std::vector<RequestPermissionRecord> requestPermissionTable_; // those without an answer, the oldest first
    std::string lastPermitPermissionName_, lastNotPermitPermissionName_;
};

} // namespace lumistra
