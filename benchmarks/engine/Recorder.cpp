/*
 * Stands between the callers of Renderer::Add and the renderer. While RecordDrawings runs a frame,
 * the vertices go into a list instead of to the renderer; otherwise the calls pass through.
 * DirectFrame boils such a list down to the visible quads in drawing order, once, and can then
 * draw them again and again with little more than copying. The switch between the two is one
 * global pointer, so only one recording can run at a time.
 */
#include "benchmarks/engine/Recorder.h"

#include "benchmarks/engine/BareProgram.h"
#include "core/Ref.h"
#include "engine/Window.h"

#include <algorithm>

namespace lumistra::bench {

using engine::DrawState, engine::Renderer, engine::Vertex, engine::Window;

namespace {

Ptr<Drawings> drawings; // none: frames are drawn

} // namespace

// The linker leads the calls of this function of the renderer here; the function keeps the other name.
extern "C" {
// The names contain the mangled signature of Renderer::Add. If its namespace, class or parameters
// change, both names must change with it.
Vertex* AddToRenderer(const DrawState& state, int count) asm("__real__ZN8lumistra6engine8Renderer3AddERKNS0_9DrawStateEi");
Vertex* AddOrRecord(const DrawState& state, int count) asm("__wrap__ZN8lumistra6engine8Renderer3AddERKNS0_9DrawStateEi");
}

// The caller fills in the vertices after this returns. A deque doesn't move its elements when it
// grows at its end, so the memory handed out stays valid while more drawings are added.
Vertex* AddOrRecord(const DrawState& state, int count) {
    if (!drawings) return AddToRenderer(state, count);
    std::vector<Vertex> vertices(static_cast<std::size_t>(count));
    drawings->push_back({state, Renderer::TargetWidth(), Renderer::TargetHeight(), std::move(vertices)});
    return drawings->back().vertices.data();
}

Drawings RecordDrawings(const std::function<void()>& frame) {
    Drawings recorded;
    drawings = &recorded;
    frame();
    // The list is about to leave this function, and from here on calls must reach the renderer
    // again.
    drawings = nullptr;
    return recorded;
}

DirectFrame::DirectFrame(const Drawings& frame) {
    for (const Drawing& drawing : frame) {
        const bool isDrawnTwice = drawing.state.alphaMax < 1; // now for the pixels that were left out before
        if (isDrawnTwice || drawing.state.shape != engine::Shape::Quads) continue;
        const bool isForWindow = drawing.width == Renderer::TargetWidth() && drawing.height == Renderer::TargetHeight();
        if (!isForWindow) picture_.Resize(drawing.width, drawing.height);
        Add(drawing, isForWindow ? inWindow_ : inPicture_);
    }
    // The largest z comes first, and quads of equal depth keep the order in which they were
    // recorded. Those for the window are not sorted at all.
    std::ranges::stable_sort(inPicture_, std::greater(), [](const Quad& quad) { return quad.corners[0].z; });
    // Only after sorting, which needs the depths. From now on the order alone decides what covers
    // what.
    for (std::vector<Quad>* quads : {&inPicture_, &inWindow_})
        for (Quad& quad : *quads)
            for (Vertex& corner : quad.corners) corner.z = 0;
}

// Takes the vertices in fours and keeps only texture and blending of the state. Corners 0 and 2
// lie opposite each other, and minmax copes with mirrored quads. One that merely touches the edge
// is left out: from x = -16 to 0, right is not above 0.
void DirectFrame::Add(const Drawing& drawing, std::vector<Quad>& quads) {
    for (std::size_t i = 0; i + 3 < drawing.vertices.size(); i += 4) {
        Quad quad;
        quad.state.texture = drawing.state.texture;
        quad.state.blend = drawing.state.blend;
        std::copy_n(&drawing.vertices[i], 4, quad.corners.begin());
        const auto [left, right] = std::minmax(quad.corners[0].x, quad.corners[2].x);
        const auto [bottom, top] = std::minmax(quad.corners[0].y, quad.corners[2].y);
        const bool isSeen =
            right > 0 && top > 0 && left < static_cast<float>(drawing.width) && bottom < static_cast<float>(drawing.height);
        if (isSeen) quads.push_back(quad);
    }
}

void DirectFrame::Draw() const {
    Window::BeginPicture();
    if (!inPicture_.empty()) {
        // Lives only in this block, so that the quads of the window don't go into the picture.
        const engine::TargetScope target(&picture_);
        Draw(inPicture_);
    }
    Draw(inWindow_);
    Window::FinishPicture();
    Window::Show();
    WaitForGpu();
}

// Goes through Renderer::Add like everything else, so during a recording it would be recorded, not
// drawn.
void DirectFrame::Draw(const std::vector<Quad>& quads) {
    for (const Quad& quad : quads) std::ranges::copy(quad.corners, Renderer::Add(quad.state, 4));
}

} // namespace lumistra::bench
