#pragma once
// Saves an Offscreen the drawing of its static layer: a picture of what that looks like by itself, its colours and depths. It is
// made as soon as neither the layer nor its place has changed for a frame, and is copied instead of drawn until they do. All else
// is drawn over the copy, against its depths: what moves, and what is translucent or has soft edges.

#include "core/Ref.h"
#include "engine/RenderTexture.h"
#include "graphics/screen/MeshSequence.h"

#include <cstdint>
#include <vector>

namespace lumistra {

class StaticPicture {
public:
    // Covers an area of the target with it. False: there is none, or something else would show through.
    bool CopyTo(engine::RenderTexture& target, const Box& area, const MeshSequence& meshes);
    void Forget() { look_.places.clear(); } // the layer was drawn anew: the next look differs

    // Whether a mesh is in the picture. Translucent ones are not: they also cover what moves behind them.
    bool Shows(const MeshSequence::Source& source, const MeshManager::LayerMesh& mesh) const;
    // At equal depths the figure drawn last shows. Those of the copy came too early for that: draws again the ones of such a
    // mesh that are as near as something drawn since.
    void DrawTies(const MeshSequence::Source& source, const MeshManager::LayerMesh& mesh);

    // A quad's depth, and its box in target pixels.
    struct Figure {
        float depth, left, right, bottom, top;
    };

private:
    // What the picture depends on, besides the meshes.
    struct Look {
        struct Texture {
            std::uint64_t serial;
            int changes;
            engine::Filter filter;
            engine::Wrap wrap;

            friend bool operator==(const Texture&, const Texture&) = default;
        };
        Box area;
        int depthLayer = 0; // the one that is drawn first
        std::vector<engine::Matrix4> places;
        std::vector<Texture> textures;

        friend bool operator==(const Look&, const Look&) = default;
    };

    void FindLook(const Box& area, const MeshSequence& meshes);
    bool IsPossible(const MeshSequence& meshes) const;
    bool FindDrawn(const MeshSequence& meshes);
    bool IsTie(const Figure& figure) const;
    void Draw(const engine::RenderTexture& target, MeshSequence meshes);

    Look look_, lastLook_;
    std::vector<Figure> drawn_; // over the copy, by depth
    Ref<engine::RenderTexture> picture_;
    bool isDrawn_ = false; // the picture was made for the present look, even if it has gaps
    bool isWhole_ = false; // every pixel of the area is covered
};

} // namespace lumistra
