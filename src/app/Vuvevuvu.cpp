/*
 * Draws shared signs, buttons and effects from one resource set that Load puts into resource_.
 * GetSeb and DrawSeb test for that set, so without it no figure is drawn; methods that need a size
 * or a picture from it test it themselves first. The page buttons go through PageButton, which
 * finds the area, tells whether it is touched and registers it again with each drawing. The two
 * turning signs keep their progress in static fields, one driven by the clock, the other by the
 * number of calls.
 */
#include "app/Vuvevuvu.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/Graph.h"
#include "base/JSystem.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "input/keys/SteamInputManager.h"
#include "input/surface/SurfaceManagerBase.h"
#include "input/surface/TouchEvent.h"
#include "input/surface/TouchOption.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra::R::Library {

namespace {

constexpr int TURN = 30, FULL_TURN = 360; // degrees of the signs that turn, for each step

float ScaleRatio() {
    return IApplication::instance_->GetScaleRatio(false) / 100;
}

// A button of the present surface that opens a page. Its value tells it from others with the same id.
class PageButton {
public:
    PageButton(int x, int y, int touchId, int value, const Seb& seb, int frame, int anchor) : id_(touchId), value_(value) {
        const Rect size = seb.GetBRect(frame);
        const Point corner = Graphics::GetAnchorPosition(x, y, size.Width, size.Height, anchor);
        area = {corner.X, corner.Y, size.Width, size.Height};
    }

    bool IsTouched() const { return SurfaceManagerBase::CurrentSurface()->CheckTouch(id_, value_); }

    // The handler may run after this button is gone, so it copies the function pointer and nothing
    // of the button. The address is built only when the touch ends.
    void Register(const Graphics& g, std::string (*address)()) const {
        constexpr int MARGIN = 10;
        const Ptr<TouchOption> option =
            TouchOption::Create(TouchOption::FLAG_SAME_ID)->OnTouchEvent([address](TouchEvent& event) {
                if (event.type == TouchEvent::TYPE_UP) Canvas::OpenBrowser(address());
            });
        // The area is relative to the drawing origin, so the origin is added for the surface. The
        // margin widens it on all sides: 60 by 20 becomes 80 by 40.
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(id_, area.X + g.GetOriginX() - MARGIN,
                                                                area.Y + g.GetOriginY() - MARGIN, area.Width + 2 * MARGIN,
                                                                area.Height + 2 * MARGIN, value_, option);
    }

    Rect area;

private:
    int id_, value_;
};

// The animation that shows the buttons of the player's controller; -1: they are not shown.
int ButtonStyle() {
    switch (Canvas::GetInstance().GetJoystickButtonType()) {
    case Canvas::JOYSTICK_BUTTON_SWITCH: return Vuvevuvu::BUTTONS_SWITCH;
    case Canvas::JOYSTICK_BUTTON_PS4: return Vuvevuvu::BUTTONS_PS4;
    case Canvas::JOYSTICK_BUTTON_XBOX: return Vuvevuvu::BUTTONS_XBOX;
    default: return -1;
    }
}

} // namespace

void Vuvevuvu::Load() {
    constexpr int UNUSED_FRAMES = 40;
    try {
        const Ref<ResourceManager> resource = New<ResourceManager>();
        resource->LoadLibrary("vuvevuvu");
        for (const Ref<Image>& image : *resource->img) {
            if (image) image->SetExpiration(true, UNUSED_FRAMES);
        }
        // Set last, so that an exception above leaves resource_ as it was and no half-loaded set
        // gets into use.
        resource_ = resource;
    } catch (const std::exception&) {
        Log::Info("vuvevuvu", std::current_exception());
    }
}

Ref<Seb> Vuvevuvu::GetSeb(int number) {
    return resource_ ? resource_->seb[number] : nullptr;
}

void Vuvevuvu::DrawSeb(Graphics& g, float x, float y, int number, int frame, int layer) {
    if (resource_) resource_->DrawSeb(g, x, y, number, frame, layer);
}

// --- Signs that turn

void Vuvevuvu::DrawConnectingAnim(Graphics& g, bool bg) {
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    DrawConnectingAnim(g, surface->GetGameWidth() / 2, surface->GetGameHeight() / 2, bg);
}

