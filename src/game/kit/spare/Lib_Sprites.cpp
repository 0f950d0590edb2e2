/*
 * Draws the sprites of a Seb's frames singly or in unusual ways: cut at the clip, turned, as one
 * cell of a sheet, or with a glint. Functions that take a frame apart hand a lambda to
 * ForEachPicture, mirror through a FlipScope for that one sprite, and draw its source rectangle
 * from the picture; the anchored, centred, scaled and silhouette ones leave that walk to the Seb.
 * Flip mode, matrix, blend mode and render mode are state of the Graphics passed in, so changes to
 * them end before the function returns.
 */
#include "game/kit/spare/Lib_Sprites.h"

#include "app/ResourceManager.h"
#include "core/Finally.h"
#include "game/kit/spare/Lib_Maths.h"
#include "game/kit/spare/Lib_Shapes.h"
#include "graphics/context/Graphics.h"
#include "graphics/context/Matrix.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"

#include <algorithm>

namespace lumistra::Lib {

namespace {

Rect SourceOf(const Sprite& sprite) {
    return Rect(sprite.U, sprite.V, sprite.W, sprite.H);
}
void Draw(Graphics& g, Ptr<Image> img, float x, float y, const Rect& source) {
    g.DrawImage(img, x, y, source.X, source.Y, source.Width, source.Height);
}

// Mirrors what is drawn as long as this lives.
class FlipScope {
public:
    FlipScope(Graphics& g, int flip) : g_(g) { g.SetFlipMode(flip); }
    // ReverseU counts 1 and ReverseV 2, so a sprite reversed both ways gives flip mode 3.
    FlipScope(Graphics& g, const Sprite& sprite) : FlipScope(g, sprite.ReverseU + 2 * sprite.ReverseV) {}
    // The mode goes back to none and not to the one before, so these scopes must not be nested,
    // and a flip mode set by the caller is gone afterwards.
    ~FlipScope() { g_.SetFlipMode(Graphics::FLIP_NONE); }
    FlipScope(const FlipScope&) = delete;

private:
    Graphics& g_;
};

// A frame outside 0 to GetMaxFrame() - 1 draws nothing, so callers need no check of their own.
// Scopes opened in the action end with its sprite and do not reach the next one.
template <class Action>
void ForEachPicture(const Seb& seb, int frame, Action action) {
    if (frame < 0 || frame >= seb.GetMaxFrame()) return;
    for (const Sprite sprite : seb.GetSprites(frame))
        if (!sprite.IsEmpty() && sprite.IsPicture()) action(sprite);
}

} // namespace

// Empty sprites are copied too, unlike in ForEachPicture, so that the second index still matches
// the layer.
std::vector<std::vector<Sprite>> GetCopySeb(const Seb& seb) {
    std::vector<std::vector<Sprite>> frames(static_cast<std::size_t>(seb.GetMaxFrame()));
    for (int frame = 0; frame < seb.GetMaxFrame(); ++frame)
        for (const Sprite sprite : seb.GetSprites(frame)) frames[frame].push_back(sprite);
    return frames;
}

// Column and row count from the first sprite's own cell. With U 32, V 0 and a size of 16 by 16,
// column 2 and row 1 are cut from 64, 16. They are not held against the picture's size; the caller
// keeps them on the sheet.
void DrawSebUV(Graphics& g, const Ref<Seb>& seb, float x, float y, int column, int row, int flip, const Ref<Image>& img) {
    const Sprite cell = seb->GetSprite(0, 0);
    // A flip other than 0 replaces the sprite's own mirroring instead of adding to it, and 0 means
    // the sprite's own, not none.
    const FlipScope mirrored(g, flip != 0 ? flip : cell.ReverseU + 2 * cell.ReverseV);
    Draw(g, img ? Ptr<Image>(img) : seb->GetImage(cell.TexId), x + static_cast<float>(cell.X), y + static_cast<float>(cell.Y),
         Rect(cell.U + column * cell.W, cell.V + row * cell.H, cell.W, cell.H));
}
// offsetScale changes the sprite's place but not its size: an X of 10 at 0.5 is drawn 5 to the
// right of x, still sprite.W wide.
void DrawSprite(Graphics& g, Ptr<Image> img, const Sprite& sprite, float x, float y, float offsetScale) {
    const bool isTranslucent = sprite.Blend == Sprite::BLEND_TRANSLUCENT;
    // The top byte of Color and its complement are the two weights, which add up to 255: 0x80
    // gives 128 and 127.
    if (isTranslucent) g.PushRenderMode(Graphics::OP_ADD, sprite.Color >> 24 & 255, 255 - (sprite.Color >> 24 & 255));
    const FlipScope mirrored(g, sprite);
    Draw(g, img, x + static_cast<float>(sprite.X) * offsetScale, y + static_cast<float>(sprite.Y) * offsetScale,
         SourceOf(sprite));
    if (isTranslucent) g.PopRenderMode();
}
void DrawSprite(Graphics& g, const Ref<Seb>& seb, const Sprite& sprite, float x, float y, float offsetScale) {
    if (sprite.IsPicture()) DrawSprite(g, seb->GetImage(sprite.TexId), sprite, x, y, offsetScale);
}

void drawClipSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame) {
    ForEachPicture(*seb, frame, [&](const Sprite& sprite) {
        const int left = x + sprite.X, top = y + sprite.Y;
        const auto shown = ClipArea(
            g, {static_cast<float>(left), static_cast<float>(top), static_cast<float>(sprite.W), static_cast<float>(sprite.H)});
        // Leaves the lambda only, so the frame's other sprites are still tried.
        if (!shown) return;
        // What is cut off on the left of a mirrored picture lies on the right of its source.
        const int cutLeft = shown->X - left, cutTop = shown->Y - top;
        // For a width of 32 with 8 cut off on the left and 24 shown, a mirrored picture starts at
        // 32 - 8 - 24 = 0 of its source, a plain one at 8.
        const int u = sprite.ReverseU ? sprite.W - cutLeft - shown->Width : cutLeft;
        const int v = sprite.ReverseV ? sprite.H - cutTop - shown->Height : cutTop;
        const FlipScope mirrored(g, sprite);
        Draw(g, seb->GetImage(sprite.TexId), static_cast<float>(shown->X), static_cast<float>(shown->Y),
             Rect(sprite.U + u, sprite.V + v, shown->Width, shown->Height));
    });
}
void drawTranslateSeb(Graphics& g, const Ref<Seb>& seb, int frame) {
    ForEachPicture(*seb, frame, [&](const Sprite& sprite) {
        const FlipScope mirrored(g, sprite);
        const MatrixScope moved(g, Matrix::Translate(sprite.X, sprite.Y));
        Draw(g, seb->GetImage(sprite.TexId), 0, 0, SourceOf(sprite));
    });
}

