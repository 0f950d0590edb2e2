/*
 * Gathers figures into one MeshBuilder for each material and draws them later in a settled order.
 * meshList_ owns the builders, sortedMeshList_ lists them by render queue, and layerMeshes_ is the
 * drawing list made from that. BeginMesh empties the builders but keeps them for reuse, EndMesh
 * drops those long unused and makes the list anew, and RenderMesh walks it by depth layers. The
 * list points into the builders, so whatever removes some must rebuild or clear it before the next
 * drawing.
 */
#include "graphics/backend/MeshManager.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "core/Finally.h"
#include "graphics/backend/MeshRecord.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Offscreen.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Profiler.h"

#include <algorithm>
#include <limits>

namespace lumistra {

using engine::Renderer;
using LayerMeshes = std::span<MeshManager::LayerMesh>;

namespace {

constexpr int LAYER_QUEUES = 100000;   // more than any queue
constexpr int MOST_EMPTY_FRAMES = 100; // then a builder goes

// A quicksort, which may exchange meshes of one queue. That order decides how their translucent figures cover each other, so that
// another way of sorting would change pictures.
void SortByQueue(LayerMeshes meshes) {
    while (!meshes.empty()) {
        const int first = meshes.front().queue;
        const auto other = std::find_if(meshes.begin(), meshes.end(), [first](const auto& mesh) { return mesh.queue != first; });
        if (other == meshes.end()) return;
        // The greater of two different queues leaves neither side empty, so each round gets on.
        // With 3000, 2000, 3000 the pivot is 3000: 2000 goes left, and the next round finds only
        // equal ones and returns.
        const int pivot = std::max(first, other->queue);
        const auto middle =
            std::partition(meshes.begin(), meshes.end(), [pivot](const auto& mesh) { return mesh.queue < pivot; });
        SortByQueue({meshes.begin(), middle});
        meshes = {middle, meshes.end()};
    }
}

// Whether each figure of the meshes, in the order in which they are drawn, lies in front of all before it. The depth buffer
// decides nothing then, and the two halves of a material pair come out alike when they are drawn as one.
bool IsInOrder(LayerMeshes meshes) {
    const MeshBuilder::Layer* last = nullptr;
    float nearest = std::numeric_limits<float>::infinity();
    for (const MeshManager::LayerMesh& mesh : meshes) {
        const MeshBuilder::Layer* const layer = mesh.layer.Get();
        // Both halves of a pair share one layer, which counts once when they follow each other. If
        // another layer comes between them, the second half is not nearer than that one and the
        // test fails.
        if (layer == last) continue;
        // The ranges may not even touch: after a layer from 900 to 800, one whose farthest depth
        // is 700 passes and one at 800 does not.
        if (!layer->isOrdered || layer->farthest >= nearest) return false;
        nearest = layer->nearest;
        last = layer;
    }
    return true;
}

bool ShowsMainWindow() {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    const Ref<FormBase> form = forms ? forms->GetTopForm() : nullptr;
    return form && form->CheckMainWindow();
}

// Has its own copy of state, into which each group puts its tint; long groups go to the renderer
// in portions of MAX_VERTICES.
void Draw(const MeshBuilder::Layer& layer, engine::DrawState state) {
    constexpr int PORTION = Renderer::MAX_VERTICES;
    for (int i = 0; i < layer.groupCount; ++i) {
        const MeshBuilder::Group& group = *layer.groups[i];
        group.tint.Apply(state);
        const engine::Vertex* vertex = group.vertices.data();
        for (int left = group.vertexCount; left > 0; left -= PORTION, vertex += PORTION) {
            const int count = std::min(left, PORTION);
            std::copy_n(vertex, count, Renderer::Add(state, count));
        }
    }
}

void LogVertices(const MeshManager::LayerMesh& mesh) {
    const Ref<Image>& image = mesh.material->GetImage();
    const std::string name = image ? image->GetName() : "";
    for (int i = 0; i < mesh.layer->groupCount; ++i) {
        const MeshBuilder::Group& group = *mesh.layer->groups[i];
        for (const engine::Vertex& vertex : std::span(group.vertices).first(group.vertexCount))
            Log::AddLogMesh(name, vertex.x, vertex.y, vertex.z);
    }
}

} // namespace

MeshManager::MeshManager(Graphics& g, Ptr<Offscreen> offscreen, bool dynamic)
    : graphics_(g), offscreen_(offscreen), dynamic_(dynamic) {}
MeshManager::~MeshManager() = default;

// A pair has one builder, kept under the first material but entered in sortedMeshList_ with both,
// so that its layers are listed once for each half. rest counts only when the builder is made;
// later calls for the same material ignore it.
MeshBuilder& MeshManager::GetMeshBuilder(const Ref<Material>& material, const Ref<Material>& rest) {
    std::unique_ptr<MeshBuilder>& builder = meshList_[material.Get()];
    if (!builder) {
        builder = std::make_unique<MeshBuilder>(*this, material, rest);
        Insert(material, builder.get());
        if (rest) Insert(rest, builder.get());
    }
    return *builder;
}

// In front of those with the same queue.
void MeshManager::Insert(const Ref<Material>& material, MeshBuilder* builder) {
    // A material of queue 3000 goes behind those of 2450 but before the 3000s already there, so
    // among equals the newest comes first.
    const auto place = std::find_if(sortedMeshList_.begin(), sortedMeshList_.end(),
                                    [&](const Entry& entry) { return entry.material->RenderQueue() >= material->RenderQueue(); });
    sortedMeshList_.insert(place, {material, builder});
}

template <class Test>
void MeshManager::RemoveBuilders(Test test) {
    // The entries go first, since test reaches the builders through them and meshList_ owns those
    // builders.
    std::erase_if(sortedMeshList_, [&](const Entry& entry) { return test(*entry.builder); });
    if (std::erase_if(meshList_, [&](const auto& entry) { return test(*entry.second); }) > 0) graphics_.ResetRenderCache();
}

void MeshManager::RemoveInvalidMeshes() {
    if (!CheckBrokenMesh()) return;
    RemoveBuilders([](const MeshBuilder& builder) { return builder.IsBroken(); });
    UpdateLayerMeshes();
}

void MeshManager::BeginMesh() {
    RemoveInvalidMeshes();
    layerMeshes_.clear();
    for (const Entry& entry : sortedMeshList_) entry.builder->Reset();
    CurrentDepthLayer = 0;
    frontDepth_ = CurrentDepth = DEPTH_START;
}

void MeshManager::EndMesh() {
    CountEmptyFrames();
    UpdateLayerMeshes();
}

// Once a picture, however often its drawing is flushed. A screen that covers the main one does not make it lose its meshes.
void MeshManager::CountEmptyFrames() {
    // Runs at every flush, ahead of the early return, so that a builder used in a later flush goes
    // back to zero even if an earlier one has counted it as empty.
    for (const Entry& entry : sortedMeshList_) {
        if (!entry.builder->IsEmpty()) entry.builder->emptyFrames = 0;
    }
    if (countedPicture_ == Config::checkCount_ || !ShowsMainWindow()) return;
    countedPicture_ = Config::checkCount_;
    // meshList_ holds the builder of a pair once; sortedMeshList_ would count it twice.
    for (const auto& [material, builder] : meshList_) {
        if (builder->IsEmpty()) ++builder->emptyFrames;
    }
    RemoveBuilders([](const MeshBuilder& builder) { return builder.emptyFrames >= MOST_EMPTY_FRAMES; });
}

// The builders are in the order of their queues already, so that there is something to sort only with several depth layers.
void MeshManager::UpdateLayerMeshes() {
    layerMeshes_.clear();
    bool hasLayers = false;
    for (const Entry& entry : sortedMeshList_) {
        for (const auto& layer : entry.builder->layers) {
            if (layer->IsEmpty()) continue;
            // The depth layer outweighs the queue: 3000 in layer 0 stays 3000, while 2000 in layer
            // 1 becomes 102000 and is drawn later.
            const int queue = entry.material->RenderQueue() + layer->layer * LAYER_QUEUES;
            layerMeshes_.push_back({entry.material.Get(), layer.get(), queue});
            hasLayers = hasLayers || layer->layer != layerMeshes_.front().layer->layer;
        }
    }
    if (hasLayers) SortByQueue(layerMeshes_);
}

void MeshManager::EndAlterRender() {
    for (const auto& [material, builder] : meshList_) builder->UpdateRemoveMesh();
    UpdateLayerMeshes();
}

bool MeshManager::IsEmpty() const {
    return std::all_of(meshList_.begin(), meshList_.end(), [](const auto& entry) { return entry.second->IsEmpty(); });
}

void MeshManager::Clear() {
    // These point into layers that go with the builders.
    layerMeshes_.clear();
    RemoveBuilders([](const MeshBuilder&) { return true; });
}

bool MeshManager::CheckBrokenMesh() const {
    return std::any_of(meshList_.begin(), meshList_.end(), [](const auto& entry) { return entry.second->IsBroken(); });
}

bool MeshManager::AlterStaticMesh() const {
    return std::any_of(meshList_.begin(), meshList_.end(), [](const auto& entry) { return entry.second->IsAltered(); });
}

void MeshManager::RenderMesh(const engine::Matrix4& matrix) {
    if (layerMeshes_.empty()) return;
    const auto sample = Profiler::BeginSample("RenderMesh");
    Renderer::SetMatrix(matrix);
    Renderer::SetDepthRange(0, DEPTH_MAX);
    const Finally restore{[] {
        const engine::View usual;
        Renderer::SetMatrix(usual.matrix);
        Renderer::SetDepthRange(usual.nearest, usual.farthest);
    }};
    // Cuts the list into runs of one depth layer, which UpdateLayerMeshes has put side by side.
    // Each run decides for itself about the depth buffer, so a later layer covers an earlier one
    // whatever their depths.
    for (LayerMeshes left = layerMeshes_; !left.empty();) {
        const auto isOtherLayer = [&](const LayerMesh& mesh) { return mesh.layer->layer != left.front().layer->layer; };
        const auto end = std::find_if(left.begin(), left.end(), isOtherLayer);
        RenderLayer({left.begin(), end});
        left = {end, left.end()};
    }
}

void MeshManager::RenderLayer(LayerMeshes meshes) const {
    const bool isInOrder = IsInOrder(meshes);
    if (!isInOrder) Renderer::ClearDepth();
    const MeshBuilder::Layer* last = nullptr;
    for (const LayerMesh& mesh : meshes) {
        // Without the depth buffer one drawing serves both halves of a pair; with it, each half is
        // drawn with its own material.
        if (!isInOrder || mesh.layer.Get() != last)
            Render(mesh, isInOrder);
        else
            mesh.material->Touch(); // it was drawn with the other half of its pair
        last = mesh.layer.Get();
    }
}

void MeshManager::Render(const LayerMesh& mesh, bool isInOrder) const {
    if (mesh.material->IsBroken()) return;
    engine::DrawState state = mesh.material->GetMaterial();
    if (mesh.material->UseClip()) graphics_.ClipCollected(state);
    if (isInOrder) {
        state.depth = engine::Depth::Off;
        // A clip mark keeps its alpha limits, since they decide which pixels are marked. A shader
        // without name bits keeps them too, as they need not be those of a pair.
        const bool marksClip = state.stencil == engine::Stencil::Mark || state.stencil == engine::Stencil::Unmark;
        const bool isOfCaller = mesh.material->GetNameBits() == Shader::NO_BITS;
        if (!marksClip && !isOfCaller) { // both halves of a pair at once, with all of their pixels
            state.alphaMin = engine::DrawState().alphaMin;
            state.alphaMax = engine::DrawState().alphaMax;
        }
    }
    Draw(*mesh.layer, state);
    mesh.material->Touch();
    if (Log::IsLoggingDrawCall) mesh.material->LogDrawCall();
    if (Log::IsLoggingMesh && offscreen_) LogVertices(mesh);
}

bool MeshManager::IsLowDepth() const {
    const int bits = graphics_.GetDepthBits();
    // Zero bits do not count as low: 16 gives true, 0 and 24 give false.
    return bits > 0 && bits < 17;
}

bool MeshManager::HasLowDepthScaling() const {
    return IsLowDepth() && (!offscreen_ || offscreen_->UseLowDepthScaling());
}

int MeshManager::GetDepthBack() const {
    constexpr int BACK = -DEPTH_MAX / 2;
    return HasLowDepthScaling() ? ToInt(BACK / Offscreen::GetLowDepthScaling()) : BACK; // SetDepth scales it back
}

void MeshManager::SetDepth(int depth, bool back) {
    if (back) depth += GetDepthBack();
    if (HasLowDepthScaling()) depth = ToInt(Offscreen::GetLowDepthScaling() * static_cast<float>(depth));
    // Noted before CurrentDepth changes, so that SetDepthFront can go back to the nearest depth
    // used until now.
    frontDepth_ = std::min(frontDepth_, CurrentDepth);
    // Turns the caller's direction round: without scaling, depth 10 becomes 749990, nearer than
    // the 750000 of depth 0. With back, 10 first becomes -749990 and ends at 1499990, close to the
    // far end.
    CurrentDepth = static_cast<float>(DEPTH_MAX / 2 - depth);
}

void MeshManager::BeginMeshRecord() {
    meshRecord_ = New<MeshRecord>();
}

Ref<MeshRecord> MeshManager::EndMeshRecord() {
    // Closes the record while handing it over, so that GetMeshRecord gives null afterwards; the
    // result is null when none was open.
    return std::exchange(meshRecord_, nullptr);
}

} // namespace lumistra
