#pragma once
// The framework's own pictures and animations, and the small things that several screens draw with them. While they are
// missing, nothing is drawn.

#include "app/ResourceManager.h"
#include "core/Ref.h"

#include <cstdint>

namespace lumistra::R::Library {

class Vuvevuvu {
public:
    // The animations. VADEVIVA is the mascot.
    static constexpr int BUTTON_LANGUAGE = 0, CONNECTING_BG = 1, CONNECTING_ANIM = 2, BALLOON = 3, BUTTON_CANCEL = 4, RANKING = 5,
                         LINKED = 6, UNLINKED = 7, SAFEAREA_BG = 8, IPHONEX = 9, SCREEN_CURSOR = 10, BUTTON_MIGRATION = 11,
                         DATA_TRANSFER = 12, BUTTONS_SWITCH = 13, WINDOW = 14, PRIVACY_POLICY = 15, CURRENCY_POLICY = 16,
                         AUTO_SAVE = 17, VADEVIVA = 18, BUTTONS_PS4 = 19, EMOJI = 20, NEW = 21, STEAM_BG = 22,
                         BUTTON_GAMEPAD = 23, SPLASH = 24, BUTTON_KEYBOARD = 25, BUTTON_REVIEW = 26, RIGHT_CLICK = 27,
                         BUTTON_STORAGE_DELETE = 28, BUTTONS_XBOX = 29, REVIEW = 30;
    // Layers of SCREEN_CURSOR.
    static constexpr int SCREEN_CURSOR_WINDOW = 0, SCREEN_CURSOR_FINGER = 1, SCREEN_CURSOR_VADEVIVA = 2,
                         SCREEN_CURSOR_VADEVIVA_PS4 = 3;
    // Pictures: the strip below rounded screen corners, names of languages, the touch ripple, parts of the review window.
    static constexpr int IMG_SAFEAREA_BG = 8, IMG_LANGUAGE_NAMES = 16, IMG_TOUCH_EFFECT = 25, IMG_REVIEW_WINDOW = 34;

    static void Load(); // without them the program goes on
    static const Ref<ResourceManager>& GetResource() { return resource_; }
    static void SetResource(Ref<ResourceManager> resource) { resource_ = std::move(resource); }
    static Ref<Seb> GetSeb(int number); // none while the set is missing

    // The turning sign that the program waits for somebody; without a place in the middle of the screen.
    static void DrawConnectingAnim(Graphics& g, bool bg);
    static void DrawConnectingAnim(Graphics& g, int x, int y, bool bg);
    static void SetAutoSavePosition(int x, int y);
    static void DrawAutoSaveAnim(Graphics& g, bool bg, bool scaling); // turns on with each picture

    // Buttons that open a page of the service portal. Style 0 is a wide one with one line of text, 1 a small one with two.
    static void DrawPrivacyPolicy(Graphics& g, int x, int y, int anchor) { DrawPrivacyPolicy(g, x, y, TOUCH_ID, anchor); }
    static void DrawPrivacyPolicy(Graphics& g, int x, int y, int touchId, int anchor);
    static void DrawCurrencyPolicy(Graphics& g, int x, int y, int style, int anchor) {
        DrawCurrencyPolicy(g, x, y, style, TOUCH_ID, anchor);
    }
    static void DrawCurrencyPolicy(Graphics& g, int x, int y, int style, int touchId, int anchor);

    // The picture of a controller button in the style of the player's controller. With layer 1, 16 to 19 stand for the
    // pictures of the whole cross (JOYSTICK_INDEX_DpadN and on). With autoKeyReverse, 0 and 1 are whatever button confirms and
    // cancels; force draws it also where no controller is connected.
    static void DrawButtons(Graphics& g, int x, int y, int buttonFrame, int layer, bool autoKeyReverse, bool force = false);
    inline static bool AutoCancelJoystick = true; // the form hears of each button that is drawn

    static void DrawNewText(Graphics& g, float x, float y, int frame, float scale);
    static void DrawTouchEffect(Graphics& g, float x, float y, int frame, int maxFrame); // a ripple under a finger

private:
    static constexpr int TOUCH_ID = 3;

    static void DrawSeb(Graphics& g, float x, float y, int number, int frame, int layer = ResourceManager::ALL_LAYERS);

    inline static Ref<ResourceManager> resource_;
    inline static std::int64_t lastConnectingTime_ = 0; // ms
    inline static int connectingFrame_ = 0, autosaveFrame_ = 0, autosaveX_ = 0, autosaveY_ = 0;
};

} // namespace lumistra::R::Library
