#pragma once
// The bare program that our frames are measured against: it streams the vertices of ten thousand small pictures and draws
// them with one call, straight on the GPU, without anything that a larger program would need.

#include "core/Array.h"
#include "engine/Texture.h"

namespace lumistra::bench {

// What both sides draw: pictures of 16 x 16 pixels, strewn over the window, each from its own part of one texture.
constexpr int PICTURES = 10000, PICTURE_SIZE = 16, TEXTURE_SIZE = 256, WINDOW_WIDTH = 540, WINDOW_HEIGHT = 960;

struct Place {
    int x, y; // in the window, from the lower left corner
    int u, v; // in the texture, likewise
};

constexpr Place PlaceOf(int picture) {
    constexpr int COLUMNS = TEXTURE_SIZE / PICTURE_SIZE;
    return {picture * 37 % (WINDOW_WIDTH - PICTURE_SIZE), picture * 91 % (WINDOW_HEIGHT - PICTURE_SIZE),
            picture % COLUMNS * PICTURE_SIZE, picture / COLUMNS % COLUMNS * PICTURE_SIZE};
}

void OpenWindow(); // unless another measure has done it
Array<engine::Pixel> TexturePixels();

class BareProgram {
public:
    BareProgram(); // in the context of the open window
    void DrawFrame();

private:
    unsigned program_, vertexArray_, vertices_, texture_;
};

// Shows what was drawn and waits until the GPU has really done it.
void WaitForGpu();

} // namespace lumistra::bench
