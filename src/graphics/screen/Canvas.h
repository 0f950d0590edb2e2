#pragma once
// The device's screen and its player: there is one canvas, and it lives as long as the program. Every picture is drawn
// between BeginPaint and EndPaint. Forms ask the canvas for keys while they update:
//
//     if (Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT | Canvas::KEY_SOFT1)) Decide();
//
// Keys come from the keyboard, the wheel and the touch areas that forms and surfaces draw. A form never sees which it was.
// The screen and its pictures are written in Canvas.cpp, browser, vibration and banner in Canvas_Services.cpp, debug texts in
// Canvas_Debug.cpp, and all else in input/keys.

#include "base/Point.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "engine/Keys.h"
#include "input/keys/EditorPad.h"
#include "input/keys/KeyCodes.h"
#include "input/keys/Keypad.h"
#include "input/keys/TimeSkip.h"

#include <array>
#include <concepts>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class AdMobView;
class FormBase;
class Graphics;
class IApplication;
class KeyEvent;
class MeshManager;
class MotionEvent;
class SurfaceManagerBase;

class Canvas : public KeyCodes {
public:
    enum class InputDevices { Unknown = 0, Touch = 1, Keyboard = 2, Mouse = 3, Joystick = 4 };
    static constexpr int OP_REPL = 0, OP_ADD = 1, OP_SUB = 2; // render modes, as in Graphics

    static Canvas& GetInstance() { return *GetInstance(true); }
    static Ptr<Canvas> GetInstance(bool make); // may be none where it is not to be made
    Canvas(const Canvas&) = delete;

    // --- Screen, in pixels
    static int GetWidth();
    static int GetHeight();
    static int GetWidth2() { return GetWidth(); }
    static int GetHeight2() { return GetHeight(); }
    static void SetAspectRatio(int width, int height) { // the height follows from the width
        aspectRatio_ = static_cast<float>(height) * 100 / static_cast<float>(width);
    }
    static void SetAspectRatio() { aspectRatio_ = NO_RATIO; }
    void SetBackground(int color) { background_ = color; } // packed
    void SetBackColor(int color) { background_ = color; }
    int GetBackColor() const { return background_; }
    static void Fullscreen(bool enable);
    static bool IsFullscreen();
    static int GetStatusBarHeight();
    static int GetStatusBarPosition();
    static constexpr bool IsGetStatusBarHeight() { return true; }
    static constexpr bool IsGetStatusBarPosition() { return false; }
    static void SetLinearFilterEnable(bool) {}
    static bool IsLinearFilterEnable();
    Ptr<SurfaceManagerBase> GetSurfaceManager() const { return surfaceManager_; }
    void SetSurfaceManager(std::unique_ptr<SurfaceManagerBase> manager);

    // --- Pictures. Without a context of its own a picture is drawn on the screen, where one may be open at a time: the
    // result is none while it is. A mesh id is one of the context's collectors, or ALL_MESHES.
    static constexpr int ALL_MESHES = -1;
    Ptr<Graphics> BeginPaint() { return BeginPaint(graphics_, ALL_MESHES); }
    Ptr<Graphics> BeginPaint(Ptr<Graphics> g, int meshId);
    void EndPaint() { EndPaint(graphics_, ALL_MESHES); }
    void EndPaint(Ptr<Graphics> g, int meshId);
    // The same where only some of what was drawn before changes.
    Ptr<Graphics> BeginAlterStaticRender(Ptr<Graphics> g, int meshId);
    void EndAlterStaticRender(Ptr<Graphics> g, int meshId);
    Ptr<Graphics> GetGraphicsInstance() const { return graphics_; } // of the open picture of the screen
    static void ProbeDepth(); // sets the bits of the depth buffers, by what they can tell apart; in the first frame

