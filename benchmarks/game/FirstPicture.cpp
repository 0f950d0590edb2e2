// The bare program that the start of ours is measured against: a window, its context, and one texture drawn. A process of
// its own, so that nothing else is loaded.

#include <GLES3/gl3.h>
#include <SDL.h>

#include <cstdint>
#include <cstdlib>
#include <vector>

namespace {

// There is no vertex buffer: the corner comes from the vertex number alone. Numbers 0 to 3 give
// the places (0,0), (1,0), (0,1) and (1,1), which are stretched from 0..1 to -1..1, so a strip of
// four vertices covers the window.
constexpr const char* VERTEX_SHADER = R"(#version 300 es
out vec2 place;
void main() {
    place = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
})";

constexpr const char* FRAGMENT_SHADER = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
in vec2 place;
out vec4 pixel;
void main() {
    pixel = texture(picture, place);
})";

void UseProgram() {
    const GLuint program = glCreateProgram();
    // Both shaders have to be attached before the program is linked below.
    for (const auto& [kind, text] : {std::pair{GL_VERTEX_SHADER, VERTEX_SHADER}, {GL_FRAGMENT_SHADER, FRAGMENT_SHADER}}) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }
    glLinkProgram(program);
    // The sampler is not set, because a uniform starts at 0, and that is the texture unit
    // UseTexture binds to.
    glUseProgram(program);
}

void UseTexture() {
    constexpr int SIDE = 256;
    const std::vector<std::uint32_t> pixels(SIDE * SIDE, 0xFF8040C0);
    GLuint texture;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    // The default filter expects mipmaps. With only level 0 uploaded, the texture would be
    // incomplete and not show its pixels.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, SIDE, SIDE, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
}

} // namespace

int main(int, char**) {
    SDL_Init(SDL_INIT_VIDEO);
    // SDL reads these attributes when it creates the window and its context, so they come first.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_Window* const window = SDL_CreateWindow("bare", 0, 0, 540, 960, SDL_WINDOW_OPENGL);
    if (!SDL_GL_CreateContext(window)) return EXIT_FAILURE;
    UseProgram();
    UseTexture();
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    SDL_GL_SwapWindow(window);
    // Waits for the GPU, so that the process does not end before the picture is drawn.
    glFinish();
    SDL_Quit();
    return EXIT_SUCCESS;
}
