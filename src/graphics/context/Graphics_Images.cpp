// Images: each becomes one quad. All calls come to _drawImage, which cuts the image to the image clip and mirrors it as the flip
// mode says, and from there to _drawBitmap, which finds its pixels and its place and makes the quad. A packed image goes through
// DrawPieces between the two and becomes a quad for each piece.

#include "base/ZelunMath.h"
#include "graphics/context/Brush.h"
#include "graphics/context/Graphics.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageAtlas.h"
#include "graphics/image/RenderTasks.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Profiler.h"
#include "services/ServiceHooks.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace lumistra {

namespace {

// The cells of a packed sprite sheet are whole or not at all.
void WarnOfImageClip() {
    static bool isWarned = false;
    if (std::exchange(isWarned, true) || !Config::PRINT || !serviceHooks.showToast) return;
    serviceHooks.showToast("sebを使って最適化した画像に ImageClip は使えません。");
}

} // namespace

bool Graphics::CheckImage(const Ptr<Image>& image) {
    if (!image && Config::PRINT) Log::Info("[drawImage] image=null");
    return static_cast<bool>(image);
}

void Graphics::ImageCheckUse(Ptr<Image> image) {
    if (image) image->CheckUse();
}

// An image of 100 pixels, drawn at 0 and clipped from 30 on, keeps its pixels from 30 to 100; mirrored, those from 0 to 70.
bool Graphics::Extent::Clip(float clipStart, float clipSize, bool isMirrored) {
    if (std::isnan(clipStart) || std::isnan(clipSize)) return true;
    const float from = std::max(corner, clipStart), to = std::min(corner + size, clipStart + clipSize);
    const float cutSource = (from - corner) * sourceSize / size + source;
    const float cutSize = (to - corner) * sourceSize / size + source - cutSource;
    const float mirroredSource = 2 * source + sourceSize - cutSize - std::trunc(cutSource); // as far from the other end
    *this = {from, 0, to - from, std::trunc(isMirrored ? mirroredSource : cutSource), cutSize};
    return size > 0 && sourceSize > 0;
}

// Around the middle that the part has at its own size: one of 16 pixels is drawn from 16 back to 0, and twice as large from 16 to
// -16.
void Graphics::Extent::Mirror() {
    offset = sourceSize - offset;
    size = -size;
}

// Of a part of 20 pixels that begins 5 before a piece of 10, the piece fills those from 5 to 15.
Graphics::Extent Graphics::Extent::GetPiece(float begin, int pieceSource, int pieceSize) const {
    const float ratio = size / sourceSize;
    const float inside = std::max(begin, 0.0f);  // where in the piece it begins to show
    const float before = std::max(-begin, 0.0f); // how much of the part has no pixels there: before the piece, and behind it
    const float behind = std::max(inside + sourceSize - before - static_cast<float>(pieceSize), 0.0f);
    return {corner, offset + ratio * before, size - ratio * (before + behind), static_cast<float>(pieceSource) + inside,
            sourceSize - before - behind};
}

void Graphics::DrawImage(Ptr<Image> image, float x, float y) {
    if (!CheckImage(image)) return;
    image->CheckUse();
    if (const ImageOptimize* const optimize = image->GetOptimize()) {
        const int width = optimize->BlockWidth(), height = optimize->BlockHeight(); // an image of cells has no whole to show
        for (int row = 0; row < optimize->Rows(); ++row) {
            for (int column = 0; column < optimize->Columns(); ++column) {
                const int left = column * width, top = row * height;
                DrawImage(image, x + static_cast<float>(left), y + static_cast<float>(top), left, top, width, height);
            }
        }
        return;
    }
    const int width = image->StandardWidth() > 0 ? image->StandardWidth() : image->Width();
    const int height = image->StandardHeight() > 0 ? image->StandardHeight() : image->Height();
    DrawScaledImage(image, x, y, static_cast<float>(width), static_cast<float>(height), 0, 0, width, height);
}

void Graphics::DrawImage(Ptr<Image> image, float dx, float dy, int sx, int sy, int width, int height) {
    DrawScaledImage(image, dx, dy, static_cast<float>(width), static_cast<float>(height), sx, sy, width, height);
}

