// Pieces stretched or tiled over a rectangle, and the bars and panels that are made of them.

#include "core/Finally.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"

#include <algorithm>

namespace lumistra {

namespace {

// A piece along one axis: where it is drawn, and the part of it that is.
struct Span {
    float start, size;
    int source, sourceSize;
};

// The spans that cover the length, one after the other.
template <class Draw>
void ForEachSpan(Seb::WrapModes wrap, float length, int piece, const Draw& draw) {
    using enum Seb::WrapModes;
    if (piece < 1) return;
    for (float start = 0; start < length;) {
        const float rest = length - start, cut = std::min(static_cast<float>(piece), rest);
        const float size = wrap == Repeat || wrap == Clamp ? cut : rest;
        const int sourceSize = wrap == Scale ? piece : ToInt(cut + 0.001f);
        draw(Span{start, size, 0, sourceSize});
        if (size >= rest) return;
        if (wrap == Clamp) return draw(Span{size, length - size, sourceSize - 1, 1}); // the last row of pixels
        start += size;
    }
}

float GetLength(Seb::WrapModes wrap, float length, int own) {
    if (length == -1) return static_cast<float>(own);
    return wrap == Seb::WrapModes::Ratio && length >= 0 ? static_cast<float>(own) * length / 100 : length;
}

} // namespace

void Seb::DrawRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int layer, WrapModes horizontalWrap,
                        WrapModes verticalWrap) const {
    const Sprite sprite = GetSprite(frame, layer);
    const bool isFilled = sprite.TexId == Sprite::TEXID_FRECT;
    if (!sprite.IsPicture() && !isFilled) return;
    g.BeginLocalCoordination(&x, &y);
    const Finally end{[&g] { g.EndLocalCoordination(); }};
    const Ptr<Image> image = isFilled ? nullptr : GetImage(GetSource(), sprite.TexId);
    if (isFilled) g.SetColor(sprite.Color | Graphics::BLACK);
    x += static_cast<float>(sprite.X);
    y += static_cast<float>(sprite.Y);
    ForEachSpan(verticalWrap, GetLength(verticalWrap, height, sprite.H), sprite.H, [&](const Span& row) {
        ForEachSpan(horizontalWrap, GetLength(horizontalWrap, width, sprite.W), sprite.W, [&](const Span& column) {
            const float left = x + column.start, top = y + row.start;
            if (isFilled)
                g.FillRect(left, top, column.size, row.size);
            else
                g.DrawScaledImage(image, left, top, column.size, row.size, sprite.U + column.source, sprite.V + row.source,
                                  column.sourceSize, row.sourceSize);
        });
    });
}

void Seb::DrawRepeatLayer(Graphics& g, float x, float y, int width, int height, int frame, int layer) const {
    DrawRectLayer(g, x, y, static_cast<float>(width), static_cast<float>(height), frame, layer, WrapModes::Repeat,
                  WrapModes::Repeat);
}

void Seb::DrawRatio(Graphics& g, float x, float y, int widthRatio, int heightRatio, int frame) const {
    for (int layer = 0; layer < GetLayersNum(); ++layer) DrawRatioLayer(g, x, y, widthRatio, heightRatio, frame, layer);
}

void Seb::DrawRatioLayer(Graphics& g, float x, float y, int widthRatio, int heightRatio, int frame, int layer) const {
    if (widthRatio <= 0 || heightRatio <= 0) return;
    const Sprite sprite = GetSprite(frame, layer);
    DrawRepeatLayer(g, x, y, sprite.W * widthRatio / 100, sprite.H * heightRatio / 100, frame, layer);
}

// The pieces of a bar or panel: frames that follow each other, or layers of one frame. Places count from x and y.
class Seb::Pieces {
public:
    Pieces(const Seb& seb, int head) : seb_(seb), frame_(head), layer_(0), areLayers_(false) {}
    Pieces(const Seb& seb, int frame, int headLayer) : seb_(seb), frame_(frame), layer_(headLayer), areLayers_(true) {}

    bool AreLayers() const { return areLayers_; }
    Rect Box(int piece) const { return areLayers_ ? seb_.GetBRect(frame_, layer_ + piece) : seb_.GetBRect(frame_ + piece); }