Rect DrawAnchorSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame, int layer, int anchor) {
    Rect bounds = seb->GetBoundingRect(frame);
    if (layer != Seb::ALL) {
        const Sprite sprite = seb->GetSprite(frame, layer);
        bounds = Rect(0, 0, sprite.W, sprite.H);
        // The Seb adds the sprite's own offset when it draws, so it is taken off first. With x
        // 100, sprite.X 5 and a left anchor, the Seb draws from 95 and the sprite appears at 100.
        x -= sprite.X;
        y -= sprite.Y;
    }
    const Point corner = Graphics::GetAnchorPosition(x, y, bounds.Width, bounds.Height, anchor);
    seb->Draw(g, corner.X, corner.Y, frame, layer);
    return Rect(corner.X, corner.Y, bounds.Width, bounds.Height);
}
void DrawCenterSeb(Graphics& g, const Ref<Seb>& seb, int x, int y, int w, int h, int frame) {
    const Rect bounds = seb->GetBoundingRect();
    // The place does not depend on the frame, so an animation does not jump while it plays. Bounds
    // wider than the box stick out on both sides: 50 in a box of 20 start at x - 15.
    seb->Draw(g, x + (w - bounds.Width) / 2, y + (h - bounds.Height) / 2, frame, Seb::ALL);
}
void DrawScaleSeb(Graphics& g, const Ref<Seb>& seb, float x, float y, int frame, float scaleW, float scaleH, int layer) {
    if (frame < 0 || frame >= seb->GetMaxFrame()) return;
    // The scale lies on the matrix, so it takes x and y along with the picture: x 10 at scaleW 2
    // ends up at 20.
    const MatrixScope scaled(g, Matrix::Scale(scaleW, scaleH));
    // A layer number that is too high falls back to the whole frame.
    seb->Draw(g, x, y, frame, layer < seb->GetLayersNum() ? layer : Seb::ALL);
}
void DrawSilhouette(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, int color) {
    g.PushBlendMode(Graphics::BLEND_COLOR, color);
    // Pops the mode even when drawing throws; later drawings would otherwise take on this colour.
    const Finally end{[&g] { g.PopBlendMode(); }};
    seb->DrawFrame(g, x, y, seb->img(), frame, Seb::ALL);
}

