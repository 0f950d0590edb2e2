// Drawing the animations of a set by their numbers.

#include "app/ResourceManager.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"

namespace lumistra {

// Passes drawing on to the animation with the given number, which must be loaded, because gaps are
// not checked for here. The anchored variants first work out how far the frame's rectangle has to
// move, lay that on the animation as an offset and then draw as the plain ones do. The Render
// variants also set the depth of the graphics context and do not set it back.
void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number) const {
    seb[number]->Draw(g, x, y);
}
void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number, int frame, int layer) const {
    seb[number]->Draw(g, x, y, frame, layer);
}

// Unlike that of Seb, it takes the rectangle's place off in both directions, whatever the anchor says.
PointF ResourceManager::GetSebAnchorPosition(float x, float y, int number, int frame, int anchor) const {
    // The flip mark comes off before the remainder is taken and is put back for the rectangle, as
    // it would distort the result. With 8 frames, a flipped frame 10 becomes a flipped frame 2.
    const int shown = Mod(Seb::GetRemoveFlipFrame(frame), seb[number]->GetMaxFrame()); // behind the last frame comes the first
    const Rect rect = seb[number]->GetBRect(Seb::GetFlipFrame(shown, Seb::IsFlipFrame(frame)));
    return Graphics::GetAnchorPositionF(x - static_cast<float>(rect.X), y - static_cast<float>(rect.Y),
                                        static_cast<float>(rect.Width), static_cast<float>(rect.Height), anchor);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int anchor) const {
    Seb& drawn = *seb[number];
    // Asked for at 0, 0, the position is a pure shift, so that x and y count only once, in the
    // draw. The scope has a name because it must last until the draw is over.
    const Seb::OffsetScope offset(drawn, GetSebAnchorPosition(0, 0, number, drawn.GetCurFrame(), anchor));
    drawn.Draw(g, x, y);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int anchor) const {
    DrawSebAnchor(g, x, y, number, frame, ALL_LAYERS, anchor);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int layer, int anchor) const {
    const Seb::OffsetScope offset(*seb[number], GetSebAnchorPosition(0, 0, number, frame, anchor));
    DrawSeb(g, x, y, number, frame, layer);
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number) const {
    RenderSeb(g, x, y, depth, number, seb[number]->GetCurFrame());
}
void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number, int frame) const {
    constexpr int SCALE = 1, UNMARKED = 0; // of the depths, and the depth of layers without a mark
    for (const DepthInfo& slice : seb[number]->GetDepthInfo(frame, SCALE, UNMARKED)) {
        // A slice of depth 3 rendered with depth 0.5 lies at 3.5. Its last layer is included.
        g.SetDepth(static_cast<float>(slice.depth) + depth);
        for (int layer = slice.start; layer <= slice.GetLast(); ++layer) DrawSeb(g, x, y, number, frame, layer);
    }
}
void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number, int frame, int layer) const {
    g.SetDepth(depth);
    DrawSeb(g, x, y, number, frame, layer);
}

void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int anchor) const {
    RenderSebAnchor(g, x, y, depth, number, seb[number]->GetCurFrame(), anchor);
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int frame, int anchor) const {
    const Seb::OffsetScope offset(*seb[number], GetSebAnchorPosition(0, 0, number, frame, anchor));
    RenderSeb(g, x, y, depth, number, frame);
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int frame, int layer,
                                      int anchor) const {
    // The rectangle is that of the whole frame, not of the one layer, so layers drawn singly with
    // the same anchor still fit together.
    const Seb::OffsetScope offset(*seb[number], GetSebAnchorPosition(0, 0, number, frame, anchor));
    RenderSeb(g, x, y, depth, number, frame, layer);
}

} // namespace lumistra
