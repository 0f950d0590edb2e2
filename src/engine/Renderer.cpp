#include "engine/Renderer.h"

#include "engine/GpuProgram.h"
#include "engine/RenderTexture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <memory>
#include <string>
#include <vector>

namespace lumistra::engine {

namespace {

bool isPainting = true;

// Vertices of equal state, drawn with one call.
struct Batch {
    DrawState state;
    Texture::Binding texture;
    int first = 0, count = 0;
};

// How the drawn colour and alpha and those of the target are weighted, and whether they are added or subtracted.
struct Equation {
    GLenum operation, color, targetColor, alpha, targetAlpha;
};

constexpr Equation EQUATIONS[] = {
    {GL_FUNC_ADD, GL_ONE, GL_ZERO, GL_ONE, GL_ZERO},                                     // Blend::Off
    {GL_FUNC_ADD, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA}, // Alpha
    {GL_FUNC_ADD, GL_SRC_ALPHA, GL_ONE, GL_SRC_ALPHA, GL_ONE},                           // Add
    {GL_FUNC_ADD, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA},      // Darken
    {GL_FUNC_REVERSE_SUBTRACT, GL_SRC_ALPHA, GL_ONE, GL_SRC_ALPHA, GL_ONE},              // Subtract
    {GL_FUNC_REVERSE_SUBTRACT, GL_SRC_ALPHA, GL_ONE, GL_ONE, GL_ONE_MINUS_SRC_ALPHA},    // SubtractMix
    {GL_FUNC_ADD, GL_ZERO, GL_ONE, GL_ZERO, GL_ONE},                                     // Keep
};
static_assert(std::size(EQUATIONS) == static_cast<int>(Blend::Keep) + 1);

void Switch(GLenum ability, bool isOn) {
    if (isOn)
        glEnable(ability);
    else
        glDisable(ability);
}

void SetBlend(Blend blend) {
    Switch(GL_BLEND, blend != Blend::Off);
    const Equation& equation = EQUATIONS[static_cast<int>(blend)];
    glBlendEquation(equation.operation);
    glBlendFuncSeparate(equation.color, equation.targetColor, equation.alpha, equation.targetAlpha);
}

void SetDepth(Depth depth) {
    Switch(GL_DEPTH_TEST, depth != Depth::Off);
    glDepthFunc(depth == Depth::WriteAlways ? GL_ALWAYS : GL_LEQUAL);
    glDepthMask(depth == Depth::TestAndWrite || depth == Depth::WriteAlways);
}

void SetStencil(Stencil stencil) {
    const bool isMarking = stencil == Stencil::Mark || stencil == Stencil::Unmark;
    const bool isWritten = isMarking || stencil == Stencil::Clear;
    Switch(GL_STENCIL_TEST, stencil != Stencil::Off);
    glStencilFunc(isWritten ? GL_ALWAYS : GL_NOTEQUAL, stencil == Stencil::Mark ? 1 : 0, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, isWritten ? GL_REPLACE : GL_KEEP);
    glColorMask(!isMarking, !isMarking, !isMarking, !isMarking);
}

// Where a row or an area that is given from the lower edge lies in the target's memory.
int RowInMemory(const RenderTexture& target, int y, int height) {
    return target.IsForWindow() ? target.Height() - y - height : y;
}

// Where a clip lies in the target: the matrix moves and scales it with the figures.
Box PlaceClip(const Box& clip, const Matrix4& m) {
    const auto place = [&m](std::size_t row, int x, int y) {
        return ToInt(std::round(m[row] * static_cast<float>(x) + m[row + 1] * static_cast<float>(y) + m[row + 3]));
    };
    const int endX = clip.x + std::max(clip.width, 0), endY = clip.y + std::max(clip.height, 0);
    const auto [left, right] = std::minmax({place(0, clip.x, clip.y), place(0, endX, endY)});
    const auto [lower, upper] = std::minmax({place(4, clip.x, clip.y), place(4, endX, endY)});
    return {left, lower, right - left, upper - lower};
}

void SetClip(const DrawState& state, const View& view) {
    const bool hasArea = !view.area.IsEmpty();
    Box clip = state.isClipped ? PlaceClip(state.clip, view.matrix) : view.area;
    if (state.isClipped && hasArea) clip = clip.Intersection(view.area);
    const int width = std::max(clip.width, 0), height = std::max(clip.height, 0);
    Switch(GL_SCISSOR_TEST, state.isClipped || hasArea);
    glScissor(clip.x, RowInMemory(*view.target, clip.y, height), width, height);
}

bool NeedsEffects(const DrawState& state) {
    return state.isGray || state.blendAlpha != 0;
}
bool IsCut(const DrawState& state) {
    return state.alphaMin > 0 || state.alphaMax < 1;
}

// The view's matrix, then what brings pixels of the target and the z range into the space between -1 and 1. The shrunken depth
// keeps both ends of the range inside after rounding.
Matrix4 Project(const View& view) {
    const double upwards = view.target->IsForWindow() ? -1 : 1;
    const double depth = (1 - 0x1p-20) / (static_cast<double>(view.farthest) - view.nearest);
    const double scale[] = {2.0 / view.target->Width(), upwards * 2 / view.target->Height(), 2 * depth, 1};
    const double offset[] = {-1, -upwards, -depth * (static_cast<double>(view.farthest) + view.nearest), 0};
    Matrix4 result;
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) {
            const double value = scale[row] * view.matrix[row * 4 + column] + offset[row] * view.matrix[12 + column];
            result[row * 4 + column] = static_cast<float>(value);
        }
    }
    return result;
}

