#pragma once
// Base of tests that draw: a window of 90 x 160 pixels, opened once for the test program, and short ways to draw and look.

#include "core/Array.h"
#include "engine/RenderTexture.h"
#include "engine/Renderer.h"
#include "engine/Window.h"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

namespace lumistra::engine {

class DrawingTest : public testing::Test {
protected:
    void SetUp() override {
        if (!Window::IsOpen()) Window::Open("test", 90, 160);
        Window::BeginPicture();
    }

    void TearDown() override { EXPECT_EQ(glGetError(), static_cast<GLenum>(GL_NO_ERROR)); }

    // A rectangle in target pixels that shows a part of the texture, given in texture pixels.
    static void Draw(const DrawState& state, const Box& place, const Box& part = {0, 0, 1, 1}, Pixel color = {255, 255, 255, 255},
                     float z = 0) {
        const float width = state.texture ? state.texture->Width() : 1, height = state.texture ? state.texture->Height() : 1;
        const float left = part.x / width, right = part.Right() / width;
        const float bottom = part.y / height, top = part.Bottom() / height;
        Vertex* const corner = Renderer::Add(state, 4);
        corner[0] = {float(place.x), float(place.y), z, left, bottom, color};
        corner[1] = {float(place.Right()), float(place.y), z, right, bottom, color};
        corner[2] = {float(place.Right()), float(place.Bottom()), z, right, top, color};
        corner[3] = {float(place.x), float(place.Bottom()), z, left, top, color};
    }

    static Pixel PixelAt(int x, int y) { return Renderer::Read({x, y, 1, 1})[0]; }
};

inline void PrintTo(const Pixel& pixel, std::ostream* out) {
    *out << "(" << int(pixel.r) << ", " << int(pixel.g) << ", " << int(pixel.b) << ", " << int(pixel.a) << ")";
}

inline void PrintTo(const Array<Pixel>& pixels, std::ostream* out) {
    for (const Pixel& pixel : pixels) PrintTo(pixel, out);
}

} // namespace lumistra::engine
