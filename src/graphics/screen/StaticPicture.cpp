#include "graphics/screen/StaticPicture.h"

#include "graphics/backend/Material.h"
#include "graphics/image/Image.h"
#include "services/Log.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <utility>

namespace lumistra {

using engine::Renderer, engine::RenderTexture;
using LayerMesh = MeshManager::LayerMesh;
using Source = MeshSequence::Source;

namespace {

constexpr int CORNERS = 4; // of a quad

// Calls the work for each quad of a mesh, with the state that it is drawn in.
template <class Work>
void ForQuads(const LayerMesh& mesh, const Work& work) {
    if (mesh.material->IsBroken()) return;
    engine::DrawState state = mesh.material->GetMaterial();
    for (int i = 0; i < mesh.layer->groupCount; ++i) {
        const MeshBuilder::Group& group = *mesh.layer->groups[i];
        group.tint.Apply(state);
        for (int corner = 0; corner < group.vertexCount; corner += CORNERS) work(state, group.vertices.data() + corner);
    }
}

void AddQuad(const engine::DrawState& state, const engine::Vertex* corners) {
    std::copy_n(corners, CORNERS, Renderer::Add(state, CORNERS));
}

Ptr<engine::Texture> TextureOf(const LayerMesh& mesh) {
    const Ref<Image>& image = mesh.material->GetImage();
    return image ? image->GetImage().Get() : nullptr;
}

// Where a quad lies. None: it is slanted.
std::optional<StaticPicture::Figure> FindFigure(const engine::Vertex* corners, const engine::Matrix4& m) {
    StaticPicture::Figure figure;
    for (int i = 0; i < CORNERS; ++i) {
        const auto map = [&m, &corner = corners[i]](std::size_t row) {
            return m[row] * corner.x + m[row + 1] * corner.y + m[row + 2] * corner.z + m[row + 3];
        };
        const float x = map(0), y = map(4), depth = map(8);
        if (i == 0) figure = {depth, x, x, y, y};
        if (depth != figure.depth) return std::nullopt;
        figure = {depth, std::min(x, figure.left), std::max(x, figure.right), std::min(y, figure.bottom),
                  std::max(y, figure.top)};
    }
    return figure;
}

} // namespace

bool StaticPicture::Shows(const Source& source, const LayerMesh& mesh) const {
    if (source.meshMan->IsDynamic() || mesh.layer->layer != look_.depthLayer) return false;
    if (mesh.material->GetShader()->state.depth != engine::Depth::TestAndWrite) return false;
    // Soft edges show what is behind them, and a picture that is drawn beside this one may change.
    const Ptr<engine::Texture> texture = TextureOf(mesh);
    return !texture || (texture->GetFilter() == engine::Filter::Point && !texture->IsRenderTexture());
}

void StaticPicture::FindLook(const Box& area, const MeshSequence& meshes) {
    std::swap(look_, lastLook_);
    look_.area = area;
    look_.depthLayer = meshes.FirstDepthLayer(); // by which Shows goes, below
    look_.places.clear();
    look_.textures.clear();
    for (const Source& source : meshes.Sources()) {
        if (source.meshMan->IsDynamic()) continue;
        look_.places.push_back(source.matrix);
        for (const LayerMesh& mesh : source.meshMan->GetLayerMeshes()) {
            if (const Ptr<engine::Texture> texture = Shows(source, mesh) ? TextureOf(mesh) : nullptr)
                look_.textures.push_back({texture->Serial(), texture->Changes(), texture->GetFilter(), texture->GetWrap()});
        }
    }
}

// Whether a copy looks as if the layer were drawn: all others are drawn later or against the depths, and none clips by shape.
bool StaticPicture::IsPossible(const MeshSequence& meshes) const {
    using engine::Depth;
    int lastQueue = std::numeric_limits<int>::min(), firstCovering = std::numeric_limits<int>::max();
    for (const Source& source : meshes.Sources()) {
        for (const LayerMesh& mesh : source.meshMan->GetLayerMeshes()) {
            const engine::DrawState& state = mesh.material->GetShader()->state;
            if (mesh.material->UseClip() || state.stencil != engine::Stencil::Off) return false;
            if (Shows(source, mesh))
                lastQueue = std::max(lastQueue, mesh.queue);
            else if (state.depth != Depth::TestAndWrite)
                firstCovering = std::min(firstCovering, mesh.queue);
        }
    }
    return lastQueue < firstCovering;
}

// What is drawn over the copy and hides what lies behind it. False: a figure is slanted.
bool StaticPicture::FindDrawn(const MeshSequence& meshes) {
    bool isUpright = true;
    drawn_.clear();
    for (const Source& source : meshes.Sources()) {
        for (const LayerMesh& mesh : source.meshMan->GetLayerMeshes()) {
            if (Shows(source, mesh) || mesh.material->GetShader()->state.depth != engine::Depth::TestAndWrite) continue;
            ForQuads(mesh, [&](const engine::DrawState&, const engine::Vertex* corners) {
                const std::optional<Figure> figure = FindFigure(corners, source.matrix);
                if (figure) drawn_.push_back(*figure);
                isUpright = isUpright && figure;
            });
        }
    }
    std::ranges::sort(drawn_, {}, &Figure::depth);
    return isUpright;
}

// With a new look the layer is drawn as usual. When the look has stayed for a picture, the copy is made, and used from then on.
bool StaticPicture::CopyTo(RenderTexture& target, const Box& area, const MeshSequence& meshes) {
    FindLook(area, meshes);
    const bool isNew = look_.places.empty() || look_ != lastLook_;
    if (isNew) isDrawn_ = false;
    if (isNew || Log::IsLoggingDrawCall || Log::IsLoggingMesh) return false; // developers see the whole layer
    const bool hasGaps = isDrawn_ && !isWhole_;
    if (hasGaps || !IsPossible(meshes) || !FindDrawn(meshes)) return false;
    if (!isDrawn_ || !picture_->IsOnGpu()) Draw(target, meshes);
    if (!isWhole_) return false;
    picture_->CopyAreaTo(target, area);
    return true;
}

// Each figure replaces what is behind it, alpha included: where the foremost one is translucent, the picture is not whole.
void StaticPicture::Draw(const RenderTexture& target, MeshSequence meshes) {
    const int width = target.Width(), height = target.Height();
    if (!picture_ || picture_->Width() != width || picture_->Height() != height) picture_ = New<RenderTexture>(width, height);
    const engine::TargetScope scope(picture_, look_.area);
    Renderer::ClearColor({0, 0, 0, 0});
    Renderer::ClearDepth();
    meshes.ForEach([&](const Source& source, const LayerMesh& mesh) {
        if (!Shows(source, mesh)) return;
        ForQuads(mesh, [](engine::DrawState state, const engine::Vertex* corners) {
            state.blend = engine::Blend::Off;
            AddQuad(state, corners);
        });
    });
    const auto isCovered = [](const engine::Pixel& pixel) { return pixel.a == 255; };
    isWhole_ = std::ranges::all_of(Renderer::Read(look_.area), isCovered);
    isDrawn_ = true;
    if (!isWhole_) picture_.Reset();
}

void StaticPicture::DrawTies(const Source& source, const LayerMesh& mesh) {
    ForQuads(mesh, [&](const engine::DrawState& state, const engine::Vertex* corners) {
        const std::optional<Figure> figure = FindFigure(corners, source.matrix);
        if (figure && !IsTie(*figure)) return;
        AddQuad(state, corners);
        if (figure) drawn_.insert(std::ranges::upper_bound(drawn_, figure->depth, {}, &Figure::depth), *figure);
    });
}

bool StaticPicture::IsTie(const Figure& figure) const {
    constexpr float STEP = 0.25f; // more than one of the depth buffer
    const auto first = std::ranges::lower_bound(drawn_, figure.depth - STEP, {}, &Figure::depth);
    const auto end = std::ranges::upper_bound(first, drawn_.end(), figure.depth + STEP, {}, &Figure::depth);
    return std::any_of(first, end, [&](const Figure& other) {
        return figure.left < other.right && other.left < figure.right && figure.bottom < other.top && other.bottom < figure.top;
    });
}

} // namespace lumistra