    void Draw(Graphics& g, float x, float y, const Rect& place, int piece) const {
        seb_.Draw(g, x + static_cast<float>(place.X), y + static_cast<float>(place.Y), Frame(piece),
                  areLayers_ ? Layer(piece) : ALL);
    }
    void Fit(Graphics& g, float x, float y, const Rect& place, int piece, WrapModes horizontal, WrapModes vertical) const {
        seb_.DrawRectLayer(g, x + static_cast<float>(place.X), y + static_cast<float>(place.Y), static_cast<float>(place.Width),
                           static_cast<float>(place.Height), Frame(piece), Layer(piece), horizontal, vertical);
    }
    void Tile(Graphics& g, float x, float y, const Rect& place, int piece) const {
        Fit(g, x, y, place, piece, WrapModes::Repeat, WrapModes::Repeat);
    }
    Pieces From(int piece) const {
        Pieces pieces = *this;
        (areLayers_ ? pieces.layer_ : pieces.frame_) += piece;
        return pieces;
    }

private:
    int Frame(int piece) const { return areLayers_ ? frame_ : frame_ + piece; }
    int Layer(int piece) const { return areLayers_ ? layer_ + piece : 0; }

    const Seb& seb_;
    int frame_, layer_;
    bool areLayers_;
};

namespace {

// The own boxes of a bar's pieces, or the places where they are drawn.
struct Bar {
    Rect start, middle, end;
};

Rect Turned(const Rect& rect) {
    return {rect.Y, rect.X, rect.Height, rect.Width};
}
Bar Turned(const Bar& bar) {
    return {Turned(bar.start), Turned(bar.middle), Turned(bar.end)};
}

Rect At(int x, int y, const Rect& box) {
    return {x, y, box.Width, box.Height};
}

// These lay out a bar along x. Caps that begin before the start hang outside of the length, as those of a border do; others lie
// inside and need their room: of a length of 100, caps of 10 pixels leave the middle 100 or 80.
Bar LayOutFrames(const Bar& box, int length) {
    const auto& [start, middle, end] = box;
    if (start.X < 0)
        return {At(0, 0, start), {start.Right(), 0, end.X + length - start.Right(), middle.Height}, At(length, 0, end)};
    length = std::max(length, start.Width + end.Width);
    const int rest = length - start.Width - end.Width;
    return {At(0, 0, start), {start.Width, 0, rest, middle.Height}, At(length - end.Width, 0, end)};
}

// Drawing adds a layer's own place in the frame.
Rect WithoutOwnPlace(const Rect& place, const Rect& box) {
    return At(place.X - box.X, place.Y - box.Y, place);
}

Bar LayOutLayers(const Bar& box, int length) {
    const auto& [start, middle, end] = box;
    if (start.X < 0) // these caps end where the length begins
        return {At(0, -start.Y, start), {start.Right(), -middle.Y, length, middle.Height}, At(length - end.X, -end.Y, end)};
    const Bar bar = LayOutFrames(box, length);
    return {WithoutOwnPlace(bar.start, start), WithoutOwnPlace(bar.middle, middle), WithoutOwnPlace(bar.end, end)};
}

// Pictures are made for this: in an upright bar whose caps lie inside, pieces keep their own places across it. Only a stretched
// middle keeps the one along it instead.
Bar LayOutUprightLayers(const Bar& box, int length, bool isStretched) {
    Bar bar = LayOutLayers(box, length);
    if (box.start.X < 0) return bar;
    bar.start.Y = bar.end.Y = 0;
    if (isStretched)
        bar.middle.X = box.start.Right();
    else
        bar.middle.Y = 0;
    return bar;
}

} // namespace

// A vertical bar is laid out lying down, and the places of its pieces are turned upright again.
void Seb::DrawBar(Graphics& g, float x, float y, const Pieces& pieces, bool isVertical, int length,
                  std::optional<int> thickness) const {
    enum { START, MIDDLE, END };
    g.BeginLocalCoordination(&x, &y);
    const Finally restore{[&g] { g.EndLocalCoordination(); }};
    const bool isStretched = thickness.has_value();
    Bar box{pieces.Box(START), pieces.Box(MIDDLE), pieces.Box(END)};
    if (isVertical) box = Turned(box);
    Bar bar = !pieces.AreLayers() ? LayOutFrames(box, length)
              : isVertical        ? LayOutUprightLayers(box, length, isStretched)
                                  : LayOutLayers(box, length);
    if (isStretched) bar.start.Height = bar.middle.Height = bar.end.Height = *thickness == -1 ? box.middle.Height : *thickness;
    const bool hasMiddle = bar.middle.Width > 0;
    if (isVertical) bar = Turned(bar);

    using enum WrapModes;
    const WrapModes across = isStretched ? Scale : Repeat;
    if (hasMiddle) pieces.Fit(g, x, y, bar.middle, MIDDLE, isVertical ? across : Repeat, isVertical ? Repeat : across);
    for (const auto& [place, piece] : {std::pair(bar.start, START), std::pair(bar.end, END)}) {
        if (isStretched)
            pieces.Fit(g, x, y, place, piece, Scale, Scale);
        else
            pieces.Draw(g, x, y, place, piece);
    }
}

