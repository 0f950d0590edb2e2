#pragma once
// The file of a sprite animation, read and written. Knows nothing of drawing, so that the packer of the game's content uses it
// too.

#include "base/Rect.h"
#include "core/Array.h"
#include "graphics/sprite/Sprite.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace lumistra {

class InputStream;

struct SebFile {
    using Layer = std::vector<Sprite>; // keys in the order of their frames; between them pictures slide

    static constexpr int FRAMES = 10000; // an animation has fewer

    int frameCount = 0;
    std::vector<Layer> layers;                        // the lowest first
    std::optional<std::vector<Rect>> pixelRectangles; // around the visible pixels of the first frames

    // Damaged data is a failure.
    static SebFile Read(InputStream& stream);
    static SebFile Read(std::span<const std::uint8_t> data);
    // An animation that the format cannot hold is a failure.
    Bytes Write() const;
};

} // namespace lumistra
