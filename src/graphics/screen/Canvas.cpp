// The screen: its size, and the pictures that are drawn on it.

#include "graphics/screen/Canvas.h"

#include "core/IntMath.h"
#include "engine/Device.h"
#include "graphics/context/Graphics.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/AdMobView.h"
#include "native/ZelunPlugin.h"

#include <cmath>
#include <utility>

namespace lumistra {

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

Ptr<Canvas> Canvas::GetInstance(bool make) {
    if (!instance_ && make) {
        instance_ = new Canvas;
        instance_->Init();
    }
    return instance_;
}

int Canvas::GetWidth() {
    return ZelunPlugin::GetWidth();
}
int Canvas::GetHeight() {
    if (std::isnan(aspectRatio_)) return ZelunPlugin::GetHeight();
    return ToInt(aspectRatio_ * static_cast<float>(GetWidth()) / 100 + 0.01f);
}
void Canvas::SetAspectRatio(int width, int height) {
    aspectRatio_ = static_cast<float>(height) * 100 / static_cast<float>(width);
}

bool Canvas::IsFullscreen() {
    return ZelunPlugin::IsFullscreen();
}
int Canvas::GetStatusBarHeight() {
    return ZelunPlugin::GetStatusBarHeight();
}
int Canvas::GetStatusBarPosition() {
    return ZelunPlugin::GetStatusBarPosition();
}
bool Canvas::IsLinearFilterEnable() {
    return engine::Device::AntiAliasing() != 0;
}

void Canvas::SetSurfaceManager(std::unique_ptr<SurfaceManagerBase> manager) {
    surfaceManager_ = std::move(manager);
}

Ptr<Graphics> Canvas::BeginPaint(Ptr<Graphics> g, int /*meshId*/) {
    if (!g) {
        if (graphics_) return nullptr;
        if (!graphicsBuffer_) graphicsBuffer_ = std::make_unique<Graphics>();
        g = graphics_ = graphicsBuffer_;
        g->Init(nullptr);
    }
    g->ResetRender();
    Graphics::SetCurrent(g);
    return g;
}

void Canvas::EndPaint(Ptr<Graphics> g, int /*meshId*/) {
    g->EndGLRender(true);
    if (g != graphics_) return;
    g->Dispose(true);
    graphics_ = nullptr;
}

} // namespace lumistra
