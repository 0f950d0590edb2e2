#pragma once
// What the engine calls. One thread, the UI thread, makes all these calls; they never nest, and none comes while a dialog
// of the engine is open. A failure that leaves one of them is logged and counted, and the next call comes as usual.

namespace lumistra::engine {

enum class GuiEvent { PointerDown = 0, PointerUp = 1, PointerDrag = 3, Repaint = 7, Layout = 8 };

class IHost {
public:
    virtual ~IHost() = default;

    virtual void OnCreated() {}          // once; window, GPU, sound, stores and resources are ready
    virtual void OnStart() {}            // once, before the first frame, also after a failed creation
    virtual void OnFrame() {}            // once a frame
    virtual void OnLateFrame() {}        // once a frame, after all routines made their step
    virtual void OnBeforeRender() {}     // after the offscreen cameras, before the screen is cleared
    virtual void OnGuiEvent(GuiEvent) {} // at most one pointer event a frame, always one layout and one repaint event
    virtual void OnFocus(bool) {}
    virtual void OnPause(bool) {}
    virtual void OnQuit() {} // once, last
};

// A camera that renders into a texture of its own, every frame, in ascending order of Depth.
class ICamera {
public:
    virtual ~ICamera() = default;

    virtual float Depth() const = 0;
    virtual void OnLateFrame() {}
    virtual void Render() = 0;
};

} // namespace lumistra::engine
