#pragma once
// What the GPU does with each vertex and each pixel. The renderer takes the simplest program that can draw a state, since it
// runs for every pixel.

#include "engine/Renderer.h"

namespace lumistra::engine {

class GpuProgram {
public:
    // The texture's pixel times the colour of the vertices.
    static const char* const PLAIN;
    // Drops pixels outside a range of alpha, too. For most of a world's pictures: what EFFECTS does besides would take
    // a fifth of a frame's time.
    static const char* const CUT;
    // Everything that a DrawState can ask for.
    static const char* const EFFECTS;

    explicit GpuProgram(const char* pixelShader); // one of these

    void Use() const;
    int Place(const char* uniform) const; // by which the value of a uniform is set
    void SetMatrix(const Matrix4& matrix) const;

private:
    unsigned name_; // goes with the context
    int matrix_;
};

} // namespace lumistra::engine
