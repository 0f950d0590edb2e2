/*
 * Builds a GL program from the one vertex shader here and a pixel shader given by the caller. The
 * constructor compiles, links and looks up the matrix, whose location SetMatrix then uses.
 */
#include "engine/GpuProgram.h"

#include <GLES3/gl3.h>

namespace lumistra::engine {

namespace {

// Positions must come out alike in all programs, because a picture's opaque and translucent pixels are drawn one after the
// other against the same depths. The renderer knows the locations by number.
constexpr const char* VERTEX_SHADER = R"(#version 300 es
layout(location = 0) in highp vec3 position;
layout(location = 1) in highp vec2 place;
layout(location = 2) in lowp vec4 color;
uniform highp mat4 matrix;
invariant gl_Position;
out highp vec2 texturePlace;
out lowp vec4 tint;
void main() {
    gl_Position = matrix * vec4(position, 1.0);
    texturePlace = place;
    tint = color;
})";

// Compile errors are not asked for here: a shader that failed to compile makes the link fail,
// which the constructor checks.
void Attach(unsigned program, GLenum kind, const char* text) {
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    // GL only marks an attached shader for deletion, so it lives as long as the program needs it.
    glDeleteShader(shader);
}

} // namespace

const char* const GpuProgram::PLAIN = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
in highp vec2 texturePlace;
in lowp vec4 tint;
out vec4 pixel;
void main() {
    pixel = texture(picture, texturePlace) * tint;
})";

// The test comes after the tint, and both bounds are kept: with a range of 0.5 to 1, a texture
// alpha of 0.8 under a tint alpha of 0.5 gives 0.4 and is dropped.
const char* const GpuProgram::CUT = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
uniform vec2 alphaRange;
in highp vec2 texturePlace;
in lowp vec4 tint;
out vec4 pixel;
void main() {
    pixel = texture(picture, texturePlace) * tint;
    if (pixel.a < alphaRange.x || pixel.a > alphaRange.y) discard;
})";

// Grey comes first, then the blend, the tint and the alpha test. blendColor is scaled by the
// texture's alpha, so a blend adds nothing where the picture is transparent.
const char* const GpuProgram::EFFECTS = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
uniform vec4 blendColor;
uniform float blendAlpha;
uniform vec2 alphaRange;
uniform bool isGray;
in highp vec2 texturePlace;
in lowp vec4 tint;
out vec4 pixel;
void main() {
    vec4 t = texture(picture, texturePlace);
    if (isGray) t.rgb = vec3((t.r + t.g + t.b) / 3.0);
    pixel = mix(t, blendColor * t.a, blendAlpha) * tint;
    if (pixel.a < alphaRange.x || pixel.a > alphaRange.y) discard;
})";

GpuProgram::GpuProgram(const char* pixelShader) : name_(glCreateProgram()) {
    Attach(name_, GL_VERTEX_SHADER, VERTEX_SHADER);
    Attach(name_, GL_FRAGMENT_SHADER, pixelShader);
    glLinkProgram(name_);
    int isLinked = 0;
    glGetProgramiv(name_, GL_LINK_STATUS, &isLinked);
    if (!isLinked) throw InvalidOperationException("the GPU refuses a shader");
    matrix_ = Place("matrix");
}

void GpuProgram::Use() const {
    glUseProgram(name_);
}

int GpuProgram::Place(const char* uniform) const {
    return glGetUniformLocation(name_, uniform);
}

void GpuProgram::SetMatrix(const Matrix4& matrix) const {
    // glUniform calls act on the program in use, so this must come first. The program stays in use
    // afterwards.
    Use();
    // GL_TRUE has GL read the numbers row by row.
    glUniformMatrix4fv(matrix_, 1, GL_TRUE, matrix.data());
}

} // namespace lumistra::engine