void Graphics::DrawScaledImage(Ptr<Image> image, float dx, float dy, float width, float height, int sx, int sy, int swidth,
                               int sheight) {
    if (!CheckImage(image)) return;
    const bool isCulled =
        !culling_.IsEmpty() && !CheckLocalMatrix() && !ZelunMath::CheckHitRect(culling_, {dx, dy, width, height});
    if (isCulled) return;
    const auto sample = Profiler::BeginSample("DrawImage");
    Extent x{dx, 0, width, static_cast<float>(sx), static_cast<float>(swidth)};
    Extent y{dy, 0, height, static_cast<float>(sy), static_cast<float>(sheight)};
    _drawImage(*image, x, y);
}

void Graphics::_drawImage(Image& image, Extent& x, Extent& y) {
    image.CheckUse();
    const ImageOptimize* const optimize = image.GetOptimize();
    const bool isCells = optimize && optimize->IsCells();
    if (isCells && HasImageClip())
        WarnOfImageClip();
    else if (!ClipImage(x, y))
        return;

    const bool isTurned = flipmode_ == FLIP_ROTATE_LEFT || flipmode_ == FLIP_ROTATE_RIGHT;
    // Both turn to the left, whatever their names say.
    const MatrixScope turn(*this, isTurned ? Matrix::Rotate(-90, x.sourceSize / 2, y.sourceSize / 2) : Matrix());
    if (!isTurned && flipmode_ & FLIP_HORIZONTAL) x.Mirror();
    if (!isTurned && flipmode_ & FLIP_VERTICAL) y.Mirror();

    if (isCells)
        DrawCell(image, x, y);
    else if (optimize)
        DrawBlock(image, x, y);
    else
        _drawBitmap(image, x, y);
}

// FLIP_ROTATE_RIGHT has the bit of FLIP_HORIZONTAL, and is cut like it.
bool Graphics::ClipImage(Extent& x, Extent& y) const {
    return x.Clip(imageClip_.X, imageClip_.Width, flipmode_ & FLIP_HORIZONTAL) &&
           y.Clip(imageClip_.Y, imageClip_.Height, flipmode_ & FLIP_VERTICAL);
}

void Graphics::DrawCell(Image& image, const Extent& x, const Extent& y) {
    const std::vector<ImageOptimize::Cell>& cells = image.GetOptimize()->Cells();
    const auto cell = std::find_if(cells.begin(), cells.end(), [&](const ImageOptimize::Cell& cell) {
        return static_cast<float>(cell.u) == x.source && static_cast<float>(cell.v) == y.source &&
               static_cast<float>(cell.w) == x.sourceSize && static_cast<float>(cell.h) == y.sourceSize;
    });
    if (cell != cells.end()) DrawPieces(image, static_cast<int>(cell - cells.begin()), 0, x, y, 0, 0);
}

// Only the block in which the part begins is drawn.
void Graphics::DrawBlock(Image& image, Extent& x, Extent& y) {
    const ImageOptimize& optimize = *image.GetOptimize();
    // From the logical size to the packed one, in whole pixels, which tell the block.
    const auto toPacked = [](Extent& extent, int packed, int standard) {
        if (standard < 1) return;
        const float ratio = static_cast<float>(packed) / static_cast<float>(standard);
        extent.source = std::trunc(extent.source * ratio);
        extent.sourceSize = std::trunc(extent.sourceSize * ratio);
    };
    toPacked(x, optimize.BlockWidth() * optimize.Columns(), image.StandardWidth());
    toPacked(y, optimize.BlockHeight() * optimize.Rows(), image.StandardHeight());
    const int sx = ToInt(x.source), sy = ToInt(y.source);
    const int column = Div(sx, optimize.BlockWidth()), row = Div(sy, optimize.BlockHeight());
    if (sx < 0 || sy < 0 || column >= optimize.Columns() || row >= optimize.Rows()) return;
    DrawPieces(image, column, row, x, y, sx - column * optimize.BlockWidth(), sy - row * optimize.BlockHeight());
}

void Graphics::DrawPieces(Image& image, int column, int row, const Extent& x, const Extent& y, int offsetX, int offsetY) {
    const ImageOptimize& optimize = *image.GetOptimize();
    for (int pass = 0; pass < optimize.Passes(); ++pass) {
        const ImageOptimize::Piece* const piece = optimize.GetPiece(column, row, pass);
        if (!piece) continue;
        const Ptr<Image> source = piece->ref == -1 ? Ptr<Image>(&image) : (*image.OptimizeImages())[piece->ref];
        if (!source) continue;
        source->CheckUse();
        Extent pieceX = x.GetPiece(static_cast<float>(offsetX - piece->x), piece->srcX, piece->srcW);
        Extent pieceY = y.GetPiece(static_cast<float>(offsetY - piece->y), piece->srcY, piece->srcH);
        _drawBitmap(*source, pieceX, pieceY);
    }
}

