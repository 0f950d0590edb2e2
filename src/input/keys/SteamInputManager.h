#pragma once
// What a desktop store's edition adds: its controller with vibration, and buttons that show the controls and ask for a review.
// No controller is read, and the buttons show only where the platform is a desktop.

#include "core/Ref.h"
#include "input/keys/Joystick.h"

#include <cstdint>
#include <functional>
#include <string_view>
#include <utility>

namespace lumistra {

class Image;
class TouchComponent;
class TouchEvent;
class TouchOption;

class SteamInputManager {
public:
    // Registers a touch area on the caller's surface.
    using AddTouchDelegate =
        std::function<Ptr<TouchComponent>(Graphics& g, int id, int x, int y, int w, int h, int value, Ptr<TouchOption> option)>;

    // A button of the controller, as a back end that reads one fills it in.
    class Button {
    public:
        explicit Button(std::string_view name) : Name(name) {}
        virtual ~Button() = default;

        bool Pulse() { return std::exchange(pulse_, false); } // went down; true only once
        virtual void Update();
        Ref<Image> GetImage() const { return image_; }
        static constexpr bool Check() { return false; }
        explicit operator bool() const { return State; }
        static void CreateVisibility(Image& img); // a picture in white alone becomes black

        std::string_view Name;
        float X = 0, Y = 0;
        bool State = false;

    protected:
        bool pulse_ = false;
        Ref<Image> image_;
    };
    struct DigialButton : Button {
        using Button::Button;
    };
    struct AnalogButton : Button {
        using Button::Button;
    };
    struct Buttons {
        inline static DigialButton Up{"Up"}, Down{"Down"}, Left{"Left"}, Right{"Right"}, SoftL{"L"}, SoftR{"R"},
            TriggerL{"TriggerL"}, TriggerR{"TriggerR"}, Start{"Start"}, Option{"Option"}, Select{"A"}, Back{"B"}, X{"X"}, Y{"Y"};
        inline static AnalogButton StickL{"StickL"}, StickR{"StickR"};
    };

    static void Update() {}
    static void Dipose() {}
    static constexpr bool HasController() { return false; }
    static constexpr bool IsSteamDeck() { return false; }
    static void ShowBindingPanel() {}
    static void Vibrator(std::int64_t /*ms*/) {}
    static void StartVibration() {}
    static void StopVibration() {}
    static Ref<Image> GetDPadImage() { return nullptr; }
    static Ptr<Image> GetMouseButtonImage(int button);

    // The controller's picture, which only developers can press, and a keyboard button that opens a page about the controls.
    static void DrawButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method);
    static void DrawKeyboardButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method);
    // Opens the game's page in the store, once for all. The controller's button, if any, does the same.
    static void DrawReviewButton(Graphics& g, int x, int y, float scale, int anchor, int id, const AddTouchDelegate& method,
                                 Joystick::Buttons button = Joystick::Buttons::None);
    static void DrawReviewButton(Graphics& g, int x, int y, int anchor, int id, const AddTouchDelegate& method,
                                 Joystick::Buttons button = Joystick::Buttons::None) {
        DrawReviewButton(g, x, y, 1, anchor, id, method, button);
    }

    static constexpr std::string_view PREF_STEAM_REVIEW = "@STEAM_THANKS";
    static constexpr int THANKS_UNREAD = -1, THANKS_GIVEN = 1; // the setting; given: the review button was used
    inline static int steamThanksState_ = THANKS_UNREAD;

private:
    static void DrawMapButton(Graphics& g, int x, int y, int id, int value, int animation, const AddTouchDelegate& method,
                              std::function<void(TouchEvent&)> onTouch);
    static void WatchLongPress(TouchEvent& event);

    inline static std::int64_t downButtonTime_ = 0; // when the pointer came onto a map button, in ms
};

} // namespace lumistra
