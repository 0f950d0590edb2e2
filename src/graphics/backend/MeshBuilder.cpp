#include "graphics/backend/MeshBuilder.h"

#include "graphics/backend/MeshManager.h"
#include "graphics/backend/MeshRecord.h"

#include <algorithm>

namespace lumistra {

void MeshBuilder::Group::Reset() {
    vertexCount = 0;
    for (const Ref<Range>& range : ranges) range->isDeleted = true; // nobody can take out what comes in its place
    ranges.clear();
}

bool MeshBuilder::Group::HasDeleted() const {
    return std::any_of(ranges.begin(), ranges.end(), [](const Ref<Range>& range) { return range->isDeleted; });
}

void MeshBuilder::Group::RemoveDeleted() {
    int removed = 0;
    for (const Ref<Range>& range : ranges) {
        range->start -= removed;
        if (!range->isDeleted) continue;
        const auto first = vertices.begin() + range->start;
        std::move(first + range->length, vertices.begin() + vertexCount, first);
        vertexCount -= range->length;
        removed += range->length;
    }
    std::erase_if(ranges, [](const Ref<Range>& range) { return range->isDeleted; });
}

MeshBuilder::Group& MeshBuilder::Layer::AddGroup(const Tint& tint) {
    if (groupCount == static_cast<int>(groups.size())) groups.push_back(std::make_unique<Group>());
    Group& added = *groups[static_cast<std::size_t>(groupCount++)];
    added.tint = tint;
    return added;
}

void MeshBuilder::Layer::Reset() {
    for (; groupCount > 0; --groupCount) groups[static_cast<std::size_t>(groupCount - 1)]->Reset();
}

namespace {

float DepthScaleOf(const MeshManager& meshMan) {
    return meshMan.IsLowDepth() || !meshMan.GetOffscreen() ? 1024 : 1.5f;
}

} // namespace

MeshBuilder::MeshBuilder(MeshManager& meshMan, const Ref<Material>& material, const Ref<Material>& rest)
    : material(material), rest(rest), DEPTH_SCALE(DepthScaleOf(meshMan)), DEPTH_STEP(DEPTH_SCALE * 0.105f), meshMan_(meshMan) {}

engine::Vertex* MeshBuilder::AddQuads(int count, const Tint& tint, float& depth) {
    if (DepthStepEnable) meshMan_.CurrentDepth -= DEPTH_STEP;
    depth = std::max(meshMan_.CurrentDepth, 0.0f); // nothing is too near to be seen
    if (!currentLayer_ || currentLayer_->layer != meshMan_.CurrentDepthLayer) {
        currentLayer_ = &GetLayer(meshMan_.CurrentDepthLayer);
    }
    currentLayer_->AddDepth(depth);
    Group& group = currentLayer_->GetGroup(tint);
    if (MeshRecord* const record = meshMan_.GetMeshRecord()) record->Add(group, count * 4);
    return group.Add(count * 4);
}

void MeshBuilder::Reset() {
    for (const auto& layer : layers) layer->Reset();
}

MeshBuilder::Layer& MeshBuilder::GetLayer(int layer) {
    for (const auto& known : layers) {
        if (known->layer == layer) return *known;
    }
    layers.push_back(std::make_unique<Layer>());
    layers.back()->layer = layer;
    return *layers.back();
}

int MeshBuilder::Layer::GetVertexCount() const {
    int count = 0;
    for (int i = 0; i < groupCount; ++i) count += groups[static_cast<std::size_t>(i)]->vertexCount;
    return count;
}

int MeshBuilder::GetVertexCount() const {
    int count = 0;
    for (const auto& layer : layers) count += layer->GetVertexCount();
    return count;
}

bool MeshBuilder::HasDeleted() const {
    return std::any_of(layers.begin(), layers.end(), [](const auto& layer) {
        return std::any_of(layer->groups.begin(), layer->groups.end(), [](const auto& group) { return group->HasDeleted(); });
    });
}

void MeshBuilder::RemoveDeleted() {
    for (const auto& layer : layers) {
        for (const auto& group : layer->groups) group->RemoveDeleted();
    }
}

} // namespace lumistra
