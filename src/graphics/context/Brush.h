#pragma once
// How a Graphics draws one figure: in up to two passes, each with one way of blending. A Brush takes the vertices of a pass, to
// be drawn at once by the renderer or later by a MeshManager.

#include "core/Ref.h"
#include "graphics/backend/MeshBuilder.h"

#include <array>
#include <cstdint>

namespace lumistra {

// Colours are multiplied by the ratios / 255.
struct RenderPass {
    int op, src, dst; // the render mode of this pass
    int colorRatio = 255, alphaRatio = 255;

    // Only takes light away, before another pass adds the colour.
    bool IsDarkening() const { return src == 0 && dst < 255; }
};

struct RenderPasses {
    std::array<RenderPass, 2> passes;
    int count = 0;

    void Add(const RenderPass& pass) { passes[count++] = pass; }
    const RenderPass* begin() const { return passes.data(); }
    const RenderPass* end() const { return passes.data() + count; }
};

// Where the vertices of a pass go, and their colour.
struct Brush {
    Ptr<MeshBuilder> mesh;   // to be drawn later, or none
    engine::DrawState state; // to be drawn at once
    MeshBuilder::Tint tint;
    engine::Pixel color;

    // Starts a figure: room for four vertices for each quad, in a circle around it, and the depth that they get.
    engine::Vertex* AddQuads(int count, float& depth) const {
        if (mesh) return mesh->AddQuads(count, tint, depth);
        depth = 0;
        return engine::Renderer::Add(state, count * 4);
    }
};

// The image whose texture a figure shows, or none, and how it is drawn.
struct Picture {
    Ptr<Image> image;
    int alphaType = -1; // an ALPHATYPE_* of Image
    int renderQueue = 0;
};

struct RenderCacheKey {
    std::uint64_t image = 0; // its serial number
    const engine::Texture* texture = nullptr;
    int alphaType = 0, renderQueue = 0;
    bool isGroupClipped = false;

    friend bool operator==(const RenderCacheKey&, const RenderCacheKey&) = default;
};

// How the last picture was drawn. The next one with the same key is drawn so too, unless a setting has changed.
struct RenderCache {
    RenderCacheKey key;
    std::array<Brush, 2> brushes;
    int count = 0;
    float width = 0, height = 0, texelWidth = 0, texelHeight = 0; // of the image, and of a pixel in its texture
};

} // namespace lumistra