constexpr int QUAD_CORNERS = 4, QUAD_INDICES = 6; // it is drawn as two triangles

// Everything of the renderer that lives as long as the context. Vertices gather in a stream, memory that the GPU and the program
// share in turn: Add takes room in it, for the last batch or a new one, and Flush hands it to the GPU and draws the batches.
class Gpu {
public:
    Gpu() {
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &maxTextureSize);
        cutRange_ = cut_.Place("alphaRange");
        blendColor_ = effects_.Place("blendColor");
        blendAlpha_ = effects_.Place("blendAlpha");
        alphaRange_ = effects_.Place("alphaRange");
        isGray_ = effects_.Place("isGray");
        MakeBuffers();
        MakeSamplers();
        white_.Pixels()[0] = {255, 255, 255, 255};
        white_.Upload();
        glDisable(GL_CULL_FACE);
        glDisable(GL_DITHER);
    }

    Vertex* Add(const DrawState& state, int count) {
        if (!FitsLastBatch(state, count)) BeginBatch(state, count);
        Vertex* const vertices = mapped_ + (used_ - mappedFrom_);
        used_ += count;
        batches_.back().count += count;
        return vertices;
    }

    void Flush() {
        if (batches_.empty()) return;
        glBindBuffer(GL_ARRAY_BUFFER, stream_);
        glFlushMappedBufferRange(GL_ARRAY_BUFFER, 0, (used_ - mappedFrom_) * static_cast<GLsizeiptr>(sizeof(Vertex)));
        glUnmapBuffer(GL_ARRAY_BUFFER);
        mapped_ = nullptr;
        drawCalls += static_cast<long long>(batches_.size());
        if (isPainting) DrawBatches();
        batches_.clear();
    }

    const View& GetView() const { return view_; }
    void SetView(const View& view) {
        Flush();
        view_ = view;
        isMatrixNew_ = true;
    }

    // Makes the target ready for a clear or a read, with all that was added in it. False: nothing is to be painted.
    bool FinishTarget() {
        Flush();
        BindTarget();
        glDisable(GL_SCISSOR_TEST);
        glColorMask(true, true, true, true);
        glDepthMask(true);
        return isPainting;
    }

    int maxTextureSize = 0;
    long long drawCalls = 0;

