// Draws the two layers, whose meshes are then ready for the picture.

#include "core/Finally.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/screen/Offscreen.h"

#include <algorithm>

namespace lumistra {

// Altering keeps what was drawn before. The picture counts as drawn afterwards, also when the drawing fails.
template <class Drawing>
void Offscreen::Paint(Graphics& layer, int meshId, bool isAltering, const Drawing& draw) {
    Canvas& canvas = Canvas::GetInstance();
    if (&layer == graStatics_.get()) staticPicture_.Forget();
    const auto end = [&] {
        if (isAltering)
            canvas.EndAlterStaticRender(&layer, meshId);
        else
            canvas.EndPaint(&layer, meshId);
        isEmpty_ = false;
    };
    if (isAltering)
        canvas.BeginAlterStaticRender(&layer, meshId);
    else
        canvas.BeginPaint(&layer, meshId);
    if (useDensity_ > 1) layer.Scale(static_cast<float>(useDensity_ * 100));
    try {
        draw();
    } catch (...) {
        end();
        throw;
    }
    end();
}

// False: nothing changed, and the texts of the last picture stay too.
bool Offscreen::DrawDynamics() {
    RenderTasks& tasks = image_->GetRenderTasks();
    tasks.Swap(lastTasks_);
    tasks.Clear();
    bool isChanged = true;
    Paint(*graDynamics_, Canvas::ALL_MESHES, false, [&] {
        if (DynamicRender) isChanged = DynamicRender(*graDynamics_, *this);
    });
    if (!isChanged) tasks.Swap(lastTasks_);
    return isChanged;
}

// A layer that was drawn anew asks for a new picture (isEmpty_). One that was altered shows with the next that is drawn.
void Offscreen::RenderStatics() {
    if (!graStatics_ || dispose_) return;
    if (StaticRedner) Paint(*graStatics_, Canvas::ALL_MESHES, false, [this] { StaticRedner(*graStatics_, *this); });
    staticRenderd_ = isEmpty_ = true;
}
void Offscreen::RenderMultiStatics(int id, const MultiRenderMethod& method) {
    if (!graStatics_ || dispose_) return;
    Paint(*graStatics_, id, false, [&] { method(*graStatics_, *this, id); });
    isEmpty_ = true;
}
void Offscreen::RenderAlterStatics(const RenderMethod& method) {
    if (!graStatics_ || dispose_) return;
    Paint(*graStatics_, Canvas::ALL_MESHES, true, [&] {
        if (method) method(*graStatics_, *this);
    });
}

// The static layer is drawn anew when one of its images is gone.
void Offscreen::RepairStatics() {
    if (!graStatics_) return;
    const auto any = [this](bool (MeshManager::*test)() const) {
        return std::ranges::any_of(graStatics_->GetMeshManagers(),
                                   [test](const auto& meshMan) { return meshMan && (*meshMan.*test)(); });
    };
    if (any(&MeshManager::CheckBrokenMesh)) {
        staticRenderd_ = false;
        isEmpty_ = true;
    }
    if (!staticRenderd_) RenderStatics();
    if (any(&MeshManager::AlterStaticMesh)) {
        const Changed kept(isEmpty_, isEmpty_); // the picture is no newer for it
        RenderAlterStatics(nullptr);
    }
}

} // namespace lumistra
