// The picture of all surfaces.

#include "app/Vuvevuvu.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/Profiler.h"

namespace lumistra {

// Later steps cover earlier ones: the surfaces in list order, then the safe area strip, then the
// developers' tools.
void SurfaceManagerBase::Draw(Graphics& g) {
    for (const auto& surface : surfaceList_) DrawSurface(*surface, g);
    DrawSafeArea(g);
    DrawForDevelopers(g);
}

void SurfaceManagerBase::DrawSurface(SurfaceBase& surface, Graphics& g) {
    const auto sample = Profiler::BeginSample(surface.ClassName());
    // Keeps render settings of the previous surface from carrying over into this one.
    g.ResetRender();
    // Remembered in a local because OnDraw may call SetAutoGLRender; the end must match the begin
    // that was made here.
    const bool isBatch = autoGLRender_;
    if (isBatch) g.BeginGLRender(autoGLRenderClipEnable_);
    const auto end = [&] { // not a Finally: drawing what was collected may fail
        // Cleared first, so that it is reset even if EndGLRender throws.
        currentSurface_ = nullptr;
        if (isBatch) g.EndGLRender(false);
    };
    // From here to end(), CurrentSurface answers with this surface, which is how a TouchBlock made
    // while drawing finds it.
    currentSurface_ = &surface;
    try {
        surface.OnDraw(g);
    } catch (...) {
        // Closes the batch before the exception travels on, so the next drawing does not start
        // inside it.
        end();
        throw;
    }
    end();
}

void SurfaceManagerBase::DrawSafeArea(Graphics& g) {
    // GetAutoSafeArea reads what UpdateAutoSafeArea stored last, so that has to run first; until
    // then the height is 0 and nothing is drawn.
    const int height = IsDrawAutoSafeArea() ? GetAutoSafeArea(ZelunPlugin::SAFEAREA_BOTTOM) : 0;
    if (height <= 0) return;
    const Ptr<Image> image = R::Library::Vuvevuvu::GetResource()->GetImage(R::Library::Vuvevuvu::IMG_SAFEAREA_BG);
    // Stretches the whole picture over the strip: a height of 60 on a screen of 2000 starts at y =
    // 1940.
    g.DrawScaledImage(image, 0, static_cast<float>(engine::Screen::Height() - height),
                      static_cast<float>(engine::Screen::Width()), static_cast<float>(height), 0, 0, image->Width(),
                      image->Height());
}

bool SurfaceManagerBase::IsDrawAutoSafeArea() {
    // A square screen counts as portrait.
    const bool isLandscape = engine::Screen::Width() > engine::Screen::Height();
    switch (Config::SAFEAREA_TYPE_BOTTOM) {
    case Config::SAFEAREA_B_NONE: return false;
    case Config::SAFEAREA_B_PORTRAIT: return !isLandscape;
    case Config::SAFEAREA_B_LANDSCAPE: return isLandscape;
    default: return true;
    }
}
void SurfaceManagerBase::UpdateAutoSafeArea() {
    // Where no strip is wanted the insets are stored as zeros, and GetAutoSafeArea then gives 0
    // for each side.
    const auto insets = IsDrawAutoSafeArea() ? ZelunPlugin::GetSafeArea() : std::nullopt;
    for (int i = 0; i < ZelunPlugin::SAFEAREA_MAX; ++i) safeArea_[i] = insets ? (*insets)[i] : 0;
}
int SurfaceManagerBase::GetAutoSafeArea(int safeIndex) {
    return ZelunPlugin::SAFEAREA_PIXELS * safeArea_[safeIndex % ZelunPlugin::SAFEAREA_MAX];
}

void SurfaceManagerBase::DrawComponents(Graphics& g) {
    constexpr int SRC_RATIO = 32;
    for (const auto& surface : surfaceList_) {
        // The ratio is a percentage: at 150, an area 10 units wide becomes 15 pixels.
        const double scale = static_cast<double>(surface->GetScaleRatio()) / 100;
        const auto toScreen = [scale](int units) { return static_cast<float>(ToInt(scale * units)); };
        // Runs backwards, so the area with index 0 is painted last and lies on top.
        for (int i = surface->GetComponentLength() - 1; i >= 0; --i) {
            const TouchComponent& area = *surface->GetComponent(i);
            const float x = static_cast<float>(surface->GetX()) + toScreen(area.x);
            const float y = static_cast<float>(surface->GetY()) + toScreen(area.y);
            const float width = toScreen(area.width), height = toScreen(area.height);
            g.SetRenderMode(Graphics::OP_ADD, SRC_RATIO, 255 - SRC_RATIO);
            g.FillRect(x, y, width, height, Graphics::AQUA);
            // Ends the blending, so that the red outline is drawn in the default mode.
            g.SetRenderMode();
            g.DrawRect2(x, y, width, height, Graphics::RED);
        }
    }
}

} // namespace lumistra
