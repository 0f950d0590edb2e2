#pragma once
// What a desktop store's edition adds: its controller with vibration, and buttons that show the controls and ask for a review.
// This edition has none of them, so that nothing is ever connected or drawn.

#include "core/Ref.h"
#include "input/keys/Joystick.h"

#include <cstdint>
#include <functional>

namespace lumistra {

class Image;
class TouchComponent;
class TouchOption;

class SteamInputManager {
public:
    using AddTouchDelegate =
        std::function<Ptr<TouchComponent>(Graphics& g, int id, int x, int y, int w, int h, int value, Ptr<TouchOption> option)>;

    static void Update() {}
    static void Dipose() {}
    static constexpr bool HasController() { return false; }
    static constexpr bool IsSteamDeck() { return false; }
    static void ShowBindingPanel() {}
    static void Vibrator(std::int64_t /*ms*/) {}
    static void StartVibration() {}
    static void StopVibration() {}
    static Ref<Image> GetDPadImage() { return nullptr; }

    static void DrawButton(Graphics&, int /*x*/, int /*y*/, int /*id*/, const AddTouchDelegate&) {}
    static void DrawKeyboardButton(Graphics&, int /*x*/, int /*y*/, int /*id*/, const AddTouchDelegate&) {}
    static void DrawReviewButton(Graphics&, int /*x*/, int /*y*/, float /*scale*/, int /*anchor*/, int /*id*/,
                                 const AddTouchDelegate&, Joystick::Buttons = Joystick::Buttons::None) {}

    inline static int steamThanksState_ = -1; // 1: the review was written; -1: not read yet
};

} // namespace lumistra
