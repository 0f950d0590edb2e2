// Images: each becomes one quad, cut to the image clip and mirrored as the flip mode says.

#include "base/ZelunMath.h"
#include "graphics/context/Brush.h"
#include "graphics/context/Graphics.h"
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

// Mirrors an image around a point of its own for as long as this lives.
class Graphics::FlipScope {
public:
    FlipScope(Graphics& g, float px, float py) : g_(g), isFlipped_(g.flipmode_ != FLIP_NONE) {
        if (!isFlipped_) return;
        const bool isTurned = g.flipmode_ == FLIP_ROTATE_LEFT || g.flipmode_ == FLIP_ROTATE_RIGHT;
        const float x = g.flipmode_ & FLIP_HORIZONTAL ? -1 : 1, y = g.flipmode_ & FLIP_VERTICAL ? -1 : 1;
        g.PushMatrix(isTurned ? Matrix::Rotate(-90, px, py) : Matrix::Scale(x, y, px, py));
    }
    ~FlipScope() {
        if (isFlipped_) g_.PopMatrix();
    }
    FlipScope(const FlipScope&) = delete;

private:
    Graphics& g_;
    const bool isFlipped_;
};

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

bool Graphics::Extent::Clip(float clipStart, float clipSize, bool isMirrored) {
    if (std::isnan(clipStart) || std::isnan(clipSize)) return true;
    const float from = std::max(start, clipStart), to = std::min(start + size, clipStart + clipSize);
    const float cutSource = (from - start) / size * sourceSize + source;
    const float cutSize = (to - start) / size * sourceSize + source - cutSource;
    const float mirroredSource = 2 * source + sourceSize - cutSize - std::trunc(cutSource);
    *this = {from, to - from, std::trunc(isMirrored ? mirroredSource : cutSource), cutSize};
    return size > 0 && sourceSize > 0;
}

Graphics::Extent Graphics::Extent::GetPiece(float offset, int pieceSource, int pieceSize) const {
    const float ratio = size / sourceSize;
    const float before = std::max(-offset, 0.0f), inside = std::max(offset, 0.0f);
    const float behind = std::max(inside + sourceSize - before - static_cast<float>(pieceSize), 0.0f);
    return {start + ratio * before, size - ratio * (before + behind), static_cast<float>(pieceSource) + inside,
            sourceSize - before - behind};
}

