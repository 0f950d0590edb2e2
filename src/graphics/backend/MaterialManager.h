#pragma once
// All materials, found by what they draw and how: Graphics asks for one before it collects a figure. An image's materials go with
// it.

#include "core/Color.h"
#include "core/Lasting.h"
#include "core/Ref.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/ShaderBuilder.h"

#include <cstdint>
#include <span>
#include <unordered_map>
#include <vector>

namespace lumistra {

class Graphics;

class MaterialManager {
public:
    static MaterialManager& GetInstance() { return Only<MaterialManager>(); }

    // The references hold until the next call. nameBits are those of ShaderBuilder.
    const Ref<Material>& GetMaterial(int nameBits, Ptr<Image> image, int renderQueueOffset, const Material::Tint& tint = {});
    // For a shader of the caller. The first one of its name counts.
    const Ref<Material>& GetMaterial(const Ref<const Shader>& shader, Ptr<Image> image, const Material::Tint& tint = {});
    // The same way of drawing for another image, or for none.
    const Ref<Material>& GetMaterial(const Material& material, Ptr<Image> image);

    // As the context would draw now.
    const Ref<Material>& GetMaterial(const Graphics& g, const ShaderBuilder::DrawCall& call);
    // The same for an image, or for a shape without one; the alpha is that of the colours.
    const Ref<Material>& GetMaterial(const Graphics& g, Ptr<Image> image, std::span<const ColorF> colors, bool clipRegion);
    // Clears what it covers.
    const Ref<Material>& GetMaterial(const Graphics& g, bool clearDepth, bool clearColor, bool clearStencil) {
        return GetMaterial(g, {.clearDepth = clearDepth, .clearColor = clearColor, .clearStencil = clearStencil});
    }

    void RemoveMaterials(const Image& image);
    void RemoveInvalidMaterials(); // those that were not used since many calls of this
    void Clear();

private:
    using Materials = std::vector<Ref<Material>>;
    Materials& MaterialsOf(Ptr<Image> image);
    const Ref<Material>& FindOrMake(const Ref<const Shader>& shader, Ptr<Image> image, int renderQueueOffset,
                                    const Material::Tint& tint);

    std::unordered_map<std::uint64_t, Materials> materials_; // by the image's serial number, 0 without one
};

} // namespace lumistra
