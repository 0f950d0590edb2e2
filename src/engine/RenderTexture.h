#pragma once
// A texture that is drawn into, with a depth and a stencil buffer of its own. Its picture is kept between frames. It has no
// copy in memory: Read fetches a block from the GPU.

#include "core/Array.h"
#include "engine/Texture.h"

namespace lumistra::engine {

class RenderTexture final : public Texture {
public:
    RenderTexture(int width, int height, TextureFormat format = TextureFormat::ARGB32);

    // One that is kept like the window's own memory, top row and blue first: showing it is then a plain copy. It is drawn
    // into and read like any other, but not drawn with.
    struct ForWindow {};
    RenderTexture(int width, int height, ForWindow);
    bool IsForWindow() const { return isForWindow_; }

    bool IsRenderTexture() const override { return true; }
    void Resize(int width, int height) override;
    void Destroy() override;

    // The pixels of a block, bottom row first.
    Array<Pixel> Read(const Box& area);
    // Copies the whole picture into another of its kind or into the window, stretched to the size there.
    void CopyTo(RenderTexture& target) { CopyTo(target.FrameBuffer(), {0, 0, target.Width(), target.Height()}); }
    void CopyToWindow(int width, int height);
    // Copies an area with its depths and stencil marks to the same place in another of its kind.
    void CopyAreaTo(RenderTexture& target, const Box& area);

    // For the renderer.
    void Upload() override;
    unsigned FrameBuffer();

private:
    void CopyTo(unsigned frameBuffer, const Box& place);
    void Copy(unsigned frameBuffer, const Box& from, const Box& to, unsigned buffers, unsigned filter);

    bool isForWindow_ = false;
    GpuName frameBuffer_, depthBuffer_;
};

} // namespace lumistra::engine
