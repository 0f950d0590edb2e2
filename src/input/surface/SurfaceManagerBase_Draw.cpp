// The picture of all surfaces.

#include "graphics/context/Graphics.h"
#include "input/surface/SurfaceManagerBase.h"
#include "services/Profiler.h"

namespace lumistra {

void SurfaceManagerBase::Draw(Graphics& g) {
    for (const auto& surface : surfaceList_) DrawSurface(*surface, g);
}

void SurfaceManagerBase::DrawSurface(SurfaceBase& surface, Graphics& g) {
    const auto sample = Profiler::BeginSample(surface.ClassName());
    g.ResetRender();
    const bool isBatch = autoGLRender_;
    if (isBatch) g.BeginGLRender(autoGLRenderClipEnable_);
    const auto end = [&] {
        currentSurface_ = nullptr;
        if (isBatch) g.EndGLRender(false);
    };
    currentSurface_ = &surface;
    try {
        surface.OnDraw(g);
    } catch (...) {
        end();
        throw;
    }
    end();
}

void SurfaceManagerBase::DrawComponents(Graphics& g) {
    constexpr int SRC_RATIO = 32;
    for (const auto& surface : surfaceList_) {
        const double scale = static_cast<double>(surface->GetScaleRatio()) / 100;
        const auto toScreen = [scale](int units) { return static_cast<float>(ToInt(scale * units)); };
        for (int i = surface->GetComponentLength() - 1; i >= 0; --i) {
            const TouchComponent& area = *surface->GetComponent(i);
            const float x = static_cast<float>(surface->GetX()) + toScreen(area.x);
            const float y = static_cast<float>(surface->GetY()) + toScreen(area.y);
            const float width = toScreen(area.width), height = toScreen(area.height);
            g.SetRenderMode(Graphics::OP_ADD, SRC_RATIO, 255 - SRC_RATIO);
            g.FillRect(x, y, width, height, Graphics::AQUA);
            g.SetRenderMode();
            g.DrawRect2(x, y, width, height, Graphics::RED);
        }
    }
}

} // namespace lumistra
