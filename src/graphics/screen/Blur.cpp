/*
 * Softens a picture in place by passing it through a buffer of half its size. Each iteration
 * averages four shifted copies into the buffer and stretches the result back over the picture, so
 * the next one starts from what the last one left. Cover draws on whatever target is current; the
 * scopes in Apply decide which that is.
 */
#include "graphics/screen/Blur.h"

#include "engine/RenderTexture.h"
#include "engine/Renderer.h"

#include <algorithm>

namespace lumistra::graphics {

using engine::Renderer;
using engine::RenderTexture;

namespace {

// Covers the target with the picture, moved by some of the picture's pixels. Opacity is 0 to 1.
void Cover(RenderTexture& picture, float dx, float dy, float opacity) {
    const engine::Filter filter = picture.GetFilter();
    picture.SetFilter(engine::Filter::Bilinear);
    engine::DrawState state;
    state.texture = &picture;
    state.blend = opacity < 1 ? engine::Blend::Alpha : engine::Blend::Off;
    const float width = static_cast<float>(Renderer::TargetWidth()), height = static_cast<float>(Renderer::TargetHeight());
    const float u = dx / static_cast<float>(picture.Width()), v = dy / static_cast<float>(picture.Height());
    const engine::Pixel color = engine::ToPixel({1, 1, 1, opacity});
    // The shift moves the texture coordinates, not the corners: 2 pixels of a picture 200 wide
    // make u run from 0.01 to 1.01.
    engine::Vertex* const corners = Renderer::Add(state, 4);
    corners[0] = {0, 0, 0, u, v, color};
    corners[1] = {width, 0, 0, 1 + u, v, color};
    corners[2] = {width, height, 0, 1 + u, 1 + v, color};
    corners[3] = {0, height, 0, u, 1 + v, color};
    picture.SetFilter(filter);
}

} // namespace

void Blur::Apply(RenderTexture& picture) {
    if (!enabled) return buffer_.Reset();
    // At least 1, since halving a side of 1 pixel gives 0.
    const int width = std::max(picture.Width() / 2, 1), height = std::max(picture.Height() / 2, 1);
    if (!buffer_ || buffer_->Width() != width || buffer_->Height() != height)
        buffer_ = New<RenderTexture>(width, height, picture.Format());
    for (int i = 0; i < iterations; ++i) {
        const float reach = 0.5f + static_cast<float>(i + 1) * blurSpread;
        {
            // The mean of four places around each pixel: every one covers those before it by its share.
            const engine::TargetScope target(buffer_);
            // Full opacity turns blending off, so nothing of the buffer's former content remains.
            Cover(picture, -reach, -reach, 1);
            Cover(picture, reach, -reach, 1 / 2.0f);
            // A third leaves the two before it 2/3 of their halves, so all three weigh 1/3; the
            // last quarter evens out four in the same way.
            Cover(picture, -reach, reach, 1 / 3.0f);
            Cover(picture, reach, reach, 1 / 4.0f);
        }
        const engine::TargetScope target(&picture);
        Cover(*buffer_, 0, 0, 1);
    }
}

} // namespace lumistra::graphics
