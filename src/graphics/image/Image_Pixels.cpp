// Reading and writing pixels, resizing.

#include "base/Hooks.h"
#include "core/Color.h"
#include "core/IntMath.h"
#include "engine/Device.h"
#include "graphics/image/AtlasRegion.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageAtlas.h"
#include "services/Config.h"

#include <algorithm>
#include <cmath>
#include <thread>
#include <vector>

namespace lumistra {

using engine::Texture;

Ref<Texture> NewTexture(int width, int height, Image::Format format, Image::Filter filter);

namespace {

using Pixel = Image::Pixel;

constexpr Pixel WHITE{255, 255, 255, 255};

constexpr Pixel FromArgb(std::int32_t argb) {
    const auto part = [argb](int shift) { return static_cast<std::uint8_t>(static_cast<std::uint32_t>(argb) >> shift); };
    return {part(16), part(8), part(0), part(24)};
}

constexpr std::int32_t ToArgb(Pixel pixel) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(pixel.a) << 24 | pixel.r << 16 | pixel.g << 8 | pixel.b);
}

constexpr std::int32_t OPAQUE = static_cast<std::int32_t>(0xFF000000);

// The texture that a reader looks at, and where the image lies in it.
struct View {
    Texture* texture = nullptr;
    int x = 0, y = 0;
};

View ViewOf(const Image& image) {
    View view;
    const Image* at = &image;
    while (const Ptr<AtlasRegion> region = at->ValidAtlasRegion()) {
        view.x += region->X;
        view.y += region->Y;
        at = region->Atlas->GetImage().Get();
        if (!at) return {};
    }
    view.texture = at->GetNativeTexture();
    return view;
}

void CheckBlock(const Texture& texture, int x, int y, int w, int h) {
    if (x < 0 || y < 0 || w < 0 || h < 0 || x > texture.Width() - w || y > texture.Height() - h) {
        throw OutOfRangeException("a block outside the picture");
    }
}

// The row of the texture's memory that holds the image's row y.
Pixel* Row(Texture& texture, int x, int y) {
    return texture.Pixels().data() + static_cast<std::ptrdiff_t>(texture.Height() - 1 - y) * texture.Width() + x;
}