// The image whose texture has the pixels, which may be that of an atlas. The position moves there.
Picture Graphics::GetPicture(Image& image, float& x, float& y) const {
    Picture picture{&image, image.GetAlphaType(), renderQueue_ + image.renderQueue_};
    if (const Ptr<AtlasRegion> region = image.ValidAtlasRegion()) {
        picture.image = region->Atlas->GetImage();
        x += static_cast<float>(region->X);
        y += static_cast<float>(region->Y);
    }
    return picture;
}

namespace {

// One axis of the part of a texture that is drawn: its ends from 0 to 1, a little inside of its pixels, so that neighbours
// never show.
struct TextureEdges {
    float first, last, pixels;

    TextureEdges(float source, float size, float imageSize, float texel) {
        constexpr float INSET = 0.005f, END_INSET = 0.01f;
        // What lies outside of the image is left out.
        const float start = source > 0 ? source : 0, wanted = source > 0 ? size : size + source;
        const float rest = imageSize - start;
        pixels = wanted < rest ? wanted : rest;
        first = (start + INSET) * texel;
        last = (start + pixels - END_INSET) * texel;
    }
};

} // namespace

// Where the corners of an image come to lie, clockwise from its upper left one.
struct Graphics::ImageCorners {
    float x[4], y[4];

    ImageCorners(Graphics& g, const Extent& across, const Extent& down) {
        const float expand = imageExpand_ / 2;
        const float growX = across.size < 0 ? -expand : expand, growY = down.size < 0 ? -expand : expand;
        float left = across.corner + across.offset - growX, right = left + across.size + 2 * growX;
        float top = down.corner + down.offset - growY, bottom = top + down.size + 2 * growY;
        // Two corners are enough where the rectangle stays one. Otherwise each is taken to the target by itself, at the end.
        const bool isUpright = g.screenMatrix_.IsUpright() && g.beginFillCount_ == 0;
        if (isUpright) {
            g.screenMatrix_.MapPoints(left, top);
            g.screenMatrix_.MapPoints(right, bottom);
            top = g.bottom_ - top;
            bottom = g.bottom_ - bottom;
        }
        x[0] = x[3] = left;
        x[1] = x[2] = right;
        y[0] = y[1] = top;
        y[2] = y[3] = bottom;
        for (int i = 0; i < 4 && !isUpright; ++i) g.PlaceCorner(x[i], y[i]);
    }
};

// The part to draw is given in pixels of the logical size; it becomes one in pixels of the image, and then of the texture that
// has them.
void Graphics::_drawBitmap(Image& image, Extent& x, Extent& y) {
    const auto toPixels = [](Extent& extent, int pixels, int standard) {
        if (standard <= 0) return;
        const float ratio = static_cast<float>(pixels) / static_cast<float>(standard);
        extent.source *= ratio;
        extent.sourceSize *= ratio;
    };
    if (const ImageOptimize* const optimize = image.GetOptimize(); !optimize || optimize->IsCells()) {
        toPixels(x, image.Width(), image.StandardWidth());
        toPixels(y, image.Height(), image.StandardHeight());
    }
    const Picture picture = GetPicture(image, x.source, y.source);
    if (!picture.image->GetImage()) return;

    const RenderMatrix matrix(*this, x.corner, y.corner);
    UpdateGLClip();
    const RenderCache& cache = GetRenderCache(picture);
    const TextureEdges u(x.source, x.sourceSize, cache.width, cache.texelWidth);
    const TextureEdges v(y.source, y.sourceSize, cache.height, cache.texelHeight);
    if (u.pixels <= 0 || v.pixels <= 0) return;

    const ImageCorners at(*this, x, y);
    for (int pass = 0; pass < cache.count; ++pass) {
        const Brush& brush = cache.brushes[pass];
        float depth;
        engine::Vertex* const vertex = brush.AddQuads(1, depth);
        vertex[0] = {at.x[0], at.y[0], depth, u.first, 1 - v.first, brush.color};
        vertex[1] = {at.x[1], at.y[1], depth, u.last, 1 - v.first, brush.color};
        vertex[2] = {at.x[2], at.y[2], depth, u.last, 1 - v.last, brush.color};
        vertex[3] = {at.x[3], at.y[3], depth, u.first, 1 - v.last, brush.color};
    }

    if (Log::IsLoggingDrawCall && IsRenderGUIMode()) Log::AddLogDrawCall(image.GetName(), cache.count);
    CountImage(image, ToInt(u.pixels * v.pixels));
    if (isGUI_ && image.HasRenderTasks()) { // the texts and touch areas of an offscreen picture
        image.GetRenderTasks().Replay(*this, {x.corner, y.corner, std::abs(x.size), std::abs(y.size)},
                                      {x.source, y.source, x.sourceSize, y.sourceSize}, image.IsRenderBalloon);
    }
}

