// Reading and writing pixels, resizing.

#include "base/Hooks.h"
#include "core/Box.h"
#include "core/Color.h"
#include "core/IntMath.h"
#include "engine/Device.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/AtlasRegion.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageAtlas.h"
#include "services/Config.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <functional>
#include <thread>
#include <utility>
#include <vector>

namespace lumistra {

using engine::Texture;

namespace {

using Pixel = Image::Pixel;

// What GetPixel answers for an image without a texture.
constexpr Pixel WHITE{255, 255, 255, 255};

constexpr Pixel FromArgb(std::int32_t argb) {
    // The shift is done unsigned, so the sign of a colour with high alpha does not spread:
    // 0x80FF0000 gives alpha 128 and red 255.
    const auto part = [argb](int shift) { return static_cast<std::uint8_t>(static_cast<std::uint32_t>(argb) >> shift); };
    return {part(16), part(8), part(0), part(24)};
}

constexpr std::int32_t ToArgb(Pixel pixel) {
    // Alpha is widened to unsigned before it moves up, because 255 << 24 does not fit an int.
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(pixel.a) << 24 | pixel.r << 16 | pixel.g << 8 | pixel.b);
}

// Or-ing this in sets alpha to 255 and leaves the three colours as they are.
constexpr std::int32_t OPAQUE = static_cast<std::int32_t>(0xFF000000);

// The texture that a reader looks at, and where the image lies in it.
struct View {
    Texture* texture = nullptr;
    int x = 0, y = 0;
};

// Climbs from an image to the atlas that holds it, and on if that lies in an atlas itself, adding
// up the offsets. For a region at (64, 32), the image's pixel (3, 5) is (67, 37) of the texture.
// The texture may be null, so readers have to test it before use.
View ViewOf(const Image& image) {
    View view;
    const Image* at = &image;
    while (const Ptr<AtlasRegion> region = at->ValidAtlasRegion()) {
        view.x += region->X;
        view.y += region->Y;
        at = region->Atlas->GetImage().Get();
        // The offsets gathered so far mean nothing without a picture, so an empty view goes back.
        if (!at) return {};
    }
    view.texture = at->GetNativeTexture();
    return view;
}

void CheckBlock(const Texture& texture, int x, int y, int w, int h) {
    // The size is subtracted from the texture's side, not added to x or y, so large arguments
    // cannot overflow; w and h are known not to be negative by then. A block of no width at the
    // right edge passes.
    if (x < 0 || y < 0 || w < 0 || h < 0 || x > texture.Width() - w || y > texture.Height() - h) {
        throw OutOfRangeException("a block outside the picture");
    }
}

// The row of the texture's memory that holds the image's row y.
Pixel* Row(Texture& texture, int x, int y) {
    // Memory starts with the lowest row: in a texture 100 high, row 0 of the image is row 99 here.
    // The next image row therefore lies one width before this one, and blocks must be copied row
    // by row.
    return texture.Pixels().data() + static_cast<std::ptrdiff_t>(texture.Height() - 1 - y) * texture.Width() + x;
}

// The place of a sample between pixels: that before it, and how far it lies from there to the next.
struct Between {
    int first;
    float part;

