#include "app/ResourceManager.h"

#include "graphics/image/Image.h"

namespace lumistra {

Ptr<Image> ResourceManager::GetImage(int texId) const {
    const auto custom = CustomImages.find(texId);
    if (custom != CustomImages.end() && custom->second && !custom->second->IsDisposed()) return custom->second;
    return (*img)[texId];
}

} // namespace lumistra
