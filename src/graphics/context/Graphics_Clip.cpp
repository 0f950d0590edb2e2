// What is visible: the clip with its switch, clips by shape, the culling rectangle and the group of the engine's GUI.

#include "engine/Gui.h"
#include "engine/Screen.h"
#include "graphics/context/Brush.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/screen/Offscreen.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/ServiceHooks.h"

#include <algorithm>

namespace lumistra {

// Keeps the clip as a float rectangle and as a region of whole pixels, and carries it to what
// draws. Setting, narrowing and restoring a clip all end in StoreClip, which works out the region
// anew. Collected meshes are clipped by a second copy of the region, which UpdateGLClip renews
// after drawing what is waiting; the engine's GUI gets the region as a group. A clip by figures
// runs from SetFigureClipBegin through SetFigureClipEnd to ClearFigureClip and uses the stencil
// instead of the rectangle.
void Graphics::StoreClip(const RectF& clip) {
    CheckClip(); // warns where it has no effect
    // An edge that arithmetic left just short of a pixel, such as 9.995, becomes 10.005 and lands
    // on 10.
    const auto toPixel = [](float edge) { return ToInt(edge + 0.01f); };
    clipRect_ = clip;
    clipRegion_ = {toPixel(clip.X), toPixel(clip.Y), toPixel(clip.X + clip.Width), toPixel(clip.Y + clip.Height)};
    ResetRenderCache();
}

namespace {

// Under a matrix that turns or mirrors, the edges change places.
RectangleF PlaceClip(const Graphics& g, float x, float y, float width, float height) {
    const RectangleF clip = g.GetTransRect(x, y, std::max(width, 0.0f), std::max(height, 0.0f));
    const auto [left, right] = std::minmax({clip.left, clip.right});
    const auto [top, bottom] = std::minmax({clip.top, clip.bottom});
    return {left, top, right, bottom};
}

} // namespace

void Graphics::SetClip(float x, float y, float w, float h) {
    const RenderMatrix matrix(*this, x, y);
    const RectangleF clip = PlaceClip(*this, x, y, w, h);
    StoreClip({clip.left, clip.top, clip.Width(), clip.Height()});
}

// Narrows the current clip instead of replacing it. A clip from 0 to 100 and a new one from 80 to
// 130 leave 80 to 100; where the two don't meet, the size is 0, not negative.
void Graphics::ClipRect(float x, float y, float width, float height, bool push) {
    if (push) PushClip();
    const RenderMatrix matrix(*this, x, y);
    const RectangleF clip = PlaceClip(*this, x, y, width, height);
    const float left = std::max(clip.left, clipRect_.X), top = std::max(clip.top, clipRect_.Y);
    const float right = std::min(clip.right, clipRect_.Right()), bottom = std::min(clip.bottom, clipRect_.Bottom());
    StoreClip({left, top, std::max(right - left, 0.0f), std::max(bottom - top, 0.0f)});
}

void Graphics::PushClip(float x, float y, float w, float h) {
    PushClip();
    SetClip(x, y, w, h);
}

// Only the float rectangle is on the stack, so StoreClip has to derive the pixel region from it
// again.
void Graphics::PopClip() {
    if (Restore(clipRect_, clipStack_)) StoreClip(clipRect_);
}

// On a letter-boxed screen the position counts from the part that is used.
Rect Graphics::GetClip() const {
    using engine::Screen;
    // Half of what the screen has over the canvas: 1920 against 1600 gives a border of 160.
    const auto border = [](int screen, int canvas) { return static_cast<float>(screen - canvas) * 0.5f; };
    const bool hasWidthLimit = serviceHooks.hasScreenLimit && serviceHooks.hasScreenLimit();
    const bool isTooHigh = Config::Platform() == Platforms::x86 && Screen::Height() > ZelunPlugin::GetSteamScreenSize().Height;
    RectF clip = clipRect_;
    if (hasWidthLimit) clip.X -= border(Screen::Width(), Canvas::GetWidth());
    if (isTooHigh) clip.Y -= border(Screen::Height(), Canvas::GetHeight());
    return Rect(clip);
}

bool Graphics::CheckClip() const {
    static bool isWarned = false;
    if (clipEnable_) return true;
    if (!std::exchange(isWarned, true) && Config::PRINT) Log::Info("クリップが無効です");
    return false;
}

bool Graphics::SetClipEnable(bool enable) {
    clipEnable_ = enable;
    // The region noted for collected meshes no longer counts, so the next UpdateGLClip that gets
    // past its first check flushes even if the region is the same.
    isClipRegionGL_ = false;
    ResetRenderCache();
    return true;
}

bool Graphics::PushClipEnable(bool enable) {
    PushClipEnable();
    return SetClipEnable(enable);
}

void Graphics::PopClipEnable() {
    if (Restore(clipEnable_, clipEnableStack_)) SetClipEnable(clipEnable_);
}

// Collected drawing is clipped when it is drawn, so what was collected for another clip is drawn first.
void Graphics::UpdateGLClip() {
    if (IsRenderGUIMode() || !clipEnable_ || setFigureClip_ || useFigureClip_) return;
    if (isClipRegionGL_ && clipRegionGL_ == clipRegion_) return;
    // Must come before the new region is noted, since the waiting meshes take their clip from the
    // noted one.
    FlushMeshes();
    clipRegionGL_ = clipRegion_;
    isClipRegionGL_ = true;
    isFigureClipGL_ = false;
}

// Where nothing was collected, the depth that was set for what comes stays.
void Graphics::FlushMeshes() {
    const auto isEmpty = [](const auto& meshMan) { return !meshMan || meshMan->IsEmpty(); };
    if (std::all_of(meshManList_.begin(), meshManList_.end(), isEmpty)) return;
    if (offscreen_)
        offscreen_->Flush();
    else
        FlushGLRender(true); // a layer that is kept draws nothing yet: its last clip counts for all
}

void Graphics::Clip(engine::DrawState& state, const Rectangle& region, bool isFigure) const {
    if (isFigure) {
        state.stencil = engine::Stencil::Inside;
    } else {
        state.isClipped = true;
        // The clip counts from the bottom: with bottom_ at 600, a region from 100 to 250 starts at
        // 350.
        state.clip = {region.left, ToInt(bottom_) - region.bottom, region.Width(), region.Height()};
    }
}

void Graphics::ClipCollected(engine::DrawState& state) const {
    Clip(state, clipRegionGL_, isFigureClipGL_);
}

void Graphics::SetFigureClipBegin(bool clear) {
    if (!CheckClip()) return;
    // What waits is drawn under the former clip first, as it may still need the stencil that is
    // cleared next.
    FlushMeshes();
    engine::Renderer::ClearStencil();
    if (!clear) MarkClipRegion();
    setFigureClip_ = true;
    isFigureClipMask_ = false;
    ResetRenderCache();
}

void Graphics::MarkClipRegion() const {
    const auto left = static_cast<float>(clipRegion_.left), right = static_cast<float>(clipRegion_.right);
    const auto top = static_cast<float>(height_ - clipRegion_.top), bottom = static_cast<float>(height_ - clipRegion_.bottom);
    engine::DrawState state;
    state.stencil = engine::Stencil::Mark;
    engine::Vertex* const corner = engine::Renderer::Add(state, 4);
    corner[0] = {left, top, 0, 0, 0, {}};
    corner[1] = {right, top, 0, 0, 0, {}};
    corner[2] = {right, bottom, 0, 0, 0, {}};
    corner[3] = {left, bottom, 0, 0, 0, {}};
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* SetFigureClipBegin", 1);
}

void Graphics::SetFigureClipMode(bool clip) {
    FlushMeshes(); // holes are cut into what was drawn before
    isFigureClipMask_ = !clip;
    ResetRenderCache();
}

void Graphics::SetFigureClipEnd() {
    if (!CheckClip()) return;
    // The figures must be drawn before isFigureClipGL_ is set, or they would be clipped by the
    // very stencil they are meant to fill.
    FlushMeshes();
    setFigureClip_ = false;
    useFigureClip_ = isFigureClipGL_ = true;
    ResetRenderCache();
}

// Nothing is drawn here. With isClipRegionGL_ off, the next UpdateGLClip flushes, still with the
// stencil, and only then returns to the rectangle.
void Graphics::ClearFigureClip() {
    if (!clipEnable_) return;
    useFigureClip_ = isClipRegionGL_ = false; // what was collected before is still clipped by the figures
    ResetRenderCache();
}

void Graphics::PushCulling(float x, float y, float width, float height) {
    PushCulling();
    SetCulling(x, y, width, height);
}

// With no group open, guiGroupRect_ is empty and equals no region, so a group is opened; an open
// one is ended first, so these groups don't nest.
void Graphics::UpdateGUIGroup() {
    if (guiGroupRect_ == clipRegion_) return;
    EndGUIGroup();
    guiGroupRect_ = clipRegion_;
    engine::Gui::BeginGroup(clipRegion_.ToRect());
}

void Graphics::EndGUIGroup() {
    if (guiGroupRect_) engine::Gui::EndGroup();
    guiGroupRect_.reset();
}

} // namespace lumistra
