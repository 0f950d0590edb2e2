#pragma once
// The buttons of a game controller and the hints that screens draw beside what they press. No controller is read in this
// program, so that buttons are never pressed and hints show only on platforms that have one.

#include "core/Ref.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class FormBase;
class Graphics;

class Joystick {
public:
    enum class Buttons { None = -1, A = 0, B = 1, X = 2, Y = 3, L = 6, R = 7, ZL = 8, ZR = 9 };

    // A hint that vanishes for good when its form no longer draws it.
    struct OnceButton {
        Buttons button_;
        std::string key_; // class of the form, "_", name
        bool visible_ = true;
        std::optional<Weak<FormBase>> form_{}; // that drew it in this run
        int lastDrawFrame_ = 0;

        std::string Pack() const;
        static OnceButton Unpack(std::string_view src);
    };

    inline static bool AutoDisplayAssign = false; // a button whose hint shows does not press its usual key

    static bool CheckKeyPulse(Buttons button);
    static bool CheckKeyState(Buttons button);
    static bool CheckKeyRepeat(Buttons button);

    // Scales are percentages.
    static bool IsShown();
    static void ShowButton(Graphics& g, Buttons button, float x, float y, int scaleRatio = 100);
    // Drawn over everything at the end of the picture. Hints of one button are told apart by the id.
    static void ShowFadeButton(Graphics& g, Buttons button, float x, float y, int registerID, int scaleRatio = 100);
    static void ShowOnceButton(Graphics& g, Buttons button, float x, float y, std::string_view key, int scaleRatio = 100);
    static void ShowOnceButtonZLZR(Graphics& g, float x, float y, float width, std::string_view key, int scaleRatio = 100);

    static std::vector<OnceButton>& GetOnceButtons();
    static void SaveOnceButtons();
    static void UpdateOnceButtons(); // at every repaint, before anything is drawn
    static void ResetOnceButtons();  // all show again

private:
    static constexpr std::string_view ONCEBUTTON_PREF_KEY = "@ONCE_BUTTONS2";

    inline static std::optional<std::vector<OnceButton>> onceButtons_;
};

} // namespace lumistra
