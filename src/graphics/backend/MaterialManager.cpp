#include "graphics/backend/MaterialManager.h"

#include "graphics/image/Image.h"

namespace lumistra {

MaterialManager& MaterialManager::GetInstance() {
    static MaterialManager& instance = *new MaterialManager;
    return instance;
}

const Ref<Material>& MaterialManager::GetMaterial(int nameBits, Ptr<Image> image, int renderQueueOffset) {
    std::vector<Ref<Material>>& materials = materials_[image ? image->Serial() : 0];
    for (const Ref<Material>& material : materials) {
        if (material->GetNameBits() == nameBits && material->RenderQueueOffset() == renderQueueOffset) return material;
    }
    return materials.emplace_back(New<Material>(nameBits, image ? ThisRef(image.Get()) : nullptr, renderQueueOffset));
}

const Ref<Material>& MaterialManager::GetMaterial(const Material& material, Ptr<Image> image) {
    return GetMaterial(material.GetNameBits(), image, material.RenderQueueOffset());
}

void MaterialManager::RemoveMaterials(const Image& image) {
    const auto found = materials_.find(image.Serial());
    if (found == materials_.end()) return;
    for (const Ref<Material>& material : found->second) material->Dispose();
    materials_.erase(found);
}

void MaterialManager::Clear() {
    for (const auto& [serial, materials] : materials_) {
        for (const Ref<Material>& material : materials) material->Dispose();
    }
    materials_.clear();
}

} // namespace lumistra