private:
    void MakeBuffers() {
        glGenVertexArrays(1, &vertexArray_);
        glBindVertexArray(vertexArray_);
        glGenBuffers(1, &stream_);
        glBindBuffer(GL_ARRAY_BUFFER, stream_);
        const auto attribute = [](int place, int size, GLenum type, bool isNormalized, std::size_t offset) {
            glVertexAttribPointer(place, size, type, isNormalized, sizeof(Vertex), reinterpret_cast<const void*>(offset));
            glEnableVertexAttribArray(place);
        };
        // By their locations in the vertex shader of GpuProgram.
        attribute(0, 3, GL_FLOAT, false, offsetof(Vertex, x));
        attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, u));
        attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));

        std::vector<std::uint16_t> corners;
        corners.reserve(Renderer::MAX_VERTICES / QUAD_CORNERS * QUAD_INDICES);
        for (int quad = 0; quad < Renderer::MAX_VERTICES; quad += QUAD_CORNERS) {
            for (const int corner : {0, 1, 2, 0, 2, 3}) corners.push_back(static_cast<std::uint16_t>(quad + corner));
        }
        unsigned quads = 0;
        glGenBuffers(1, &quads);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, quads);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(corners[0])), corners.data(),
                     GL_STATIC_DRAW);
    }

    void MakeSamplers() {
        for (const bool isSmooth : {false, true}) {
            glGenSamplers(2, samplers_[isSmooth]);
            for (const Wrap wrap : {Wrap::Repeat, Wrap::Clamp}) {
                const unsigned sampler = samplers_[isSmooth][static_cast<int>(wrap)];
                const int filter = isSmooth ? GL_LINEAR : GL_NEAREST, edge = wrap == Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
                glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, filter);
                glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, filter);
                glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, edge);
                glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, edge);
            }
        }
    }

    const Texture& TextureOf(const DrawState& state) const {
        return state.texture && !state.texture->IsDestroyed() ? *state.texture : white_;
    }
    Texture::Binding BindingOf(const DrawState& state) const { return TextureOf(state).GetBinding(); }

    bool FitsLastBatch(const DrawState& state, int count) const {
        return !batches_.empty() && used_ + count <= Renderer::MAX_VERTICES && batches_.back().state == state &&
               batches_.back().texture == BindingOf(state);
    }

    // Starts a batch, with room for its first vertices and its texture on the GPU.
    void BeginBatch(const DrawState& state, int count) {
        if (count > Renderer::MAX_VERTICES) throw ArgumentException("too many vertices at once: " + std::to_string(count));
        if (BindingOf(state).name == 0) {          // a texture that is new or has changed, never white_
            if (state.texture->IsOnGpu()) Flush(); // what was added shows the old pixels
            state.texture->Upload();
        }
        used_ = (used_ + QUAD_CORNERS - 1) / QUAD_CORNERS * QUAD_CORNERS; // where the indices of a quad may begin
        if (used_ + count > Renderer::MAX_VERTICES) {
            Flush();
            used_ = 0;
        }
        if (!mapped_) Map();
        batches_.push_back({state, BindingOf(state), used_, 0});
    }

    // The unused rest of the stream, which the GPU does not read at the moment. A full stream is replaced by a fresh one.
    void Map() {
        constexpr GLsizeiptr SIZE = sizeof(Vertex);
        glBindBuffer(GL_ARRAY_BUFFER, stream_);
        if (used_ == 0) glBufferData(GL_ARRAY_BUFFER, Renderer::MAX_VERTICES * SIZE, nullptr, GL_STREAM_DRAW);
        mapped_ = static_cast<Vertex*>(glMapBufferRange(GL_ARRAY_BUFFER, used_ * SIZE, (Renderer::MAX_VERTICES - used_) * SIZE,
                                                        GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT |
                                                            GL_MAP_UNSYNCHRONIZED_BIT | GL_MAP_FLUSH_EXPLICIT_BIT));
        if (!mapped_) throw InvalidOperationException("the GPU gives no memory for vertices");
        mappedFrom_ = used_;
    }

    void DrawBatches() {
        BindTarget();
        if (isMatrixNew_) {
            const Matrix4 matrix = Project(view_);
            for (const GpuProgram* program : {&plain_, &cut_, &effects_}) program->SetMatrix(matrix);
            isMatrixNew_ = false;
        }
        glBindVertexArray(vertexArray_);
        const Batch* previous = nullptr;
        for (const Batch& batch : batches_) {
            Apply(batch, previous);
            Draw(batch);
            previous = &batch;
        }
    }

    void BindTarget() {
        glBindFramebuffer(GL_FRAMEBUFFER, view_.target->FrameBuffer());
        glViewport(0, 0, view_.target->Width(), view_.target->Height());
    }

    // Changes what differs from the batch that was drawn before; everything for the first one.
    void Apply(const Batch& batch, const Batch* previous) {
        const DrawState& state = batch.state;
        const DrawState* const old = previous ? &previous->state : nullptr;
        if (!old || batch.texture != previous->texture) {
            glBindTexture(GL_TEXTURE_2D, batch.texture.name);
            glBindSampler(0, samplers_[batch.texture.filter != Filter::Point][static_cast<int>(batch.texture.wrap)]);
        }
        if (!old || state.blend != old->blend) SetBlend(state.blend);
        if (!old || state.depth != old->depth) SetDepth(state.depth);
        if (!old || state.stencil != old->stencil) SetStencil(state.stencil);
        if (!old || state.isClipped != old->isClipped || state.clip != old->clip) SetClip(state, view_);
        UseProgram(state);
    }

    void UseProgram(const DrawState& state) {
        if (NeedsEffects(state)) {
            const ColorF color = ToColor(state.blendColor);
            effects_.Use();
            glUniform4f(blendColor_, color.r, color.g, color.b, color.a);
            glUniform1f(blendAlpha_, state.blendAlpha);
            glUniform2f(alphaRange_, state.alphaMin, state.alphaMax);
            glUniform1i(isGray_, state.isGray);
        } else if (IsCut(state)) {
            cut_.Use();
            glUniform2f(cutRange_, state.alphaMin, state.alphaMax);
        } else {
            plain_.Use();
        }
    }

    static void Draw(const Batch& batch) {
        switch (batch.state.shape) {
        case Shape::Quads:
            glDrawElements(GL_TRIANGLES, batch.count / QUAD_CORNERS * QUAD_INDICES, GL_UNSIGNED_SHORT,
                           reinterpret_cast<const void*>(batch.first / QUAD_CORNERS * QUAD_INDICES * sizeof(std::uint16_t)));
            break;
        case Shape::Triangles: glDrawArrays(GL_TRIANGLES, batch.first, batch.count); break;
        case Shape::Lines: glDrawArrays(GL_LINES, batch.first, batch.count); break;
        }
    }

    const GpuProgram plain_{GpuProgram::PLAIN}, cut_{GpuProgram::CUT}, effects_{GpuProgram::EFFECTS};
    int cutRange_, blendColor_, blendAlpha_, alphaRange_, isGray_; // places of uniforms, the first one in cut_
    unsigned vertexArray_ = 0, stream_ = 0;
    unsigned samplers_[2][2] = {}; // by whether pixels are smoothed, and by Wrap
    Texture white_{1, 1};

    View view_;
    bool isMatrixNew_ = true;
    std::vector<Batch> batches_; // added, but not yet drawn
    int used_ = 0;               // vertices of the stream that were given out
    Vertex* mapped_ = nullptr;   // the stream from its vertex mappedFrom_ on, while the program may write there
    int mappedFrom_ = 0;
};