    // Rounding down, not towards zero, keeps part between 0 and 1 left of the picture too: -0.5
    // gives first -1 and part 0.5. The member first must stay declared before part, which is
    // computed from it.
    explicit Between(float place) : first(ToInt(std::floor(place))), part(place - static_cast<float>(first)) {}
};

// Outside of the picture its edges continue.
ColorF Mix(const Array<Pixel>& pixels, int width, int height, Between x, Between y) {
    // With first at -1 both neighbours become pixel 0, so the edge colour comes out unmixed.
    const auto at = [&](int px, int py) {
        const long long row = std::clamp(py, 0, height - 1);
        return engine::ToColor(pixels[row * width + std::clamp(px, 0, width - 1)]);
    };
    // Two mixes along x, then one along y between their results.
    const auto inRow = [&](int py) { return Image::ColorLerpUnclamped(at(x.first, py), at(x.first + 1, py), x.part); };
    return Image::ColorLerpUnclamped(inRow(y.first), inRow(y.first + 1), y.part);
}

ColorF Sample(const Texture& texture, float u, float v) {
    // Pixel centres lie at halves, so half a pixel is taken off: with a width of 4, u = 0.375
    // gives 1.5 - 0.5 = 1, exactly pixel 1. As the pixels are read in memory order, v counts from
    // below.
    const float x = u * static_cast<float>(texture.Width()) - 0.5f, y = v * static_cast<float>(texture.Height()) - 0.5f;
    return Mix(texture.Pixels(), texture.Width(), texture.Height(), Between(x), Between(y));
}

// Blocks in the form of the caller's colours, which these functions change into pixels and back.
template <class Color, class Convert>
Array<Color> ReadBlock(const Image& image, const Box& block, Array<Color> colors, int off, Convert convert) {
    // The lambda works on this call's own variables by reference, and the array is moved through
    // it and back to the caller.
    return OnUiThread([&] {
        const View view = ViewOf(image);
        // The caller's array comes back as it was, so it is empty if none was given.
        // GetNativePixels depends on this.
        if (!view.texture) return std::move(colors);
        CheckBlock(*view.texture, view.x + block.x, view.y + block.y, block.width, block.height);
        const int count = block.width * block.height;
        // An empty array asks for a new one with room for off and the block. The part before off
        // is filled here, as the copying below writes only behind it. A negative off is left to
        // CheckRange.
        if (colors.IsEmpty() && off >= 0) {
            colors = Array<Color>::Unset(off + count);
            std::fill_n(colors.data(), off, Color());
        }
        CheckRange(off, count, colors.Length());
        Color* to = colors.data() + off;
        for (int row = 0; row < block.height; ++row) {
            // The source pointer is found anew for each row because memory runs from below, while
            // the target simply goes on, top row first.
            const Pixel* const from = Row(*view.texture, view.x + block.x, view.y + block.y + row);
            to = std::transform(from, from + block.width, to, convert);
        }
        return std::move(colors);
    });
}

template <class Color, class Convert>
void WriteBlock(const Image& image, const Box& block, const Array<Color>& colors, int off, Convert convert) {
    OnUiThread([&] {
        // Writing takes the image's own texture and does not climb into an atlas as ViewOf does.
        // Without one, nothing happens.
        Texture* const texture = image.GetNativeTexture();
        if (!texture) return;
        CheckBlock(*texture, block.x, block.y, block.width, block.height);
        // Both checks come before the first write, so a refused call leaves the picture unchanged.
        CheckRange(off, block.width * block.height, colors.Length());
        const Color* from = colors.data() + off;
        for (int row = 0; row < block.height; ++row, from += block.width) {
            std::transform(from, from + block.width, Row(*texture, block.x, block.y + row), convert);
        }
        // Apply gets the changed rectangle counted from below: in a height of 100, a block of 20
        // rows from y = 10 starts at 70.
        texture->Apply({block.x, texture->Height() - block.Bottom(), block.width, block.height});
    });
}

constexpr std::int32_t ToOpaqueArgb(Pixel pixel) {
    return ToArgb(pixel) | OPAQUE;
}
// The highest byte of the given number has no effect, since it is overwritten with full alpha.
constexpr Pixel FromRgb(std::int32_t rgb) {
    return FromArgb(rgb | OPAQUE);
}

} // namespace

Pixel Image::GetPixel(int x, int y) const {
    const View view = ViewOf(*this);
    if (!view.texture) return WHITE;
    CheckBlock(*view.texture, view.x + x, view.y + y, 1, 1);
    return *Row(*view.texture, view.x + x, view.y + y);
}

std::int32_t Image::GetARGBPixel(int x, int y) const {
    return ToArgb(GetPixel(x, y));
}

std::int32_t Image::GetRGBPixel(int x, int y) const {
    return GetARGBPixel(x, y) | OPAQUE;
}

