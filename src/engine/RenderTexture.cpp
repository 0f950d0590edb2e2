/*
 * Keeps a picture on the GPU and makes its texture, depth buffer and frame buffer only when they
 * are first needed: whoever draws or copies asks FrameBuffer, which calls Upload. Resize and
 * Destroy give the buffers back. The copies all end in Copy, which lets the renderer draw its
 * waiting batches first.
 */
#include "engine/RenderTexture.h"

#include "engine/Renderer.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>
#include <SDL.h>

#include <cstdlib>

namespace lumistra::engine {

RenderTexture::RenderTexture(int width, int height, TextureFormat format) : Texture(width, height, format, WithoutPixels()) {}

RenderTexture::RenderTexture(int width, int height, ForWindow) : RenderTexture(width, height, TextureFormat::RGB24) {
    isForWindow_ = true;
}

void RenderTexture::Resize(int width, int height) {
    SetSize(width, height);
    // Both buffers were made for the old size and picture; Upload makes new ones.
    frameBuffer_ = GpuName();
    depthBuffer_ = GpuName();
}

void RenderTexture::Destroy() {
    Texture::Destroy();
    frameBuffer_ = GpuName();
    depthBuffer_ = GpuName();
}

// There are no pixels in memory to upload: this makes the empty picture and its buffers on the GPU.
void RenderTexture::Upload() {
    if (IsOnGpu() || IsDestroyed()) return;
    name_ = GpuName(GpuName::Kind::Texture);
    glBindTexture(GL_TEXTURE_2D, name_.Get());
    // Without the extension red comes first, but the top row still does: that order comes from how
    // the renderer draws, not from the format.
    if (IsForWindow() && SDL_GL_ExtensionSupported("GL_EXT_texture_format_BGRA8888"))
        glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, Width(), Height(), 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    else
        glTexStorage2D(GL_TEXTURE_2D, 1, HasAlpha() ? GL_RGBA8 : GL_RGB8, Width(), Height());
    depthBuffer_ = GpuName(GpuName::Kind::RenderBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, depthBuffer_.Get());
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, Width(), Height());
    frameBuffer_ = GpuName(GpuName::Kind::FrameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_.Get());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name_.Get(), 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depthBuffer_.Get());
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        RenderTexture::Resize(Width(), Height()); // gives back what was made, so that the next use tries again
        throw InvalidOperationException("the GPU cannot draw into a texture of " + std::to_string(Width()) + " x " +
                                        std::to_string(Height()));
    }
    // New memory has no defined content, and a clear obeys the clip and the masks that the last
    // batch left behind.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(true, true, true, true);
    glDepthMask(true);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

unsigned RenderTexture::FrameBuffer() {
    Upload();
    return frameBuffer_.Get();
}

Array<Pixel> RenderTexture::Read(const Box& area) {
    // Makes this the target for the read and puts the former view back at the end, also when Read
    // throws for an area outside.
    const TargetScope target(this);
    return Renderer::Read(area);
}

void RenderTexture::CopyToWindow(int width, int height) {
    constexpr unsigned WINDOW = 0;
    // GL counts a window's rows from below, but its memory begins with the top one.
    const Box place{0, 0, width, height}, turnedOver{0, height, width, -height};
    // For a window 1080 high, turnedOver runs from 1080 down to 0, and the copy mirrors the rows.
    CopyTo(WINDOW, IsForWindow() ? turnedOver : place);
}

void RenderTexture::CopyTo(unsigned frameBuffer, const Box& place) {
    // The height is negative when turned over; without abs a copy of equal size would be smoothed.
    const bool isSameSize = place.width == Width() && std::abs(place.height) == Height();
    Copy(frameBuffer, {0, 0, Width(), Height()}, place, GL_COLOR_BUFFER_BIT, isSameSize ? GL_NEAREST : GL_LINEAR);
}

void RenderTexture::CopyAreaTo(RenderTexture& target, const Box& area) {
    constexpr unsigned ALL = GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
    // GL copies depths and stencil marks only with GL_NEAREST.
    Copy(target.FrameBuffer(), area, area, ALL, GL_NEAREST);
}

void RenderTexture::Copy(unsigned frameBuffer, const Box& from, const Box& to, unsigned buffers, unsigned filter) {
    // Comes first so that what was added is in the picture before it is copied.
    Renderer::Finish();
    if (!Renderer::IsPainting()) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, FrameBuffer());
    // Bound after the source, because a first FrameBuffer call binds its new buffer for reading
    // and drawing alike.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frameBuffer);
    // A clip left on would cut the copy as well.
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(from.x, from.y, from.Right(), from.Bottom(), to.x, to.y, to.Right(), to.Bottom(), buffers, filter);
}

} // namespace lumistra::engine
