// Drawing a frame, and animations that go on by themselves.

#include "app/IApplication.h"
#include "app/ResourceManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"

#include <algorithm>

namespace lumistra {

namespace {

// Blending takes the place of a darkening (OP_REPL), which becomes more transparency instead.
int GetAlpha(const Graphics& g, const Sprite& sprite) {
    // The shift copies the sign bit of a colour with high alpha downwards; the mask removes those
    // copies.
    const int alpha = sprite.Color >> 24 & 255;
    // With a ratio of 128 and an alpha of 128 this gives 64.
    return g.GetRenderModeOperator() == Graphics::OP_REPL ? std::min(g.GetRenderModeSrcRatio() * alpha / 255, 255) : alpha;
}

void DrawShape(Graphics& g, float x, float y, const Sprite& sprite) {
    g.SetColor(sprite.Color | Graphics::BLACK);
    const float width = static_cast<float>(sprite.W), height = static_cast<float>(sprite.H);
    switch (sprite.TexId) {
    case Sprite::TEXID_FRECT: return g.FillRect(x, y, width, height);
    case Sprite::TEXID_RECT: return g.DrawRect(x, y, width, height);
    // For a line, W and H are the way to its other end.
    case Sprite::TEXID_LINE: return g.DrawLine(x, y, x + width, y + height, 1);
    }
}

void DrawPicture(Graphics& g, float x, float y, const Sprite& sprite, Ptr<Image> image) {
    const int flip = (sprite.ReverseU ? Graphics::FLIP_HORIZONTAL : 0) | (sprite.ReverseV ? Graphics::FLIP_VERTICAL : 0);
    if (flip != Graphics::FLIP_NONE) g.SetFlipMode(flip);
    g.DrawImage(image, x, y, sprite.U, sprite.V, sprite.W, sprite.H);
    // The flip mode is state of g and would mirror what is drawn next.
    if (flip != Graphics::FLIP_NONE) g.SetFlipMode(Graphics::FLIP_NONE);
}

} // namespace

// The caller must pop the mode again. A translucent sprite with alpha 128 is weighted 128 against
// 127 of the background; adding and subtracting keep the background at 255.
void Seb::PushBlend(Graphics& g, const Sprite& sprite) {
    const int alpha = GetAlpha(g, sprite);
    const int op = sprite.Blend == Sprite::BLEND_SUB ? Graphics::OP_SUB : Graphics::OP_ADD;
    g.PushRenderMode(op, alpha, sprite.Blend == Sprite::BLEND_TRANSLUCENT ? 255 - alpha : 255);
}

// The common end of the drawing methods here. It returns before anything is pushed if there is
// nothing to draw, so that each push below meets its pop.
void Seb::DrawSprite(Graphics& g, float x, float y, const Source& source, const Sprite& sprite) const {
    if (!sprite.IsPicture() && !sprite.IsShape()) return;
    // offset_ is how DrawAnchor moves a whole frame without changing the sprites.
    const float moveX = static_cast<float>(sprite.X) + offset_.X, moveY = static_cast<float>(sprite.Y) + offset_.Y;
    // Kept in a variable because the pop at the end must follow the same decision as the push.
    // With a local matrix the move goes into the matrix, and x and y must not contain it as well.
    const bool isLocal = g.CheckLocalMatrix();
    if (isLocal) {
        g.PushMatrix(Matrix::Translate(moveX, moveY));
    } else {
        x += moveX;
        y += moveY;
    }
    const bool isBlended = sprite.Blend != Sprite::BLEND_NONE;
    if (isBlended) PushBlend(g, sprite);
    sprite.IsPicture() ? DrawPicture(g, x, y, sprite, GetImage(source, sprite.TexId)) : DrawShape(g, x, y, sprite);
    if (isBlended) g.PopRenderMode();
    if (isLocal) g.PopMatrix();
}

// A custom image goes before the usual one with the same id, but an empty or disposed one is
// passed over, so the usual picture appears instead.
Ptr<Image> Seb::GetImage(const Source& source, int texId) const {
    if (source.customImages && !source.customImages->empty()) {
        const auto custom = source.customImages->find(texId);
        if (custom != source.customImages->end() && custom->second && !custom->second->IsDisposed()) return custom->second;
    }
    return GetImage(source.images, texId);
}

// Points into Resource rather than copying the custom images, so the result is for use while
// Resource stays.
Seb::Source Seb::GetSource() const {
    if (!Resource) return {};
    return {*Resource->img, &Resource->CustomImages};
}

// Takes the frame as it is; callers that accept numbers past the end send them through Wrap first.
void Seb::DrawLayers(Graphics& g, float x, float y, const Source& source, int frame, int layer) const {
    if (layer != ALL) return DrawSprite(g, x, y, source, GetSprite(frame, layer));
    for (const Sprite& sprite : GetSprites(frame)) DrawSprite(g, x, y, source, sprite);
}

void Seb::Draw(Graphics& g, float x, float y) {
    PushThisFrameRender();
    DrawLayers(g, x, y, GetSource(), currentFrame_, ALL);
}
// Does not register the animation, so drawing a chosen frame does not make it advance.
void Seb::Draw(Graphics& g, float x, float y, int frame, int layer) const {
    if (const auto wrapped = Wrap(frame)) DrawLayers(g, x, y, GetSource(), *wrapped, layer);
}
void Seb::Draw(Graphics& g, float x, float y, Images images, int layer) {
    PushThisFrameRender();
    DrawLayers(g, x, y, {images, nullptr}, currentFrame_, layer);
}
void Seb::Draw(Graphics& g, float x, float y, Images images, const CustomImages& customImages, int layer) {
    PushThisFrameRender();
    DrawLayers(g, x, y, {images, &customImages}, currentFrame_, layer);
}
void Seb::Draw(Graphics& g, float x, float y, Images images, const Sprite& sprite) const {
    DrawSprite(g, x, y, {images, nullptr}, sprite);
}
void Seb::Draw(Graphics& g, float x, float y, Images images, const CustomImages& customImages, const Sprite& sprite) const {
    DrawSprite(g, x, y, {images, &customImages}, sprite);
}
void Seb::DrawFrame(Graphics& g, float x, float y, Images images, int frame, int layer) const {
    DrawLayers(g, x, y, {images, nullptr}, frame, layer);
}
void Seb::DrawFrame(Graphics& g, float x, float y, Images images, const CustomImages& customImages, int frame, int layer) const {
    DrawLayers(g, x, y, {images, &customImages}, frame, layer);
}

// Takes the mirroring off, wraps the rest and puts the mirroring back: of 8 frames, 10 becomes 2.
// Without frames there is no result, which also avoids a division by zero.
std::optional<int> Seb::Wrap(int frame) const {
    if (GetMaxFrame() < 1) return std::nullopt;
    return GetFlipFrame(frame % FLIP % GetMaxFrame(), IsFlipFrame(frame));
}

// On an anchored axis the frame's box counts, not its origin. For a box that begins at -10, an x
// of 100 first becomes 110, which puts the box's left edge at 100. An axis without an anchor keeps
// the origin.
PointF Seb::GetAnchorPosition(float x, float y, int frame, int anchor) const {
    const Rect rect = GetBRect(frame);
    if (anchor & Graphics::ANCHORS_HORIZONTAL) x -= static_cast<float>(rect.X);
    if (anchor & Graphics::ANCHORS_VERTICAL) y -= static_cast<float>(rect.Y);
    return Graphics::GetAnchorPositionF(x, y, static_cast<float>(rect.Width), static_cast<float>(rect.Height), anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int anchor) {
    PushThisFrameRender();
    DrawAnchor(g, x, y, currentFrame_, ALL, anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int frame, int layer, int anchor) {
    const auto wrapped = Wrap(frame);
    if (!wrapped) return;
    // Worked out from 0, 0 because x and y are still added when drawing. The scope has to last
    // until the layers are drawn.
    const OffsetScope offset(*this, GetAnchorPosition(0, 0, *wrapped, anchor));
    DrawLayers(g, x, y, GetSource(), *wrapped, layer);
}

// Registers an animation once in a frame of the program, however often it is drawn, so that it
// advances by one step. Returns whether this call registered it.
bool Seb::PushThisFrameRender() {
    if (!AutoAnimation || isThisFrameRender_) return false;
    const int now = IApplication::TotalFrames();
    // Drawn last at frame 7, it goes on at 8 but starts over at 9.
    if (now - lastRenderFrame_ > 1) currentFrame_ = 0; // it was away
    thisFrameRenderSebs_.push_back(ThisRef(this));
    isThisFrameRender_ = true;
    lastRenderFrame_ = now;
    return true;
}

// Advances what was drawn and goes from the last frame to the first. Must run before
// ResetThisFrameRender, which empties the list.
void Seb::ThisFrameRenderAnimation() {
    if (!AutoAnimation) return;
    for (const Ref<Seb>& seb : thisFrameRenderSebs_) {
        if (seb->GetMaxFrame() > 0) seb->currentFrame_ = (seb->currentFrame_ + 1) % seb->GetMaxFrame();
    }
}

// The flags are cleared through the list, so before it is emptied; one left set would keep its
// animation from being registered again. AutoAnimation is not asked, so turning it off leaves no
// flag behind.
void Seb::ResetThisFrameRender() {
    for (const Ref<Seb>& seb : thisFrameRenderSebs_) seb->isThisFrameRender_ = false;
    thisFrameRenderSebs_.clear();
}

} // namespace lumistra
