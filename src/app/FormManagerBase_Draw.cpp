// The picture of a frame: surfaces and overlays around the forms, and the forms that show.

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/ProfilerOverlay.h"
#include "app/ResourceManager.h"
#include "app/Vuvevuvu.h"
#include "base/JSystem.h"
#include "core/Finally.h"
#include "engine/DebugLog.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "graphics/screen/UIComponent.h"
#include "graphics/sprite/Seb.h"
#include "input/keys/Joystick.h"
#include "input/surface/SurfaceManagerBase.h"
#include "input/surface/TouchBlock.h"
#include "native/InterstitialAd.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Profiler.h"

#include <limits>

namespace lumistra {

namespace {

// This is both full alpha and the sum of the two shares when DrawLoading blends.
constexpr int OPAQUE = 255;
constexpr int LOADING_FONT = 8, LOADING_MARGIN = 4, LOADING_ANIMATION_HEIGHT = 20;

// One failing form does not keep the others from the picture.
template <class Drawing>
void DrawSafely(const Drawing& draw) {
    // Only exceptions derived from std::exception stop here; others go on to the caller.
    try {
        draw();
    } catch (const std::exception&) {
        if (Config::PRINT) Log::Info(std::current_exception());
        engine::Failures::Report("drawing the forms");
    }
}

void CountPicture() {
    if (Config::COUNT_ENABLE) {
        Config::drawImageCount_ = Config::drawStringCount_ = Config::drawShapeCount_ = 0;
        Config::drawImageArea_ = Config::drawSourceImageArea_ = 0;
    }
    // This count runs over all pictures, whether or not the others are counted. It returns to 0 at
    // the largest int, because signed overflow is undefined.
    Config::checkCount_ = Config::checkCount_ == std::numeric_limits<int>::max() ? 0 : Config::checkCount_ + 1;
}

// A text in the lower right corner, with a figure that turns above it.
void DrawLoadingMark(Graphics& g, std::string_view text, std::int64_t elapsed) {
    constexpr float ANIMATION_SCALE = 0.4f; // fits above the text
    constexpr int TURN_TIME = 100, TURN_ANGLE = 30;
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    const int right = surface->GetGameWidth(), bottom = surface->GetGameHeight();
    g.PushFont(LOADING_FONT);
    const int width = g.StringWidth(text);
    // Without resources the text appears alone.
    if (const Ref<ResourceManager> resource = IApplication::instance_->GetResource()) {
        g.PushMatrix(Matrix::Scale(ANIMATION_SCALE, ANIMATION_SCALE));
        // The integer division comes first, so the figure turns in jumps: at 450 ms it is 4 * 30 =
        // 120 degrees. A full turn takes 1200 ms.
        g.PushMatrix(Matrix::Rotate(static_cast<float>(elapsed / TURN_TIME * TURN_ANGLE % 360)));
        // The x is the middle of the text. With a right edge of 240 and a width of 40, the text
        // runs from 196 to 236 and the figure is placed at 216.
        resource->DrawSeb(g, right - width / 2 - LOADING_MARGIN, bottom - LOADING_ANIMATION_HEIGHT,
                          R::Library::Vuvevuvu::CONNECTING_ANIM);
        g.PopMatrix();
        g.PopMatrix();
    }
    g.SetColor(Graphics::WHITE);
    g.DrawString(text, static_cast<float>(right - width - LOADING_MARGIN), static_cast<float>(bottom - LOADING_MARGIN),
                 Graphics::ANCHOR_BOTTOM);
    g.PopFont();
}

void DrawProfiler(Graphics& g, const SurfaceBase& surface) {
    ProfilerOverlay::Draw(g, surface.GetX(), surface.GetY(), surface.GetWidth(), surface.GetHeight());
}

// A desktop store's edition shows more than the game's own screen.
void DrawStoreGround(Graphics& g) {
    const Ref<Seb> ground = R::Library::Vuvevuvu::GetSeb(R::Library::Vuvevuvu::STEAM_BG);
    if (!ground) return;
    ground->DrawRect(g, 0, 0, static_cast<float>(engine::Screen::Width()), static_cast<float>(engine::Screen::Height()), 0,
                     Seb::WrapModes::Repeat, Seb::WrapModes::Repeat);
}

void FillSurface(Graphics& g, int color) {
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    g.SetColor(color);
    g.FillRect(0, 0, static_cast<float>(surface->GetGameWidth()), static_cast<float>(surface->GetGameHeight()));
}

} // namespace

// PreDraw, the picture and Drawn follow each other, and the inner block ends before Drawn, so by
// then the top form already has its next mode. With no form at all, neither hook is called.
void FormManagerBase::OnDraw() {
    if (formStack_.IsEmpty()) return engine::Engine::KeepPicture();
    Canvas& canvas = Canvas::GetInstance();
    if (asyncThread_) canvas.SetSoftLabel("", "", std::nullopt, std::nullopt);
    {
        const Finally end{[this] { // also when the picture fails: the forms go on
            if (const Ref<FormBase> top = GetTopForm()) {
                // Only a live form moves on. One in MODE_INIT or MODE_FINISH would otherwise lose
                // the Init or Finish that is due.
                if (top->IsAlive()) top->formProcMode_ = MODE_PREUPDATE;
            }
            drawskip_ = false;
        }};
        // This runs before drawskip_ is read, so a DrawSkip from within PreDraw still counts for
        // this picture.
        PreDraw();
        CountPicture();
        if (const Ptr<SurfaceManagerBase> surfaces = canvas.GetSurfaceManager()) surfaces->ClearTouchComponent();
        if (drawskip_)
            engine::Engine::KeepPicture();
        else
            Paint();
    }
    Drawn();
    ResourceManager::CloseJarCache();
    if (IApplication::instance_->IsTermination()) EndAllForms();
}

void FormManagerBase::Paint() {
    Canvas& canvas = Canvas::GetInstance();
    const Ptr<SurfaceManagerBase> surfaces = canvas.GetSurfaceManager();
    if (surfaces) surfaces->DoAdjustSurfaceLayout();
    const Ptr<Graphics> g = canvas.BeginPaint();
    if (!g) return;
    canvas.ResetJoystickButtonDraw();
    // Taken only once there is a Graphics: when painting cannot begin, the flag stays for the next
    // picture. The |= keeps a request that DrawAllForms has made.
    drawall_ |= std::exchange(surfaceChanged_, false);
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) DrawStoreGround(*g);
    Joystick::UpdateOnceButtons();
    if (surfaces) {
        surfaces->BeginTouchRegist(*g);
        surfaces->Draw(*g);
    }
    // Drawn after the surfaces to lie over them, but before touch registration ends.
    if (printForm_) DrawPrintForm(*g);
    if (surfaces) {
        surfaces->EndTouchRegist(*g);
        surfaces->DrawComponents(*g);
    }
    InterstitialAd::DrawLoading(*g);
    canvas.DrawJoystickButtons(*g);
    canvas.DrawTouchEffect(*g);
    if (surfaces && Profiler::IsVisible()) DrawProfiler(*g, *SurfaceManagerBase::FirstSurface());
    canvas.EndPaint();
    Image::UnuseExpirationImages();
}