std::unique_ptr<Gpu> gpu;

Gpu& TheGpu() {
    if (!gpu) throw InvalidOperationException("there is no window to draw in");
    return *gpu;
}

// Puts the rows into the opposite order.
void TurnOver(Array<Pixel>& pixels, const Box& area) {
    for (int low = 0, high = area.height - 1; low < high; ++low, --high) {
        Pixel* const row = pixels.data() + low * area.width;
        std::swap_ranges(row, row + area.width, pixels.data() + high * area.width);
    }
}

} // namespace

Vertex* Renderer::Add(const DrawState& state, int vertexCount) {
    return TheGpu().Add(state, vertexCount);
}

void Renderer::AddTriangles(const DrawState& state, std::span<const Vertex> vertices, std::span<const std::uint32_t> indices) {
    for (const std::uint32_t index : indices) {
        CheckIndex(index, vertices.size());
    }
    DrawState triangles = state;
    triangles.shape = Shape::Triangles;
    constexpr std::size_t PORTION = MAX_VERTICES / 3 * 3;
    for (; !indices.empty(); indices = indices.subspan(std::min(PORTION, indices.size()))) {
        const auto portion = indices.first(std::min(PORTION, indices.size()));
        Vertex* corner = Add(triangles, static_cast<int>(portion.size()));
        for (const std::uint32_t index : portion) *corner++ = vertices[index];
    }
}

