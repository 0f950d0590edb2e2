#pragma once
// The meshes of several MeshManagers in the order in which an Offscreen draws them into one picture: by depth layer and render
// queue, which LayerMesh::queue joins, and of equal ones those of the first manager first.

#include "core/Ref.h"
#include "engine/Renderer.h"
#include "graphics/backend/MeshManager.h"
#include "services/Profiler.h"

#include <vector>

namespace lumistra {

class MeshSequence {
public:
    struct Source {
        Ptr<MeshManager> meshMan;
        engine::Matrix4 matrix; // takes its positions to the picture
        std::size_t next = 0;   // of its meshes

        bool HasNext() const { return next < meshMan->GetLayerMeshes().size(); }
        const MeshManager::LayerMesh& Next() const { return meshMan->GetLayerMeshes()[next]; }
    };

    void Clear() { sources_.clear(); }
    void Add(MeshManager& meshMan, const engine::Matrix4& matrix);
    const std::vector<Source>& Sources() const { return sources_; } // those with meshes

    int FirstDepthLayer() const;
    // Gives each to the work, with its source, when the renderer is ready to draw it.
    template <class Work>
    void ForEach(const Work& work) {
        for (Source& source : sources_) source.next = 0;
        engine::Renderer::SetDepthRange(0, MeshManager::DEPTH_MAX);
        while (const Ptr<Source> source = NextSource()) {
            const auto sample = Profiler::BeginSample("DrawMesh");
            engine::Renderer::SetMatrix(source->matrix);
            for (const int queue = source->Next().queue; source->HasNext() && source->Next().queue == queue; ++source->next)
                work(*source, source->Next());
        }
    }

private:
    Ptr<Source> NextSource();

    std::vector<Source> sources_;
};

} // namespace lumistra
