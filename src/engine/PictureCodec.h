#pragma once
// PNG and JPEG pictures as pixels, and pixels as PNG. A file's first row is the top one, a picture's the bottom one.

#include "core/Array.h"
#include "engine/Texture.h"

#include <cstdint>
#include <optional>
#include <span>

namespace lumistra::engine {

struct Picture {
    int width = 0, height = 0;
    Array<Pixel> pixels; // bottom row first
    bool hasAlpha = false;
};

// None when the bytes are no sound PNG or JPEG, or one larger than 16384 pixels a side.
std::optional<Picture> DecodePicture(std::span<const std::uint8_t> file);
Bytes EncodePng(const Picture& picture);

} // namespace lumistra::engine
