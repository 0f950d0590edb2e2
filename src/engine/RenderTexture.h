#pragma once
// A texture that is drawn into, with a depth and a stencil buffer of its own. Its picture is kept between frames. It has no
// copy in memory: Read fetches a block from the GPU.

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
    void CopyTo(RenderTexture& target);
    // Copies depths and stencil marks too, into a texture of the same size and format.
    void CopyAllTo(RenderTexture& target);
    void CopyToWindow(int width, int height);

    // For the renderer.
    void Upload() override;
    unsigned FrameBuffer();

private:
    void CopyTo(unsigned frameBuffer, const Box& place, unsigned buffers);

    bool isForWindow_ = false;
    GpuName frameBuffer_, depthBuffer_;
};

} // namespace lumistra::engine
