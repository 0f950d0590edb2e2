#pragma once
// The place of an image in an atlas, or a hole that a removed one left.

#include "core/Array.h"
#include "core/Ref.h"
#include "engine/Texture.h"

namespace lumistra {

class Image;
class ImageAtlas;

class AtlasRegion {
public:
    explicit AtlasRegion(Ptr<ImageAtlas> atlas = nullptr) : Atlas(atlas) {}

    void Dispose(); // its image knows it no more
    bool IsValid() const { return Valid; }

    Ptr<ImageAtlas> Atlas;
    Ptr<lumistra::Image> Image;
    int X = 0, Y = 0, Width = 0, Height = 0;
    bool Valid = false; // the pixels are in the atlas
    bool Hint = false;  // placed by, or read from, an earlier packing
    int AlphaType = 0;
    Array<engine::Pixel> Pixels; // while it is moved
};

} // namespace lumistra
