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

// The pieces of a bar or panel: frames that follow each other, or layers of one frame.
class Seb::Pieces {
public:
    Pieces(const Seb& seb, int head) : seb_(seb), frame_(head), layer_(0), areLayers_(false) {}
    Pieces(const Seb& seb, int frame, int headLayer) : seb_(seb), frame_(frame), layer_(headLayer), areLayers_(true) {}

    bool AreLayers() const { return areLayers_; }
    Rect Box(int piece) const { return areLayers_ ? seb_.GetBRect(frame_, layer_ + piece) : seb_.GetBRect(frame_ + piece); }

    void Draw(Graphics& g, float x, float y, int piece) const {
        seb_.Draw(g, x, y, Frame(piece), areLayers_ ? Layer(piece) : ALL);
    }
    void Tile(Graphics& g, float x, float y, int width, int height, int piece) const {
        seb_.DrawRepeatLayer(g, x, y, width, height, Frame(piece), Layer(piece));
    }
    void Fit(Graphics& g, float x, float y, int width, int height, int piece, WrapModes horizontal, WrapModes vertical) const {
        seb_.DrawRectLayer(g, x, y, static_cast<float>(width), static_cast<float>(height), Frame(piece), Layer(piece), horizontal,
                           vertical);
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

// Where the three pieces of a bar are drawn, and how long the middle one is.
struct Bar {
    Point start, middle, end;
    int length;
};

// Along x. Caps that begin before the start hang outside of the length, others lie inside and need their room.
Bar LayOutFrames(const Rect& start, const Rect& end, int length) {
    if (start.X < 0) return {{0, 0, 0}, {start.Right(), 0, 0}, {length, 0, 0}, end.X + length - start.Right()};
    length = std::max(length, start.Width + end.Width);
    return {{0, 0, 0}, {start.Width, 0, 0}, {length - end.Width, 0, 0}, length - start.Width - end.Width};
}
Bar LayOutLayers(const Rect& start, const Rect& middle, const Rect& end, int length) {
    if (start.X < 0) return {{0, -start.Y, 0}, {start.Right(), -middle.Y, 0}, {length - end.X, -end.Y, 0}, length};
    length = std::max(length, start.Width + end.Width);
    return {{-start.X, -start.Y, 0},
            {start.Width - middle.X, -middle.Y, 0},
            {length - end.X - end.Width, -end.Y, 0},
            length - start.Width - end.Width};
}

Rect Turned(const Rect& rect) {
    return {rect.Y, rect.X, rect.Height, rect.Width};
}
Point Turned(const Point& point) {
    return {point.Y, point.X, 0};
}

} // namespace

void Seb::DrawBar(Graphics& g, float x, float y, const Pieces& pieces, bool isVertical, int length,
                  std::optional<int> thickness) const {
    g.BeginLocalCoordination(&x, &y);
    const Finally restore{[&g] { g.EndLocalCoordination(); }};
    Rect start = pieces.Box(0), middle = pieces.Box(1), end = pieces.Box(2);
    if (isVertical) {
        start = Turned(start);
        middle = Turned(middle);
        end = Turned(end);
    }
    Bar bar = pieces.AreLayers() ? LayOutLayers(start, middle, end, length) : LayOutFrames(start, end, length);
    // The layers of an upright bar keep their places across it, unless they hang. A stretched middle lies as if they did.
    if (isVertical && pieces.AreLayers() && start.X >= 0) {
        bar.start.Y = bar.end.Y = 0;
        if (thickness)
            bar.middle.X = start.Right();
        else
            bar.middle.Y = 0;
    }
    if (isVertical) bar = {Turned(bar.start), Turned(bar.middle), Turned(bar.end), bar.length};

    const int across = thickness.value_or(-1) == -1 ? middle.Height : *thickness;
    const auto fit = [&](const Point& at, int along, int piece, WrapModes wrap) {
        const float left = x + static_cast<float>(at.X), top = y + static_cast<float>(at.Y);
        if (isVertical)
            pieces.Fit(g, left, top, across, along, piece, thickness ? WrapModes::Scale : wrap, wrap);
        else
            pieces.Fit(g, left, top, along, across, piece, wrap, thickness ? WrapModes::Scale : wrap);
    };
    const auto drawCap = [&](const Point& at, int along, int piece) {
        if (thickness)
            fit(at, along, piece, WrapModes::Scale);
        else
            pieces.Draw(g, x + static_cast<float>(at.X), y + static_cast<float>(at.Y), piece);
    };
    if (bar.length > 0) fit(bar.middle, bar.length, 1, WrapModes::Repeat);
    drawCap(bar.start, start.Width, 0);
    drawCap(bar.end, end.Width, 2);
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

// Where the pieces of a panel are drawn, without its corners, which belong to the two rows.
struct Panel {
    Point left, centre, right;
    int edgeHeight, width, height; // of the edges, and of the centre
    int top, bottom, rowWidth;
};

Panel LayOutHanging(const Rect& leftTop, const Rect& rightTop, const Rect& leftBottom, int width, int height, bool areLayers) {
    return {.left = {0, leftTop.Bottom(), 0},
            .centre = {},
            .right = {areLayers ? width - rightTop.X : width, rightTop.Bottom(), 0},
            .edgeHeight = areLayers ? height : leftBottom.Y + height - leftTop.Bottom(),
            .width = width,
            .height = height,
            .top = areLayers ? leftTop.Y : 0,
            .bottom = height,
            .rowWidth = width};
}
Panel LayOutInside(const Rect& leftTop, const Rect& rightTop, const Rect& leftBottom, int width, int height) {
    width = std::max(width, leftTop.Width + rightTop.Width);
    height = std::max(height, leftTop.Height + leftBottom.Height);
    const int rest = height - leftTop.Height - leftBottom.Height;
    return {.left = {0, leftTop.Height, 0},
            .centre = {leftTop.Width, leftTop.Height, 0},
            .right = {width - rightTop.Width, rightTop.Height, 0},
            .edgeHeight = rest,
            .width = width - leftTop.Width - rightTop.Width,
            .height = rest,
            .top = 0,
            .bottom = height - leftBottom.Height,
            .rowWidth = width};
}

} // namespace

void Seb::DrawPanel(Graphics& g, float x, float y, const Pieces& pieces, int width, int height) const {
    g.BeginLocalCoordination(&x, &y);
    const Finally end{[&g] { g.EndLocalCoordination(); }};
    const Rect leftTop = pieces.Box(0), rightTop = pieces.Box(2), leftBottom = pieces.Box(6);
    Panel panel = leftTop.X >= 0 ? LayOutInside(leftTop, rightTop, leftBottom, width, height)
                                 : LayOutHanging(leftTop, rightTop, leftBottom, width, height, pieces.AreLayers());
    if (leftTop.X >= 0 && pieces.AreLayers()) { // these know their places in the panel by themselves
        panel.left = panel.centre = {};
        panel.right = {panel.right.X - pieces.Box(5).X, 0, 0};
    }
    const auto tile = [&](const Point& at, int tileWidth, int tileHeight, int piece) {
        pieces.Tile(g, x + static_cast<float>(at.X), y + static_cast<float>(at.Y), tileWidth, tileHeight, piece);
    };
    if (panel.edgeHeight > 0 && (leftTop.X < 0 || panel.width > 0)) {
        tile(panel.left, -1, panel.edgeHeight, 3);
        tile(panel.centre, panel.width, panel.height, 4);
        tile(panel.right, -1, panel.edgeHeight, 5);
    }
    DrawBar(g, x, y + static_cast<float>(panel.top), pieces, false, panel.rowWidth, std::nullopt);
    DrawBar(g, x, y + static_cast<float>(panel.bottom), pieces.From(6), false, panel.rowWidth, std::nullopt);
}

void Seb::DrawRect(Graphics& g, float x, float y, int width, int height, int head) const {
    DrawPanel(g, x, y, {*this, head}, width, height);
}
void Seb::DrawRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) const {
    DrawPanel(g, x, y, {*this, frame, headLayer}, width, height);
}

} // namespace lumistra
