#pragma once
// The texture of the bare program as an image, in the open window.

#include "benchmarks/engine/BareProgram.h"
#include "graphics/image/Image.h"

namespace lumistra::bench {

inline Ref<Image> MakeAtlas() {
    OpenWindow();
    auto texture = New<engine::Texture>(TEXTURE_SIZE, TEXTURE_SIZE);
    texture->Pixels() = TexturePixels();
    texture->Apply();
    return New<Image>(texture);
}

} // namespace lumistra::bench
