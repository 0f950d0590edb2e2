#pragma once
// Records what a frame gives to the renderer, and draws the same directly: the other side of measures of whole frames.
//
//     const DirectFrame direct(RecordDrawings([&] { host.Frames(); }));
//     return TimeRatio([&] { host.Frames(), WaitForGpu(); }, [&] { direct.Draw(); });

#include "engine/RenderTexture.h"
#include "engine/Renderer.h"

#include <array>
#include <deque>
#include <functional>
#include <vector>

namespace lumistra::bench {

// The vertices of one call, and the size of what they were meant for.
struct Drawing {
    engine::DrawState state;
    int width, height;
    std::vector<engine::Vertex> vertices;
};
using Drawings = std::deque<Drawing>;

// Nothing is drawn meanwhile.
Drawings RecordDrawings(const std::function<void()>& frame);

// Only what can be seen, the farthest first, so that no depths are needed. What went into a picture of another size than the
// window, like the world of the game, goes into one here, too.
class DirectFrame {
public:
    explicit DirectFrame(const Drawings& frame);
    void Draw() const; // and shows it, and waits until the GPU has really done it
    int Pictures() const { return static_cast<int>(inPicture_.size() + inWindow_.size()); }

private:
    struct Quad {
        engine::DrawState state;
        std::array<engine::Vertex, 4> corners;
    };
    void Add(const Drawing& drawing, std::vector<Quad>& quads);
    static void Draw(const std::vector<Quad>& quads);

    mutable engine::RenderTexture picture_{1, 1};
    std::vector<Quad> inPicture_, inWindow_; // in the order of drawing
};

} // namespace lumistra::bench