    // --- Keys. A key is a KEY_* or Keys code, or several. All Check and Get questions about keys and buttons answer false
    // while the input guard runs.
    void DecideKeyState(); // before each update: reads keyboard, wheel and mouse, and settles the keys of the frame
    void ClearKeyBuffer(); // forgets keys and touches; fingers that lie on the screen count no more
    int GetKeyState() { return CurrentKeypad().GetKeyState(); } // these three without the guard
    int GetKeypadState() { return CurrentKeypad().GetKeypadState(); }
    bool CheckPhysicalKey() { return CurrentKeypad().IsPhysicalInput(); }
    bool CheckKeyState(int key); // held
    bool CheckKeyPulse(int key); // went down in this frame; true only once
    bool GetKeyPulse(int key);   // the same without using it up
    bool CheckKeyRepeat(int key) { return CheckKeyRepeat(key, defaultKeyRepeatInterval_); }
    bool CheckKeyRepeat(int key, int interval); // went down, or has been held for so many frames
    bool CheckKeyDouble(int key) { return CheckKeyDouble(key, defaultKeyDoubleInterval_); }
    bool CheckKeyDouble(int key, int interval); // went down for the second time within so many frames
    void SetKeyRepeatInterval(int frames) { defaultKeyRepeatInterval_ = frames; }
    int GetKeyRepeatInterval() const { return defaultKeyRepeatInterval_; }
    void SetKeyDoubleInterval(int frames) { defaultKeyDoubleInterval_ = frames; }
    int GetKeyDoubleInterval() const { return defaultKeyDoubleInterval_; }

    // Keys that touch areas press. -1 is no key.
    void KeyDown(int key, bool pulse = true); // until KeyUp; without pulse it is held but never went down
    void KeyUp(int key);
    void KeyClick(int key);                                   // in the next frame
    void KeyClickImmediate(int key);                          // went down in the present frame
    void BeginPhysicalInput() { beginPhysicalInput_ = true; } // what is pressed now counts as the keyboard's
    void EndPhysicalInput() { beginPhysicalInput_ = false; }

    // Keys of the keyboard by their engine codes. Without keypads they go to that of the canvas. True: handled.
    using Keypads = std::span<const Ptr<Keypad>>;
    bool OnKeyDown(int keyCode, const KeyEvent& evt, Keypads keypads);
    bool OnKeyDown(int keyCode, const KeyEvent& evt) { return OnKeyDown(keyCode, evt, ownKeypads_); }
    bool OnKeyUp(int keyCode, const KeyEvent& evt, Keypads keypads);
    bool OnKeyUp(int keyCode, const KeyEvent& evt) { return OnKeyUp(keyCode, evt, ownKeypads_); }
    static int GetKeyID(int keyCode); // KEYID_*, or -1
    void SetDisableKeyBits(int keyBits) { disableKeyBits_ = keyBits; }
    bool HasKeyboard() const { return pressKeyboardCount_ > 0; }

    Keypad& GetFocusKeypad(); // to which keys go: that of the uppermost modal component, else the canvas's own
    Keypad& CurrentKeypad() { return currentKeypad_ ? *currentKeypad_ : keypad_; } // which questions read
    void SetCurrentKeypad(Ptr<Keypad> keypad) { currentKeypad_ = keypad; }         // for a modal component while it updates

    // Input guards: for some milliseconds, until no key is held, until no controller button is.
    void SetInputGuard(std::int64_t ms);
    void SetInputGuardKey() { inputGuardAnyKey_ = true; }
    void SetInputGuardJoystick() { inputGuardJoystick_ = true; }
    bool CheckInputGuard();
    bool CheckJoystickGuard();
    static bool IsAnyInput();

    // --- Soft keys. Labels are requested during an update and show after it. None and an empty text are no key. A label
    // that is one of the back or menu words is pressed by the keyboard's back and menu keys.
    static constexpr int SOFT_KEY_1 = 0, SOFT_KEY_2 = 1, SOFT_KEY_3 = 2, SOFT_KEY_4 = 3;
    void SetSoftLabel(const OptText& sk1, const OptText& sk2, const OptText& sk3, const OptText& sk4);
    void SetSoftLabel(int type, const OptText& label); // shows at once
    void UpdateSoftLabel();
    const OptText& GetSoftLabelL() const { return showSoftLabel_[SOFT_KEY_1]; }
    const OptText& GetSoftLabelR() const { return showSoftLabel_[SOFT_KEY_2]; }
    const OptText& GetSoftLabel(int id) const;
    void RegistBackSoftLabel(std::string_view label);
    void RegistMenuSoftLabel(std::string_view label);
    void UnregistBackSoftLabel(std::string_view label);
    void UnregistMenuSoftLabel(std::string_view label);
    int GetShowBackSoftKey() const; // KEY_SOFT1, KEY_SOFT2 or -1
    int GetShowMenuSoftKey() const;

