// The controller that the framework's screens know, the hints to its buttons, and the cursor that it moves. None is read.

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "base/Graph.h"
#include "engine/DebugLog.h"
#include "graphics/context/Graphics.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/screen/Canvas.h"
#include "input/keys/SteamInputManager.h"
#include "services/Config.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int HINT_LIFE = 4;                          // of a hint; with less it is fainter, but nothing shortens it
constexpr int CURSOR_CYCLE = 192, CURSOR_PULSE = 168; // frames; hints are larger at the end of the cycle

// By JOYSTICK_INDEX_; the sticks themselves have no key.
constexpr int NO_KEY = -1;
// The position of a row is the index that GetJoystickIndex returns, so the rows must keep the
// order of JOYSTICK_INDEX_. NO_KEY has all bits set, so a row with it could match just a key of
// -1, and there the first row wins anyway.
constexpr int JOYSTICK_KEYS[] = {Keys::A,          Keys::B,          Keys::X,           Keys::Y,           NO_KEY,
                                 NO_KEY,           Keys::L,          Keys::R,           Keys::ZL,          Keys::ZR,
                                 Keys::Plus,       Keys::Minus,      Keys::Left,        Keys::Up,          Keys::Right,
                                 Keys::Down,       Keys::LStickLeft, Keys::LStickUp,    Keys::LStickRight, Keys::LStickDown,
                                 Keys::RStickLeft, Keys::RStickUp,   Keys::RStickRight, Keys::RStickDown};

} // namespace

// By JOYSTICK_INDEX_, too.
constexpr std::array<Canvas::ControlName, Canvas::JOYSTICK_INDEX_MAX> Canvas::JOYSTICK_INPUTSYSTEM_CODE{{
    {"aButton"},
    {"bButton"},
    {"xButton"},
    {"yButton"},
    {"leftStickButton"},
    {"rightStickButton"},
    {"leftShoulder"},
    {"rightShoulder"},
    {"leftTrigger"},
    {"rightTrigger"},
    {"startButton"},
    {"selectButton"},
    {"dpad", "left"},
    {"dpad", "up"},
    {"dpad", "right"},
    {"dpad", "down"},
    {"leftStick", "left"},
    {"leftStick", "up"},
    {"leftStick", "right"},
    {"leftStick", "down"},
    {"rightStick", "left"},
    {"rightStick", "up"},
    {"rightStick", "right"},
    {"rightStick", "down"},
}};

// Whether the list exists decides about hints at all: without it the methods that set, reset,
// raise and draw them return at once. A second call would empty the list.
void Canvas::InitJoystick() {
    if (Config::IsConsole() || Language::IsJoystickEmulation()) joystickButtonDraw_.emplace();
}

int Canvas::ControllerType() const {
    return CONTROLLER_TABLE[controllerIndex_];
}
// After the last entry of the table comes the first again. The pointer is cleared so that a
// direction from the former type does not live on under the new one.
void Canvas::ChangeControllerType() {
    controllerIndex_ = (controllerIndex_ + 1) % static_cast<int>(CONTROLLER_TABLE.size());
    joystickPointer_ = {};
}

// With enableAsobi a strength below joystickPointerAsobi_ counts as no direction, while one equal
// to it passes. Without it the caller gets the pointer even at rest.
std::optional<Canvas::JoystickPointer> Canvas::GetJoystickPointer(bool enableAsobi) const {
    if (enableAsobi && joystickPointer_.strength < joystickPointerAsobi_) return std::nullopt;
    return joystickPointer_;
}

void Canvas::SetJoystickKeyCode(int ZL, int ZR) {
    assignedKeyCodeZL_ = ZL;
    assignedKeyCodeZR_ = ZR;
}
std::optional<int> Canvas::GetJoystick2Keycode(int index) const {
    if (index == JOYSTICK_INDEX_ZR) return assignedKeyCodeZR_;
    if (index == JOYSTICK_INDEX_ZL) return assignedKeyCodeZL_;
    return std::nullopt;
}

// Of several buttons in the key, the first one; keys of the keypad are none.
int Canvas::GetJoystickIndex(int key) {
    // This checks the number of rows, not their order.
    static_assert(std::size(JOYSTICK_KEYS) == JOYSTICK_INDEX_MAX);
    if ((key & KEY_GAMEPAD) == 0) return -1;
    // What is left of a row's bits after taking away those of the key is missing from it. A row
    // 0110 matches the key 1110, but not 1010, where 0100 is left over.
    const auto button = std::ranges::find_if(JOYSTICK_KEYS, [key](int bits) { return (bits & ~key) == 0; });
    return button == std::end(JOYSTICK_KEYS) ? -1 : static_cast<int>(button - JOYSTICK_KEYS);
}

// Every question about a button ends the guards whose time has come.
bool Canvas::AskJoystick() {
    // While the input guard holds, the guards of the joystick are left as they are. The answer is
    // false in either case.
    if (!InvalidJoystick && !CheckInputGuard()) CheckJoystickGuard();
    return false;
}

// --- Hints

