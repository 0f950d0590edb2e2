/*
 * Draws the reference frame with plain OpenGL ES calls and supplies the window, the texture's
 * pixels and the wait for the GPU that other measures share. The constructor prepares what stays
 * the same, which is the shaders, the vertex layout, the indices and the texture. DrawFrame then
 * writes only the vertices anew, draws them all in one call, swaps and waits. The window's context
 * must be current for the constructor and for each frame.
 */
#include "benchmarks/engine/BareProgram.h"

#include "engine/Window.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <cstddef>
#include <cstdint>
#include <vector>

namespace lumistra::bench {

namespace {

// The constructor of BareProgram describes this layout to the GPU, with the color as four bytes,
// so a change here needs one there.
struct Corner {
    float x, y, u, v;
    engine::Pixel color;
};

// Turns window pixels into the GPU's range from -1 to 1. With a width of 540 the scale is 2 / 540,
// so x = 0 becomes -1, 270 becomes 0 and 540 becomes 1.
constexpr const char* VERTEX_SHADER = R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 color;
uniform vec2 scale;
out vec2 texturePlace;
out vec4 tint;
void main() {
    gl_Position = vec4(position * scale - 1.0, 0.0, 1.0);
    texturePlace = place;
    tint = color;
})";

// The sampler is never set, so it keeps its initial value 0 and reads from texture unit 0, where
// DrawFrame binds the texture.
constexpr const char* FRAGMENT_SHADER = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
in highp vec2 texturePlace;
in vec4 tint;
out vec4 pixel;
void main() {
    pixel = texture(picture, texturePlace) * tint;
})";

unsigned MakeProgram() {
    const unsigned program = glCreateProgram();
    for (const auto& [kind, text] : {std::pair{GL_VERTEX_SHADER, VERTEX_SHADER}, {GL_FRAGMENT_SHADER, FRAGMENT_SHADER}}) {
        const unsigned shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }
    glLinkProgram(program);
    // glUniform2f acts on the program in use, so this must come before it.
    glUseProgram(program);
    glUniform2f(glGetUniformLocation(program, "scale"), 2.0f / WINDOW_WIDTH, 2.0f / WINDOW_HEIGHT);
    return program;
}

} // namespace

void OpenWindow() {
    if (!engine::Window::IsOpen()) engine::Window::Open("measures", WINDOW_WIDTH, WINDOW_HEIGHT);
}

// Starts from the same number each time, so each side gets the same picture. The unsigned product
// wraps around at 32 bits, which is well defined. The first pixel comes from 1015568748, or
// 0x3C88596C, and is {60, 136, 89, 200}. The last part is kept at 128 or more, so no pixel is
// invisible.
Array<engine::Pixel> TexturePixels() {
    Array<engine::Pixel> pixels(TEXTURE_SIZE * TEXTURE_SIZE);
    std::uint32_t noise = 1;
    for (engine::Pixel& pixel : pixels) {
        noise = noise * 1664525 + 1013904223;
        const auto part = [noise](int shift) { return static_cast<std::uint8_t>(noise >> shift); };
        pixel = {part(24), part(16), part(8), static_cast<std::uint8_t>(part(20) | 128)};
    }
    return pixels;
}

BareProgram::BareProgram() : program_(MakeProgram()) {
    glGenVertexArrays(1, &vertexArray_);
    glBindVertexArray(vertexArray_);
    glGenBuffers(1, &vertices_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    const auto offset = [](std::size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    // Each of these calls ties its attribute to the buffer bound at that moment, so vertices_ must
    // be bound before them. The vertex array remembers it all for DrawFrame.
    glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Corner), offset(offsetof(Corner, x)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Corner), offset(offsetof(Corner, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Corner), offset(offsetof(Corner, color)));
    for (const unsigned attribute : {0, 1, 2}) glEnableVertexAttribArray(attribute);

    std::vector<std::uint16_t> indices;
    // Two triangles for each picture: the second one gets 4, 5, 6 and 4, 6, 7. The highest index
    // is 39999. Sixteen bits reach 65535, so there is room for 16384 pictures at most.
    for (int quad = 0; quad < PICTURES * 4; quad += 4) {
        for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<std::uint16_t>(quad + corner));
    }
    unsigned buffer;
    glGenBuffers(1, &buffer);
    // The vertex array keeps this binding too, so DrawFrame gets the indices by binding the vertex
    // array alone.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 2), indices.data(), GL_STATIC_DRAW);

    glGenTextures(1, &texture_);
    glBindTexture(GL_TEXTURE_2D, texture_);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, TEXTURE_SIZE, TEXTURE_SIZE);
    // Other code in this context may have left a row length behind; 0 means that the rows follow
    // each other without gaps.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, TEXTURE_SIZE, TEXTURE_SIZE, GL_RGBA, GL_UNSIGNED_BYTE, TexturePixels().data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
}

// Sets all the state it relies on in each frame, since the other side of the measure draws in the
// same context and leaves its own state behind.
void BareProgram::DrawFrame() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, WINDOW_WIDTH, WINDOW_HEIGHT);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_STENCIL_TEST);
    glColorMask(true, true, true, true);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);

    glUseProgram(program_);
    glBindVertexArray(vertexArray_);
    glBindTexture(GL_TEXTURE_2D, texture_);
    glBindSampler(0, 0);
    glEnable(GL_BLEND);
    glBlendEquation(GL_FUNC_ADD);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

    constexpr GLsizeiptr LENGTH = PICTURES * 4 * sizeof(Corner);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    // Giving the buffer new storage lets the GPU go on reading the old one. That is why the
    // mapping below can do without synchronization.
    glBufferData(GL_ARRAY_BUFFER, LENGTH, nullptr, GL_STREAM_DRAW);
    auto* corner = static_cast<Corner*>(glMapBufferRange(
        GL_ARRAY_BUFFER, 0, LENGTH, GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_BUFFER_BIT | GL_MAP_UNSYNCHRONIZED_BIT));
    for (int i = 0; i < PICTURES; ++i) {
        const Place place = PlaceOf(i);
        const auto x = static_cast<float>(place.x), y = static_cast<float>(place.y);
        // A picture covers 16 / 256 = 0.0625 of the texture in each direction.
        constexpr float SIDE = PICTURE_SIZE, TEXEL = 1.0f / TEXTURE_SIZE, PART = SIDE * TEXEL;
        const float u = static_cast<float>(place.u) * TEXEL, v = static_cast<float>(place.v) * TEXEL;
        constexpr engine::Pixel WHITE{255, 255, 255, 255};
        *corner++ = {x, y, u, v, WHITE};
        *corner++ = {x + SIDE, y, u + PART, v, WHITE};
        *corner++ = {x + SIDE, y + SIDE, u + PART, v + PART, WHITE};
        *corner++ = {x, y + SIDE, u, v + PART, WHITE};
    }
    glUnmapBuffer(GL_ARRAY_BUFFER);
    // The null pointer is an offset of 0 into the bound index buffer.
    glDrawElements(GL_TRIANGLES, PICTURES * 6, GL_UNSIGNED_SHORT, nullptr);
    SDL_GL_SwapWindow(engine::Window::Handle());
    WaitForGpu();
}

void WaitForGpu() {
    glFinish();
}

} // namespace lumistra::bench
