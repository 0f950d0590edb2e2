#pragma once
// Everything that reaches the GPU. Callers write vertices straight into one streaming buffer; neighbours with equal state
// become one draw call. Positions are pixels of the target from its lower left corner, unless a matrix says otherwise.

#include "core/Box.h"
#include "core/Color.h"
#include "core/Ref.h"
#include "engine/Texture.h"

#include <array>
#include <cstdint>
#include <span>

namespace lumistra::engine {

class RenderTexture;

struct Vertex {
    float x, y, z;
    float u, v;
    Pixel color;
};

enum class Blend : std::uint8_t {
    Off,         // replaces colour and alpha
    Alpha,       // source over target; the target's alpha grows as it should
    Add,         // adds the source in the measure of its alpha
    Darken,      // takes away in the measure of the source's alpha
    Subtract,    // target minus source, in the measure of its alpha
    SubtractMix, // like Subtract, with the target faded by the same measure
};

enum class Depth : std::uint8_t { Off, Test, TestAndWrite, WriteAlways };
enum class Stencil : std::uint8_t { Off, Inside, Mark, Unmark };
enum class Shape : std::uint8_t { Quads, Triangles, Lines };

// How vertices are drawn. A pixel is T, the texture's; it becomes mix(T, blendColor * T.a, blendAlpha) times the vertex
// colour, and is dropped when its alpha is below alphaMin or above alphaMax.
struct DrawState {
    Texture* texture = nullptr; // none: white
    Shape shape = Shape::Quads;
    Blend blend = Blend::Alpha;
    Depth depth = Depth::Off;
    Stencil stencil = Stencil::Off;
    bool isGray = false; // the texture's brightness in all three colours
    Pixel blendColor{255, 255, 255, 255};
    float blendAlpha = 0;
    float alphaMin = -1, alphaMax = 2;
    bool isClipped = false;
    Box clip; // target pixels from the lower left corner

    friend bool operator==(const DrawState&, const DrawState&) = default;
};

using Matrix4 = std::array<float, 16>; // row by row, for column vectors

class Renderer {
public:
    // Room for vertices that the caller fills before its next call here: four for each quad (in a circle around it), three
    // for each triangle, two for each line. The pointer is valid until the next call.
    static Vertex* Add(const DrawState& state, int vertexCount);
    // Draws kept vertices and triangles, at once and as they stand.
    static void Draw(const DrawState& state, std::span<const Vertex> vertices, std::span<const std::uint32_t> indices);
    static void Flush();

    // Where drawing goes: none is the screen. The caller of a nested target puts the old one back: see TargetScope.
    static void SetTarget(Ptr<RenderTexture> target);
    static Ptr<RenderTexture> GetTarget();
    static int TargetWidth();
    static int TargetHeight();

    // Model matrix, and the z values that lie nearest and farthest.
    static void SetMatrix(const Matrix4& matrix);
    static void ResetMatrix();
    static void SetDepthRange(float nearest, float farthest);

    static void ClearColor(const ColorF& color);
    static void ClearDepth();
    static void ClearStencil();

    // Pixels of the present target, bottom row first.
    static Array<Pixel> Read(const Box& area);

    static int MaxTextureSize();
    static long long DrawCalls(); // since the start
};

// Draws into another target for as long as the scope lasts, and puts target, matrix and depth range back.
class TargetScope {
public:
    explicit TargetScope(Ptr<RenderTexture> target);
    ~TargetScope();
    TargetScope(const TargetScope&) = delete;

private:
    Ptr<RenderTexture> target_;
    Matrix4 matrix_;
    float nearest_, farthest_;
};

} // namespace lumistra::engine