void Seb::DrawHorizontal(Graphics& g, float x, float y, int width, int head) const {
    DrawBar(g, x, y, {*this, head}, false, width, std::nullopt);
}
void Seb::DrawHorizontalRect(Graphics& g, float x, float y, int width, int height, int head) const {
    DrawBar(g, x, y, {*this, head}, false, width, height);
}
void Seb::DrawHorizontalLayer(Graphics& g, float x, float y, int width, int frame, int headLayer) const {
    DrawBar(g, x, y, {*this, frame, headLayer}, false, width, std::nullopt);
}
void Seb::DrawHorizontalRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) const {
    DrawBar(g, x, y, {*this, frame, headLayer}, false, width, height);
}
void Seb::DrawVertical(Graphics& g, float x, float y, int height, int head) const {
    DrawBar(g, x, y, {*this, head}, true, height, std::nullopt);
}
void Seb::DrawVerticalRect(Graphics& g, float x, float y, int width, int height, int head) const {
    DrawBar(g, x, y, {*this, head}, true, height, width);
}
void Seb::DrawVerticalLayer(Graphics& g, float x, float y, int height, int frame, int headLayer) const {
    DrawBar(g, x, y, {*this, frame, headLayer}, true, height, std::nullopt);
}
void Seb::DrawVerticalRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) const {
    DrawBar(g, x, y, {*this, frame, headLayer}, true, height, width);
}

namespace {

constexpr int OWN_SIZE = -1;

// Where the pieces of a panel are drawn. The corners belong to the rows at its top and bottom.
struct Panel {
    Rect left, centre, right;
    bool hasMiddle;
    int top, bottom, width; // of the rows
};

// The corners lie outside of the size.
Panel LayOutHanging(const Rect& leftTop, const Rect& rightTop, const Rect& leftBottom, int width, int height, bool areLayers) {
    const int side = areLayers ? height : leftBottom.Y + height - leftTop.Bottom();
    return {.left = {0, leftTop.Bottom(), OWN_SIZE, side},
            .centre = {0, 0, width, height},
            .right = {areLayers ? width - rightTop.X : width, rightTop.Bottom(), OWN_SIZE, side},
            .hasMiddle = side > 0,
            .top = areLayers ? leftTop.Y : 0,
            .bottom = height,
            .width = width};
}

Panel LayOutInside(const Rect& leftTop, const Rect& rightTop, const Rect& leftBottom, int width, int height) {
    width = std::max(width, leftTop.Width + rightTop.Width);
    height = std::max(height, leftTop.Height + leftBottom.Height);
    const int middle = width - leftTop.Width - rightTop.Width, side = height - leftTop.Height - leftBottom.Height;
    return {.left = {0, leftTop.Height, OWN_SIZE, side},
            .centre = {leftTop.Width, leftTop.Height, middle, side},
            .right = {width - rightTop.Width, rightTop.Height, OWN_SIZE, side},
            .hasMiddle = middle > 0 && side > 0,
            .top = 0,
            .bottom = height - leftBottom.Height,
            .width = width};
}

} // namespace

void Seb::DrawPanel(Graphics& g, float x, float y, const Pieces& pieces, int width, int height) const {
    enum { LEFT_TOP, RIGHT_TOP = 2, LEFT, CENTRE, RIGHT, LEFT_BOTTOM };
    g.BeginLocalCoordination(&x, &y);
    const Finally end{[&g] { g.EndLocalCoordination(); }};
    const Rect leftTop = pieces.Box(LEFT_TOP), rightTop = pieces.Box(RIGHT_TOP), leftBottom = pieces.Box(LEFT_BOTTOM);
    const bool hangs = leftTop.X < 0;
    Panel panel = hangs ? LayOutHanging(leftTop, rightTop, leftBottom, width, height, pieces.AreLayers())
                        : LayOutInside(leftTop, rightTop, leftBottom, width, height);
    if (!hangs && pieces.AreLayers()) { // drawing adds their places in the panel; only the right column moves with the width
        panel.left.Y = panel.centre.X = panel.centre.Y = panel.right.Y = 0;
        panel.right.X -= pieces.Box(RIGHT).X;
    }
    if (panel.hasMiddle) {
        pieces.Tile(g, x, y, panel.left, LEFT);
        pieces.Tile(g, x, y, panel.centre, CENTRE);
        pieces.Tile(g, x, y, panel.right, RIGHT);
    }
    DrawBar(g, x, y + static_cast<float>(panel.top), pieces, false, panel.width, std::nullopt);
    DrawBar(g, x, y + static_cast<float>(panel.bottom), pieces.From(LEFT_BOTTOM), false, panel.width, std::nullopt);
}

void Seb::DrawRect(Graphics& g, float x, float y, int width, int height, int head) const {
    DrawPanel(g, x, y, {*this, head}, width, height);
}
void Seb::DrawRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) const {
    DrawPanel(g, x, y, {*this, frame, headLayer}, width, height);
}

} // namespace lumistra