void FormManagerBase::Draw(Graphics& g) {
    DrawSafely([&] {
        // The worker may be changing the stack at this moment, so the forms are not touched and
        // the loading screen takes their place.
        if (asyncThread_) return DrawChange(g);
        DrawForms(g);
        DrawFloatingComponents(g);
    });
    drawall_ = false;
}

// In a game: all main windows, and other forms where those above let them show. After DrawAllForms: all forms.
void FormManagerBase::DrawForms(Graphics& g) {
    if (Config::FRAMEWORK) drawall_ = false;
    const int first = FirstToDraw(), last = LastToDraw(first);
    // The size is checked again at each turn, as a form's Draw may shorten the stack.
    for (int i = first; i <= last && i < formStack_.Size(); ++i) {
        const Ref<FormBase> form = GetForm(i);
        const bool isWindow = Config::FRAMEWORK ? form->IsFilledScreen() : form->CheckMainWindow();
        // For the last form nothing lies above, so IsSeenThrough is true and it is drawn whatever
        // its kind. With a main window and dialogs A and B on it, A shows only if B lets lower
        // forms show.
        if (isWindow || drawall_ || IsSeenThrough(i, last)) DrawForm(g, form, i == last);
    }
}

// Only the framework's own build leaves out what a full screen covers.
int FormManagerBase::FirstToDraw() const {
    // Outside the framework's build the condition fails at once and the answer is 0. An index of 0
    // also results when no form above the bottom covers the rest.
    for (int i = formStack_.Size() - 1; Config::FRAMEWORK && i > 0; --i) {
        const Ref<FormBase> form = GetForm(i);
        if (form->IsAlive() && form->IsFilledScreen() && !form->IsShowLowerForm()) return i;
    }
    return 0;
}
// Only there, what lies over a form that waits does not show.
int FormManagerBase::LastToDraw(int first) const {
    const Ref<FormBase> waiting = Config::FRAMEWORK ? GetWaitForm() : nullptr;
    const int index = waiting ? GetFormIndex(waiting) : -1;
    // With first at 1, a waiting form at 2 is the last one drawn. If it lies at 0, or there is
    // none and the index is -1, drawing goes up to the top.
    return index >= first ? index : formStack_.Size() - 1;
}
bool FormManagerBase::IsSeenThrough(int index, int last) const {
    for (int i = index + 1; i <= last; ++i) {
        if (!GetForm(i)->IsShowLowerForm()) return false;
    }
    return true;
}

