/*
 * Draws boxes, gradients, lines, patterns, sprite bars and meters through a Graphics. Colours are
 * packed as eight bits each of red, green and blue, and the setters as well as the shapes leave
 * their colour or mode set in g. Shapes with whole coordinates mostly go through Fill, which drops
 * empty areas, while the free FillRect and DrawRect first cut their area with ClipArea. Helpers
 * that split a length into pieces pass each piece to a lambda, so one loop serves several shapes
 * and directions.
 */
#include "game/kit/spare/Lib_Shapes.h"

#include "base/Graph.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "graphics/context/Matrix.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"

#include <algorithm>
#include <cmath>

namespace lumistra::Lib {

namespace {

struct Channels {
    int r, g, b;
};
// Bits above the lowest 24 are dropped, so an alpha in the colour has no effect.
Channels Split(int color) {
    return {color >> 16 & 255, color >> 8 & 255, color & 255};
}
// Lets the callers below pass whatever is left of a length, even 0 or less, without a test of
// their own.
void Fill(Graphics& g, int x, int y, int w, int h) {
    if (w > 0 && h > 0) g.FillRect(x, y, w, h);
}

} // namespace

void SetColor(Graphics& g, int color) {
    const Channels c = Split(color);
    g.SetColor(c.r, c.g, c.b);
}
// Without the limits, a channel above 255 would spill into the bits of its neighbour, and a
// negative one would set all the higher bits.
int GetColorOfRGB(int r, int g, int b) {
    return std::clamp(r, 0, 255) << 16 | std::clamp(g, 0, 255) << 8 | std::clamp(b, 0, 255);
}
// The ratio is in percent, and the division cuts toward the start colour: halfway from 0 to 255 is
// 127, halfway from 255 to 0 is 128. A ratio outside 0 to 100 overshoots, and GetColorOfRGB then
// limits each channel.
int GetGradationColor(int startColor, int endColor, int ratio) {
    const Channels start = Split(startColor), end = Split(endColor);
    const auto between = [ratio](int a, int b) { return a + ratio * (b - a) / 100; };
    return GetColorOfRGB(between(start.r, end.r), between(start.g, end.g), between(start.b, end.b));
}
// The mode outlasts this call; ClearAlpha sets the default one again.
void SetAlpha(Graphics& g, int alpha) {
    g.SetRenderMode(Graphics::OP_ADD, std::clamp(alpha, 0, 255));
}
void SetHalfDarkAlpha(Graphics& g) {
    g.SetRenderMode(Graphics::OP_REPL, 128, 0);
}
void ClearAlpha(Graphics& g) {
    g.SetRenderMode();
}
void SetBlendColor(Graphics& g, int cr, int cg, int cb) {
    g.SetBlendMode(Graphics::BLEND_LIGHT, Graphics::GetColorOfRGB(cr, cg, cb));
}
void ClearBlendColor(Graphics& g) {
    g.SetBlendMode(Graphics::BLEND_NONE, 0);
}
bool IsLowBit(const Graphics& g) {
    constexpr int COARSE = 16;
    return g.GetDepthBits() <= COARSE;
}
// Something larger than the view gets a negative origin and sticks out equally on both sides.
void SetCenterOrigin(Graphics& g, int width, int height) {
    GameView& view = *GameView::GetInstance();
    g.SetOrigin((view.GetGameWidth() - width) / 2, (view.GetGameHeight() - height) / 2);
}

std::optional<Rect> ClipArea(const RectF& clip, const RectF& area) {
    // What is not clipped keeps its very length: taken between two ends it may lose a pixel.
    const auto cut = [](float clipStart, float clipLength, float& start, float length) {
        // Both cuts are measured from the old start, which moves only afterwards. With a clip from
        // 0 to 100 and an area at -10 of length 50, before is 10 and behind 0, so the result
        // starts at 0 with length 40.
        const float before = std::max(clipStart - start, 0.0f),
                    behind = std::max(start + length - (clipStart + clipLength), 0.0f);
        start += before;
        return static_cast<int>(length - before - behind);
    };
    float left = area.X, top = area.Y;
    const int width = cut(clip.X, clip.Width, left, area.Width), height = cut(clip.Y, clip.Height, top, area.Height);
    // Lengths were cut to whole pixels, so a remainder of less than one pixel counts as nothing.
    if (width < 1 || height < 1) return std::nullopt;
    return Rect(static_cast<int>(left), static_cast<int>(top), width, height);
}
std::optional<Rect> ClipArea(const Graphics& g, const RectF& area) {
    constexpr float WHOLE = 100;
    const Rect clip = g.GetClip();
    // The clip is brought into the coordinates of the area: the scale, a percentage, is taken out
    // first, then the origin. At scale 200 with origin 20, a clip at 100 becomes 50 - 20 = 30.
    const auto unscaled = [ratio = WHOLE / g.GetScale()](int pixels) { return static_cast<float>(pixels) * ratio; };
    return ClipArea({unscaled(clip.X) - static_cast<float>(g.GetOriginX()), unscaled(clip.Y) - static_cast<float>(g.GetOriginY()),
                     unscaled(clip.Width), unscaled(clip.Height)},
                    area);
}
void FillRect(Graphics& g, float x, float y, float w, float h) {
    if (const auto shown = ClipArea(g, {x, y, w, h})) Fill(g, shown->X, shown->Y, shown->Width, shown->Height);
}
void DrawRect(Graphics& g, float x, float y, float w, float h) {
    if (const auto shown = ClipArea(g, {x, y, w, h})) g.DrawRect(shown->X, shown->Y, shown->Width, shown->Height);
}

namespace {

constexpr int CORNER = 5;
// The pixels of the upper left corner: 1 is the outermost ring.
constexpr const char* CORNER_PIXELS[CORNER] = {"    1", "  112", " 1223", " 1233", "12333"};

} // namespace

void DrawCorner(Graphics& g, int x, int y, int frame, int color1, int color2, int color3) {
    constexpr int LAST = CORNER - 1;
    // The pattern is stored for the upper left only; the other corners read the same pixels
    // mirrored by LAST - column and LAST - row.
    const bool isRight = frame == CORNER_TOP_RIGHT || frame == CORNER_BOTTOM_RIGHT;
    const bool isBottom = frame == CORNER_BOTTOM_LEFT || frame == CORNER_BOTTOM_RIGHT;
    for (char ring = '1'; const int color : {color1, color2, color3}) {
        // With -1 the ring is drawn in whatever colour is set at that moment, which is that of the
        // ring before, or the caller's for the first.
        if (color != -1) SetColor(g, color);
        for (int row = 0; row < CORNER; ++row)
            for (int column = 0; column < CORNER; ++column)
                if (CORNER_PIXELS[row][column] == ring)
                    Fill(g, x + (isRight ? LAST - column : column), y + (isBottom ? LAST - row : row), 1, 1);
        ++ring;
    }
}
void DrawRoundBox(Graphics& g, int x, int y, int w, int h, int color1, int color2, int color3) {
    SetColor(g, color1);
    // The sizes count on an outline of width n covering n + 1 pixels, hence the further 1 taken
    // off. Each pair of outlines forms a cross whose lines also run through the inside.
    g.DrawRect(x + CORNER, y, w - 2 * CORNER - 1, h - 1);
    g.DrawRect(x, y + CORNER, w - 1, h - 2 * CORNER - 1);
    SetColor(g, color2);
    g.DrawRect(x + CORNER, y + 1, w - 2 * CORNER - 1, h - 3);
    g.DrawRect(x + 1, y + CORNER, w - 3, h - 2 * CORNER - 1);
    SetColor(g, color3);
    // Has to follow the outlines, as it covers their lines across the inside. The corners come
    // last because this area reaches into their squares.
    Fill(g, x + 2, y + 2, w - 4, h - 4);
    const int right = x + w - CORNER, bottom = y + h - CORNER;
    DrawCorner(g, x, y, CORNER_TOP_LEFT, color1, color2, color3);
    DrawCorner(g, right, y, CORNER_TOP_RIGHT, color1, color2, color3);
    DrawCorner(g, x, bottom, CORNER_BOTTOM_LEFT, color1, color2, color3);
    DrawCorner(g, right, bottom, CORNER_BOTTOM_RIGHT, color1, color2, color3);
}
void DrawBox(Graphics& g, float x, float y, float w, float h, std::span<const int> colors, std::optional<int> shadow) {
    // Shifted by one pixel, so that only a line to the right and below remains once the box lies
    // on top.
    if (shadow) {
        SetColor(g, *shadow);
        g.DrawRect(x + 1, y + 1, w - 1, h - 1);
    }
    for (float ring = 0; const int color : colors) {
        SetColor(g, color);
        // Each colour covers all but a rim one pixel wide of the one before, and the last fills
        // the inside: three colours in a width of 10 cover 10, 8 and 6. Colours with no room left
        // are skipped.
        if (w > 2 * ring && h > 2 * ring) g.FillRect(x + ring, y + ring, w - 2 * ring, h - 2 * ring);
        ++ring;
    }
}

namespace {

// Bands of a gradient from 0 to length: draw(begin, thickness). What is left takes the colour of the last one.
template <class Draw>
void FillBands(Graphics& g, int length, int span, int startColor, int endColor, int step, Draw draw) {
    // A step of 0 would never end the loop below.
    step = std::max(step, 1);
    SetColor(g, startColor); // where there is no full band
    int begin = 0;
    // Stops while up to one whole step is left: length 10 with step 4 gives bands at 0 and 4, then
    // a rest of 2 at 8.
    for (; begin < length - step; begin += step) {
        // Past span the ratio stays at 100, so the rest of the length keeps the end colour. A span
        // of 0 would divide by 0.
        SetColor(g, GetGradationColor(startColor, endColor, span == 0 ? 0 : std::min(begin * 100 / span, 100)));
        draw(begin, step);
    }
    draw(begin, length - begin);
}

} // namespace

void FillGradationRectV(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step, int maxRatio,
                        bool reverse) {
    if (w <= 0 || h <= 0) return;
    // maxRatio is the part of the height in which the change is complete: at 50 and a height of
    // 100, the end colour is reached after 50 pixels. With reverse the first band lies at the
    // bottom.
    FillBands(g, h, h * std::clamp(maxRatio, 0, 100) / 100, startColor, endColor, step,
              [&](int begin, int thickness) { Fill(g, x, reverse ? y + h - begin - thickness : y + begin, w, thickness); });
}
void FillCenterGradationRectV(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step, int maxRatio) {
    // Both halves start at their outer edge, so the end colour meets in the middle. Of an odd
    // height the lower half takes the extra pixel: 15 becomes 7 and 8.
    FillGradationRectV(g, x, y, w, h / 2, startColor, endColor, step, maxRatio);
    FillGradationRectV(g, x, y + h / 2, w, h - h / 2, startColor, endColor, step, maxRatio, true);
}
void FillGradationRectU(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step) {
    if (w <= 0 || h <= 0) return;
    FillBands(g, w, w, startColor, endColor, step, [&](int begin, int thickness) { Fill(g, x + begin, y, thickness, h); });
}

void DrawLine(Graphics& g, float x1, float y1, float x2, float y2) {
    const float dx = x2 - x1, dy = y2 - y1;
    // A level or upright line is a single rectangle, with 1 added because both end pixels belong
    // to it: from x 3 to 10 it is 8 wide.
    if (std::abs(dx) < 1 || std::abs(dy) < 1) {
        FillRect(g, std::min(x1, x2), std::min(y1, y2), std::abs(dx) + 1, std::abs(dy) + 1);
        return;
    }
    // One pixel per step along the longer side leaves no gaps. After the test above, last is at
    // least 1 and can be divided by. From (0, 0) to (4, 2) the rows are 0, 0, 1, 1, 2.
    const float w = std::trunc(dx), h = std::trunc(dy), last = std::max(std::abs(w), std::abs(h));
    for (float i = 0; i <= last; ++i) // divided last, so that whole pixels stay whole
        Fill(g, static_cast<int>(x1 + i * w / last), static_cast<int>(y1 + i * h / last), 1, 1);
}
void DrawBrokenLine(Graphics& g, int x, int y, int w, int step) {
    // The loop advances by twice the step and would never end with 0.
    if (step < 1) return;
    for (int dash = 0; dash < w; dash += 2 * step) Fill(g, x + dash, y, step, 1);
}
void FillCheck(Graphics& g, int x, int y, int w, int h, int color1, int color2, int ofx, int ofy, int size) {
    SetColor(g, color1);
    Fill(g, x, y, w, h);
    if (size < 1) return;
    SetColor(g, color2);
    const RectF area(x, y, w, h);
    // The remainder keeps the sign of the offset; taking off one more period starts the pattern
    // outside the area for either sign. With size 8 and ofx 3, even rows have squares at -13, 3
    // and 19, odd rows 8 further on.
    const int period = 2 * size, left = ofx % period - period, top = ofy % period - period;
    for (int row = 0; top + row * size < h; ++row)
        for (int cell = left + row % 2 * size; cell < w; cell += period) {
            const RectF square(x + cell, y + top + row * size, size, size);
            // Squares can stick out on every side, so each is cut to the area, not to the clip of
            // g.
            if (const auto shown = ClipArea(area, square)) Fill(g, shown->X, shown->Y, shown->Width, shown->Height);
        }
}
void FillCross(Graphics& g, int x, int y, int w, int h, int lineColor, int startColor, int endColor) {
    constexpr int CELL = 5;
    // The gradient covers the whole area and therefore has to come before the grid.
    FillGradationRectV(g, x, y, w, h, startColor, endColor, 1);
    SetColor(g, lineColor);
    for (int row = 4; row < h; row += CELL) Fill(g, x, y + row, w, 1);
    for (int column = 2; column < w; column += CELL) Fill(g, x + column, y, 1, h);
}
void FillFade(Graphics& g, int frame, int length) {
    constexpr int BAND = 2, SOFT = 80;
    const int width = GameView::GetInstance()->GetGameWidth(), height = GameView::GetInstance()->GetGameHeight();
    // At frame 0 nothing is dark, at the end all.
    const int middle = height / 2, shift = Graph::Easing(middle, -middle, length, length - std::clamp(frame, 0, length), 0);
    // The dark closes in from the upper and lower edges. As shift rises from -middle to middle,
    // distance + shift grows for every band, and it is always greatest for the bands farthest from
    // the middle.
    for (int y = 0; y < height; y += BAND) {
        const int band = std::min(BAND, height - y), distance = std::abs(middle - y - band / 2);
        g.SetColor(0, 0, 0, Graph::Easing(0, 255, middle, distance + shift, SOFT));
        Fill(g, 0, y, width, band);
    }
}

namespace {

// Copies of a piece, one behind the other, the last one cut to what is left: draw(offset, part).
template <class Draw>
int Repeat(int piece, int length, Draw draw) {
    // A piece without size would never advance. The result is the length covered, so that what
    // follows can be placed behind it.
    if (piece < 1) return 0;
    for (int offset = 0; offset < length; offset += piece) draw(offset, std::min(piece, length - offset));
    return std::max(length, 0);
}

// The three pieces of a bar, whose size along it is the given one: draw(sprite, offset, part).
template <class Draw>
void DrawBar(const Seb& seb, int layer, int Sprite::*size, int length, Draw draw) {
    // Frames 0, 1 and 2 hold the start, the middle and the end. With ends of 8 and a length of 40,
    // the middle fills 24 and the end piece begins at 32. If the length is less than both ends, no
    // middle is drawn and the ends stand side by side, longer than asked.
    const Sprite start = seb.GetSprite(0, layer), middle = seb.GetSprite(1, layer), end = seb.GetSprite(2, layer);
    draw(start, 0, start.*size);
    const int filled = start.*size + Repeat(middle.*size, length - start.*size - end.*size,
                                            [&](int offset, int part) { draw(middle, start.*size + offset, part); });
    draw(end, filled, end.*size);
}

void DrawStretched(Graphics& g, const Ref<Seb>& seb, const Sprite& sprite, int x, int y, int w, int h, int sourceW, int sourceH) {
    g.DrawScaledImage(seb->GetImage(sprite.TexId), x + sprite.X, y + sprite.Y, w, h, sprite.U, sprite.V, sourceW, sourceH);
}

} // namespace

void DrawWide(Graphics& g, const Ref<Seb>& seb, int x, int y, int width, int anchor, int height, int layer) {
    const int caps = seb->GetSprite(0, layer).W + seb->GetSprite(2, layer).W;
    // DrawBar never gets shorter than its two ends, so the anchor has to reckon with that width.
    // Only x is taken from it; y remains the top whatever the anchor.
    const int left = Graphics::GetAnchorPosition(x, y, std::max(width, caps), 0, anchor).X;
    DrawBar(*seb, layer, &Sprite::W, width, [&](const Sprite& sprite, int offset, int part) {
        // The same part for target and source cuts the last piece instead of squeezing it; only
        // the height is stretched.
        DrawStretched(g, seb, sprite, left + offset, y, part, height == -1 ? sprite.H : height, part, sprite.H);
    });
}
void DrawHeight(Graphics& g, const Ref<Seb>& seb, int x, int y, int height) {
    DrawBar(*seb, 0, &Sprite::H, height, [&](const Sprite& sprite, int offset, int part) {
        DrawStretched(g, seb, sprite, x, y + offset, sprite.W, part, sprite.W, part);
    });
}
void DrawRepeat(Graphics& g, const Ref<Seb>& seb, int x, int y, int w) {
    const Sprite tile = seb->GetSprite(0, 0);
    Repeat(tile.W, w, [&](int offset, int part) { DrawStretched(g, seb, tile, x + offset, y, part, tile.H, part, tile.H); });
}
void DrawRepeatBox(Graphics& g, const Ref<Seb>& seb, float x, float y, int w, int h, float scale) {
    const MatrixScope scaled(g, Matrix::Scale(scale, scale));
    // The sizes are divided because the matrix multiplies them again: a width of 100 at scale 2 is
    // asked for as 50. The scale must not be 0.
    seb->DrawRect(g, x, y, static_cast<int>(static_cast<float>(w) / scale), static_cast<int>(static_cast<float>(h) / scale), 0);
}

void DrawMoveBack(Graphics& g, int x, int y, int w, int h, const Ref<Seb>& seb, int frame, int sx, int sy) {
    const Rect tile = seb->GetBoundingRect();
    // An empty tile would divide by 0 below. Returning before ClipRect keeps it paired with
    // PopClip.
    if (tile.Width < 1 || tile.Height < 1) return;
    g.ClipRect(x, y, w, h);
    // Starts up to two tiles before the edge, so a scroll of either sign leaves no gap; the clip
    // hides what sticks out. With a tile of 64 and a scroll of 70, the tiles begin at -58, 6 and
    // 70.
    for (int ty = sy % tile.Height - tile.Height; ty < h; ty += tile.Height)
        for (int tx = sx % tile.Width - tile.Width; tx < w; tx += tile.Width) seb->Draw(g, x + tx, y + ty, frame, Seb::ALL);
    g.PopClip();
}

namespace {

// Layers of frame 0, which a sprite for a meter therefore needs to have both.
enum { BACKGROUND, BAR };
int Part(int whole, int ratio) {
    return std::clamp(ratio, 0, 100) * whole / 100;
}
void DrawPart(Graphics& g, const Ref<Seb>& seb, const Sprite& bar, float x, float y, int w, int h) {
    g.DrawImage(seb->GetImage(bar.TexId), x + static_cast<float>(bar.X), y + static_cast<float>(bar.Y), bar.U, bar.V, w, h);
}
// Draws the background at once and hands back the bar, which the caller has to draw on top.
Sprite DrawMeterBack(Graphics& g, const Ref<Seb>& seb, float x, float y) {
    const Sprite back = seb->GetSprite(0, BACKGROUND);
    DrawPart(g, seb, back, x, y, back.W, back.H);
    return seb->GetSprite(0, BAR);
}

} // namespace

void DrawMater(Graphics& g, const Ref<Seb>& seb, float x, float y, int ratio, std::optional<int> blendColor) {
    const Sprite bar = DrawMeterBack(g, seb, x, y);
    // Set only after the background is drawn, so that just the bar is tinted, and popped under the
    // same condition.
    if (blendColor) g.PushBlendMode(Graphics::BLEND_LIGHT, *blendColor | Graphics::BLACK);
    DrawPart(g, seb, bar, x, y, Part(bar.W, ratio), bar.H);
    if (blendColor) g.PopBlendMode();
}
void DrawMaterReverse(Graphics& g, const Ref<Seb>& seb, float x, float y, int ratio) {
    const Sprite bar = DrawMeterBack(g, seb, x, y);
    const int shown = Part(bar.W, ratio);
    // Grows from the right: a bar of 50 at 40 percent shows 20 pixels, moved by 30. The piece
    // still comes from the left end of the image.
    DrawPart(g, seb, bar, x + static_cast<float>(bar.W - shown), y, shown, bar.H);
}
void DrawMaterV(Graphics& g, const Ref<Seb>& seb, float x, float y, int ratio) {
    const Sprite bar = DrawMeterBack(g, seb, x, y);
    const int shown = Part(bar.H, ratio);
    // Grows upward from the bottom, with the piece taken from the top of the image.
    DrawPart(g, seb, bar, x, y + static_cast<float>(bar.H - shown), bar.W, shown);
}

void DrawWave(float x, float y, std::span<const int> table, int frame, int interval, std::span<const DrawWaveFunc> draw) {
    for (const DrawWaveFunc& piece : draw) {
        // Before its turn and after the end of the table a piece rests at y.
        const bool moves = frame >= 0 && static_cast<std::size_t>(frame) < table.size();
        // Each piece draws itself and returns how far the next one stands from it. The next is
        // also interval frames behind: at frame 4 with interval 3, the pieces use 4, 1 and -2, so
        // the third still rests.
        x += static_cast<float>(piece(x, y + static_cast<float>(moves ? table[frame] : 0)));
        frame -= interval;
    }
}
void DrawScaleCenter(Graphics& g, const RectF& box, int objW, int objH, float mul, const DrawScaleCenterRender& render) {
    const MatrixScope scaled(g, Matrix::Scale(mul, mul));
    // Half of the space that the enlarged object leaves free: 30 wide at mul 2 in a box of 100
    // leaves 40, so it starts 20 from the edge. An object larger than the box sticks out equally
    // on both sides.
    render((box.Width - static_cast<float>(objW) * mul) * 0.5f + box.X,
           (box.Height - static_cast<float>(objH) * mul) * 0.5f + box.Y);
}

} // namespace lumistra::Lib
