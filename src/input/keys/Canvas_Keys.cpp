// The keys of a frame: from the keyboard, and from the wheel where it stands in for arrow keys, to the focused keypad.

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/Hooks.h"
#include "engine/DebugLog.h"
#include "graphics/screen/Canvas.h"
#include "graphics/screen/Offscreen.h"
#include "graphics/screen/UIComponent.h"
#include "input/keys/KInput.h"
#include "input/keys/KeyEvent.h"
#include "input/surface/SurfaceManagerBase.h"
#include "services/Config.h"

#include <algorithm>

namespace lumistra {

namespace keys = engine::keys;

namespace {

// Keys that act as one. The first tells which key of the keypad that is. Z belongs to two groups and presses both of their keys.
using KeyGroup = std::array<int, 4>;
constexpr KeyGroup KEY_GROUPS[] = {{keys::Keypad0, '0'},
                                   {keys::Keypad1, '1'},
                                   {keys::Keypad2, '2'},
                                   {keys::Keypad3, '3'},
                                   {keys::Keypad4, '4'},
                                   {keys::Keypad5, '5'},
                                   {keys::Keypad6, '6'},
                                   {keys::Keypad7, '7'},
                                   {keys::Keypad8, '8'},
                                   {keys::Keypad9, '9'},
                                   {'*'},
                                   {'#'},
                                   {keys::KeypadMultiply},
                                   {keys::KeypadDivide},
                                   {keys::Up, 'w'},
                                   {keys::Right, 'd'},
                                   {keys::Down, 's'},
                                   {keys::Left, 'a'},
                                   {keys::Escape},
                                   {keys::Home},
                                   {keys::Backspace},
                                   {'m'},
                                   {keys::F11, 'z'},
                                   {keys::F12, 'c'},
                                   {keys::LeftShift},
                                   {keys::RightShift},
                                   {keys::KeypadEnter, keys::Space, 'z', keys::Return}};

// The last three groups are command keys. In the editor the Shift keys may belong to the paint tool instead, or letters take the
// place of the command keys. Of these, X presses nothing, and Z the third soft key.
constexpr int FIRST_COMMAND_GROUP = static_cast<int>(std::size(KEY_GROUPS)) - 3;
static_assert(KEY_GROUPS[FIRST_COMMAND_GROUP].front() == keys::LeftShift);
constexpr KeyGroup PAINT_GROUPS[] = {{keys::LeftCtrl}, {keys::RightCtrl}, KEY_GROUPS[FIRST_COMMAND_GROUP + 2]};
constexpr KeyGroup LETTER_GROUPS[] = {{'z'}, {'x'}, {keys::KeypadEnter, keys::Space, keys::Return}};

const KeyGroup& GetKeyGroup(int index) {
    if (Config::HOST_EDITOR && index >= FIRST_COMMAND_GROUP) {
        if (!IApplication::IsMetaKeyEnable()) return LETTER_GROUPS[index - FIRST_COMMAND_GROUP];
        if (IApplication::IsPaintModeEnable()) return PAINT_GROUPS[index - FIRST_COMMAND_GROUP];
    }
    return KEY_GROUPS[index];
}

bool IsArrow(int key) {
    return key == keys::Up || key == keys::Down || key == keys::Left || key == keys::Right;
}
// With these the player moves and presses the cursor on the screen.
bool IsCursorKey(int key) {
    return IsArrow(key) || key == 'w' || key == 'a' || key == 's' || key == 'd' || key == keys::KeypadEnter ||
           key == keys::Return;
}
// Held together with Ctrl, a Shift key belongs to another command.
bool IsPartOfCombination(int key) {
    return (key == keys::LeftShift && KInput::GetKey(keys::LeftCtrl)) ||
           (key == keys::RightShift && KInput::GetKey(keys::RightCtrl));
}
bool IsCombination() {
    const auto isHeldWithCtrl = [](int shift) { return KInput::GetKey(shift) && IsPartOfCombination(shift); };
    return isHeldWithCtrl(keys::LeftShift) || isHeldWithCtrl(keys::RightShift);
}

bool IsTyped(int key) {
    return (key >= '0' && key <= '9') || (key >= keys::Keypad0 && key <= keys::Keypad9) || key == '*' || key == '#' ||
           key == keys::KeypadDivide || key == keys::KeypadMultiply;
}
bool IsFormEditorOpen() {
    if (!Config::USE_FORMEDITOR || Config::HOST_EDITOR) return false;
    const Ref<FormBase> top = FormManagerBase::GetInstance()->GetTopForm();
    return top && top->IsSubFormEx();
}

bool ShowsWorld(const FormBase& form) {
    return Offscreen::ExistsFor(form) || std::ranges::any_of(form.Components(), [](const Ref<UIComponent>& component) {
               return std::string_view(component->ClassName()) == "WorldComponent"; // of other games on the framework
           });
}

} // namespace

void Canvas::DecideKeyState() {
    static_assert(std::size(KEY_GROUPS) == VALID_KEYS);
    lastInputDevice_ = lastInputDeviceWork_;
    OnUiThread([this] { DecideKeys(); });
    isUpDownAsked_ = false;
}

void Canvas::DecideKeys() {
    Keypad::InvalidKeyRepeat = false;
    if (KInput::anyKey || KInput::anyJoystick || FormManagerBase::GetInstance()->GetTopForm().Get() != wheelScrollForm_.Get())
        wheelScrollForm_ = nullptr;
    if (!IsPointerDown()) invalidTouch_ = false;
    // Escape closes an open box of the platform, and no key counts before all are up again.
    if (IApplication::instance_->GetGuiMode() != IApplication::GUI_MODE_NONE && KInput::GetKey(keys::Escape)) {
        IApplication::instance_->CancelGUI_Dialog();
        SetInputGuardKey();
    }

    const std::array focus{Ptr<Keypad>(&GetFocusKeypad())};
    const int wheelKey = GetMouseWheelMode() == MOUSEWHEEL_KEYS ? GetWheelKey() : 0;
    for (int i = 0; i < VALID_KEYS; ++i) UpdateKeyGroup(i, wheelKey, focus);
    if (Config::HOST_EDITOR && KInput::GetKeyUp(keys::F6)) ChangeJoystickButtonType();
    ReadMouse();
    CurrentKeypad().DecideKeyState(); // modal components decide theirs when they update
    if (KInput::anyKeyboard || KInput::anyJoystick || IsFingerTouch()) IApplication::SetMouseCursor(Point::Null);
}

void Canvas::UpdateKeyGroup(int index, int wheelKey, Keypads keypads) {
    const KeyGroup& group = GetKeyGroup(index);
    const bool isDown = std::ranges::any_of(group, [&](int key) { return key != 0 && IsKeyDown(key, wheelKey); }) ||
                        (Config::HOST_EDITOR && EditorPad::GetKey(editorPad_.ButtonOf(group.front())));
    if (isDown) ++pressKeyboardCount_;
    if (isDown == onValidKeys_[index]) return;

    onValidKeys_[index] = isDown;
    const int key = group.front();
    if (isDown && key == keys::KeypadEnter) hasKeyboard_ = true;
    BeginPhysicalInput();
    if (isDown)
        OnKeyDown(key, KeyEvent(KeyEvent::ACTION_DOWN, key), keypads);
    else
        OnKeyUp(key, KeyEvent(KeyEvent::ACTION_UP, key), keypads);
    EndPhysicalInput();
}

bool Canvas::IsKeyDown(int key, int wheelKey) {
    const bool isBoxOpen = IApplication::instance_->GetGuiMode() != IApplication::GUI_MODE_NONE;
    if (isBoxOpen && !IsArrow(key) && key != keys::Return) return false;
    if (IsScreenCursor() && IsCursorKey(key)) return false;
    if (KInput::GetKey(key)) {
        KInput::anyKeyboard = true;
        SetCurrentInputDevice(InputDevices::Keyboard);
        if (!IsPartOfCombination(key)) return true;
    }
    if (key != wheelKey) return false;
    Keypad::InvalidKeyRepeat = true;
    return true;
}

// --- The wheel

// The arrow key that the wheel presses in this frame, or 0. Unless the surface tells the way, it goes up and down where somebody
// asks for these keys; once it went sideways it keeps to that until the form changes or a key is pressed. Shift with Ctrl turns
// it sideways for as long as they are held.
int Canvas::GetWheelKey() {
    const float wheel = KInput::TakeMouseWheel();
    if (wheel == 0) return 0;
    constexpr int FREE = 0, VERTICAL = 1;
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::FirstSurface();
    const int orientation = surface ? surface->GetMouseWheelOrientation() : FREE;
    const bool isCombination = IsCombination(), keepsSideways = isCombination || wheelScrollForm_;
    const bool isVertical = orientation == FREE ? isUpDownAsked_ && !keepsSideways : orientation == VERTICAL;
    if (isVertical) return wheel > 0 ? keys::Up : keys::Down;
    if (!isCombination) wheelScrollForm_ = FormManagerBase::GetInstance()->GetTopForm();
    return wheel > 0 ? keys::Left : keys::Right;
}

// A form that shows a world alone on the screen zooms it, unless the surface decides otherwise.
int Canvas::GetMouseWheelMode() const {
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::FirstSurface();
    const int mode = surface ? surface->GetMouseWheelMode() : 0;
    if (mode == MOUSEWHEEL_KEYS || mode == MOUSEWHEEL_ZOOM) return mode;
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    return forms->GetFormsNum() == 1 && ShowsWorld(*forms->GetTopForm()) ? MOUSEWHEEL_ZOOM : MOUSEWHEEL_KEYS;
}

// --- Keys of the keyboard

int Canvas::GetKeyID(int keyCode) {
    if (keyCode >= keys::Keypad0 && keyCode <= keys::Keypad9) return KEYID_0 + keyCode - keys::Keypad0;
    switch (keyCode) {
    case keys::Backspace: return Config::USE_FORMEDITOR ? -1 : KEYID_B_BACK;
    case keys::Return:
    case keys::Space:
    case keys::KeypadEnter: return KEYID_SELECT;
    case '#':
    case keys::KeypadDivide: return KEYID_POUND;
    case '*':
    case keys::KeypadMultiply: return KEYID_ASTERISK;
    case 'c':
    case keys::F12: return KEYID_SOFT4;
    case 'z':
    case keys::F11: return KEYID_SOFT3;
    case keys::Up: return KEYID_UP;
    case keys::Down: return KEYID_DOWN;
    case keys::Right: return KEYID_RIGHT;
    case keys::Left: return KEYID_LEFT;
    case keys::RightShift: return IApplication::IsMetaKeyEnable() ? KEYID_SOFT2 : -1;
    case keys::LeftShift: return IApplication::IsMetaKeyEnable() ? KEYID_SOFT1 : -1;
    case keys::RightCtrl: return IApplication::IsPaintModeEnable() && IApplication::IsMetaKeyEnable() ? KEYID_SOFT2 : -1;
    case keys::LeftCtrl: return IApplication::IsPaintModeEnable() && IApplication::IsMetaKeyEnable() ? KEYID_SOFT1 : -1;
    default: return -1;
    }
}

// A phone without a keyboard sends some of its own buttons as these keys. This desktop counts as one until the first Enter.
bool Canvas::IsPhoneButton(int keyCode) const {
    const bool isPhone = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::HOST_EDITOR;
    return isPhone && !hasKeyboard_ && (keyCode == keys::F11 || keyCode == keys::F12 || keyCode == 'q' || keyCode == 'e');
}

bool Canvas::OnKeyDown(int keyCode, const KeyEvent& evt, Keypads keypads) {
    if (IsTyped(keyCode) && IsFormEditorOpen()) return true;
    if (IsPhoneButton(keyCode)) return false;
    if (surfaceManager_) surfaceManager_->OnKeyDown(keyCode, evt);
    const int id = GetKeyID(keyCode);
    if (id != -1 && (disableKeyBits_ & 1 << id) == 0) {
        for (const Ptr<Keypad>& keypad : keypads) keypad->Hold(1 << id, beginPhysicalInput_);
        if (surfaceManager_) surfaceManager_->OnKeyDown(1 << id);
    }
    PressBackOrMenu(keyCode);
    return true;
}

bool Canvas::OnKeyUp(int keyCode, const KeyEvent&, Keypads keypads) {
    if (IsTyped(keyCode) && IsFormEditorOpen()) return true;
    if (IsPhoneButton(keyCode)) return false;
    const int id = GetKeyID(keyCode);
    if (id == -1 || (disableKeyBits_ & 1 << id) != 0) return true;
    for (const Ptr<Keypad>& keypad : keypads) keypad->Release(1 << id);
    if (surfaceManager_) surfaceManager_->OnKeyUp(1 << id);
    return true;
}

// These keys press the soft key that has one of their words on it. Without one the forms are asked to go back, and for
// Escape at last the player whether to quit.
void Canvas::PressBackOrMenu(int keyCode) {
    const bool isMenu = keyCode == 'm', isEscape = keyCode == keys::Escape, isBack = isEscape || keyCode == keys::Backspace;
    if ((!isMenu && !isBack) || IApplication::instance_->IsTermination()) return;
    const int softKey = FindSoftKey(isMenu ? menuSoftLabels_ : backSoftLabels_, static_cast<int>(showSoftLabel_.size()));
    if (isBack) GetFocusKeypad().PressBack();
    if (softKey != -1) return KeyClick(softKey);
    const Ptr<FormManagerBase> forms = IApplication::instance_->GetFormManager();
    if (isBack && forms && !CheckInputGuard()) forms->ProcessBackKey(isEscape);
}

// --- Focus

// The modal component with the highest rank has the keys. Components that float over all forms rank above those of the top
// form's own layers; below the top form only they count.
Keypad& Canvas::GetFocusKeypad() {
    Ptr<Keypad> focus = &keypad_;
    try {
        FindModalKeypad(focus);
    } catch (const std::exception&) {
        engine::Failures::Report("looking for the component that has the keys"); // it is the best one so far
    }
    return *focus;
}

void Canvas::FindModalKeypad(Ptr<Keypad>& focus) {
    constexpr int FLOAT_RANK = 1000;
    int best = std::numeric_limits<int>::min();
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    for (int i = 0; forms && i < forms->GetFormsNum(); ++i) {
        const bool isTop = i == forms->GetFormsNum() - 1;
        for (const Ref<UIComponent>& component : forms->GetForm(i)->Components()) {
            const bool floats = component->DisplayMode == DisplayModes::Float;
            const Ptr<Keypad> keypad = component->GetKeypad();
            if (!keypad || !component->Enable || !component->Visible() || !(isTop || floats)) continue;
            const int rank = component->Layer + (floats ? FLOAT_RANK : 0);
            if (rank < best) continue;
            focus = keypad;
            best = rank;
        }
    }
}

} // namespace lumistra