void Vuvevuvu::DrawConnectingAnim(Graphics& g, int x, int y, bool bg) {
    constexpr std::int64_t STEP = 100, FORGOTTEN = 10000; // ms
    const std::int64_t now = JSystem::CurrentTimeMillis();
    // The first call gets here too, since the last time is still 0. After a gap of over ten
    // seconds the sign starts upright instead of jumping on by all the steps it missed.
    if (now - lastConnectingTime_ > FORGOTTEN) {
        lastConnectingTime_ = now;
        connectingFrame_ = 0;
    } else {
        const std::int64_t steps = (now - lastConnectingTime_) / STEP;
        connectingFrame_ += static_cast<int>(steps);
        // Only whole steps are booked, and the rest counts next time: from 1000 to 1250 makes 2
        // steps and sets 1200, with 50 ms left over. So the speed depends neither on the frame
        // rate nor on how many places draw the sign.
        lastConnectingTime_ += steps * STEP;
    }
    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    if (const Ref<Seb> backdrop = bg ? GetSeb(CONNECTING_BG) : nullptr) backdrop->Draw(g, left, top);
    // The backdrop is drawn before this matrix, so it does not turn. Frame 14 gives 420 degrees,
    // thus 60.
    g.PushMatrix(Matrix::Rotate(static_cast<float>(connectingFrame_ * TURN % FULL_TURN)));
    DrawSeb(g, left, top, CONNECTING_ANIM, 0);
    g.PopMatrix();
}

void Vuvevuvu::SetAutoSavePosition(int x, int y) {
    autosaveX_ = x;
    autosaveY_ = y;
}

void Vuvevuvu::DrawAutoSaveAnim(Graphics& g, bool bg, bool scaling) {
    constexpr int STEPS = FULL_TURN / TURN, SIZE = 61, TURNING_BELOW = 37;
    constexpr float TURNING_SCALE = 0.5f;
    // A matrix leaves each figure where it stands, so that places have to be scaled as well.
    const float s = scaling ? ScaleRatio() : 1;
    const auto x = static_cast<float>(autosaveX_), y = static_cast<float>(autosaveY_);
    // Each call is one step of 30 degrees, and after 12 the sign has gone round; drawing it twice
    // in a picture doubles its speed.
    autosaveFrame_ = (autosaveFrame_ + 1) % STEPS;
    g.PushMatrix(Matrix::Scale(s, s));
    if (bg) {
        g.SetColor(0, 0, 0, 128);
        // SIZE stays unscaled here because the matrix scales it; only the place takes s. With s at
        // 2 and x at 100, the left edge is at 140 and the rectangle comes out 122 wide.
        g.FillRect(s * (x - SIZE / 2), s * y, SIZE, SIZE);
    }
    g.PushMatrix(Matrix::Scale(TURNING_SCALE, TURNING_SCALE));
    g.PushMatrix(Matrix::Rotate(static_cast<float>(autosaveFrame_ * TURN)));
    // Three matrices apply here, which bring the sign to half of s and turn it. The inner two are
    // popped before AUTO_SAVE is drawn, which takes s alone.
    DrawSeb(g, s * x, s * (y + TURNING_BELOW), CONNECTING_ANIM, 0);
    g.PopMatrix();
    g.PopMatrix();
    DrawSeb(g, s * x, s * y, AUTO_SAVE, 0);
    g.PopMatrix();
}

// --- Buttons that open pages

void Vuvevuvu::DrawPrivacyPolicy(Graphics& g, int x, int y, int touchId, int anchor) {
    constexpr int VALUE = 310;
    if (!resource_) return;
    const PageButton button(x, y, touchId, VALUE, *GetSeb(PRIVACY_POLICY), 0, anchor);
    DrawSeb(g, static_cast<float>(button.area.X), static_cast<float>(button.area.Y), PRIVACY_POLICY, button.IsTouched() ? 1 : 0);
    button.Register(g, [] { return std::string(service_settings::PRIVACY_PAGE) + "?pid=" + std::to_string(Config::PID); });
}

