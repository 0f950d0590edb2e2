#pragma once
// Collects what is drawn with one material. Every figure consists of quads; each figure lies one step nearer than the one
// before, so that the depth test brings back the order of drawing between different materials.

#include "engine/Renderer.h"
#include "graphics/backend/Material.h"

#include <memory>
#include <utility>
#include <vector>

namespace lumistra {

class MeshManager;

class MeshBuilder {
public:
    // How the image's colours change before those of the vertices multiply them.
    struct Tint {
        engine::Pixel blendColor{255, 255, 255, 255};
        float blendAlpha = 0;
        bool isGray = false;

        void Apply(engine::DrawState& state) const {
            state.blendColor = blendColor;
            state.blendAlpha = blendAlpha;
            state.isGray = isGray;
        }
        friend bool operator==(const Tint&, const Tint&) = default;
    };

    // A part of a group that was drawn under a record, and can be taken out again.
    struct Range {
        int start, length; // vertices
        bool isDeleted = false;
    };

    // Vertices of one tint, in the order of drawing.
    struct Group {
        std::vector<engine::Vertex> vertices; // the first vertexCount of them
        int vertexCount = 0;
        Tint tint;
        std::vector<Ref<Range>> ranges; // ascending

        engine::Vertex* Add(int count) {
            const std::size_t needed = static_cast<std::size_t>(vertexCount + count);
            if (needed > vertices.size()) vertices.resize(needed + needed / 2);
            return vertices.data() + std::exchange(vertexCount, static_cast<int>(needed));
        }
        void Reset();
        bool HasDeleted() const;
        void RemoveDeleted();
    };

    // What lies in one depth layer. Layers are drawn one after the other, each with a fresh depth buffer.
    struct Layer {
        int layer = 0;
        std::vector<std::unique_ptr<Group>> groups;
        int groupCount = 0; // in use
        // Depths of the figures: whether they came nearer and nearer, and the ends of their range.
        bool isOrdered = true;
        float farthest = 0, nearest = 0;

        int GetVertexCount() const;
        bool IsEmpty() const { return GetVertexCount() == 0; }
        Group& GetGroup(const Tint& tint) {
            Group* const last = groupCount > 0 ? groups[static_cast<std::size_t>(groupCount - 1)].get() : nullptr;
            return last && last->tint == tint ? *last : AddGroup(tint);
        }
        Group& AddGroup(const Tint& tint);
        void AddDepth(float depth) {
            if (groupCount == 0) farthest = nearest = depth;
            isOrdered = groupCount == 0 || (isOrdered && depth <= nearest);
            farthest = depth > farthest ? depth : farthest;
            nearest = depth < nearest ? depth : nearest;
        }
        void Reset();
    };

    // rest draws the pixels that material leaves out: that of an image with opaque and translucent ones.
    MeshBuilder(MeshManager& meshMan, const Ref<Material>& material, const Ref<Material>& rest);

    // Starts a figure: room for four vertices for each quad, in a circle around it, and the depth that they get.
    engine::Vertex* AddQuads(int count, const Tint& tint, float& depth);
    // The vertices of the last figure have depths of their own.
    void SetUnordered() { currentLayer_->isOrdered = false; }
    void Reset();

    int GetVertexCount() const;
    int GetTriangleCount() const { return GetVertexCount() / 2; }
    bool IsEmpty() const { return GetVertexCount() == 0; }
    bool IsBroken() const { return material->IsBroken(); }

    // Parts that were deleted since they were drawn.
    bool HasDeleted() const;
    void RemoveDeleted();

    const Ref<Material> material, rest;
    std::vector<std::unique_ptr<Layer>> layers;
    int emptyFrames = 0;

    const float DEPTH_SCALE, DEPTH_STEP; // of a vertex's own z, and from figure to figure
    inline static bool DepthStepEnable = true;

private:
    Layer& GetLayer(int layer);

    MeshManager& meshMan_;
    Layer* currentLayer_ = nullptr;
};

} // namespace lumistra
