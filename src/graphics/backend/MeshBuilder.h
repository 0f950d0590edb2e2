#pragma once
// The figures that are to be drawn with one material. Graphics adds them through a Brush while a picture is made; the
// MeshManager, which has one builder for each material, draws them at its end. Every figure consists of quads, and each lies one
// step nearer than the one before, so that the depth test brings back the order of drawing between different materials.

#include "base/Vector3D.h"
#include "core/Color.h"
#include "core/Ref.h"
#include "engine/Renderer.h"
#include "graphics/backend/Material.h"
#include "graphics/context/Rectangle.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <utility>
#include <vector>

namespace lumistra {

class MeshManager;

class MeshBuilder {
    static constexpr int QUAD = 4, QUAD_INDICES = 6;

public:
    using Tint = Material::Tint;

    // Figures as triangles, for callers who draw them by themselves: see Renderer::AddTriangles. Their depths are those of
    // MeshManager.
    struct Mesh {
        std::vector<engine::Vertex> vertices; // four for each quad
        std::vector<std::uint32_t> indices;
    };

    // A part of a group that was drawn under a record, and can be taken out again. It counts indices, six for each quad.
    struct Range {
        int start, length;
        bool isDeleted = false;
    };

    // Vertices of one tint, in the order of drawing.
    struct Group {
        std::vector<engine::Vertex> vertices; // the first vertexCount of them
        int vertexCount = 0;
        Tint tint;
        std::vector<Ref<Range>> ranges;  // that somebody may still take out
        std::vector<int> removeIndicies; // what RemoveIndex asked for since the last UpdateRemoveMesh
        Mesh mesh;                       // as it was converted last

        engine::Vertex* Add(int count) {
            const std::size_t needed = static_cast<std::size_t>(vertexCount + count);
            if (needed > vertices.size()) vertices.resize(needed + needed / 2);
            return vertices.data() + std::exchange(vertexCount, static_cast<int>(needed));
        }
        int GetIndexCount() const { return vertexCount / QUAD * QUAD_INDICES; }
        void Reset();

        void RemoveIndex(int index); // and the whole quad to which it belongs, with the next UpdateRemoveMesh
        bool IsAltered() const;      // something was taken out since the last one
        void UpdateRemoveMesh();

    private:
        std::vector<bool> FindRemovedQuads() const;
        std::vector<int> CloseGaps(const std::vector<bool>& isRemoved);
        void MoveRanges(const std::vector<int>& places);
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
        int GetIndexCount() const { return GetVertexCount() / QUAD * QUAD_INDICES; }
        bool IsEmpty() const { return GetVertexCount() == 0; }
        Ptr<Group> Current() const { return groupCount > 0 ? groups[groupCount - 1].get() : nullptr; }
        Group& GetGroup(const Tint& tint) {
            const Ptr<Group> last = Current();
            return last && last->tint == tint ? *last : AddGroup(tint);
        }
        Group& AddGroup(const Tint& tint);
        void AddDepth(float depth) {
            if (groupCount == 0) farthest = nearest = depth; // the first one since Reset
            isOrdered = groupCount == 0 || (isOrdered && depth <= nearest);
            farthest = depth > farthest ? depth : farthest;
            nearest = depth < nearest ? depth : nearest;
        }
        void Reset();
    };

    // Of an image with opaque and translucent pixels, material draws the opaque ones and rest the others. Else there is no rest.
    MeshBuilder(MeshManager& meshMan, const Ref<Material>& material, const Ref<Material>& rest);

    // Starts a figure: room for four vertices for each quad, in a circle around it, and the depth that they get.
    engine::Vertex* AddQuads(int count, const Tint& tint, float& depth);

    // The same in steps, for callers with vertices of their own: first ReadyAddition, then each vertex of the figure, then its
    // triangles, whose indices count from the figure's first vertex. Greater z lie farther.
    void ReadyAddition();
    // Room for so many more vertices; may be left out.
    void CheckAndExpand(int add) { figure_.reserve(figure_.size() + static_cast<std::size_t>(add)); }
    void AddVertex(float x, float y, float z, float u, float v, const ColorF& color);
    void AddVertex(float x, float y, float z, const ColorF& color) { AddVertex(x, y, z, 0, 0, color); }
    void AddVertex(const Vector3D& position, float u, float v, const ColorF& color) {
        AddVertex(position.x_, position.y_, position.z_, u, v, color);
    }
    void AddVertex(const Vector3D& position, const ColorF& color) { AddVertex(position, 0, 0, color); }
    void AddIndex(int tris);
    void AddIndicies(std::span<const int> tris) {
        std::for_each(tris.begin(), tris.end(), [this](int i) { AddIndex(i); });
    }
    void AddTriangleIndicies() { AddIndicies(std::array{0, 1, 2}); }
    void AddQuadIndicies() { AddCorners({{GetCorner(0), GetCorner(1), GetCorner(2), GetCorner(3)}}); }
    // A whole figure of four corners, the last of which shows the texture at tu, tv, and the second the far end of it.
    void AddQuad(std::span<const Vector3D, 4> vertices, float tu, float tv, float tw, float th, const ColorF& color = {});
    void AddQuad(const RectangleF& dst, float tu, float tv, float tw, float th, const ColorF& color = {});

    Layer& GetLayer(); // in which figures are drawn now; made when needed
    // The last group of a layer as triangles, or none. GetMesh leaves it as it was converted before.
    static Ptr<const Mesh> ConvertMesh(Ptr<Group> group);
    static Ptr<const Mesh> ConvertMesh(const Layer& layer) { return ConvertMesh(layer.Current()); }
    Ptr<const Mesh> ConvertMesh(int layer) const;
    Ptr<const Mesh> GetMesh(int layer) const;

    // The vertices of the last figure have depths of their own.
    void SetUnordered() { currentLayer_->isOrdered = false; }
    void Reset() {
        for (const auto& layer : layers) layer->Reset();
    }

    int GetVertexCount() const;
    int GetTriangleCount() const { return GetVertexCount() / 2; }
    bool IsEmpty() const { return GetVertexCount() == 0; }
    bool IsBroken() const { return material->IsBroken() || (rest && rest->IsBroken()); }
    bool HasVertexColor() const { return !material->UntiColor(); }

    bool IsAltered() const; // one of its groups is
    void UpdateRemoveMesh();

    const Ref<Material> material, rest;
    std::vector<std::unique_ptr<Layer>> layers;
    int emptyFrames = 0; // pictures since it was last used

    const float DEPTH_SCALE, DEPTH_STEP; // of a vertex's own z, and from figure to figure
    inline static bool DepthStepEnable = true;

private:
    Ptr<Layer> FindLayer(int layer) const;
    void StartFigure();
    engine::Vertex* AddRoom(int quads, const Tint& tint);
    const engine::Vertex& GetCorner(int tris) const;
    void AddCorners(std::span<const engine::Vertex> quad);

    MeshManager& meshMan_;
    Ptr<Layer> currentLayer_;
    std::vector<engine::Vertex> figure_;  // that is being added in steps
    std::vector<engine::Vertex> corners_; // of its last triangle, which is not complete
};

} // namespace lumistra