void Vuvevuvu::DrawCurrencyPolicy(Graphics& g, int x, int y, int style, int touchId, int anchor) {
    constexpr int VALUE = 561;
    const bool isRequired = Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && Language::Japanese();
    const bool isShown = Config::HOST_EDITOR || Config::DEBUG || isRequired;
    if (!resource_ || !isShown) return;
    // Each style has two frames, normal and touched: style 1 uses 2 and 3. The size comes from the
    // normal one, so the area does not change under a finger.
    const int normalFrame = style * 2, touchedFrame = normalFrame + 1;
    const PageButton button(x, y, touchId, VALUE, *GetSeb(CURRENCY_POLICY), normalFrame, anchor);
    const auto left = static_cast<float>(button.area.X), top = static_cast<float>(button.area.Y),
               middle = static_cast<float>(button.area.Y + button.area.Height / 2);
    DrawSeb(g, left, top, CURRENCY_POLICY, button.IsTouched() ? touchedFrame : normalFrame);
    g.SetColor(Graphics::BLACK);
    if (style != 0) {
        g.PushFont(5);
        g.DrawString("資金決済法に", left + 4, middle - 3, Graphics::ANCHOR_MIDDLE);
        g.DrawString("基づく表示", left + 4, middle + 5, Graphics::ANCHOR_MIDDLE);
    } else {
        g.PushFont(8);
        g.DrawString("資金決済法に基づく表示", left + static_cast<float>(button.area.Width / 2), middle + 1,
                     Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_CENTER);
    }
    g.PopFont();
    button.Register(g, [] {
        return std::string(service_settings::PORTAL_HOST) + "/iphone/settlement/app_gm" + std::to_string(Config::PID) +
               "_settlement.html";
    });
}

// --- What other layers draw

void Vuvevuvu::DrawButtons(Graphics& g, int x, int y, int buttonFrame, int layer, bool autoKeyReverse, bool force) {
    const bool hasNone = Config::APPLI_TYPE == Config::APPLITYPE_STEAM && !SteamInputManager::HasController();
    if (hasNone && !force && buttonFrame != Canvas::JOYSTICK_INDEX_R) return; // R is shown without a controller, too
    const Canvas& canvas = Canvas::GetInstance();
    // At most one branch applies, so where confirm and cancel are swapped, a button that was just
    // exchanged is not exchanged back.
    if (autoKeyReverse && buttonFrame == Canvas::JOYSTICK_INDEX_A)
        buttonFrame = canvas.GetJoystickKeyOK();
    else if (autoKeyReverse && buttonFrame == Canvas::JOYSTICK_INDEX_B)
        buttonFrame = canvas.GetJoystickKeyCancel();
    const bool isStick = buttonFrame >= Canvas::JOYSTICK_INDEX_StickLLeft && buttonFrame <= Canvas::JOYSTICK_INDEX_StickLDown;
    if (layer == 1 && isStick) buttonFrame += Canvas::JOYSTICK_INDEX_DpadN - Canvas::JOYSTICK_INDEX_StickLLeft;
    if (const int style = ButtonStyle(); style != -1) {
        DrawSeb(g, static_cast<float>(x), static_cast<float>(y), style, buttonFrame, 0);
    }
    if (!AutoCancelJoystick) return;
    // The form gets the index after the replacements above, and also when no style was found to
    // draw it in.
    if (const Ref<FormBase> form = FormManagerBase::GetInstance()->GetCurrentForm()) form->SetAutoCancelJoystick(buttonFrame);
}

void Vuvevuvu::DrawNewText(Graphics& g, float x, float y, int frame, float scale) {
    constexpr int FRAMES = 16;
    const MatrixScope scaled(g, Matrix::Scale(scale, scale));
    DrawSeb(g, x, y, NEW, frame % FRAMES);
}

void Vuvevuvu::DrawTouchEffect(Graphics& g, float x, float y, int frame, int maxFrame) {
    constexpr int PICTURE_SIZE = 80;
    // Keeps the length above 0 for the easings below.
    maxFrame = std::max(maxFrame, 1);
    const int alpha = Graph::Easing(255, 0, maxFrame, frame, 0);
    if (alpha <= 0 || !resource_) return;
    // Goes from 80 towards 120, times the ratio, while the alpha falls. Half the size is taken off
    // the place below, so that the ripple spreads evenly around x and y.
    const float size = ScaleRatio() * PICTURE_SIZE * Graph::Easing(1.0f, 1.5f, maxFrame, frame, 0);
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    g.DrawScaledImage(resource_->GetImage(IMG_TOUCH_EFFECT), x - size / 2, y - size / 2, size, size, 0, 0, PICTURE_SIZE,
                      PICTURE_SIZE);
    g.SetRenderMode();
}

} // namespace lumistra::R::Library
