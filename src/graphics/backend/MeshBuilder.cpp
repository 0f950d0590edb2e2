/*
 * Collects quads by layer and tint, gives them depths, and closes the gaps when some are taken
 * out. A figure begins with StartFigure, which steps the depth shared through MeshManager and
 * picks the layer; then AddDepth notes the depth, and AddRoom makes space in the group of the tint
 * and tells an open record. AddQuads hands that space to the caller, while ReadyAddition,
 * AddVertex and AddIndex gather corners first and pass them on through AddCorners. Removals are
 * only marked until UpdateRemoveMesh moves the remaining quads together.
 */
#include "graphics/backend/MeshBuilder.h"

#include "graphics/backend/MeshManager.h"
#include "graphics/backend/MeshRecord.h"

#include <algorithm>

namespace lumistra {

void MeshBuilder::Group::Reset() {
    vertexCount = 0;
    for (const Ref<Range>& range : ranges) range->isDeleted = true; // nobody can take out what comes in its place
    ranges.clear();
    removeIndicies.clear();
}

void MeshBuilder::Group::RemoveIndex(int index) {
    CheckIndex(index, GetIndexCount());
    removeIndicies.push_back(index);
}

bool MeshBuilder::Group::IsAltered() const {
    return !removeIndicies.empty() ||
           std::any_of(ranges.begin(), ranges.end(), [](const Ref<Range>& range) { return range->isDeleted; });
}

void MeshBuilder::Group::UpdateRemoveMesh() {
    if (!IsAltered()) return;
    // Has to come first: it reads the requested indices and the deleted ranges, which the next
    // lines drop.
    const std::vector<int> places = CloseGaps(FindRemovedQuads());
    removeIndicies.clear();
    std::erase_if(ranges, [](const Ref<Range>& range) { return range->isDeleted; });
    MoveRanges(places);
}

std::vector<bool> MeshBuilder::Group::FindRemovedQuads() const {
    std::vector<bool> isRemoved(static_cast<std::size_t>(vertexCount / QUAD));
    // Any index of a quad removes all of it: index 13 gives 13 / 6 = 2, the third quad.
    for (const int index : removeIndicies) isRemoved[index / QUAD_INDICES] = true;
    for (const Ref<Range>& range : ranges) {
        const auto first = isRemoved.begin() + range->start / QUAD_INDICES;
        if (range->isDeleted) std::fill(first, first + range->length / QUAD_INDICES, true);
    }
    return isRemoved;
}

// Moves the quads that stay together. Gives the new place of each old one, and that of the end: {0, 1, 1, 2} where the second of
// three is removed.
std::vector<int> MeshBuilder::Group::CloseGaps(const std::vector<bool>& isRemoved) {
    std::vector<int> places{0};
    for (std::size_t quad = 0; quad < isRemoved.size(); ++quad) {
        places.push_back(places.back() + !isRemoved[quad]);
        const auto from = vertices.begin() + static_cast<int>(quad) * QUAD;
        // A quad never moves to a later place, so going upwards overwrites none that is still to
        // be read.
        if (!isRemoved[quad]) std::copy_n(from, QUAD, vertices.begin() + places[quad] * QUAD);
    }
    vertexCount = places.back() * QUAD;
    return places;
}

void MeshBuilder::Group::MoveRanges(const std::vector<int>& places) {
    const auto placeOf = [&](int index) { return places[index / QUAD_INDICES] * QUAD_INDICES; };
    for (const Ref<Range>& range : ranges) {
        // Taken before start changes. With places {0, 1, 1, 2}, a range of start 6 and length 12
        // ends at places[3] * 6 = 12 and still starts at 6, so its length becomes 6.
        const int end = placeOf(range->start + range->length);
        range->start = placeOf(range->start);
        range->length = end - range->start;
    }
}

MeshBuilder::Group& MeshBuilder::Layer::AddGroup(const Tint& tint) {
    // Groups left over from before the last Reset are used again, and new ones are made only when
    // these run out.
    if (groupCount == static_cast<int>(groups.size())) groups.push_back(std::make_unique<Group>());
    Group& added = *groups[groupCount++];
    added.tint = tint;
    return added;
}

void MeshBuilder::Layer::Reset() {
    for (; groupCount > 0; --groupCount) groups[groupCount - 1]->Reset();
}

namespace {

float DepthScaleOf(const MeshManager& meshMan) {
    constexpr float COARSE = 1024, FINE = 1.5f; // a depth buffer of 16 bits, or of 24, tells two steps apart
    return meshMan.IsLowDepth() || !meshMan.GetOffscreen() ? COARSE : FINE;
}

} // namespace

MeshBuilder::MeshBuilder(MeshManager& meshMan, const Ref<Material>& material, const Ref<Material>& rest)
    : material(material), rest(rest), DEPTH_SCALE(DepthScaleOf(meshMan)), DEPTH_STEP(DEPTH_SCALE * 0.105f), meshMan_(meshMan) {}

// These two are called for every quad of every picture.
inline void MeshBuilder::StartFigure() {
    // The builders of one MeshManager lower the same depth, which orders figures across materials;
    // at the coarse scale a step is 1024 * 0.105 = 107.52.
    if (DepthStepEnable) meshMan_.CurrentDepth -= DEPTH_STEP;
    // Layers are held by pointer, so the remembered one stays valid when the list grows.
    if (!currentLayer_ || currentLayer_->layer != meshMan_.CurrentDepthLayer) {
        currentLayer_ = &GetLayer();
    }
}

inline engine::Vertex* MeshBuilder::AddRoom(int quads, const Tint& tint) {
    Group& group = currentLayer_->GetGroup(tint);
    // The address holds until the group grows again, since that may move its vertices.
    engine::Vertex* const vertices = group.Add(quads * QUAD);
    if (MeshRecord* const record = meshMan_.GetMeshRecord()) {
        const int length = quads * QUAD_INDICES;
        // Counted after the room was added: two quads behind three give 30 indices in all, so the
        // range starts at 30 - 12 = 18.
        record->Add(group, group.GetIndexCount() - length, length);
    }
    return vertices;
}

engine::Vertex* MeshBuilder::AddQuads(int count, const Tint& tint, float& depth) {
    StartFigure();
    depth = std::max(meshMan_.CurrentDepth, 0.0f); // nothing is too near to be seen
    // Must precede AddRoom, which puts a group into use: a groupCount of 0 is how AddDepth knows
    // the first figure.
    currentLayer_->AddDepth(depth);
    return AddRoom(count, tint);
}

void MeshBuilder::ReadyAddition() {
    StartFigure();
    figure_.clear();
    // Drops the corners of a triangle that was left incomplete.
    corners_.clear();
}

void MeshBuilder::AddVertex(float x, float y, float z, float u, float v, const ColorF& color) {
    const float depth = std::max(z * DEPTH_SCALE + meshMan_.CurrentDepth, 0.0f);
    figure_.push_back({x, y, depth, u, v, engine::ToPixel(HasVertexColor() ? color : ColorF())});
}

const engine::Vertex& MeshBuilder::GetCorner(int tris) const {
    const int count = static_cast<int>(figure_.size());
    CheckIndex(tris, count);
    return figure_[tris];
}

void MeshBuilder::AddIndex(int tris) {
    corners_.push_back(GetCorner(tris));
    if (corners_.size() < 3) return;
    // The second triangle, of corners 0, 2 and 3, thus has no area.
    corners_.push_back(corners_.back()); // a triangle is a quad whose last two corners are the same
    AddCorners(corners_);
    corners_.clear();
}

void MeshBuilder::AddCorners(std::span<const engine::Vertex> quad) {
    currentLayer_->AddDepth(quad[0].z);
    std::copy(quad.begin(), quad.end(), AddRoom(1, material->GetTint()));
    // Comes after AddDepth, which would set the mark to true for the first figure of a layer. It
    // then stays false until the layer is reset.
    SetUnordered();
}

void MeshBuilder::AddQuad(std::span<const Vector3D, 4> vertices, float tu, float tv, float tw, float th, const ColorF& color) {
    ReadyAddition();
    AddVertex(vertices[0], tu, tv + th, color);
    AddVertex(vertices[1], tu + tw, tv + th, color);
    AddVertex(vertices[2], tu + tw, tv, color);
    AddVertex(vertices[3], tu, tv, color);
    AddQuadIndicies();
}

void MeshBuilder::AddQuad(const RectangleF& dst, float tu, float tv, float tw, float th, const ColorF& color) {
    const Vector3D corners[] = {
        {dst.left, dst.top, 0}, {dst.right, dst.top, 0}, {dst.right, dst.bottom, 0}, {dst.left, dst.bottom, 0}};
    AddQuad(corners, tu, tv, tw, th, color);
}

Ptr<const MeshBuilder::Mesh> MeshBuilder::ConvertMesh(Ptr<Group> group) {
    if (!group) return nullptr;
    auto& [vertices, indices] = group->mesh;
    // Only the vertices in use, as the group may hold spare room behind them.
    vertices.assign(group->vertices.begin(), group->vertices.begin() + group->vertexCount);
    indices.clear();
    for (std::uint32_t first = 0; first < vertices.size(); first += QUAD) {
        // The quad that begins at vertex 4 gives 4, 5, 6 and 4, 6, 7.
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
    }
    return &group->mesh;
}

Ptr<const MeshBuilder::Mesh> MeshBuilder::ConvertMesh(int layer) const {
    const Ptr<Layer> found = FindLayer(layer);
    return found ? ConvertMesh(*found) : nullptr;
}

Ptr<const MeshBuilder::Mesh> MeshBuilder::GetMesh(int layer) const {
    const Ptr<Layer> found = FindLayer(layer);
    const Ptr<Group> group = found ? found->Current() : nullptr;
    return group ? &group->mesh : nullptr;
}

Ptr<MeshBuilder::Layer> MeshBuilder::FindLayer(int layer) const {
    const auto found = std::find_if(layers.begin(), layers.end(), [layer](const auto& known) { return known->layer == layer; });
    return found == layers.end() ? nullptr : Ptr<Layer>(*found);
}

MeshBuilder::Layer& MeshBuilder::GetLayer() {
    if (const Ptr<Layer> known = FindLayer(meshMan_.CurrentDepthLayer)) return *known;
    layers.push_back(std::make_unique<Layer>());
    layers.back()->layer = meshMan_.CurrentDepthLayer;
    return *layers.back();
}

int MeshBuilder::Layer::GetVertexCount() const {
    int count = 0;
    for (int i = 0; i < groupCount; ++i) count += groups[i]->vertexCount;
    return count;
}

int MeshBuilder::GetVertexCount() const {
    int count = 0;
    for (const auto& layer : layers) count += layer->GetVertexCount();
    return count;
}

bool MeshBuilder::IsAltered() const {
    return std::any_of(layers.begin(), layers.end(), [](const auto& layer) {
        // Groups out of use are asked too, but Reset has left them without ranges and requests.
        return std::any_of(layer->groups.begin(), layer->groups.end(), [](const auto& group) { return group->IsAltered(); });
    });
}

void MeshBuilder::UpdateRemoveMesh() {
    for (const auto& layer : layers) {
        for (const auto& group : layer->groups) group->UpdateRemoveMesh();
    }
}

} // namespace lumistra