ColorF Image::GetPixelBilinear(float x, float y) const {
    const View view = ViewOf(*this);
    // Here the answer is a default colour, not WHITE as in GetPixel.
    if (!view.texture) return ColorF();
    const auto width = static_cast<float>(view.texture->Width()), height = static_cast<float>(view.texture->Height());
    // Sample wants shares of the whole texture, so the place in the atlas is added before
    // dividing, and y is turned round to count from below.
    return Sample(*view.texture, (x + static_cast<float>(view.x)) / width,
                  (height - 1 - y - static_cast<float>(view.y)) / height);
}

std::int32_t Image::GetARGBPixelBilinear(float x, float y) const {
    return ColorToArgb(GetPixelBilinear(x, y));
}
std::int32_t Image::GetRGBPixelBilinear(float x, float y) const {
    return GetARGBPixelBilinear(x, y) | OPAQUE;
}

void Image::SetPixel(int x, int y, Pixel color) {
    Texture* texture = GetNativeTexture();
    if (!texture) return;
    CheckBlock(*texture, x, y, 1, 1);
    *Row(*texture, x, y) = color;
    // Each call applies a rectangle of one pixel; SetPixels applies a whole block at once.
    texture->Apply({x, texture->Height() - 1 - y, 1, 1});
}

void Image::SetARGBPixel(int x, int y, std::int32_t color) {
    SetPixel(x, y, FromArgb(color));
}

void Image::SetRGBPixel(int x, int y, std::int32_t color) {
    SetARGBPixel(x, y, color | OPAQUE);
}

Array<Pixel> Image::GetPixels(int x, int y, int w, int h, Array<Pixel> pixels, int off) const {
    return ReadBlock(*this, {x, y, w, h}, std::move(pixels), off, std::identity());
}
Array<std::int32_t> Image::GetARGBPixels(int x, int y, int w, int h, Array<std::int32_t> pixels, int off) const {
    return ReadBlock(*this, {x, y, w, h}, std::move(pixels), off, &ToArgb);
}
Array<std::int32_t> Image::GetRGBPixels(int x, int y, int w, int h, Array<std::int32_t> pixels, int off) const {
    return ReadBlock(*this, {x, y, w, h}, std::move(pixels), off, &ToOpaqueArgb);
}

Array<Pixel> Image::GetNativePixels(int x, int y, int w, int h) const {
    Array<Pixel> pixels = GetPixels(x, y, w, h);
    // ReadBlock delivers the top row first, so rows are swapped in pairs to put the lowest first.
    // Of five rows, 0 and 4 and then 1 and 3 change places, and the middle one stays. The array is
    // empty when there was no texture.
    for (int row = 0; row < h / 2 && !pixels.IsEmpty(); ++row) {
        std::swap_ranges(pixels.data() + row * w, pixels.data() + (row + 1) * w, pixels.data() + (h - 1 - row) * w);
    }
    return pixels;
}

void Image::SetPixels(int x, int y, int w, int h, const Array<Pixel>& pixels, int off) {
    WriteBlock(*this, {x, y, w, h}, pixels, off, std::identity());
}
void Image::SetARGBPixels(int x, int y, int w, int h, const Array<std::int32_t>& pixels, int off) {
    WriteBlock(*this, {x, y, w, h}, pixels, off, &FromArgb);
}
void Image::SetRGBPixels(int x, int y, int w, int h, const Array<std::int32_t>& pixels, int off) {
    WriteBlock(*this, {x, y, w, h}, pixels, off, &FromRgb);
}

void Image::SetNativePixels(int x, int y, int w, int h, const Array<Pixel>& pixels) {
    OnUiThread([&] {
        Texture* const texture = GetNativeTexture();
        if (!texture) return;
        CheckBlock(*texture, x, y, w, h);
        CheckRange(0, w * h, pixels.Length());
        // The given colours start with the lowest row, so the image's row 0 takes the last one.
        for (int row = 0; row < h; ++row) std::copy_n(pixels.data() + (h - 1 - row) * w, w, Row(*texture, x, y + row));
    });
}

void Image::Clear(int x, int y, int w, int h, std::int32_t color) {
    Texture* texture = GetNativeTexture();
    if (!texture) return;
    CheckBlock(*texture, x, y, w, h);
    // The colour replaces what was there, alpha included; nothing is blended.
    for (int row = 0; row < h; ++row) std::fill_n(Row(*texture, x, y + row), w, FromArgb(color));
    texture->Apply({x, texture->Height() - y - h, w, h});
}