    // --- Pointers. Positions are pixels from the upper left corner.
    void OnInputUpdate(); // passes the fingers to the surfaces, once for every pointer event of the GUI
    void SetTouchCancel(bool cancel) { touchCancel_ = cancel; }
    bool OnTouchEvent(const MotionEvent& evt);
    bool OnTrackballEvent(const MotionEvent& evt);
    bool CheckInGameView(float x, float y) const;
    static bool IsFingerTouch();
    InputDevices GetCurrentInputDevice() const { return lastInputDevice_; }
    void SetCurrentInputDevice(InputDevices device) { lastInputDeviceWork_ = device; } // from the next decision on
    void NoteFirstFinger();                                                            // it tells what the player plays with
    bool IsPointingDevice() const;
    int GetMouseWheelMode() const; // MOUSEWHEEL_*
    static constexpr int MOUSEWHEEL_KEYS = 1, MOUSEWHEEL_ZOOM = 2;
    static constexpr std::string_view MOUSE_SCROLLWHEEL = "Mouse ScrollWheel"; // the wheel among the engine's axes
    void CaptureStart() { cpatureStart_ = true; }

    void InitTouchEffect() { touchEffects_.clear(); }
    void AddTouchEffect(float x, float y); // a ripple
    void DrawTouchEffect(Graphics& g);

    // Developers skip waits with the secondary mouse button and Ctrl, in the editor only.
    bool IsGameSkip() const;
    bool IsTimeSkip() const; // the program's clock runs ahead
    std::int64_t GetTimeSkipBegin() const { return timeSkip_.GetBeginTime(); }
    static constexpr bool IsMessageSkip() { return false; }
    EditorPad& GetEditorPad() { return editorPad_; } // which counts there too

    // --- Controllers. None is read, so that buttons are never pressed; their hints belong to the framework's screens.
    static constexpr int CONTROLLER_TYPE_JOYSTICK = 0, CONTROLLER_TYPE_REMOTECONTROLLER = 1, CONTROLLER_TYPE_SCREENCURSOR = 2,
                         CONTROLLER_TYPE_MAX = 3;
    static constexpr std::array CONTROLLER_TABLE{CONTROLLER_TYPE_JOYSTICK, CONTROLLER_TYPE_SCREENCURSOR}; // as they change
    static constexpr std::array CONTROLLER_TYPE_NAMES{"JoyStick", "RemoteController", "ScreenCusror"};
    // How a back end names the control of each button: a part of the controller, and a direction of that part.
    using ControlName = std::array<std::string_view, 2>;
    static const std::array<ControlName, JOYSTICK_INDEX_MAX> JOYSTICK_INPUTSYSTEM_CODE;
    static constexpr int JOYSTICK_BUTTON_OFF = 0, JOYSTICK_BUTTON_SWITCH = 1, JOYSTICK_BUTTON_PS4 = 2, JOYSTICK_BUTTON_XBOX = 3,
                         JOYSTICK_BUTTON_MAX = 4;
    struct JoystickPointer {
        float x = 0, y = 0, strength = 0;
    };

    void ChangeControllerType();
    bool IsJoystick() const { return ControllerType() == CONTROLLER_TYPE_JOYSTICK; }
    bool IsRemocon() const { return ControllerType() == CONTROLLER_TYPE_REMOTECONTROLLER; }
    bool IsScreenCursor() const { return ControllerType() == CONTROLLER_TYPE_SCREENCURSOR; }
    bool IsPointingMode() const { return !IsJoystick(); }
    std::optional<JoystickPointer> GetJoystickPointer(bool enableAsobi) const;
    void SetJoystickAsobi(float asobi) { joystickPointerAsobi_ = asobi; } // dead zone
    void SetJoystickKeyReverse(bool reverse) { joystickKeyReverse_ = reverse; }
    int GetJoystickKeyOK() const { return joystickKeyReverse_ ? JOYSTICK_INDEX_B : JOYSTICK_INDEX_A; }
    int GetJoystickKeyCancel() const { return joystickKeyReverse_ ? JOYSTICK_INDEX_A : JOYSTICK_INDEX_B; }
    void SetJoystickKeyCode(int ZL, int ZR);
    std::optional<int> GetJoystick2Keycode(int index) const;
    static int GetJoystickIndex(int key); // of a KEY_ code, or -1
    bool GetJoystickPress(int /*index*/) { return AskJoystick(); }
    bool GetJoystickDown(int /*index*/) { return AskJoystick(); }
    bool GetJoystickUp(int /*index*/) { return AskJoystick(); }
    bool GetJoystickHoldDown(int /*index*/, int /*frame*/) { return AskJoystick(); }
    bool GetJoystickAnalogPress(int /*index*/, bool /*asobi*/) { return AskJoystick(); }
    static constexpr float GetJoystickAnalog(int /*index*/, bool /*asobi*/) { return 0; }
    static constexpr int GetJoystickPressCount(int /*index*/) { return 0; }
    static constexpr bool IsJoystickEnable() { return false; }
    inline static bool InvalidJoystick = false; // questions about buttons leave the guards as they are

