/*
 * Translates controller buttons into the canvas's key codes, draws button hints and remembers
 * which one-time hints are done with. Drawing a one-time hint enters it in a list, which is loaded
 * from the preferences on first use, and stamps it with the current frame. UpdateOnceButtons has
 * to run before the drawing of a repaint, because it compares those stamps with the frame counter
 * and retires hints that their form has stopped drawing. Entering and retiring a hint both write
 * the whole list back at once.
 */
#include "input/keys/Joystick.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/Preferences.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

namespace {

// The button's number is the index, so None (-1) must be turned away before the call. Places 4 and
// 5 belong to no button here and hold 0, which has no key bit set.
int KeyOf(Joystick::Buttons button) {
    constexpr int STICK = 0, KEYS[] = {Keys::A, Keys::B, Keys::X, Keys::Y, STICK, STICK, Keys::L, Keys::R, Keys::ZL, Keys::ZR};
    return KEYS[static_cast<int>(button)];
}

} // namespace

bool Joystick::CheckKeyPulse(Buttons button) {
    return button != Buttons::None && Canvas::GetInstance().CheckKeyPulse(KeyOf(button));
}
bool Joystick::CheckKeyState(Buttons button) {
    return button != Buttons::None && Canvas::GetInstance().CheckKeyState(KeyOf(button));
}
bool Joystick::CheckKeyRepeat(Buttons button) {
    return button != Buttons::None && Canvas::GetInstance().CheckKeyRepeat(KeyOf(button));
}

// In the editor the platform or the emulation setting decides. Elsewhere the canvas's current
// input device does, and the platform counts only while that device is unknown.
bool Joystick::IsShown() {
    const Platforms platform = Config::Platform();
    const bool isConsole = platform == Platforms::NSwitch || platform == Platforms::PS4;
    const bool isDesktop = platform == Platforms::x86;
    if (Config::HOST_EDITOR) return isConsole || isDesktop || Language::IsJoystickEmulation();
    const Canvas::InputDevices device = Canvas::GetInstance().GetCurrentInputDevice();
    return device == Canvas::InputDevices::Joystick || (device == Canvas::InputDevices::Unknown && (isConsole || isDesktop));
}

void Joystick::ShowButton(Graphics& g, Buttons button, float x, float y, int scaleRatio) {
    constexpr int GLYPH_SCALE = 34;
    if (button == Buttons::None || !IsShown()) return;
    // The integer division drops the fraction of a percent: 100 gives 34 and a scale of 0.34,
    // while 67 gives 2278 / 100 = 22 and a scale of 0.22.
    const float scale = static_cast<float>(scaleRatio * GLYPH_SCALE / 100) / 100;
    const MatrixScope scaling(g, Matrix::Scale(scale, scale));
    R::Library::Vuvevuvu::DrawButtons(g, ToInt(x), ToInt(y), static_cast<int>(button), 0, true);
}

void Joystick::ShowFadeButton(Graphics& g, Buttons button, float x, float y, int registerID, int scaleRatio) {
    if (button == Buttons::None || !IsShown()) return;
    // The canvas gets finished pixels, so origin and scale are worked in here: a scale of 200, an
    // origin of 10 and a position of 40 give 100.
    const auto toPixel = [&g](float origin, float position) { return ToInt(g.GetScale() * (origin + position) / 100); };
    Canvas& canvas = Canvas::GetInstance();
    // The offset is off for this one request only and then gets back whatever value it had.
    const bool hadOffset = canvas.IsSteamOffsetEnable();
    canvas.SetSteamOffsetEnable(false);
    canvas.SetJoystickButtonDraw(static_cast<int>(button), toPixel(g.GetOriginFX(), x), toPixel(g.GetOriginFY(), y), registerID,
                                 scaleRatio);
    canvas.SetSteamOffsetEnable(hadOffset);
}

// --- Hints that show once

