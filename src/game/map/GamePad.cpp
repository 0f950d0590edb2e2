// What touches on the pad do: they press keys of the canvas, and one key changes between the two pads.

#include "game/map/GamePad.h"

#include "app/FormBase.h"
#include "base/JSystem.h"
#include "game/frame/FormManager.h"
#include "game/map/GamePad_Tables.h"
#include "game/map/GameView.h"
#include "game/map/SurfaceManager.h"
#include "game/map/TouchEffect.h"
#include "game/service/Offers.h"
#include "game/service/SpForm.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "world/AppData.h"
#include "world/GameConstants.h"

namespace lumistra {

// Turns touches on the pad into key presses of the canvas. OnTouchEvent sorts them by the id of
// the touched component: the arrows hold a key down, others click one, and a few change settings
// of the pad itself. It relies on what drawing has registered: the component's value is the key to
// press, and its paint position is where Ripple starts. Presses that must last a while share one
// start time, pressBegin_. SwitchPad changes the layout and saves it at once.
GamePad::GamePad() {
    constexpr int FONT_SIZE = 14;
    instance_ = this;
    font_.SetSize(FONT_SIZE, false);
}
GamePad::~GamePad() {
    if (instance_ != this) return; // another one has taken its place, with the pictures
    instance_ = nullptr;
    images_ = {};
}

// --- Room at the sides

float GamePad::GetSideViewRatio() const {
    constexpr float ENOUGH = 0.9f;
    if (mode_ != MODE_OVERLAP) return 0;
    // What two full keys leave of the picture, in parts of the narrowest one.
    const float ratio = static_cast<float>(GameView::GetInstance()->GetGameWidth() - 2 * SOFT_W) / SurfaceManager::VIEW_SIZE;
    // If half of VIEW_SIZE is left beside the two keys, the ratio is 0.5. A width below 164 makes
    // it negative, which the callers treat like 0, since they test for more than 0.
    return ratio < ENOUGH ? ratio : 0;
}
int GamePad::GetSideSize() const {
    const float ratio = GetSideViewRatio();
    // A ratio of 0.5 makes a key 41 units wide instead of 82.
    return ratio > 0 ? static_cast<int>(ratio * SOFT_W) : SOFT_W;
}

void GamePad::SetLayoutMode(int mode) {
    const Ptr<SurfaceManager> surfaces = static_cast<SurfaceManager*>(Canvas::GetInstance().GetSurfaceManager().Get());
    surfaces->SetLayoutMode(mode == 1);
}

// --- Touches

void GamePad::OnTouchEvent(TouchEvent& e) {
    constexpr int LONG_PRESS = 1000, SUPPORT_PRESS = 5000;
    const TouchComponent& component = *e.component;
    const bool isClick = e.type == TouchEvent::TYPE_CLICK;
    FormManagerBase& forms = *FormManagerBase::GetInstance();
    switch (component.id) {
    case ID_UP:
    case ID_DOWN:
    case ID_LEFT:
    case ID_RIGHT: HoldKey(*this, e, false); break;
    case ID_SKIP:
    case ID_DIALOG:
    case ID_SLOW: HoldKey(*this, e, true); break;
    case ID_PAUSE:
        // Acts as the finger comes down, so the click that ends the same press does not toggle the
        // pause back.
        if (e.type != TouchEvent::TYPE_DOWN) break;
        forms.SetPause(!forms.IsPause());
        TouchEffectManager::GetInstance().Clear();
        break;
    case ID_PAD_ON:
    case ID_PAD_OFF:
        if (Config::DEBUG && HasBeenHeld(e, LONG_PRESS)) {
            hideDebugButton_ = !hideDebugButton_;
            ClearTouchComponent(); // so that this press changes no pad
            return;
        }
        if (isClick) SwitchPad(component.id == ID_PAD_ON ? MODE_FULL : MODE_PLAIN);
        return; // without a ripple, since the keys are elsewhere now
    case ID_WEB:
        if (isClick) Click(component);
        // HasBeenHeld stands last in the chain, so a press is timed only while offers are
        // supported and the title is on top.
        if (Offers::Support() && forms.GetTopForm()->GetId() == GameConstants::FORMID_TITLE && HasBeenHeld(e, SUPPORT_PRESS))
            forms.Push(New<SpForm>());
        break;
    default:
        if (isClick) Click(component);
    }
    if (isClick) Ripple(component);
}

void GamePad::HoldKey(const SurfaceBase& touched, const TouchEvent& e, bool goesDownAgain) {
    Canvas& keys = Canvas::GetInstance();
    const int key = e.component->value;
    const bool isHeld = e.type == TouchEvent::TYPE_ON && touched.CheckFirstTouch(e.component->id);
    if (e.type == TouchEvent::TYPE_DOWN || (goesDownAgain && isHeld && !keys.CheckKeyState(key))) keys.KeyDown(key);
    if (e.type == TouchEvent::TYPE_LOST || e.type == TouchEvent::TYPE_CANCEL) keys.KeyUp(key);
}

void GamePad::Click(const TouchComponent& component) {
    switch (component.id) {
    case ID_HITTEST: visibleTouchRange_ = !visibleTouchRange_; break;
    case ID_OPTION: optionPage_ = 1 - optionPage_; break;
    case ID_LAYOUT: SetLayoutMode(layoutMode_ = 1 - layoutMode_); break;
    case ID_HIDE: hide_ = !hide_; break;
    case ID_CAPTCHA: FormManagerBase::GetInstance()->Capture(GameView::GetInstance(), std::nullopt, {}, false, true); break;
    // The keys that drawing registers without a value, such as hittest and captcha, need a case
    // above, or the canvas would be sent a click of key 0.
    default: Canvas::GetInstance().KeyClick(component.value);
    }
}

// True once, when a key has been held for so many milliseconds.
bool GamePad::HasBeenHeld(const TouchEvent& e, int time) {
    if (e.type == TouchEvent::TYPE_DOWN) pressBegin_ = JSystem::CurrentTimeMillis();
    if (e.type == TouchEvent::TYPE_LOST) pressBegin_ = 0;
    // With a limit of 1000, a press begun at 5000 still fails at 6000 and passes at 6001. Setting
    // the start to 0 afterwards keeps the same press from passing again.
    if (e.type != TouchEvent::TYPE_ON || pressBegin_ == 0 || JSystem::CurrentTimeMillis() - pressBegin_ <= time) return false;
    pressBegin_ = 0;
    return true;
}

// The player's choice outlives the program.
void GamePad::SwitchPad(int mode) {
    AppData& game = AppData::GetInstance();
    mode_ = mode;
    game.system.Int(SystemSave::SYSSAVEI_PADMODE) = mode;
    game.SaveSystem();
}

void GamePad::Ripple(const TouchComponent& component) {
    if (component.paintX == TouchComponent::NO_PAINT) return;
    const Texture& picture = TEXTURES[KEYS[component.id].pressed];
    const Ref<Image>& image = images_[picture.image];
    const Ptr<TouchEffect> effect = TouchEffectManager::GetInstance().AddEffect(
        *this, TouchEffect::ID_BUTTON, component.paintX + picture.x, component.paintY + picture.y, &component);
    // The table counts in units of a nominal image width. For an image twice as wide, u = 30
    // becomes 60. Multiplying before dividing matters, as scale / width alone would be cut to a
    // whole number.
    const int scale = image->Width(), width = PAD_IMAGE_WIDTH[picture.image];
    // A small soft key gets a small ripple. Its paint position already comes from DrawSoftLabel,
    // so only the size is adapted here.
    const float size = IsSmallSideView() && IsSoftLabelID(component.id) ? GetSideViewRatio() : 1;
    effect->picture_ = {
        image,
        size * static_cast<float>(picture.w),
        size * static_cast<float>(picture.h),
        {picture.u * scale / width, picture.v * scale / width, picture.w * scale / width, picture.h * scale / width}};
}

} // namespace lumistra