    void ChangeJoystickButtonType() { joystickButtonType_ = (joystickButtonType_ + 1) % JOYSTICK_BUTTON_MAX; }
    int GetJoystickButtonType() const { return joystickButtonType_; }
    void SetSteamOffsetEnable(bool enable) { steamOffsetEnable_ = enable; }
    bool IsSteamOffsetEnable() const { return steamOffsetEnable_; }
    void SetJoystickButtonDraw(int button, int x, int y, int registerID, int scale); // shows a hint in this picture
    void ResetJoystickButtonDraw();
    void RaiseJoystickButtonDraw();
    void DrawJoystickButtons(Graphics& g);

    // The cursor that a controller moves over the screen.
    static constexpr int SCREENCURSOR_SPEED = 16, SCREENCURSOR_HIDE_COUNT = 100, SCREENCURSOR_RESUME_MAX = 12, SIDE_LIMIT = 8;
    void InitScreenCursor() { cursor_ = {}; }
    void SetScreenPointer(float x, float y);
    void SetScreenCursor(float x, float y); // keeps inside the screen
    void JumpScreenCursor(float x, float y);
    std::optional<PointF> GetScreenCursor() const;
    void DrawScreenCursor(Graphics& g);

    // --- Services of the device
    // Opens a page in the browser, in the player's language; store links lead to the store's page. False: it was not opened.
    static bool OpenBrowser(const std::string& url);
    static int LastOpenBrowserFrame() { return lastOpenBrowserFrame_; }
    static bool JumpReview();
    static constexpr bool JumpStore(std::int64_t /*id*/) { return false; }
    static constexpr bool JumpStore(std::string_view /*id*/) { return false; }
    static constexpr bool JumpStoreOmvara() { return false; }
    static void VersionUp(std::string_view /*url*/) {}
    static void BackLight(bool) {}
    static void Vibrator(std::same_as<bool> auto flag) {
        if (flag) Vibrator(100);
    }
    static void Vibrator(std::int64_t ms) { Vibrator(Array<std::int64_t>{0, ms}); }
    static void Vibrator(const Array<std::int64_t>& pattern); // pause, vibration, pause, ...
    static std::string ImeOnBlock(const std::string& text, int displayMode, int inputMode);
    bool UpdateAdMobView(); // true: a banner comes or goes
    Ptr<AdMobView> GetAdMobView() const { return admobView_; }
    void RemoveAdMobView();

    void DrawDebugInfo(Graphics& g) const; // in debug builds
    static void DrawDebugForm(Graphics& g);
    static void DrawStringBG(Graphics& g, std::string_view text, int x, int y, int fontSize, int textColor, int bgColor,
                             int anchor);

    // Nothing to do on this platform
    void SetDisplayCurrent(Ptr<IApplication>) {}
    void Update() {}
    void Paint() {}
    void RemoveView() {}
    void LockAndUnlock() {}
    static constexpr int GetSyncMillSecound(int /*framerate*/) { return 0; }

private:
    static constexpr float NO_RATIO = std::numeric_limits<float>::quiet_NaN();
    static constexpr int VALID_KEYS = 27; // groups of keyboard keys, in Canvas_Keys.cpp

    Canvas();
    ~Canvas();
    void Init();

    inline static Ptr<Canvas> instance_;
    inline static int lastOpenBrowserFrame_ = -1;
    inline static float aspectRatio_ = NO_RATIO; // height in percent of the width

    // Screen
    using MeshStep = void (MeshManager::*)();
    Ptr<Graphics> Begin(Ptr<Graphics> g, int meshId, MeshStep step);
    void End(Graphics& g, int meshId, MeshStep step);
    static void ForMeshes(Graphics& g, int meshId, MeshStep step);
    void CreateAdMobView();
    std::unique_ptr<Graphics> graphicsBuffer_;
    Ptr<Graphics> graphics_;
    int background_ = 0;
    std::unique_ptr<SurfaceManagerBase> surfaceManager_;
    std::unique_ptr<AdMobView> admobView_;
    bool updateAdMobViewRun_ = false; // its change waits for the UI thread
    int admobScreenHeight_ = 0;       // for which the banner was made

