/*
 * Keeps one list of materials for each image and looks a material up by shader, queue offset and
 * tint, making it when none fits. A drawing context is first turned into name bits and a tint by
 * ShaderBuilder; the bits then lead to a known material or, through GetShader, to a shader for a
 * new one. A material found here counts as used again, while RemoveInvalidMaterials counts its
 * calls since then and drops what has gone unused too long. Materials are disposed before they
 * leave a list, as mesh builders may still hold them.
 */
#include "graphics/backend/MaterialManager.h"

#include "graphics/backend/ShaderManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"

namespace lumistra {

namespace {

// Built only when no shader of that name is registered, since the name is enough to find it.
Ref<const Shader> GetShader(int nameBits) {
    ShaderManager& shaders = ShaderManager::GetInstance();
    Ref<const Shader> shader = shaders.Find(ShaderBuilder::GetName(nameBits));
    if (!shader) shaders.Regist(shader = ShaderBuilder::ToShader(nameBits));
    return shader;
}

// An alpha that tells what the vertices are together: translucent if one of them is, or else invisible, or else opaque.
float GetAlpha(std::span<const ColorF> colors) {
    float alpha = 1;
    for (const ColorF& color : colors) {
        // A translucent colour settles the answer at once; an invisible one is only remembered,
        // because a translucent one may still follow. Without colours the result is 1.
        if (color.a >= ShaderBuilder::VISIBLE && color.a < ShaderBuilder::OPAQUE) return color.a;
        if (color.a < ShaderBuilder::VISIBLE) alpha = color.a;
    }
    return alpha;
}

template <class IsOfShader>
const Ref<Material>* Find(std::span<const Ref<Material>> materials, int renderQueueOffset, const Material::Tint& tint,
                          const IsOfShader& isOfShader) {
    for (const Ref<Material>& material : materials) {
        if (!isOfShader(*material) || material->RenderQueueOffset() != renderQueueOffset || material->GetTint() != tint) continue;
        material->NotAccessFrame = 0;
        return &material;
    }
    return nullptr;
}

void DisposeAll(std::vector<Ref<Material>>& materials) {
    for (const Ref<Material>& material : materials) material->Dispose();
    materials.clear();
}

} // namespace

// Makes an empty list for an image it does not know yet; RemoveInvalidMaterials takes away those
// that stay empty.
MaterialManager::Materials& MaterialManager::MaterialsOf(Ptr<Image> image) {
    return materials_[image ? image->Serial() : 0];
}

const Ref<Material>& MaterialManager::GetMaterial(int nameBits, Ptr<Image> image, int renderQueueOffset,
                                                  const Material::Tint& tint) {
    const auto isOfShader = [nameBits](const Material& material) { return material.GetNameBits() == nameBits; };
    // Comparing bits spares a hit from building the shader's name; only a miss goes on to
    // GetShader.
    const Ref<Material>* const known = Find(MaterialsOf(image), renderQueueOffset, tint, isOfShader);
    return known ? *known : FindOrMake(GetShader(nameBits), image, renderQueueOffset, tint);
}

const Ref<Material>& MaterialManager::GetMaterial(const Ref<const Shader>& shader, Ptr<Image> image, const Material::Tint& tint) {
    ShaderManager& shaders = ShaderManager::GetInstance();
    if (!shaders.Find(shader->name)) shaders.Regist(shader);
    return FindOrMake(shaders.Find(shader->name), image, 0, tint);
}

const Ref<Material>& MaterialManager::GetMaterial(const Material& material, Ptr<Image> image) {
    return FindOrMake(material.GetShader(), image, material.RenderQueueOffset(), material.GetTint());
}

const Ref<Material>& MaterialManager::FindOrMake(const Ref<const Shader>& shader, Ptr<Image> image, int renderQueueOffset,
                                                 const Material::Tint& tint) {
    Materials& materials = MaterialsOf(image);
    const auto isOfShader = [&shader](const Material& material) { return material.GetShader() == shader; };
    if (const Ref<Material>* const known = Find(materials, renderQueueOffset, tint, isOfShader)) return *known;
    // May move the list's elements, which is why a reference given out earlier holds only until
    // the next call.
    materials.push_back(New<Material>(shader, image ? ThisRef(image.Get()) : nullptr, tint));
    materials.back()->SetRenderQueueOffset(renderQueueOffset);
    return materials.back();
}

const Ref<Material>& MaterialManager::GetMaterial(const Graphics& g, Ptr<Image> image, std::span<const ColorF> colors,
                                                  bool clipRegion) {
    return GetMaterial(g, {.image = image, .colors = colors, .alpha = GetAlpha(colors), .clipRegion = clipRegion});
}

const Ref<Material>& MaterialManager::GetMaterial(const Graphics& g, const ShaderBuilder::DrawCall& call) {
    ShaderBuilder shader;
    shader.Init(g, call);
    return GetMaterial(shader.GetNameId(), call.image, g.GetRenderQueue(), shader.GetTint(g, call.image));
}

void MaterialManager::RemoveMaterials(const Image& image) {
    const auto found = materials_.find(image.Serial());
    if (found == materials_.end()) return;
    DisposeAll(found->second);
    materials_.erase(found);
}

void MaterialManager::RemoveInvalidMaterials() {
    constexpr int MOST_PICTURES = 51, MOST_PICTURES_PLAIN = 500; // the second in the image's own colours
    for (auto& [serial, materials] : materials_) {
        const Ref<Image> image = materials.empty() ? nullptr : materials.front()->GetImage();
        // Leaves the list empty, so the loop below has nothing to do and the list itself goes at
        // the end.
        if (image && image->IsDisposed()) DisposeAll(materials);
        for (auto material = materials.begin(); material != materials.end(); ++material) {
            const int most = (*material)->UntiColor() ? MOST_PICTURES_PLAIN : MOST_PICTURES;
            // Raised before it is compared: with a limit of 51, fifty calls without use leave the
            // material at 50, and the next one removes it.
            if (++(*material)->NotAccessFrame < most) continue;
            (*material)->Dispose();
            // Erasing invalidates the iterator, so the loop must end here; the materials behind
            // this one are not counted in this call.
            materials.erase(material);
            break; // at most one of each image in a picture
        }
    }
    std::erase_if(materials_, [](const auto& entry) { return entry.second.empty(); });
}

void MaterialManager::Clear() {
    for (auto& [serial, materials] : materials_) DisposeAll(materials);
    materials_.clear();
}

} // namespace lumistra
