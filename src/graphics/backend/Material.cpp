/*
 * Joins a shader, an image and a tint into the state the renderer draws with, and tells when that
 * can no longer be drawn.
 */
#include "graphics/backend/Material.h"

#include "graphics/image/Image.h"
#include "services/Config.h"
#include "services/Log.h"

namespace lumistra {

Material::Material(const Ref<const Shader>& shader, const Ref<Image>& image, const Tint& tint)
    : shader_(shader), image_(image), tint_(tint) {}

engine::DrawState Material::GetMaterial() {
    isDisposed_ = false;
    engine::DrawState state = shader_->state;
    if (image_) state.texture = image_->GetImage().Get();
    tint_.Apply(state);
    return state;
}

// GetMaterial takes back only the material's own mark, so one whose image is disposed stays
// broken.
bool Material::IsBroken() const {
    return isDisposed_ || (image_ && image_->IsDisposed());
}

// Restarts the count by which RemoveInvalidMaterials finds what is unused.
void Material::Touch() {
    NotAccessFrame = 0;
    if (image_) image_->Stamp(Config::checkCount_);
}

void Material::LogDrawCall() const {
    std::string name = std::to_string(RenderQueue()) + " " + shader_->name;
    if (image_) name += " : " + (image_->GetName().empty() ? "unknown" : image_->GetName());
    Log::AddLogDrawCall(name, 1);
}

} // namespace lumistra
