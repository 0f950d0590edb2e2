/*
 * Resets a region to its defaults once its image is detached.
 */
#include "graphics/image/AtlasRegion.h"

#include "graphics/image/ImageAtlas.h"

namespace lumistra {

void AtlasRegion::Dispose() {
    if (Image) ImageAtlas::Detach(*Image);
    *this = AtlasRegion();
}

} // namespace lumistra