// A sample between pixel centres; the edges continue outward.
Pixel Sample(const Texture& texture, float u, float v) {
    const float x = u * static_cast<float>(texture.Width()) - 0.5f, y = v * static_cast<float>(texture.Height()) - 0.5f;
    const int x0 = ToInt(std::floor(x)), y0 = ToInt(std::floor(y));
    const float fx = x - static_cast<float>(x0), fy = y - static_cast<float>(y0);
    const auto at = [&texture](int px, int py) -> const Pixel& {
        return texture.Pixels()[static_cast<long long>(std::clamp(py, 0, texture.Height() - 1)) * texture.Width() +
                                std::clamp(px, 0, texture.Width() - 1)];
    };
    const Pixel &a = at(x0, y0), &b = at(x0 + 1, y0), &c = at(x0, y0 + 1), &d = at(x0 + 1, y0 + 1);
    const auto mix = [fx, fy](std::uint8_t p, std::uint8_t q, std::uint8_t r, std::uint8_t s) {
        const float lower = static_cast<float>(p) + static_cast<float>(q - p) * fx,
                    upper = static_cast<float>(r) + static_cast<float>(s - r) * fx;
        return static_cast<std::uint8_t>(std::clamp(lower + (upper - lower) * fy + 0.5f, 0.0f, 255.0f));
    };
    return {mix(a.r, b.r, c.r, d.r), mix(a.g, b.g, c.g, d.g), mix(a.b, b.b, c.b, d.b), mix(a.a, b.a, c.a, d.a)};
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

Pixel Image::GetPixelBilinear(float x, float y) const {
    const View view = ViewOf(*this);
    if (!view.texture) return WHITE;
    const auto width = static_cast<float>(view.texture->Width()), height = static_cast<float>(view.texture->Height());
    return Sample(*view.texture, (x + static_cast<float>(view.x)) / width,
                  (height - 1 - y - static_cast<float>(view.y)) / height);
}

void Image::SetPixel(int x, int y, Pixel color) {
    Texture* texture = GetNativeTexture();
    if (!texture) return;
    CheckBlock(*texture, x, y, 1, 1);
    *Row(*texture, x, y) = color;
    texture->Apply({x, texture->Height() - 1 - y, 1, 1});
}

void Image::SetARGBPixel(int x, int y, std::int32_t color) {
    SetPixel(x, y, FromArgb(color));
}

void Image::SetRGBPixel(int x, int y, std::int32_t color) {
    SetARGBPixel(x, y, color | OPAQUE);
}

Array<Pixel> Image::GetPixels(int x, int y, int w, int h) const {
    const View view = ViewOf(*this);
    if (!view.texture) return {};
    CheckBlock(*view.texture, view.x + x, view.y + y, w, h);
    Array<Pixel> pixels = Array<Pixel>::Unset(w * h);
    for (int row = 0; row < h; ++row) std::copy_n(Row(*view.texture, view.x + x, view.y + y + row), w, pixels.data() + row * w);
    return pixels;
}

Array<std::int32_t> Image::GetARGBPixels(int x, int y, int w, int h) const {
    const Array<Pixel> pixels = GetPixels(x, y, w, h);
    Array<std::int32_t> colors = Array<std::int32_t>::Unset(pixels.Length());
    std::ranges::transform(pixels, colors.begin(), &ToArgb);
    return colors;
}

Array<std::int32_t> Image::GetRGBPixels(int x, int y, int w, int h) const {
    Array<std::int32_t> colors = GetARGBPixels(x, y, w, h);
    for (std::int32_t& color : colors) color |= OPAQUE;
    return colors;
}

Array<Pixel> Image::GetNativePixels(int x, int y, int w, int h) const {
    Array<Pixel> pixels = GetPixels(x, y, w, h);
    for (int row = 0; row < pixels.Length() / std::max(1, w) / 2; ++row) {
        std::swap_ranges(pixels.data() + row * w, pixels.data() + (row + 1) * w, pixels.data() + (h - 1 - row) * w);
    }
    return pixels;
}

void Image::SetPixels(int x, int y, int w, int h, const Array<Pixel>& pixels) {
    Texture* texture = GetNativeTexture();
    if (!texture) return;
    CheckBlock(*texture, x, y, w, h);
    if (pixels.Length() < w * h) ThrowOutOfRange(w * h, pixels.Length());
    for (int row = 0; row < h; ++row) std::copy_n(pixels.data() + row * w, w, Row(*texture, x, y + row));
    texture->Apply({x, texture->Height() - y - h, w, h});
}

void Image::SetARGBPixels(int x, int y, int w, int h, const Array<std::int32_t>& pixels, int off) {
    if (off < 0 || pixels.Length() - off < w * h) ThrowOutOfRange(static_cast<long long>(off) + w * h, pixels.Length());
    Array<Pixel> colors = Array<Pixel>::Unset(w * h);
    std::transform(pixels.data() + off, pixels.data() + off + w * h, colors.begin(), &FromArgb);
    SetPixels(x, y, w, h, colors);
}

void Image::SetRGBPixels(int x, int y, int w, int h, const Array<std::int32_t>& pixels, int off) {
    Array<std::int32_t> opaque = pixels;
    for (std::int32_t& color : opaque) color |= OPAQUE;
    SetARGBPixels(x, y, w, h, opaque, off);
}

void Image::SetNativePixels(int x, int y, int w, int h, const Array<Pixel>& pixels) {
    Texture* texture = GetNativeTexture();
    if (!texture) return;
    CheckBlock(*texture, x, y, w, h);
    if (pixels.Length() < w * h) ThrowOutOfRange(w * h, pixels.Length());
    for (int row = 0; row < h; ++row) std::copy_n(pixels.data() + (h - 1 - row) * w, w, Row(*texture, x, y + row));
}

void Image::Clear(std::int32_t color) {
    Clear(0, 0, width_, height_, color);
}

void Image::Clear(int x, int y, int w, int h, std::int32_t color) {
    Texture* texture = GetNativeTexture();
    if (!texture) return;
    CheckBlock(*texture, x, y, w, h);
    for (int row = 0; row < h; ++row) std::fill_n(Row(*texture, x, y + row), w, FromArgb(color));
    texture->Apply({x, texture->Height() - y - h, w, h});
}

void Image::SetAlpha(int alpha) {
    OnUiThread([&] {
        Texture* texture = GetNativeTexture();
        if (!texture || alpha == alpha_) return;
        alpha_ = alpha;
        for (Pixel& pixel : texture->Pixels()) pixel.a = static_cast<std::uint8_t>(std::clamp(alpha, 0, 255));
        texture->Apply();
        if (alpha >= 255)
            alphaType_ = -1;
        else if (alphaType_ == ALPHATYPE_OPAQUE || alphaType_ == ALPHATYPE_ALPHATEST)
            alphaType_ = ALPHATYPE_TRANSPARENT;
    });
}

void Image::SetTransparentEnabled(bool enabled) {
    Texture* texture = GetNativeTexture();
    if (!texture) return;
    const Array<Pixel> pixels = texture->Pixels();
    const bool hadAlpha = texture->HasAlpha();
    if (hadAlpha != enabled) {
        const Ref<Texture> old = image_;
        image_ = NewTexture(width_, height_, enabled ? Format::ARGB32 : Format::RGB24, static_cast<Filter>(old->GetFilter()));
        old->Destroy();
    }
    const Pixel key = FromArgb(transparentColor_);
    for (int i = 0; i < pixels.Length(); ++i) {
        Pixel pixel = pixels[i];
        if (enabled && pixel.r == key.r && pixel.g == key.g && pixel.b == key.b)
            pixel.a = 0;
        else if (!enabled || !hadAlpha)
            pixel.a = 255;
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
        return ToInt(static_cast<float>(side) * static_cast<float>(scaleRatio) / 100.0f);
    };
    Resize(scaled(width_), scaled(height_));
}

void Image::Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight) {
    if (atlasRegion_) throw Exception("アトラス化されています");
    OnUiThread([&] {
        Texture* texture = GetNativeTexture();
        if (!texture) return;
        const auto textureWidth = static_cast<float>(texture->Width()), textureHeight = static_cast<float>(texture->Height());
        const Ref<Texture> resized =
            NewTexture(width, height, static_cast<Format>(texture->Format()), static_cast<Filter>(texture->GetFilter()));
        for (int row = 0; row < height; ++row) {
            const float v = (textureHeight - static_cast<float>(srcY + (height - row) * srcHeight / height)) / textureHeight;
            for (int column = 0; column < width; ++column) {
                resized->At(column, row) =
                    Sample(*texture, static_cast<float>(srcX + column * srcWidth / width) / textureWidth, v);
            }
        }
        resized->Apply();
        if (Config::COUNT_ENABLE) Config::createImageArea_ -= width_ * height_;
        const bool isListed = sourcePlace_.has_value();
        Unlist();
        const Ref<Texture> old = image_;
        SetTexture(resized);
        old->Destroy();
        if (isListed) List();
    });
}

