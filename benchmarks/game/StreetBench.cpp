// A whole frame of the street against drawing its pictures directly with the engine: only those in the window, the farthest
// first, so that neither depths nor a picture beside the screen are needed. They were recorded from a frame of the street, so
// both sides draw the same things at the same places. While the view rests, a program can do even better, and keep all that
// never moves as one picture: then only what moves, and what stands in front of that, is drawn over it.

#include "app/ApplicationHost.h"
#include "benchmarks/Bench.h"
#include "benchmarks/engine/BareProgram.h"
#include "engine/RenderTexture.h"
#include "engine/Renderer.h"
#include "engine/Resources.h"
#include "engine/Window.h"
#include "game/main/Main.h"
#include "game/street/StreetForm.h"
#include "native/desktop/DesktopPlugin.h"
#include "tests/support/TestHost.h"
#include "text/language/Language.h"

#include <algorithm>
#include <array>
#include <deque>
#include <vector>

namespace lumistra::bench {
namespace {

using engine::DrawState, engine::Matrix4, engine::Renderer, engine::Vertex, engine::Window;

constexpr int WIDTH = 540, HEIGHT = 960, PEOPLE = 60;
const std::string CONTENT = engine::Resources::Folder(); // before a measure sets another one

// The vertices of a frame, which are not drawn meanwhile.
struct Record {
    struct Drawing {
        DrawState state;
        Matrix4 matrix;
        int targetHeight;
        std::vector<Vertex> vertices;
    };
    std::deque<Drawing> drawings;
    Matrix4 matrix = engine::View().matrix;
};
Ptr<Record> record; // none: frames are drawn

} // namespace

// The linker leads the calls of two of the renderer's functions here; the functions keep the other names.
extern "C" {
Vertex* Add(const DrawState& state, int count) asm("__real__ZN8lumistra6engine8Renderer3AddERKNS0_9DrawStateEi");
Vertex* AddOrRecord(const DrawState& state, int count) asm("__wrap__ZN8lumistra6engine8Renderer3AddERKNS0_9DrawStateEi");
void SetMatrix(const Matrix4& matrix) asm("__real__ZN8lumistra6engine8Renderer9SetMatrixERKSt5arrayIfLm16EE");
void SetAndRecordMatrix(const Matrix4& matrix) asm("__wrap__ZN8lumistra6engine8Renderer9SetMatrixERKSt5arrayIfLm16EE");
}

Vertex* AddOrRecord(const DrawState& state, int count) {
    if (!record) return Add(state, count);
    std::vector<Vertex> vertices(static_cast<std::size_t>(count));
    record->drawings.push_back({state, record->matrix, Renderer::TargetHeight(), std::move(vertices)});
    return record->drawings.back().vertices.data();
}
void SetAndRecordMatrix(const Matrix4& matrix) {
    if (record) record->matrix = matrix;
    SetMatrix(matrix);
}

namespace {

struct Quad {
    DrawState state;
    std::array<Vertex, 4> corners;
    float depth;
    bool isMoving;

    bool Meets(const BoxF& box) const { return !GetBox().Intersection(box).IsEmpty(); }
    BoxF GetBox() const {
        const auto [left, right] = std::minmax(corners[0].x, corners[2].x);
        const auto [bottom, top] = std::minmax(corners[0].y, corners[2].y);
        return {left, bottom, right - left, top - bottom};
    }
};
using Quads = std::vector<Quad>;

void Draw(const Quads& quads) {
    for (const Quad& quad : quads) std::ranges::copy(quad.corners, Renderer::Add(quad.state, 4));
}

class DirectStreet {
public:
    explicit DirectStreet(const Record& frame) {
        for (const Record::Drawing& drawing : frame.drawings) {
            const bool isDrawnTwice = drawing.state.alphaMax < 1; // now for the pixels that were left out before
            const bool isWorldPicture = drawing.state.texture && drawing.state.texture->IsRenderTexture();
            if (!isDrawnTwice && !isWorldPicture) AddVisible(drawing);
        }
        SortWorld();
        const engine::TargetScope target(&ground_);
        for (const Quad& quad : world_) {
            if (!quad.isMoving) Draw({quad});
        }
    }