// The frame is drawn completely before the band, since an upper layer would otherwise cover the
// glint of a lower one. The band's place is counted from x and not from each sprite, so it crosses
// the layers in one piece.
void DrawSlashShining(Graphics& g, const Ref<Seb>& seb, int x, int y, int frame, int bandWidth, int bandOffset) {
    ForEachPicture(*seb, frame, [&](const Sprite& sprite) {
        const FlipScope mirrored(g, sprite);
        Draw(g, seb->GetImage(sprite.TexId), static_cast<float>(x + sprite.X), static_cast<float>(y + sprite.Y),
             SourceOf(sprite));
    });
    g.PushRenderMode(Graphics::OP_ADD, 255, 255);
    ForEachPicture(*seb, frame, [&](const Sprite& sprite) {
        // Needed beyond the drawing itself: DrawSlashShiningImg reads the flip mode to choose its
        // part of the source.
        const FlipScope mirrored(g, sprite);
        DrawSlashShiningImg(g, seb->GetImage(sprite.TexId), x + sprite.X, y + sprite.Y, SourceOf(sprite), bandWidth,
                            x + bandOffset);
    });
    g.PopRenderMode();
}
// bandX is a place in the same coordinates as x, not an offset into the picture. A picture of
// width 40 at 100 and a band of 20 from 90 share 100 to 110; the source part then starts at 0, or
// at 100 + 40 - 100 - 10 = 30 when mirrored.
void DrawSlashShiningImg(Graphics& g, Ptr<Image> img, int x, int y, const Rect& source, int bandWidth, int bandX) {
    const int left = std::max(x, bandX), width = std::min(bandX + bandWidth, x + source.Width) - left;
    if (width < 1) return;
    // The qualifier matters: the FLIP_HORIZONTAL of this namespace is a rotate mode with value 0,
    // and a test against it would never be true.
    const bool isMirrored = g.GetFlipMode() & Graphics::FLIP_HORIZONTAL; // what lies on the left is the right of its source then
    const int u = isMirrored ? x + source.Width - left - width : left - x;
    Draw(g, img, static_cast<float>(left), static_cast<float>(y), Rect(source.X + u, source.Y, width, source.Height));
}

void DrawRotate(Graphics& g, const Ref<Seb>& seb, float x, float y, int frame, float scale, int rotateMode, float angle) {
    ForEachPicture(*seb, frame, [&](const Sprite& sprite) {
        const FlipScope mirrored(g, sprite);
        // The offset is scaled here and the size in DrawRotateImage, so the sprites of a frame
        // keep together.
        DrawRotateImage(g, seb->GetImage(sprite.TexId), x + static_cast<float>(sprite.X) * scale,
                        y + static_cast<float>(sprite.Y) * scale, SourceOf(sprite), rotateMode, angle, scale);
    });
}
void DrawRotateImage(Graphics& g, Ptr<Image> img, float x, float y, const Rect& source, int rotateMode, float angle,
                     float scale) {
    const float w = static_cast<float>(source.Width) * scale, h = static_cast<float>(source.Height) * scale;
    // The share of its width or height that a card shows: 1 at 90 degrees, half at 30, and
    // negative past 180, which mirrors it. Fractions of a degree count for flat rotation only.
    const float turned = Sin(static_cast<int>(angle));
    // From the last to the first: the card is narrowed, its middle comes to the origin, is turned there, and goes to its place.
    const MatrixScope middle(g, Matrix::Translate(x + w / 2, y + h / 2));
    const MatrixScope rotation(g, rotateMode == FLIP_ROTATE ? Matrix::Rotate(angle) : Matrix());
    const MatrixScope corner(g, Matrix::Translate(-w / 2, -h / 2));
    // Scaling around w / 2, h / 2 narrows the card towards its middle: 40 wide at 0.5, it covers
    // 10 to 30.
    const MatrixScope card(
        g, Matrix::Scale(rotateMode == FLIP_HORIZONTAL ? turned : 1, rotateMode == FLIP_VERTICAL ? turned : 1, w / 2, h / 2));
    g.DrawScaledImage(img, 0, 0, w, h, source.X, source.Y, source.Width, source.Height);
}

} // namespace lumistra::Lib
