#pragma once
// The device's screen and the player's keys. So far it only keeps what the application and its forms set.

#include "core/Ref.h"
#include "core/Utf8.h"
#include "input/surface/SurfaceManagerBase.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

namespace lumistra {

class Graphics;
class IApplication;

class Canvas {
public:
    enum class InputDevices { Unknown = 0, Touch = 1, Keyboard = 2, Mouse = 3, Joystick = 4 };
    static constexpr int KEY_ASTERISK = 1024;

    static Canvas& GetInstance() {
        static Canvas& canvas = *new Canvas;
        return canvas;
    }

    void SetDisplayCurrent(Ptr<IApplication>) {}
    void Update() {}
    void LockAndUnlock() {}
    void BackLight(bool) {}
    void Vibrator(std::int64_t /*ms*/) {}
    void RemoveAdMobView() {}
    Ptr<Graphics> BeginPaint();
    void EndPaint();

    Ptr<SurfaceManagerBase> GetSurfaceManager() const { return surfaceManager_; }
    void SetSurfaceManager(std::unique_ptr<SurfaceManagerBase> manager) { surfaceManager_ = std::move(manager); }

    // The labels of the soft keys show from the next update on.
    void SetSoftLabel(const OptText& sk1, const OptText& sk2, const OptText& sk3, const OptText& sk4) {
        requested_ = {sk1, sk2, sk3, sk4};
    }
    void UpdateSoftLabel() { shown_ = requested_; }
    const OptText& GetSoftLabelL() const { return shown_[0]; }
    const OptText& GetSoftLabelR() const { return shown_[1]; }

    void DecideKeyState() {}
    void ClearKeyBuffer() {}
    bool CheckKeyState(int /*keyBits*/) const { return false; }
    void OnInputUpdate() {}
    void ResetJoystickButtonDraw() {}
    void DrawJoystickButtons(Graphics&) {}
    void DrawTouchEffect(Graphics&) {}

    static bool OpenBrowser(const std::string& url);
    static int LastOpenBrowserFrame() { return lastOpenBrowserFrame_; }
    void SetTouchCancel(bool) {}
    InputDevices GetLastInputDevice() const { return InputDevices::Unknown; }

private:
    static Graphics& ScreenGraphics();

    inline static int lastOpenBrowserFrame_ = -1;
    std::unique_ptr<SurfaceManagerBase> surfaceManager_;
    std::array<OptText, 4> requested_{"", "", std::nullopt, std::nullopt}, shown_ = requested_;
};

} // namespace lumistra
