// The picture of a frame. The engine calls PostRender, which has the layers drawn where they changed (Offscreen_Layers.cpp). That
// collects their meshes; Submit draws them into the texture, those of both layers in one common order.

#include "app/FormManagerBase.h"
#include "core/Finally.h"
#include "core/IntMath.h"
#include "engine/DebugLog.h"
#include "engine/RenderTexture.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Blur.h"
#include "graphics/screen/Offscreen.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Profiler.h"

#include <algorithm>
#include <utility>

namespace lumistra {

using engine::Matrix4;
using engine::Renderer;

namespace {

// matrix * translation
Matrix4 Translate(Matrix4 matrix, float x, float y, float z) {
    for (std::size_t row = 0; row < matrix.size(); row += 4)
        matrix[row + 3] += matrix[row] * x + matrix[row + 1] * y + matrix[row + 2] * z;
    return matrix;
}

} // namespace

void Offscreen::PostRender() {
    if (!image_ || dispose_ || postRenderLocK_ || isBusy_) return;
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    if (camera_ && forms && forms->IsFormChanging()) return; // its owner may be half made
    postRenderLocK_ = true;
    const Use use(*this);
    const auto sample = Profiler::BeginSample("Offscreen");
    try {
        const engine::TargetScope target(texture_, area_);
        const Changed rendering(rendering_, true);
        const Finally end{[outer = Graphics::GetCurrent()] { Graphics::SetCurrent(outer); }};
        DrawPicture();
    } catch (const std::exception&) {
        if (Config::PRINT) Log::Info(std::current_exception());
        engine::Failures::Report("drawing an offscreen picture");
    }
    for (const Ref<graphics::Blur>& effect : effects_) effect->Apply(*texture_);
}

void Offscreen::DrawPicture() {
    if (std::exchange(clear_, false)) Clear(0, 0, 0, 0);
    if (graDynamics_->GetMeshManager().CheckBrokenMesh()) isEmpty_ = true;
    RepairStatics();
    if (!DrawDynamics()) return KeepPicture();
    if (blur_ && !blurObject_->enabled) {
        blurObject_->enabled = true;
        blurFrame_ = 0;
    }
    Submit();
    PlaceTexts();
}

// Nothing changed. A blur works on the picture for a few more frames, which makes it softer.
void Offscreen::KeepPicture() {
    constexpr int BLURRED_FRAMES = 3;
    if (blur_ && blurObject_->enabled && ++blurFrame_ >= BLURRED_FRAMES) blurObject_->enabled = false;
    for (const Ref<Material>& material : lastRenderMaterials_) material->Touch();
}

// --- Submission

void Offscreen::Submit() {
    CollectMeshes();
    const bool isCopied = staticPicture_.CopyTo(*texture_, area_, meshes_);
    // A single one clears the depths by itself, and may do without them.
    if (const auto& sources = meshes_.Sources(); sources.size() == 1 && !isCopied)
        return sources[0].meshMan->RenderMesh(sources[0].matrix);

    // Each depth layer begins with a fresh depth buffer, but for the first where the copy has brought its depths.
    if (!isCopied) Renderer::ClearDepth();
    int depthLayer = meshes_.FirstDepthLayer();
    meshes_.ForEach([&](const MeshSequence::Source& source, const MeshManager::LayerMesh& mesh) {
        if (std::exchange(depthLayer, mesh.layer->layer) != mesh.layer->layer) Renderer::ClearDepth();
        if (isCopied && staticPicture_.Shows(source, mesh))
            staticPicture_.DrawTies(source, mesh);
        else
            source.meshMan->Render(mesh);
    });
    for (const Ref<Material>& material : lastRenderMaterials_) material->Touch(); // those that only the copy shows, too
}

// Those of both layers, the dynamic one first. Static positions count from the upper edge.
void Offscreen::CollectMeshes() {
    constexpr int LOW_DEPTH = 16;
    auto depth = static_cast<float>(graDynamics_->GetCameraDepth());
    // Also while the bits are not known.
    if (DepthBits <= LOW_DEPTH && useLowDepthScaling_) depth = static_cast<float>(ToInt(lowDepthScaling_ * depth));
    meshes_.Clear();
    meshes_.Add(graDynamics_->GetMeshManager(), Translate(dynamicTransform_, 0, 0, depth));
    const auto height = static_cast<float>(image_->Height());
    for (std::size_t i = 0; graStatics_ && i < graStatics_->GetMeshManagers().size(); ++i) {
        const Matrix4& transform = i < staticTransform_.size() ? staticTransform_[i] : staticTransformGen_;
        if (const auto& meshMan = graStatics_->GetMeshManagers()[i])
            meshes_.Add(*meshMan, Translate(transform, 0, height, depth));
    }
    lastRenderMaterials_.clear();
    for (const MeshSequence::Source& source : meshes_.Sources()) {
        for (const MeshManager::LayerMesh& mesh : source.meshMan->GetLayerMeshes())
            lastRenderMaterials_.push_back(ThisRef(mesh.material.Get()));
    }
}

// Texts and balloons were recorded in the dynamic layer's own coordinates. A blurred picture shows none.
void Offscreen::PlaceTexts() {
    RenderTasks& tasks = image_->GetRenderTasks();
    if (blur_) return tasks.Clear();
    const auto place = [&m = dynamicTransform_](auto& task) {
        const float x = task.X, y = -task.Y;
        task.X = m[0] * x + m[1] * y + m[3];
        task.Y = -(m[4] * x + m[5] * y + m[7]);
    };
    std::ranges::for_each(tasks.texts.Tasks(), place);
    std::ranges::for_each(tasks.balloons.Tasks(), place);
}

} // namespace lumistra
