#pragma once
// Lays out the surfaces, draws them in their order and gives them their touches. So far there are no touches.

#include "core/Ref.h"
#include "input/surface/SurfaceBase.h"

#include <memory>
#include <utility>
#include <vector>

namespace lumistra {

class SurfaceManagerBase {
public:
    using SurfaceList = std::vector<std::unique_ptr<SurfaceBase>>;

    virtual ~SurfaceManagerBase() = default;

    SurfaceList& GetSurfaceList() { return surfaceList_; }
    static Ptr<SurfaceBase> CurrentSurface() { return currentSurface_; } // the one that draws
    static bool IsAutoGLRender() { return false; }

    void DoAdjustSurfaceLayout() { AdjustSurfaceLayout(); }
    void CheckScreenRotation() {}
    void DoEvents() {}
    void ClearTouchComponent() {}
    void BeginTouchRegist(Graphics&) { SetTouchRegistEnable(true); }
    void EndTouchRegist(Graphics&) { SetTouchRegistEnable(false); }

    virtual void Draw(Graphics& g) {
        for (const auto& surface : surfaceList_) {
            currentSurface_ = surface.get();
            surface->Draw(g);
        }
        currentSurface_ = nullptr;
    }
    virtual void DrawComponents(Graphics&) {}

protected:
    virtual void AdjustSurfaceLayout() = 0;

private:
    void SetTouchRegistEnable(bool enable) {
        for (const auto& surface : surfaceList_) surface->SetTouchRegistEnable(enable);
    }

    SurfaceList surfaceList_;
    inline static Ptr<SurfaceBase> currentSurface_;
};

} // namespace lumistra
