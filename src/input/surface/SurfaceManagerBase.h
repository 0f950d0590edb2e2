#pragma once
// Owns the surfaces: lays them out, draws them in their order, and decides across all of them which touch area gets the
// pointer. The Canvas has one, and FormManagerBase calls it at every repaint and in every frame.

#include "core/Box.h"
#include "core/Ref.h"
#include "input/surface/PaintTool.h"
#include "input/surface/SurfaceBase.h"

#include <array>
#include <memory>
#include <vector>

namespace lumistra {

class SurfaceManagerBase {
public:
    using SurfaceList = std::vector<std::unique_ptr<SurfaceBase>>;

    SurfaceManagerBase();
    virtual ~SurfaceManagerBase();
    SurfaceManagerBase(const SurfaceManagerBase&) = delete;
    SurfaceManagerBase& operator=(const SurfaceManagerBase&) = delete;

    SurfaceList& GetSurfaceList() { return surfaceList_; }               // the first one is drawn first
    static Ptr<SurfaceBase> FirstSurface();                              // of the canvas, or none
    static Ptr<SurfaceBase> CurrentSurface() { return currentSurface_; } // the one that draws
    Box GetBoundingRect() const;                                         // of all surfaces, in screen pixels

    // --- At every repaint
    void DoAdjustSurfaceLayout();
    void ClearTouchComponent();
    void BeginTouchRegist(Graphics& g);
    void EndTouchRegist(Graphics& g);
    virtual void Draw(Graphics& g);
    virtual void DrawComponents(Graphics& g); // shows all touch areas

    // The strip below a phone's rounded lower edge, where the settings ask for one.
    static bool IsDrawAutoSafeArea();
    static void UpdateAutoSafeArea();
    static int GetAutoSafeArea(int safeIndex); // ZelunPlugin::SAFEAREA_*, in screen pixels

    // Each surface's drawing is collected and drawn together.
    static void SetAutoGLRender(bool use, bool clipEnable) { autoGLRender_ = use, autoGLRenderClipEnable_ = clipEnable; }
    static bool IsAutoGLRender() { return autoGLRender_; }

    // --- Once a frame
    void DoEvents();
    bool CheckTouchRightComponent(int x, int y); // an area takes the secondary mouse button at this screen pixel

    // A key by its bit, and by the keyboard's code.
    void OnKeyDown(int key);
    void OnKeyDown(int keyCode, const KeyEvent& event);
    void OnKeyUp(int /*key*/) {}
    void OnKeyUp(int keyCode, const KeyEvent& event);

    // The platform turns the screen.
    static void CheckScreenRotation(bool /*skip*/ = false) {}
    static bool CheckNativeRotation() { return true; }
    static bool CheckRotatingBuffer() { return false; }
    static void DisposeRotatingBuffer() {}
    static bool IsRotating() { return false; }

protected:
    virtual void AdjustSurfaceLayout() = 0; // place, size and scale of every surface

private:
    static void DrawSurface(SurfaceBase& surface, Graphics& g);
    static void DrawSafeArea(Graphics& g);
    void DrawForDevelopers(Graphics& g);
    static void DrawNotchFrame(Graphics& g);
    static void DrawTimeSkip(Graphics& g, SurfaceBase& surface);
    void UseDeveloperTools();
    static void MoveNotch();
    static bool ClickByButton(TouchComponent& component);

    inline static Ptr<SurfaceBase> currentSurface_;
    inline static bool autoGLRender_ = false, autoGLRenderClipEnable_ = false;
    inline static std::array<int, 4> safeArea_{};

    SurfaceList surfaceList_;
    std::vector<Ptr<TouchComponent>> components_; // of all surfaces, the first to be touched last
    PaintTool paintTool_;
};

} // namespace lumistra
