// The screen: its size, and the pictures that are drawn on it.

#include "graphics/screen/Canvas.h"

#include "core/IntMath.h"
#include "engine/Device.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/context/Graphics.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/AdMobView.h"
#include "native/ZelunPlugin.h"

#include <cmath>
#include <utility>

namespace lumistra {

// Both are defined here because the header only declares the classes that its unique_ptr members
// own, and deleting those needs the full types.
Canvas::Canvas() = default;
Canvas::~Canvas() = default;

Ptr<Canvas> Canvas::GetInstance(bool make) {
    if (!instance_ && make) {
        // The pointer is set before Init, so that a GetInstance call during Init finds this canvas
        // and makes no second one.
        instance_ = new Canvas;
        instance_->Init();
    }
    return instance_;
}

int Canvas::GetWidth() {
    return ZelunPlugin::GetWidth();
}
int Canvas::GetHeight() {
    // NaN stands for no ratio and equals nothing, not even itself, so only isnan can tell.
    if (std::isnan(aspectRatio_)) return ZelunPlugin::GetHeight();
    // The ratio is in percent: 16 by 9 gives 56.25, and a width of 1280 gives 720. The 0.01 lifts
    // a product that float rounding left just short of a whole number.
    return ToInt(aspectRatio_ * static_cast<float>(GetWidth()) / 100 + 0.01f);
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
    // The former manager is destroyed here, so pointers from GetSurfaceManager do not outlast this
    // call.
    surfaceManager_ = std::move(manager);
}

// --- Pictures

Ptr<Graphics> Canvas::BeginPaint(Ptr<Graphics> g, int meshId) {
    return Begin(g, meshId, &MeshManager::BeginMesh);
}
void Canvas::EndPaint(Ptr<Graphics> g, int meshId) {
    // The context must not be null; EndPaint without arguments therefore needs an open picture of
    // the screen.
    End(*g, meshId, &MeshManager::EndMesh);
}
Ptr<Graphics> Canvas::BeginAlterStaticRender(Ptr<Graphics> g, int meshId) {
    // No step runs on the collectors at the start; only the end has one.
    return Begin(g, meshId, nullptr);
}
void Canvas::EndAlterStaticRender(Ptr<Graphics> g, int meshId) {
    End(*g, meshId, &MeshManager::EndAlterRender);
}

Ptr<Graphics> Canvas::Begin(Ptr<Graphics> g, int meshId, MeshStep step) {
    if (!g) {
        if (graphics_) return nullptr;
        // The screen's context is made once and reused: Init opens it for each picture, and End
        // disposes of it.
        if (!graphicsBuffer_) graphicsBuffer_ = std::make_unique<Graphics>();
        graphics_ = g = graphicsBuffer_;
        g->Init(nullptr);
    }
    if (step) ForMeshes(*g, meshId, step);
    g->ResetRender();
    if (meshId != ALL_MESHES && !g->IsRenderGUIMode()) g->SetCurrentMeshManager(meshId);
    Graphics::SetCurrent(g);
    return g;
}

void Canvas::End(Graphics& g, int meshId, MeshStep step) {
    ForMeshes(g, meshId, step);
    g.EndGLRender(true);
    // A context that the caller brought stays the caller's. Only the screen's is closed, and
    // clearing graphics_ lets the next picture begin.
    if (graphics_ != &g) return;
    g.Dispose(true);
    graphics_ = nullptr;
}

// The collectors of the context. One that draws at once has none at work.
void Canvas::ForMeshes(Graphics& g, int meshId, MeshStep step) {
    if (g.IsRenderGUIMode()) return;
    const auto& meshMans = g.GetMeshManagers();
    for (std::size_t id = 0; id < meshMans.size(); ++id) {
        const bool isMeant = meshId == ALL_MESHES || static_cast<int>(id) == meshId;
        // Slots may be empty, and an id beyond the list matches none, so nothing happens then.
        if (isMeant && meshMans[id]) ((*meshMans[id]).*step)();
    }
}

} // namespace lumistra
