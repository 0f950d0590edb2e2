#pragma once
// Draws later, and all together, what a Graphics collects for its target. Graphics asks it for the MeshBuilder of a material and
// adds its figures there; this one hands them to the renderer in the order of depth layers, render queues and materials, against
// a depth buffer.
//
// Between BeginMesh and EndMesh figures are added; RenderMesh then draws them, as often as wanted. A layer that is kept is
// altered without BeginMesh, and EndAlterRender takes the place of EndMesh.

#include "core/Ref.h"
#include "engine/Renderer.h"
#include "graphics/backend/MeshBuilder.h"

#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

namespace lumistra {

class Graphics;
class MeshRecord;
class Offscreen;

class MeshManager {
public:
    // Depths go from 0, the nearest, to this.
    static constexpr int DEPTH_MAX = 1500000;

    MeshManager(Graphics& g, Ptr<Offscreen> offscreen, bool dynamic);
    ~MeshManager();
    std::unique_ptr<MeshManager> MakeSibling() const { // another one for the same target
        return std::make_unique<MeshManager>(graphics_, offscreen_, dynamic_);
    }

    // rest is the second half of a material pair, for the pixels that the first leaves out.
    MeshBuilder& GetMeshBuilder(const Ref<Material>& material, const Ref<Material>& rest = nullptr);

    void BeginMesh();
    void RemoveInvalidMeshes(); // those that cannot be drawn any more
    void EndMesh();
    void UpdateLayerMeshes(); // for what was added since
    void EndAlterRender();
    bool IsEmpty() const;
    void Clear();

    // The matrix takes the collected positions to target pixels from the lower left corner.
    void RenderMesh(const engine::Matrix4& matrix);
    void RenderMeshGL(const engine::Matrix4& /*matrix*/) { RenderMesh(engine::View().matrix); } // positions are target pixels

    // What RenderMesh draws, in its order, for targets that join several managers.
    struct LayerMesh {
        Ptr<Material> material;
        Ptr<const MeshBuilder::Layer> layer;
        int queue = 0;
    };
    std::span<const LayerMesh> GetLayerMeshes() const { return layerMeshes_; }
    // Draws against the depth buffer as it is, with the renderer's present matrix and the depths 0 to DEPTH_MAX; isInOrder
    // tells that the depth buffer is not needed.
    void Render(const LayerMesh& mesh, bool isInOrder = false) const;
    // Something that was collected cannot be drawn any more.
    bool CheckBrokenMesh() const;
    // Something was taken out of the layer and still shows.
    bool AlterStaticMesh() const;

    // The callers' depths run the other way than those above: greater ones are nearer. Those with back lie behind all others.
    void SetDepth(int depth, bool back);
    void SetDepthFront() { CurrentDepth = std::min(CurrentDepth, frontDepth_); } // as near as anything so far
    int GetDepthBack() const;
    static constexpr int GetDepthMin() { return 1 - DEPTH_MAX / 2; }
    static constexpr int GetDepthMax() { return DEPTH_MAX / 2; }
    float CurrentDepth = DEPTH_START;
    int CurrentDepthLayer = 0;
    void SetDepthLayer(int layer) { CurrentDepthLayer = layer; }
    int GetDepthLayer() const { return CurrentDepthLayer; }

    void BeginMeshRecord();
    Ref<MeshRecord> EndMeshRecord();
    MeshRecord* GetMeshRecord() const { return meshRecord_.Get(); }

    Graphics& GetGraphics() const { return graphics_; }
    const Ptr<Offscreen>& GetOffscreen() const { return offscreen_; }
    bool IsDynamic() const { return dynamic_; } // false: the layer that an offscreen picture keeps
    bool IsLowDepth() const;                    // the depth buffer is known to have fewer than 17 bits

private:
    static constexpr float DEPTH_START = DEPTH_MAX - 1024;

    struct Entry {
        Ref<Material> material;
        MeshBuilder* builder;
    };

    void Insert(const Ref<Material>& material, MeshBuilder* builder);
    template <class Test>
    void RemoveBuilders(Test test);
    void CountEmptyFrames();
    void RenderLayer(std::span<LayerMesh> meshes) const;
    bool HasLowDepthScaling() const;

    Graphics& graphics_;
    const Ptr<Offscreen> offscreen_;
    const bool dynamic_;
    std::unordered_map<const Material*, std::unique_ptr<MeshBuilder>> meshList_;
    std::vector<Entry> sortedMeshList_; // by render queue
    std::vector<LayerMesh> layerMeshes_;
    Ref<MeshRecord> meshRecord_;
    float frontDepth_ = DEPTH_START; // the nearest so far
    int countedPicture_ = -1;        // in which CountEmptyFrames looked last
};

} // namespace lumistra