    // Keys
    void DecideKeys();
    void UpdateKeyGroup(int index, int wheelKey, Keypads keypads);
    bool IsKeyDown(int key, int wheelKey);
    int GetWheelKey();
    bool IsPhoneButton(int keyCode) const;
    void PressBackOrMenu(int keyCode);
    static void FindModalKeypad(Ptr<Keypad>& focus);
    template <class Question>
    bool AskKeypad(int key, const Question& question);
    void NoteQuestion(int key);
    void TellSurfacesOfClick(int key);
    Keypad keypad_;
    const std::array<Ptr<Keypad>, 1> ownKeypads_{&keypad_};
    Ptr<Keypad> currentKeypad_;
    std::array<bool, VALID_KEYS> onValidKeys_{}; // which groups are held
    int disableKeyBits_ = 0;                     // keys that the keyboard does not press
    int pressKeyboardCount_ = 0;                 // how often a key of the keyboard was found held
    int defaultKeyRepeatInterval_ = 10, defaultKeyDoubleInterval_ = 4;
    bool hasKeyboard_ = false; // Enter was pressed on it; until then, a phone may only have buttons
    bool beginPhysicalInput_ = false;
    bool isUpDownAsked_ = false;     // by a question since the last decision
    Weak<FormBase> wheelScrollForm_; // over which the wheel keeps to left and right
    std::int64_t inputGuard_ = 0;    // the time until which it runs, in ms; 0: none
    bool inputGuardAnyKey_ = false, inputGuardJoystick_ = false;
    int inputGuardJoystickAppFrame_ = 0;   // in which the buttons were released
    bool keyStateSelectToAButton_ = false; // the controller's confirming button holds KEY_SELECT too

    // Soft keys
    int FindSoftKey(const std::vector<std::string>& words, int labelCount) const;
    using SoftLabels = std::array<OptText, 4>;
    SoftLabels softLabel_{"", "", std::nullopt, std::nullopt}, showSoftLabel_ = softLabel_;
    std::vector<std::string> backSoftLabels_, menuSoftLabels_; // in lower case

    // Pointers
    void NotePointer(InputDevices device, float x, float y);
    void CancelTouches();
    void ClearPointers();
    static bool IsPointerDown();
    struct Mouse {
        bool left, right; // buttons
        float x, y, wheel;
    };
    void ReadMouse();
    static Mouse LiveMouse();
    static std::optional<Mouse> ReadReplay(bool& isCaptureAsked);
    static bool IsReplaying();
    void MoveMouse(bool isPressed, float x, float y, bool isRightClick);
    void ZoomByWheel(float wheel);
    void ClearTouchPoints();
    void UseRightButton(bool isHeld);
    void Capture();
    // The device that the player uses, and the one from the next decision on.
    InputDevices lastInputDevice_ = InputDevices::Unknown, lastInputDeviceWork_ = InputDevices::Unknown;
    inline static bool isReplayInput_ = false; // the replay holds a button
    bool invalidTouch_ = false;                // pointers count again when all are lifted
    bool touchCancel_ = false;                 // no finger is read before all are lifted
    bool cpatureStart_ = false;                // CaptureStart was called since the last frame
    bool isMouseDown_ = false, isRightHeld_ = false;
    TimeSkip timeSkip_;
    float mouseX_ = 0, mouseY_ = 0; // as the surfaces know it
    struct WheelPinch {
        bool isRunning = false;
        float x0 = 0, x1 = 0, y = 0;
        std::int64_t time = 0; // of the last movement
    } pinch_;
    struct TouchEffect {
        int x, y, frame;
    };
    std::vector<TouchEffect> touchEffects_;

    // Controllers
    void InitJoystick();
    int ControllerType() const;
    bool AskJoystick();
    bool IsShownWithoutController(int button) const;
    int controllerIndex_ = 0, joystickButtonType_ = JOYSTICK_BUTTON_SWITCH;
    int assignedKeyCodeZL_ = engine::keys::Keypad0, assignedKeyCodeZR_ = engine::keys::Keypad4;
    JoystickPointer joystickPointer_;
    float joystickPointerAsobi_ = 0.1f;
    bool joystickKeyReverse_ = false, steamOffsetEnable_ = true;
    struct JoystickButton {
        int button, registerID;
        bool isShown;
        int x, y, life, scale;
    };
    std::optional<std::vector<JoystickButton>> joystickButtonDraw_; // none where no controller can be
    struct ScreenCursor {
        PointF pointer, position;
        int drawFrame = 0;
        int resumptionFrame = 0; // for a back end that reads a controller
    } cursor_;
    EditorPad editorPad_;
};

} // namespace lumistra