void Image::Resize(Texture& texture, int newWidth, int newHeight, Filter filter) {
    ThreadedScale(texture, newWidth, newHeight, filter != Filter::Point);
}

void Image::ThreadedScale(Texture& texture, int newWidth, int newHeight, bool useBilinear) {
    if (newWidth < 1 || newHeight < 1) throw ArgumentException("a picture without size");
    const Array<Pixel> source = texture.Pixels();
    const int width = texture.Width(), height = texture.Height();
    Array<Pixel> scaled = Array<Pixel>::Unset(newWidth * newHeight);

    const auto scaleRows = [&](int begin, int end) {
        const float ratioX = static_cast<float>(useBilinear ? width - 1 : width) / static_cast<float>(newWidth);
        const float ratioY = static_cast<float>(useBilinear ? height - 1 : height) / static_cast<float>(newHeight);
        for (int y = begin; y < end; ++y) {
            const float sourceY = static_cast<float>(y) * ratioY;
            const int top = ToInt(sourceY), below = std::min(top + 1, height - 1);
            for (int x = 0; x < newWidth; ++x) {
                const float sourceX = static_cast<float>(x) * ratioX;
                const int left = ToInt(sourceX), right = std::min(left + 1, width - 1);
                Pixel& pixel = scaled[static_cast<long long>(y) * newWidth + x];
                const auto at = [&](int px, int py) -> const Pixel& { return source[static_cast<long long>(py) * width + px]; };
                if (!useBilinear) {
                    pixel = at(left, top);
                    continue;
                }
                const auto mix = [&](std::uint8_t Pixel::*part) {
                    const float fx = sourceX - static_cast<float>(left), fy = sourceY - static_cast<float>(top);
                    const auto value = [part](const Pixel& p) { return static_cast<float>(p.*part); };
                    const float upper = value(at(left, top)) + (value(at(right, top)) - value(at(left, top))) * fx;
                    const float lower = value(at(left, below)) + (value(at(right, below)) - value(at(left, below))) * fx;
                    return static_cast<std::uint8_t>(std::clamp(upper + (lower - upper) * fy + 0.5f, 0.0f, 255.0f));
                };
                pixel = {mix(&Pixel::r), mix(&Pixel::g), mix(&Pixel::b), mix(&Pixel::a)};
            }
        }
    };
    const int parts = std::max(1, std::min(engine::Device::ProcessorCount(), newHeight)), slice = newHeight / parts;
    std::vector<std::thread> threads;
    for (int i = 0; i + 1 < parts; ++i) threads.emplace_back(scaleRows, i * slice, (i + 1) * slice);
    scaleRows((parts - 1) * slice, newHeight);
    for (std::thread& thread : threads) thread.join();

    texture.Resize(newWidth, newHeight);
    texture.Pixels() = std::move(scaled);
    texture.Apply();
}

int Image::GetPowerOf2Value(int value) {
    if (value <= 1) return value;
    int power = 1;
    while (power < value && power < (1 << 30)) power *= 2;
    return power;
}

} // namespace lumistra