void Canvas::SetJoystickButtonDraw(int button, int x, int y, int registerID, int scale) {
    if (!joystickButtonDraw_) return;
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
        if (!SteamInputManager::HasController() && !IsShownWithoutController(button)) return;
        if (steamOffsetEnable_) {
            // Half the difference in size centres the application's area on the canvas: with
            // widths of 1280 and 240, x grows by 520. The hint stores the shifted place.
            x += (GetWidth() - IApplication::instance_->GetWidth()) / 2;
            y += (GetHeight() - IApplication::instance_->GetHeight()) / 2;
        }
    }
    // Button and registerID together identify a hint, so one button can have several hints under
    // different registerIDs.
    const auto hint = std::ranges::find_if(*joystickButtonDraw_, [=](const JoystickButton& drawn) {
        return drawn.button == button && drawn.registerID == registerID;
    });
    if (hint != joystickButtonDraw_->end()) { // it keeps its first scale
        hint->isShown = true;
        hint->x = x;
        hint->y = y;
        return;
    }
    joystickButtonDraw_->push_back({button, registerID, true, x, y, HINT_LIFE, scale});
    // The form hears of a hint just when it is added. Resetting hides hints but keeps them in the
    // list, so showing one again does not get here.
    if (const Ref<FormBase> top = FormManagerBase::GetInstance()->GetTopForm()) top->SetAutoCancelJoystick(button);
}

// On the desktop store's build the keyboard has hints too.
bool Canvas::IsShownWithoutController(int button) const {
    const OptText& label = GetSoftLabelR();
    const bool isMenuOrBack = label == "戻る" || label == "メニュー" || label == "ﾒﾆｭｰ";
    return button == JOYSTICK_INDEX_X || button == JOYSTICK_INDEX_Y || (button == JOYSTICK_INDEX_R && isMenuOrBack);
}

// Hidden hints keep their scale and life; each must be set again before it is drawn.
void Canvas::ResetJoystickButtonDraw() {
    if (!joystickButtonDraw_) return;
    for (JoystickButton& hint : *joystickButtonDraw_) hint.isShown = false;
}
void Canvas::RaiseJoystickButtonDraw() {
    if (!joystickButtonDraw_) return;
    for (JoystickButton& hint : *joystickButtonDraw_) hint.life = HINT_LIFE;
}

void Canvas::DrawJoystickButtons(Graphics& g) {
    constexpr int OPAQUE = 255;
    constexpr float PICTURES_WIDTH = 1080; // of the screen for which the pictures are drawn
    constexpr float DESIGN_WIDTH = 240, PULSE = 1.1f;
    if (!joystickButtonDraw_) return;
    float base = 1;
    // A ratio of 900 gives 900 / 100 * 240 / 1080 = 2. Other builds keep 1.
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM)
        base = IApplication::instance_->GetScaleRatio(false) / 100 * DESIGN_WIDTH / PICTURES_WIDTH;
    // drawFrame runs from 0 to 191, so the larger size lasts for the 24 frames from 168 on.
    if (cursor_.drawFrame >= CURSOR_PULSE) base *= PULSE;
    try {
        const MatrixScope all(g, Matrix::Scale(base, base)); // of each picture; its place stays
        for (const JoystickButton& hint : *joystickButtonDraw_) {
            if (!hint.isShown || hint.life <= 0) continue;
            // The scale is in percent. Without the casts, 50 / 100 would be 0 in whole numbers.
            const MatrixScope own(g, Matrix::Scale(static_cast<float>(hint.scale) / 100, static_cast<float>(hint.scale) / 100));
            g.SetRenderMode(Graphics::OP_ADD, Graph::Easing(0, OPAQUE, HINT_LIFE, hint.life, 0));
            R::Library::Vuvevuvu::DrawButtons(g, hint.x, hint.y, hint.button, 0, true);
            g.SetRenderMode();
        }
    } catch (const std::exception&) {
        // A failure ends the drawing of the remaining hints in this call, but does not reach the
        // caller.
        engine::Failures::Report("drawing the button hints");
    }
}

// --- The cursor that a controller would move

void Canvas::SetScreenPointer(float x, float y) {
    // The pointer keeps the place as given, even outside the screen; the cursor gets it limited.
    cursor_.pointer = {x, y, 0};
    SetScreenCursor(x, y);
}
// Each coordinate is held between SIDE_LIMIT and the size less SIDE_LIMIT. Were the limit 8 and
// the width 240, x = 300 would become 232 and x = -5 would become 8.
void Canvas::SetScreenCursor(float x, float y) {
    const auto inside = [](float position, int size) {
        const float end = static_cast<float>(size - SIDE_LIMIT);
        return position < SIDE_LIMIT ? SIDE_LIMIT : std::min(position, end);
    };
    cursor_.position = {inside(x, GetWidth()), inside(y, GetHeight()), 0};
}
void Canvas::JumpScreenCursor(float x, float y) {
    SetScreenCursor(x, y);
    // A plain SetScreenCursor leaves this count alone; a jump sets it to its maximum.
    cursor_.resumptionFrame = SCREENCURSOR_RESUME_MAX;
}
std::optional<PointF> Canvas::GetScreenCursor() const {
    if (IsJoystick()) return std::nullopt;
    return cursor_.position;
}
// Nothing is drawn here, but the count must go on, since DrawJoystickButtons takes the pulse of
// the hints from it. After 191 it starts again at 0.
void Canvas::DrawScreenCursor(Graphics&) {
    cursor_.drawFrame = (cursor_.drawFrame + 1) % CURSOR_CYCLE;
}

} // namespace lumistra