    void DrawFrame(bool keepsGround) {
        Window::BeginPicture();
        SortWorld(); // people walk
        if (keepsGround) {
            DrawGround();
            Draw(FindChanging());
        } else {
            Draw(world_);
        }
        Draw(over_);
        Window::FinishPicture();
        Window::Show();
        WaitForGpu();
    }

private:
    // Only the static layer of the world is moved by a matrix, and nothing reaches out of its clip.
    void AddVisible(const Record::Drawing& drawing) {
        const bool isWorld = drawing.targetHeight != HEIGHT;
        const Matrix4& m = isWorld ? drawing.matrix : engine::View().matrix;
        const float lower = isWorld ? static_cast<float>(drawing.targetHeight - HEIGHT) : 0;
        for (std::size_t i = 0; i < drawing.vertices.size(); i += 4) {
            Quad quad{{}, {}, drawing.vertices[i].z, m == engine::View().matrix};
            quad.state.texture = drawing.state.texture;
            quad.state.blend = drawing.state.blend;
            std::copy_n(&drawing.vertices[i], 4, quad.corners.begin());
            for (Vertex& corner : quad.corners) {
                corner.x = m[0] * corner.x + m[3];
                corner.y = m[5] * corner.y + m[7] - lower;
                corner.z = 0;
            }
            if (quad.Meets({0, 0, WIDTH, HEIGHT})) (isWorld ? world_ : over_).push_back(quad);
        }
    }

    void SortWorld() { std::ranges::stable_sort(world_, std::greater(), &Quad::depth); }

    void DrawGround() {
        constexpr engine::Pixel WHITE{255, 255, 255, 255};
        DrawState state;
        state.texture = &ground_;
        state.blend = engine::Blend::Off;
        Vertex* const corner = Renderer::Add(state, 4);
        corner[0] = {0, 0, 0, 0, 0, WHITE};
        corner[1] = {WIDTH, 0, 0, 1, 0, WHITE};
        corner[2] = {WIDTH, HEIGHT, 0, 1, 1, WHITE};
        corner[3] = {0, HEIGHT, 0, 0, 1, WHITE};
    }

    // What moves, and all that covers something of this.
    const Quads& FindChanging() {
        changing_.clear();
        for (const Quad& quad : world_) {
            const auto isCovered = [box = quad.GetBox()](const Quad& other) { return other.Meets(box); };
            if (quad.isMoving || std::ranges::any_of(changing_, isCovered)) changing_.push_back(quad);
        }
        return changing_;
    }

    engine::RenderTexture ground_{WIDTH, HEIGHT};
    Quads world_, over_, changing_; // in the order of drawing; over_ are texts and buttons
};

class Street {
public:
    Street() {
        engine::Resources::SetFolder(CONTENT);
        native::DesktopPlugin::Install({"measures"});
        Language::InitStaticFields();
        host_.Start<ApplicationHost>(game_);
        host_.Frames(10);
        game_.GetFormManager()->ChangeCurrentForm(New<StreetForm>(PEOPLE));
    }

    Record RecordFrame() {
        Record frame;
        record = &frame;
        host_.Frames();
        record = nullptr;
        if (frame.drawings.size() < PEOPLE) throw InvalidOperationException("the street does not open");
        return frame;
    }

    void DrawFrame() {
        host_.Frames();
        WaitForGpu();
    }

private:
    test::TestHost host_{{.width = WIDTH, .height = HEIGHT}};
    Main game_;
};

double CompareFrames(bool keepsGround) {
    Street street;
    DirectStreet direct(street.RecordFrame());
    return TimeRatio([&] { street.DrawFrame(); }, [&] { direct.DrawFrame(keepsGround); });
}

// Of the same frame, drawn by both.
double CountDifferentPixels() {
    const auto read = [](const auto& draw) {
        Street street;
        draw(street);
        return Window::Read().pixels;
    };
    const Array<engine::Pixel> ours = read([](Street& street) { street.DrawFrame(); });
    const Array<engine::Pixel> theirs = read([](Street& street) { DirectStreet(street.RecordFrame()).DrawFrame(false); });
    int count = 0;
    for (int i = 0; i < ours.Length(); ++i) count += ours[i] != theirs[i];
    return count;
}

const Measure same("pixels of the street that differ when drawn directly", 0, CountDifferentPixels);
const Measure rest("the street with 60 people", 1.3, [] { return CompareFrames(false); });
const Measure kept("the same at rest, against one picture of its ground", 1.75, [] { return CompareFrames(true); });

} // namespace
} // namespace lumistra::bench
