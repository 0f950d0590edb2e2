#pragma once
// The texture of the bare program as an image, in the open window, and its pictures as the frames of an animation.

#include "app/ResourceManager.h"
#include "benchmarks/engine/BareProgram.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"

namespace lumistra::bench {

inline Ref<Image> MakeAtlas() {
    OpenWindow();
    auto texture = New<engine::Texture>(TEXTURE_SIZE, TEXTURE_SIZE);
    texture->Pixels() = TexturePixels();
    texture->Apply();
    return New<Image>(texture);
}

constexpr int ATLAS_FRAMES = TEXTURE_SIZE / PICTURE_SIZE * (TEXTURE_SIZE / PICTURE_SIZE);

inline Ref<Seb> MakeAnimation(const Ref<ResourceManager>& owner) {
    owner->img = New<Array<Ref<Image>>>(Array<Ref<Image>>{MakeAtlas()});
    SebFile file;
    SebFile::Layer& keys = file.layers.emplace_back();
    for (int i = 0; i < ATLAS_FRAMES; ++i) {
        const Place place = PlaceOf(i);
        keys.push_back({.FrameNo = i, .TexId = 0, .U = place.u, .V = place.v, .W = PICTURE_SIZE, .H = PICTURE_SIZE});
    }
    file.frameCount = ATLAS_FRAMES;
    const Ref<Seb> animation = New<Seb>(std::move(file));
    animation->Resource = owner;
    return animation;
}

} // namespace lumistra::bench
