// Pictures and sprite animations in windows: whole, cut, mirrored or stretched.

#include "app/ResourceManager.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"

#include <algorithm>

namespace lumistra {

// The common set is dereferenced without a test, so resCom_ must be in place before this or any
// other lookup by RESCOM_ number.
const Ref<Image>& WindowDrawing::GetComImage(int img) {
    return (*PictureSets::GetInstance().resCom_->img)[img];
}
const Ref<Seb>& WindowDrawing::GetComSeb(int seb) {
    return PictureSets::GetInstance().resCom_->seb[seb];
}
void WindowDrawing::DrawComImage(Graphics& g, int img, int x, int y) {
    g.DrawImage(GetComImage(img), x, y);
}
void WindowDrawing::DrawComImage(Graphics& g, int img, int x, int y, const Rect& cut) {
    g.DrawImage(GetComImage(img), x, y, cut.X, cut.Y, cut.Width, cut.Height);
}
// Animation and pictures come from the same set, so the texture numbers inside the frames match
// the pictures they are looked up in.
void WindowDrawing::DrawComSeb(Graphics& g, int x, int y, int seb, int frame) {
    const ResourceManager& pictures = *PictureSets::GetInstance().resCom_;
    pictures.seb[seb]->DrawFrame(g, x, y, *pictures.img, frame, Seb::ALL);
}

void WindowDrawing::DrawEffectSeb(Graphics& g, int x, int y, int seb, int frame) {
    PictureSets::GetInstance().resEffect_->DrawSeb(g, x, y, seb, frame);
}

// The right cut starts no further left than the left cut's end, so a w smaller than both ends
// together gives a strip wider than w. With ox = 0, w = 50 and cuts 10, 16 and 10 wide, the middle
// runs from 10 to 40: a full piece at 10 and one trimmed to 14 at 26.
void WindowDrawing::Draw_extendImg_yoko(Graphics& g, const Ref<Image>& img, int ox, int oy, int w, const Rect& left,
                                        const Rect& center, const Rect& right) {
    const auto draw = [&](int x, const Rect& cut, int width) { g.DrawImage(img, x, oy, cut.X, cut.Y, width, left.Height); };
    draw(ox, left, left.Width);
    const int end = std::max(ox + w - right.Width, ox + left.Width);
    // A middle cut without width would never advance x, hence the second condition.
    for (int x = ox + left.Width; x < end && center.Width > 0; x += center.Width)
        draw(x, center, std::min(center.Width, end - x));
    g.DrawImage(img, end, oy, right.X, right.Y, right.Width, right.Height);
}

namespace {

// Passes on the sprites in the order of the frame, so later ones cover earlier ones. Empty sprites
// and those that are not pictures are left out before a caller looks up a texture number.
template <class Draw>
void ForEachPicture(const Ref<Seb>& seb, int frame, Draw draw) {
    for (const Sprite sprite : seb->GetSprites(frame))
        if (!sprite.IsEmpty() && sprite.IsPicture()) draw(sprite);
}
void DrawCut(Graphics& g, const Ref<Image>& img, int x, int y, const Sprite& cut) {
    g.DrawImage(img, x, y, cut.U, cut.V, cut.W, cut.H);
}
// The span's own index operator need not check its range, so the number goes through CheckIndex
// first.
const Ref<Image>& PictureOf(std::span<const Ref<Image>> imgs, const Sprite& sprite) {
    CheckIndex(sprite.TexId, imgs.size());
    return imgs[sprite.TexId];
}
// Only -1 stands for the sprite's own value; 0 is taken as given.
int OrOwn(int value, int own) {
    return value == -1 ? own : value;
}

} // namespace

void WindowDrawing::DrawSeb(Graphics& g, int x, int y, const Ref<Seb>& seb, const Ref<Image>& img, int frame) {
    ForEachPicture(seb, frame, [&](const Sprite& sprite) { DrawCut(g, img, x + sprite.X, y + sprite.Y, sprite); });
}

void WindowDrawing::DrawSeb(Graphics& g, int x, int y, int scale, const Ref<Seb>& seb, const Ref<Image>& img, int frame,
                            int lineNo) {
    // Counts each sprite of the frame, also empty ones and those skipped, so lineNo means the
    // place in the frame and not the place among the drawn pictures.
    int line = 0;
    for (const Sprite sprite : seb->GetSprites(frame)) {
        const bool isShown = lineNo == -1 || lineNo == line;
        ++line;
        if (!isShown || sprite.IsEmpty() || !sprite.IsPicture()) continue;
        // The flip mode belongs to the Graphics and outlasts the draw, so it is reset at the end
        // of each round; otherwise the next sprite would be mirrored too.
        if (sprite.ReverseU == 1) g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
        if (scale == 100) {
            DrawCut(g, img, x + sprite.X, y + sprite.Y, sprite);
        } else { // it stands on its point (X = -W / 2, Y = -H) and grows from there
            // A sprite 32 by 48 with Y = -48, drawn at 50 percent on (100, 200), gets left 92, top
            // 200 - 12 - 12 = 176 and a size of 16 by 24, so its feet stay at 200.
            const int left = x - sprite.W / 2 * scale / 100;
            const int top = y + sprite.Y / 2 * scale / 100 - sprite.H / 2 * scale / 100;
            g.DrawScaledImage(img, left, top, sprite.W * scale / 100, sprite.H * scale / 100, sprite.U, sprite.V, sprite.W,
                              sprite.H);
        }
        g.SetFlipMode(Graphics::FLIP_NONE);
    }
}

int WindowDrawing::DrawSeb(Graphics& g, int x, int y, const Ref<Seb>& seb, std::span<const Ref<Image>> imgs, int frame, int w1000,
                           int h1000, int maxWidth, int maxHeight) {
    int end = x;
    if (w1000 < 1 || h1000 < 1) return end;
    ForEachPicture(seb, frame, [&](const Sprite& sprite) {
        Sprite cut = sprite;
        // U and V stay as they are, so the picture loses its right and lower part, as a gauge
        // does. A width of 40 with w1000 = 250 leaves 10 pixels; values above 1000 count as 1000.
        cut.W = OrOwn(maxWidth, sprite.W) * std::min(w1000, 1000) / 1000;
        cut.H = OrOwn(maxHeight, sprite.H) * std::min(h1000, 1000) / 1000;
        DrawCut(g, PictureOf(imgs, sprite), x + sprite.X, y + sprite.Y, cut);
        end = std::max(end, x + sprite.X + cut.W);
    });
    return end;
}

void WindowDrawing::DrawSebReverse(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, std::span<const Ref<Image>> imgs) {
    ForEachPicture(seb, frame, [&](const Sprite& sprite) {
        // A sprite with X = 4 and W = 10 at x = 100 lands on 86 to 96 instead of 104 to 114. Only
        // the place is mirrored; no flip mode is set here.
        DrawCut(g, PictureOf(imgs, sprite), x - sprite.X - sprite.W, y + sprite.Y, sprite);
    });
}

void WindowDrawing::DrawSebScale(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, int width, int height) {
    DrawSebScale(g, x, y, width, height, seb, frame, -1, -1, -1, -1);
}
void WindowDrawing::DrawSebScale(Graphics& g, int x, int y, int width, int height, const Ref<Seb>& seb, int frame, int sx, int sy,
                                 int swidth, int sheight) {
    // Each value is replaced on its own, and a given size or source applies to all picture sprites
    // of the frame alike.
    ForEachPicture(seb, frame, [&](const Sprite& sprite) {
        g.DrawScaledImage(PictureOf(seb->img(), sprite), x + sprite.X, y + sprite.Y, OrOwn(width, sprite.W),
                          OrOwn(height, sprite.H), OrOwn(sx, sprite.U), OrOwn(sy, sprite.V), OrOwn(swidth, sprite.W),
                          OrOwn(sheight, sprite.H));
    });
}

} // namespace lumistra