// The guards act by scope: the touch block and the mark as current form last until this method
// returns. GetCurrentForm therefore names this form while it draws, and afterwards the top one
// again.
void FormManagerBase::DrawForm(Graphics& g, const Ref<FormBase>& form, bool isTop) {
    if (!form->IsAlive()) return;
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    const bool takesTouches = isTop || (surface && surface->CanForceRegistTouch(*form));
    // During a wait no form takes touches, not even the top one.
    const TouchBlock block(IsWait() || !takesTouches);
    const CurrentForm current(*this, form);
    // Kept in a variable so that Begin and End match even if the form's Draw changes the setting.
    const bool isBatch = SurfaceManagerBase::IsAutoGLRender();
    if (isBatch) g.BeginGLRender(true);
    g.BeginState();
    g.PushFont();
    // The failure is caught here, inside the pairs, so EndState and EndGLRender still run.
    DrawSafely([&] { DoMethod(form, CallMethodType::Draw, &g); });
    g.EndState();
    if (isBatch) g.EndGLRender(false);
}

// A second pass after all forms, so that a floating component of a lower form lies above the forms
// over it.
void FormManagerBase::DrawFloatingComponents(Graphics& g) {
    const TouchBlock block(IsWait());
    for (int i = 0; i < formStack_.Size(); ++i) {
        const Ref<FormBase> form = GetForm(i);
        // Goes by index and holds its own reference, as a component's Draw may change the list.
        for (std::size_t k = 0; k < form->components_.size(); ++k) {
            const Ref<UIComponent> component = form->components_[k];
            if (component->DisplayMode == DisplayModes::Float) component->Draw(g);
        }
    }
}

// This form is off the stack, so its Init and Finish are called right here. Setting the same form
// again finishes it and starts it anew; none only ends the old one.
void FormManagerBase::SetPrintForm(const Ref<FormBase>& form) {
    if (printForm_) DoMethod(printForm_, CallMethodType::Finish);
    printForm_ = form;
    if (printForm_) DoMethod(printForm_, CallMethodType::Init);
}
void FormManagerBase::DrawPrintForm(Graphics& g) {
    // The surfaces drawn before may have left an origin and a clip of their own.
    g.SetOrigin(0, 0);
    g.ClearClip();
    DrawSafely([&] { DoMethod(printForm_, CallMethodType::Draw, &g); });
}

// While the forms change on a worker.
void FormManagerBase::DrawChange(Graphics& g) {
    // 0 means that the loading screen has not been drawn yet. The start must be set before
    // DrawLoading, which takes the elapsed time from it.
    if (asyncBeginTime_ == 0) asyncBeginTime_ = JSystem::CurrentTimeMillis();
    DrawLoading(g, OPAQUE, Graphics::BLACK, "Loading");
}

void FormManagerBase::DrawLoading(Graphics& g, int screenAlpha, int screenColor, std::string_view text) {
    const std::int64_t elapsed = JSystem::CurrentTimeMillis() - asyncBeginTime_;
    // The game's own method replaces everything below, so alpha, colour and text then have no
    // effect.
    if (asyncMethod_) return asyncMethod_(g, elapsed);
    g.PushOrigin(0, 0);
    if (screenAlpha >= OPAQUE) {
        FillSurface(g, screenColor);
    } else if (screenAlpha > 0) {
        // The two shares add up to 255: an alpha of 100 goes with 155. At 255 the plain fill above
        // is enough, and at 0 or less nothing is filled and only the mark is drawn.
        g.PushRenderMode(Graphics::OP_ADD, screenAlpha, OPAQUE - screenAlpha);
        FillSurface(g, screenColor);
        g.PopRenderMode();
    }
    DrawLoadingMark(g, text, elapsed);
    g.PopOrigin();
}

} // namespace lumistra