void Joystick::ShowOnceButton(Graphics& g, Buttons button, float x, float y, std::string_view key, int scaleRatio) {
    if (button == Buttons::None || !IsShown()) return;
    const Ref<FormBase> form = FormManagerBase::GetInstance()->GetCurrentForm();
    const std::string fullKey = (form ? form->ClassName() : "") + ("_" + std::string(key));
    std::vector<OnceButton>& buttons = GetOnceButtons();
    // Key and button together identify a hint, so ZL and ZR can share a key and still be two
    // entries.
    auto hint = std::ranges::find_if(buttons, [&](const OnceButton& b) { return b.key_ == fullKey && b.button_ == button; });
    if (hint == buttons.end()) {
        hint = buttons.insert(hint, {.button_ = button, .key_ = fullKey});
        SaveOnceButtons();
    }
    // A hint loaded from the preferences has no form until it is asked for here. It then stays
    // bound to that first form for the rest of the run.
    if (!hint->form_ && form) hint->form_ = form;
    if (!hint->visible_) return;
    ShowButton(g, button, x, y, scaleRatio);
    hint->lastDrawFrame_ = IApplication::TotalFrames();
}

void Joystick::ShowOnceButtonZLZR(Graphics& g, float x, float y, float width, std::string_view key, int scaleRatio) {
    constexpr float DISTANCE = 12;
    ShowOnceButton(g, Buttons::ZL, x - DISTANCE, y, key, scaleRatio);
    ShowOnceButton(g, Buttons::ZR, x + width + DISTANCE, y, key, scaleRatio);
}

// A line looks like "8,MenuForm_page,1". The key must contain neither a comma nor a line break,
// since these separate the fields and the lines.
std::string Joystick::OnceButton::Pack() const {
    return std::to_string(static_cast<int>(button_)) + "," + key_ + "," + (visible_ ? "1" : "0");
}
Joystick::OnceButton Joystick::OnceButton::Unpack(std::string_view src) {
    const std::vector<std::string> fields = util::StringUtil::Split(src, ",");
    if (fields.size() < 3) throw FormatException("not a button hint: " + std::string(src));
    return {.button_ = static_cast<Buttons>(JInteger::ParseInt(fields[0])),
            .key_ = fields[1],
            .visible_ = JInteger::ParseInt(fields[2]) == 1};
}

// A damaged line fails the first call; later ones have what stood before it.
std::vector<Joystick::OnceButton>& Joystick::GetOnceButtons() {
    if (onceButtons_) return *onceButtons_;
    onceButtons_.emplace();
    for (const std::string& line : util::StringUtil::Split(Preferences::GetString(ONCEBUTTON_PREF_KEY), "\n", true))
        onceButtons_->push_back(OnceButton::Unpack(line));
    return *onceButtons_;
}

void Joystick::SaveOnceButtons() {
    // Without this, a list that was never loaded would overwrite the stored hints with nothing.
    if (!onceButtons_) return;
    std::string text;
    for (const OnceButton& button : *onceButtons_) util::StringUtil::JoinTo(text, "\n", button.Pack());
    Preferences::SetString(ONCEBUTTON_PREF_KEY, text);
    Preferences::Save();
}

void Joystick::UpdateOnceButtons() {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    const auto isOver = [&](const OnceButton& hint) {
        const Ptr<FormBase> form = hint.form_->Get();
        if (!form || !form->IsAlive()) return true;
        // A form that is covered or waiting may not be drawing, so its missing frames do not count
        // against the hint.
        const bool isFormShown = form->CheckMainWindow() && forms->GetTopForm().Get() == form.Get() && !forms->IsWait();
        // A hint drawn in frame 100 survives the update of frame 101, where the difference is 1.
        // If frame 101 does not draw it, the update of frame 102 finds 2 and retires it.
        return isFormShown && IApplication::TotalFrames() - hint.lastDrawFrame_ > 1;
    };
    for (OnceButton& hint : GetOnceButtons()) {
        // The test of form_ must come before isOver, which reads the optional without checking it.
        if (!hint.visible_ || !hint.form_ || !isOver(hint)) continue;
        hint.visible_ = false;
        SaveOnceButtons();
    }
}

void Joystick::ResetOnceButtons() {
    Preferences::DeleteKey(ONCEBUTTON_PREF_KEY);
    Preferences::Save();
    // An empty list, not an absent one: nothing needs loading, and each hint enters again as
    // visible when it is next drawn.
    onceButtons_.emplace();
}

} // namespace lumistra
