#pragma once
// All materials, found by what they draw and how. An image's materials go with it.

#include "graphics/backend/Material.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

namespace lumistra {

class MaterialManager {
public:
    static MaterialManager& GetInstance();

    const Ref<Material>& GetMaterial(int nameBits, Ptr<Image> image, int renderQueueOffset);
    // The same way of drawing for another image, or for none.
    const Ref<Material>& GetMaterial(const Material& material, Ptr<Image> image);

    void RemoveMaterials(const Image& image);
    void Clear();

private:
    std::unordered_map<std::uint64_t, std::vector<Ref<Material>>> materials_; // by the image's serial number, 0 without one
};

} // namespace lumistra