void Image::EraseColor(std::int32_t color) {
    OnUiThread([&] { Clear(color); });
}
void Image::EraseColor(int r, int g, int b, int a) {
    EraseColor(Graphics::GetColorOfRGB(r, g, b, a));
}

void Image::SetAlpha(int alpha) {
    OnUiThread([&] {
        Texture* texture = GetNativeTexture();
        // The comparison is with the value as last given, not with the pixels: the same alpha
        // again changes nothing, even if pixels were written in between.
        if (!texture || alpha == alpha_) return;
        alpha_ = alpha;
        // Only the pixels get the limited value; alpha_ keeps a 300 as 300.
        for (Pixel& pixel : texture->Pixels()) pixel.a = static_cast<std::uint8_t>(std::clamp(alpha, 0, 255));
        texture->Apply();
        // Full alpha makes the type undecided again. Below that, a type that knows no
        // half-transparent pixels has to give way.
        if (alpha >= 255)
            alphaType_ = -1;
        else if (alphaType_ == ALPHATYPE_OPAQUE || alphaType_ == ALPHATYPE_ALPHATEST)
            alphaType_ = ALPHATYPE_TRANSPARENT;
    });
}

void Image::SetTransparentEnabled(bool enabled) {
    Texture* texture = GetNativeTexture();
    if (!texture) return;
    // Pixels and hadAlpha are taken now because image_ may be replaced below, after which texture
    // must not be used.
    const Array<Pixel> pixels = texture->Pixels();
    const bool hadAlpha = texture->HasAlpha();
    if (hadAlpha != enabled) {
        const auto filter = static_cast<Filter>(texture->GetFilter());
        image_ = NewTexture(texture->Width(), texture->Height(), enabled ? Format::ARGB32 : Format::RGB24, filter);
    }
    const Pixel key = FromArgb(transparentColor_);
    for (int i = 0; i < pixels.Length(); ++i) {
        Pixel pixel = pixels[i];
        // Only the three colours are compared with the key. Other pixels keep their alpha if
        // transparency is on and the texture had it already; otherwise they become opaque.
        if (enabled && pixel.r == key.r && pixel.g == key.g && pixel.b == key.b)
            pixel.a = 0;
        else if (!enabled || !hadAlpha)
            pixel.a = 255;
        // Written through image_, which may be the new texture by now.
        image_->Pixels()[i] = pixel;
    }
    image_->Apply();
    if (!enabled)
        alphaType_ = ALPHATYPE_OPAQUE;
    else if (alphaType_ == ALPHATYPE_OPAQUE)
        alphaType_ = ALPHATYPE_ALPHATEST;
}

void Image::Resize(int scaleRatio) {
    const auto scaled = [scaleRatio](int side) {
        // The ratio is in percent: 50 turns a side of 200 into 100. The product is formed as a
        // float, so it cannot overflow an int.
        return ToInt(static_cast<float>(side) * static_cast<float>(scaleRatio) / 100.0f);
    };
    Resize(scaled(width_), scaled(height_));
}

// Samples at the corners between pixels, so that four are always mixed, in the same size too. ThreadedScale mixes by the exact
// place, or not at all.
void Image::Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight) {
    if (atlasRegion_) throw Exception("アトラス化されています");
    OnUiThread([&] {
        Texture* texture = GetNativeTexture();
        if (!texture) return;
        const auto textureWidth = static_cast<float>(texture->Width()), textureHeight = static_cast<float>(texture->Height());
        // A separate texture is filled, as every sample still reads the old pixels.
        const Ref<Texture> resized =
            NewTexture(width, height, static_cast<Format>(texture->Format()), static_cast<Filter>(texture->GetFilter()));
        for (int row = 0; row < height; ++row) {
            // Rows count from below here. The integer division ends on a whole source row: halving
            // 100 rows, row 1 gives 49 * 100 / 50 = 98 and v = 0.02, which Sample turns into 1.5,
            // midway between rows 1 and 2.
            const float v = (textureHeight - static_cast<float>(srcY + (height - row) * srcHeight / height)) / textureHeight;
            for (int column = 0; column < width; ++column) {
                const float u = static_cast<float>(srcX + column * srcWidth / width) / textureWidth;
                resized->At(column, row) = engine::ToPixel(Sample(*texture, u, v));
            }
        }
        resized->Apply();
        // The old area is taken off before SetTexture, while width_ and height_ still describe the
        // old picture.
        if (Config::COUNT_ENABLE) Config::createImageArea_ -= width_ * height_;
        SetTexture(resized);
        // Only a listed image has a share in the pixel limit; CountPixels replaces its old share
        // by the new one.
        if (sourcePlace_) CountPixels(width * height);
    });
}