// Takes a corner to the target. In fill mode, those of different images that nearly meet get the same place.
void Graphics::PlaceCorner(float& x, float& y) {
    PointF to = GetTransPointGL(x, y);
    if (beginFillCount_ > 0) {
        // Images are compared by their places on the screen: under a matrix, x and y count from each image's own corner.
        const float scale = scale_ / 100, screenX = to.X / scale, screenY = to.Y / scale;
        if (const Ptr<const GravityPoint> known = GetGravityPoint(screenX, screenY))
            to = known->To;
        else
            AddGravityPoint(screenX, screenY, to.X, to.Y);
    }
    x = to.X;
    y = to.Y;
}

void Graphics::AddGravityPoint(float x, float y, float toX, float toY) {
    if (!GetGravityPoint(x, y)) gravityPoints_.push_back({{x, y, 0}, {toX, toY, 0}});
}

Ptr<const Graphics::GravityPoint> Graphics::GetGravityPoint(float x, float y) const {
    const auto isNear = [&](const GravityPoint& known) {
        return std::abs(known.Point.X - x) <= 1 && std::abs(known.Point.Y - y) <= 1;
    };
    const auto found = std::ranges::find_if(gravityPoints_, isNear);
    return found == gravityPoints_.end() ? nullptr : &*found;
}

const RenderCache& Graphics::GetRenderCache(const Picture& picture) {
    const RenderCacheKey key{picture.image->Serial(), picture.image->GetImage().Get(), picture.alphaType, picture.renderQueue,
                             !clipEnable_ && IsGroupClipped()};
    if (renderCache_->key != key) FillRenderCache(picture, key);
    return *renderCache_;
}

void Graphics::FillRenderCache(const Picture& picture, const RenderCacheKey& key) {
    RenderCache& cache = *renderCache_;
    cache.count = 0;
    for (const RenderPass& pass : GetRenderPass()) {
        Brush& brush = cache.brushes[cache.count++];
        brush = MakeBrush(pass, picture, GetImageColor(pass, ColorF()), true);
        if (key.isGroupClipped) Clip(brush.state, clipRegion_, false);
    }
    cache.width = static_cast<float>(picture.image->Width());
    cache.height = static_cast<float>(picture.image->Height());
    cache.texelWidth = 1 / static_cast<float>(key.texture->Width());
    cache.texelHeight = 1 / static_cast<float>(key.texture->Height());
    cache.key = key;
}

void Graphics::CountImage(Image& image, int area) {
    if (Config::COUNT_ENABLE) {
        ++Config::drawImageCount_;
        Config::drawImageArea_ += area;
        if (image.LastUse() != Config::checkCount_) Config::drawSourceImageArea_ += image.Width() * image.Height();
    }
    image.Stamp(Config::checkCount_);
}

void Graphics::BeginFill() {
    if (beginFillCount_++ > 0) return;
    ClearGravityPoints();
    BeginGLRender(true);
}

void Graphics::EndFill() {
    if (beginFillCount_ > 0 && --beginFillCount_ == 0) EndGLRender(false);
}

void Graphics::PushImageClip(float x, float y, float width, float height) {
    PushImageClip();
    SetImageClip(x, y, width, height);
}

bool Graphics::HasImageClip() const {
    const auto isSet = [](float start, float size) { return !std::isnan(start) && !std::isnan(size); };
    return isSet(imageClip_.X, imageClip_.Width) || isSet(imageClip_.Y, imageClip_.Height);
}

std::optional<RectF> Graphics::GetImageClip() const {
    return std::isnan(imageClip_.X) ? std::nullopt : std::optional(imageClip_);
}

void Graphics::ClearImageClip() {
    constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
    SetImageClip(NONE, NONE, NONE, NONE);
}

void Graphics::SetImageExpand(float expand) {
    constexpr float IN_EDITOR = 0.2f;
    imageExpand_ = expand == DefaultImageExpand && Config::HOST_EDITOR ? IN_EDITOR : expand;
}

void Graphics::PushImageExpand(float expand) {
    PushImageExpand();
    imageExpand_ = expand; // as it is, in the editor too
}

} // namespace lumistra
