#include "graphics/screen/Offscreen.h"

#include "graphics/backend/MeshManager.h"
#include "graphics/context/Graphics.h"

namespace lumistra {

Offscreen::Offscreen(const Ref<Image>& image) : image_(image), graDynamics_(std::make_unique<Graphics>(this, true)) {}
Offscreen::~Offscreen() = default;

void Offscreen::Flush() {
    MeshManager& meshMan = graDynamics_->GetMeshManager();
    meshMan.EndMesh();
    meshMan.RenderMesh(dynamicTransform_);
    meshMan.BeginMesh();
}

} // namespace lumistra
