// Drawing the animations of a set by their numbers.

#include "app/ResourceManager.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"

namespace lumistra {

namespace {

// Behind the last frame comes the first; mirrored ones stay mirrored.
int Wrap(const Seb& seb, int frame) {
    return Seb::GetFlipFrame(Mod(Seb::GetRemoveFlipFrame(frame), seb.GetMaxFrame()), Seb::IsFlipFrame(frame));
}

} // namespace

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number) const {
    seb[number]->Draw(g, x, y);
}
void ResourceManager::DrawSeb(Graphics& g, float x, float y, int number, int frame, int layer) const {
    seb[number]->Draw(g, x, y, frame, layer);
}

PointF ResourceManager::GetSebAnchorPosition(float x, float y, int number, int frame, int anchor) const {
    const Rect rect = seb[number]->GetBRect(Wrap(*seb[number], frame));
    return Graphics::GetAnchorPositionF(x - static_cast<float>(rect.X), y - static_cast<float>(rect.Y),
                                        static_cast<float>(rect.Width), static_cast<float>(rect.Height), anchor);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int anchor) const {
    Seb& drawn = *seb[number];
    const Seb::OffsetScope offset(drawn, GetSebAnchorPosition(0, 0, number, drawn.GetCurFrame(), anchor));
    drawn.Draw(g, x, y);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int anchor) const {
    DrawSebAnchor(g, x, y, number, frame, Seb::ALL, anchor);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int layer, int anchor) const {
    const Seb::OffsetScope offset(*seb[number], GetSebAnchorPosition(0, 0, number, frame, anchor));
    DrawSeb(g, x, y, number, frame, layer);
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number) const {
    RenderSeb(g, x, y, depth, number, seb[number]->GetCurFrame());
}
void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int number, int frame) const {
    for (const DepthInfo& slice : seb[number]->GetDepthInfo(frame, 1, 0)) {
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
    const Seb::OffsetScope offset(*seb[number], GetSebAnchorPosition(0, 0, number, frame, anchor));
    RenderSeb(g, x, y, depth, number, frame, layer);
}

} // namespace lumistra