void Graphics::DrawImage(Ptr<Image> image, float x, float y) {
    if (!CheckImage(image)) return;
    image->CheckUse();
    if (const ImageOptimize* const optimize = image->GetOptimize()) {
        const int width = optimize->BlockWidth(), height = optimize->BlockHeight();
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
    _drawImage(*image, {dx, width, static_cast<float>(sx), static_cast<float>(swidth)},
               {dy, height, static_cast<float>(sy), static_cast<float>(sheight)});
}

void Graphics::_drawImage(Image& image, Extent x, Extent y) {
    image.CheckUse();
    const ImageOptimize* const optimize = image.GetOptimize();
    const bool isCells = optimize && optimize->IsCells();
    if (isCells && GetImageClip()) {
        WarnOfImageClip();
    } else if (!x.Clip(imageClip_.X, imageClip_.Width, flipmode_ & FLIP_HORIZONTAL) ||
               !y.Clip(imageClip_.Y, imageClip_.Height, flipmode_ & FLIP_VERTICAL)) {
        return;
    }
    const FlipScope flip(*this, x.sourceSize / 2, y.sourceSize / 2);
    if (isCells)
        DrawCell(image, x, y);
    else if (optimize)
        DrawBlock(image, x, y);
    else
        _drawBitmap(image, x, y);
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
void Graphics::DrawBlock(Image& image, Extent x, Extent y) {
    const ImageOptimize& optimize = *image.GetOptimize();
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
        if (!CheckLocalMatrix()) {
            _drawBitmap(*source, pieceX, pieceY);
            continue;
        }
        // The whole image is transformed around its corner, not each piece around its own.
        PushMatrix(Matrix::Translate(pieceX.start - x.start, pieceY.start - y.start));
        pieceX.start = x.start;
        pieceY.start = y.start;
        _drawBitmap(*source, pieceX, pieceY);
        PopMatrix();
    }
}

namespace {

// The texture coordinates of a part of an image, a little inside of its edges, so that neighbours never show.
struct TexturePart {
    float left, top, right, bottom;
    float area; // in pixels, or 0 where the part lies outside of the image

    TexturePart(const Image& image, float x, float y, float width, float height) {
        constexpr float INSET = 0.005f, END_INSET = 0.01f;
        const auto cut = [](float& start, float& size, int whole) {
            if (start < 0) size += start;
            start = std::max(start, 0.0f);
            size = std::max(std::min(size, static_cast<float>(whole) - start), 0.0f);
        };
        cut(x, width, image.Width());
        cut(y, height, image.Height());
        const engine::Texture& texture = *image.GetImage();
        const auto textureWidth = static_cast<float>(texture.Width()), textureHeight = static_cast<float>(texture.Height());
        left = (x + INSET) / textureWidth;
        right = (x + width - END_INSET) / textureWidth;
        top = (textureHeight - (y + INSET)) / textureHeight;
        bottom = (textureHeight - (y + height - END_INSET)) / textureHeight;
        area = width * height;
    }
};

} // namespace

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

void Graphics::_drawBitmap(Image& image, Extent x, Extent y) {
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
    const TexturePart part(*picture.image, x.source, y.source, x.sourceSize, y.sourceSize);
    if (part.area == 0) return;

    const RenderMatrix matrix(*this, x.start, y.start);
    UpdateGLClip();
    const float expand = imageExpand_ / 2;
    const Corners corners =
        GetImageCorners(x.start - expand, y.start - expand, x.start + x.size + expand, y.start + y.size + expand);
    for (const Brush& brush : GetBrushes(picture)) {
        float depth;
        engine::Vertex* const vertex = brush.AddQuads(1, depth);
        vertex[0] = {corners[0].X, corners[0].Y, depth, part.left, part.top, brush.color};
        vertex[1] = {corners[1].X, corners[1].Y, depth, part.right, part.top, brush.color};
        vertex[2] = {corners[2].X, corners[2].Y, depth, part.right, part.bottom, brush.color};
        vertex[3] = {corners[3].X, corners[3].Y, depth, part.left, part.bottom, brush.color};
    }
    if (Log::IsLoggingDrawCall && IsRenderGUIMode()) Log::AddLogDrawCall(image.GetName(), 1);
    CountImage(image, part.area);
    if (isGUI_ && image.HasRenderTasks()) {
        image.GetRenderTasks().Replay(*this, {x.start, y.start, x.size, y.size},
                                      {x.source, y.source, x.sourceSize, y.sourceSize});
    }
}

Graphics::Corners Graphics::GetImageCorners(float left, float top, float right, float bottom) {
    if (beginFillCount_ > 0) return {Snap(left, top), Snap(right, top), Snap(right, bottom), Snap(left, bottom)};
    const PointF from = GetTransPointGL(left, top), to = GetTransPointGL(right, bottom);
    if (screenMatrix_.IsUpright()) return {from, {to.X, from.Y, 0}, to, {from.X, to.Y, 0}};
    return {from, GetTransPointGL(right, top), to, GetTransPointGL(left, bottom)};
}

// Corners of different images that nearly meet are drawn at the same place.
PointF Graphics::Snap(float x, float y) {
    for (const GravityPoint& known : gravityPoints_) {
        if (std::abs(known.point.X - x) <= 1 && std::abs(known.point.Y - y) <= 1) return known.to;
    }
    gravityPoints_.push_back({{x, y, 0}, GetTransPointGL(x, y)});
    return gravityPoints_.back().to;
}

std::span<const Brush> Graphics::GetBrushes(const Picture& picture) {
    const RenderCache::Key key{picture.image->Serial(), picture.image->GetImage().Get(), picture.alphaType, picture.renderQueue,
                               !clipEnable_ && IsGroupClipped()};
    RenderCache& cache = *renderCache_;
    if (cache.key != key) {
        cache.count = 0;
        for (const RenderPass& pass : GetRenderPass()) {
            cache.brushes[static_cast<std::size_t>(cache.count++)] =
                MakeBrush(pass, picture, GetImageColor(pass, ColorF()), true);
        }
        cache.key = key;
    }
    return std::span(cache.brushes).first(static_cast<std::size_t>(cache.count));
}

void Graphics::CountImage(Image& image, float area) {
    if (Config::COUNT_ENABLE) {
        ++Config::drawImageCount_;
        Config::drawImageArea_ += ToInt(area);
        if (image.LastUse() != Config::checkCount_) Config::drawSourceImageArea_ += image.Width() * image.Height();
    }
    image.Stamp(Config::checkCount_);
}

void Graphics::BeginFill() {
    if (beginFillCount_++ > 0) return;
    gravityPoints_.clear();
    BeginGLRender(true);
}

void Graphics::EndFill() {
    if (beginFillCount_ > 0 && --beginFillCount_ == 0) EndGLRender(false);
}

void Graphics::SetImageClip(float x, float y, float width, float height) {
    imageClip_ = {x, y, width, height};
}

void Graphics::PushImageClip(float x, float y, float width, float height) {
    PushImageClip();
    SetImageClip(x, y, width, height);
}

void Graphics::PopImageClip() {
    if (imageClipStack_.empty()) return;
    imageClip_ = imageClipStack_.back();
    imageClipStack_.pop_back();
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
    imageExpand_ = expand;
}

void Graphics::PopImageExpand() {
    if (imageExpandStack_.empty()) return;
    imageExpand_ = imageExpandStack_.back();
    imageExpandStack_.pop_back();
}

} // namespace lumistra