void Image::Resize(Texture& texture, int newWidth, int newHeight, Filter filter) {
    ThreadedScale(texture, newWidth, newHeight, filter != Filter::Point);
}

void Image::ThreadedScale(Texture& texture, int newWidth, int newHeight, bool useBilinear) {
    // Also keeps the ratios below from dividing by zero.
    if (newWidth < 1 || newHeight < 1) throw ArgumentException("a picture without size");
    const Array<Pixel> source = texture.Pixels();
    const int width = texture.Width(), height = texture.Height();
    Array<Pixel> scaled = Array<Pixel>::Unset(newWidth * newHeight);

    const auto ratio = [useBilinear](int side, int newSide) {
        // Mixing needs a next pixel, so it spans one less: from 4 to 8 the step is 0.375 and the
        // last place 2.625, between pixels 2 and 3. Without mixing the step is 0.5 and the last
        // place 3.5, which is pixel 3.
        return static_cast<float>(useBilinear ? side - 1 : side) / static_cast<float>(newSide);
    };
    const float ratioX = ratio(width, newWidth), ratioY = ratio(height, newHeight);
    const auto scaleRows = [&](int begin, int end) {
        for (int y = begin; y < end; ++y) {
            const Between sourceY(static_cast<float>(y) * ratioY);
            for (int x = 0; x < newWidth; ++x) {
                const Between sourceX(static_cast<float>(x) * ratioX);
                // Each thread writes only its own rows and the source is only read, so no lock is
                // needed.
                scaled[static_cast<long long>(y) * newWidth + x] =
                    useBilinear ? engine::ToPixel(Mix(source, width, height, sourceX, sourceY))
                                : source[static_cast<long long>(sourceY.first) * width + sourceX.first];
            }
        }
    };
    // No more parts than rows, so that a slice has at least one; and at least one part, whatever
    // the processor count says.
    const int parts = std::max(1, std::min(engine::Device::ProcessorCount(), newHeight)), slice = newHeight / parts;
    std::vector<std::jthread> threads;
    for (int i = 0; i + 1 < parts; ++i) threads.emplace_back(scaleRows, i * slice, (i + 1) * slice);
    // This thread takes the last part with the remainder: 10 rows in 4 parts give slices of 2, and
    // rows 6 to 9 are done here.
    scaleRows((parts - 1) * slice, newHeight);
    // Destroying a jthread waits for it. This must come before scaled is moved away.
    threads.clear(); // when they are done

    texture.SetPixels(newWidth, newHeight, std::move(scaled));
}

int Image::GetPowerOf2Value(int value) {
    constexpr int GREATEST = 1 << 30;
    // 300 becomes 512 and 256 stays. Zero and negative values come back unchanged, and larger ones
    // stop at 1 << 30, the last power of two an int can hold.
    return value <= 1 ? value : static_cast<int>(std::bit_ceil(static_cast<unsigned>(std::min(value, GREATEST))));
}

engine::TextureFormat Image::GetRenderTargetFormat(Format format) {
    const bool isShort = format == Format::ARGB4444 || format == Format::RGB565;
    // The cast relies on both enumerations giving these two formats the same numbers.
    return isShort ? static_cast<engine::TextureFormat>(format) : engine::TextureFormat::ARGB32;
}

} // namespace lumistra
