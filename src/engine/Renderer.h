#pragma once
// Everything that reaches the GPU. Callers write vertices straight into one streaming buffer; neighbours with equal state
// become one draw call. Positions are pixels of the target from its lower left corner, unless a matrix says otherwise.

#include "core/Array.h"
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
    Darken,      // fades the target's colour in the measure of the source's alpha
    Subtract,    // target minus source in the measure of its alpha
    SubtractMix, // the same colour; the target's alpha is faded and then lowered by the source's
    Keep,        // leaves the target as it is; only depth and stencil change
};

enum class Depth : std::uint8_t { Off, Test, TestAndWrite, WriteAlways };
// Inside draws only where the stencil is marked. Mark and Unmark change the stencil and nothing else; Clear draws and unmarks.
enum class Stencil : std::uint8_t { Off, Inside, Mark, Unmark, Clear };
enum class Shape : std::uint8_t { Quads, Triangles, Lines };

// How vertices are drawn. A pixel is T, the texture's; it becomes mix(T, blendColor * T.a, blendAlpha) times the vertex
// colour, and is dropped when its alpha is below alphaMin or above alphaMax.
struct DrawState {
    Texture* texture = nullptr; // none: white
    Shape shape = Shape::Quads;
    Blend blend = Blend::Alpha;
    Depth depth = Depth::Off;
    Stencil stencil = Stencil::Off;
    bool isGray = false; // the mean of the texture's three colours in each of them
    Pixel blendColor{255, 255, 255, 255};
    float blendAlpha = 0;
    float alphaMin = -1, alphaMax = 2; // no pixel is dropped
    bool isClipped = false;
    Box clip; // the matrix moves it like the vertices

    friend bool operator==(const DrawState&, const DrawState&) = default;
};

using Matrix4 = std::array<float, 16>; // row by row, for column vectors

class Renderer {
public:
    static constexpr int MAX_VERTICES = 65536; // of one call of Add

    // Room for vertices: four for each quad (in a circle around it), three for each triangle, two for each line. The caller
    // writes them before the next call here, and never reads there, which is slow or gives nothing.
    static Vertex* Add(const DrawState& state, int vertexCount);
    // Adds triangles by the indices of their corners. Any number; state.shape is not asked.
    static void AddTriangles(const DrawState& state, std::span<const Vertex> vertices, std::span<const std::uint32_t> indices);
    // Draws what was added. Whatever else changes or reads the target, or changes a texture, does this by itself.
    static void Flush();
    // Also has the next commands wait until that is painted. Precedes whatever copies or reads a picture.
    static void Finish();

    static int TargetWidth();
    static int TargetHeight();

    // Model matrix, and the z values that lie nearest and farthest: 0 and -100 unless set.
    static void SetMatrix(const Matrix4& matrix);
    static void SetDepthRange(float nearest, float farthest);

    // Each clears the whole target.
    static void ClearColor(const ColorF& color);
    static void ClearDepth();
    static void ClearStencil();

    // Pixels of the present target, bottom row first.
    static Array<Pixel> Read(const Box& area);

    // Off: nothing is painted and pictures stay as they are, for tests that look at none. All else happens as usual.
    static void SetPainting(bool isOn);
    static bool IsPainting();

    static int MaxTextureSize();
    static long long DrawCalls(); // since the start

    // For the window.
    static void Start(); // when its context was made
    static void Stop();  // before the context goes
    // What is drawn into while there is no TargetScope.
    static void SetScreen(Ptr<RenderTexture> screen);
};

// Where and how positions are drawn.
struct View {
    Ptr<RenderTexture> target;
    Box area; // the only one that is drawn into, from the lower left corner; an empty one is all
    Matrix4 matrix{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    float nearest = 0, farthest = -100;
};

// Draws into another target, or only into an area of it, for as long as the scope lasts, without matrix and with the usual
// depth range. Afterwards all is what it was. A clear still changes the whole target, not only the area.
class TargetScope {
public:
    explicit TargetScope(Ptr<RenderTexture> target, const Box& area = {});
    ~TargetScope();
    TargetScope(const TargetScope&) = delete;
    TargetScope& operator=(const TargetScope&) = delete;

private:
    const View outer_;
};

} // namespace lumistra::engine
