#pragma once
// Blurs an offscreen picture after it was drawn. It works on the kept picture, so that one frame after the other makes it
// softer.

#include "core/Ref.h"

namespace lumistra {

namespace engine {
class RenderTexture;
} // namespace engine

namespace graphics {

class Blur {
public:
    bool enabled = false;
    int iterations = 1;
    float blurSpread = 1; // pixels by which each iteration reaches farther

    void Apply(engine::RenderTexture& picture);

private:
    Ref<engine::RenderTexture> buffer_; // while it is enabled
};

} // namespace graphics
} // namespace lumistra
