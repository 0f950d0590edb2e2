#include "graphics/backend/Material.h"

#include "graphics/backend/ShaderBuilder.h"
#include "graphics/image/Image.h"
#include "services/Config.h"

namespace lumistra {

Material::Material(int nameBits, const Ref<Image>& image, int renderQueueOffset)
    : nameBits_(nameBits), image_(image), renderQueueOffset_(renderQueueOffset),
      renderQueue_(ShaderBuilder::GetRenderQueue(nameBits) + renderQueueOffset) {}

bool Material::UseClip() const {
    return nameBits_ & ShaderBuilder::NAMEBIT_USECLIP;
}

engine::DrawState Material::GetState() const {
    engine::DrawState state = ShaderBuilder::GetState(nameBits_);
    if (image_) state.texture = image_->GetImage().Get();
    return state;
}

bool Material::IsBroken() const {
    return isDisposed_ || (image_ && image_->IsDisposed());
}

void Material::Touch() {
    if (image_) image_->Stamp(Config::checkCount_);
}

} // namespace lumistra