void Renderer::Flush() {
    if (gpu) gpu->Flush();
}
// The software driver of Debian 12 may free what one of its threads is about to write to, unless somebody has waited for it.
void Renderer::Finish() {
    Flush();
    const GLsync end = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    glWaitSync(end, 0, GL_TIMEOUT_IGNORED);
    glDeleteSync(end);
}

int Renderer::TargetWidth() {
    return TheGpu().GetView().target->Width();
}
int Renderer::TargetHeight() {
    return TheGpu().GetView().target->Height();
}

void Renderer::SetMatrix(const Matrix4& matrix) {
    View view = TheGpu().GetView();
    view.matrix = matrix;
    gpu->SetView(view);
}
void Renderer::SetDepthRange(float nearest, float farthest) {
    View view = TheGpu().GetView();
    view.nearest = nearest;
    view.farthest = farthest;
    gpu->SetView(view);
}

void Renderer::ClearColor(const ColorF& color) {
    if (TheGpu().FinishTarget()) glClearBufferfv(GL_COLOR, 0, &color.r);
}
void Renderer::ClearDepth() {
    constexpr float FARTHEST = 1;
    if (TheGpu().FinishTarget()) glClearBufferfv(GL_DEPTH, 0, &FARTHEST);
}
void Renderer::ClearStencil() {
    constexpr int UNMARKED = 0;
    if (TheGpu().FinishTarget()) glClearBufferiv(GL_STENCIL, 0, &UNMARKED);
}

Array<Pixel> Renderer::Read(const Box& area) {
    const bool isInside = area.x >= 0 && area.y >= 0 && area.width >= 0 && area.height >= 0 && area.Right() <= TargetWidth() &&
                          area.Bottom() <= TargetHeight();
    if (!isInside) throw ArgumentException("the area lies outside of the target");
    gpu->FinishTarget();
    Finish();
    const RenderTexture& target = *gpu->GetView().target;
    auto pixels = Array<Pixel>::Unset(area.width * area.height);
    glReadPixels(area.x, RowInMemory(target, area.y, area.height), area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels.data());
    if (target.IsForWindow()) {
        TurnOver(pixels, area);
        for (Pixel& pixel : pixels) pixel.a = 255;
    }
    return pixels;
}

void Renderer::SetPainting(bool isOn) {
    isPainting = isOn;
}
bool Renderer::IsPainting() {
    return isPainting;
}

int Renderer::MaxTextureSize() {
    return TheGpu().maxTextureSize;
}
long long Renderer::DrawCalls() {
    return TheGpu().drawCalls;
}

void Renderer::Start() {
    gpu = std::make_unique<Gpu>();
}
void Renderer::Stop() {
    gpu.reset();
}
void Renderer::SetScreen(Ptr<RenderTexture> screen) {
    View view;
    view.target = screen;
    TheGpu().SetView(view);
}

TargetScope::TargetScope(Ptr<RenderTexture> target, const Box& area) : outer_(TheGpu().GetView()) {
    target->FrameBuffer(); // fails here, if at all, and not at the end of the scope
    View view;
    view.target = target;
    view.area = area;
    gpu->SetView(view);
}
TargetScope::~TargetScope() {
    gpu->SetView(outer_);
}

} // namespace lumistra::engine
