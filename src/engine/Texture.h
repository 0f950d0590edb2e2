#pragma once
// A picture on the GPU with a copy in memory that can be read and written at any time. Rows start at the bottom, alpha is
// straight, no colour-space conversion. Written pixels show after Apply; the upload happens before the next draw.

#include "core/Array.h"
#include "core/Box.h"
#include "core/Color.h"
#include "core/LiveObjects.h"
#include "core/Ref.h"
#include "engine/GpuName.h"

#include <algorithm>
#include <cstdint>

namespace lumistra::engine {

enum class TextureFormat { ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
enum class Filter : std::uint8_t { Point = 0, Bilinear = 1, Trilinear = 2 };
enum class Wrap : std::uint8_t { Repeat = 0, Clamp = 1 };

// One pixel in memory: red, green, blue, alpha, a byte each. Rows of them are not cleared before they are written.
struct Pixel {
    std::uint8_t r, g, b, a;

    friend bool operator==(const Pixel&, const Pixel&) = default;
};

constexpr Pixel ToPixel(const ColorF& color) {
    const auto level = [](float part) {
        const float inRange = part > 0 ? std::min(part, 1.0f) : 0; // 0 also for not-a-number
        return static_cast<std::uint8_t>(inRange * 255 + 0.5f);
    };
    return {level(color.r), level(color.g), level(color.b), level(color.a)};
}
constexpr ColorF ToColor(const Pixel& pixel) {
    return {pixel.r / 255.0f, pixel.g / 255.0f, pixel.b / 255.0f, pixel.a / 255.0f};
}

class Texture : public Object, Counted<Texture> {
public:
    static constexpr const char* CLASS_NAME = "Texture";
    static constexpr int MAX_SIDE = 16384;

    Texture(int width, int height, TextureFormat format = TextureFormat::ARGB32);

    int Width() const { return width_; }
    int Height() const { return height_; }
    TextureFormat Format() const { return format_; }
    bool HasAlpha() const { return format_ == TextureFormat::ARGB32 || format_ == TextureFormat::ARGB4444; }
    virtual bool IsRenderTexture() const { return false; }

    Filter GetFilter() const { return filter_; }
    void SetFilter(Filter filter) { filter_ = filter; }
    Wrap GetWrap() const { return wrap_; }
    void SetWrap(Wrap wrap) { wrap_ = wrap; }

    // The copy in memory, bottom row first.
    Array<Pixel>& Pixels() { return pixels_; }
    const Array<Pixel>& Pixels() const { return pixels_; }
    Pixel& At(int x, int y) { return pixels_[static_cast<long long>(y) * width_ + x]; }

    // Makes written pixels visible: all, or those of an area. A texture without alpha makes them opaque.
    void Apply() { Apply({0, 0, width_, height_}); }
    void Apply(const Box& area);
    int Changes() const { return changes_; } // how often that was done

    // Gives the texture another size; its content is undefined then.
    virtual void Resize(int width, int height);
    // Takes over a whole picture, bottom row first, and shows it.
    void SetPixels(int width, int height, Array<Pixel> pixels);

    // Frees memory and GPU. The object stays, with size 0, and draws as white.
    virtual void Destroy();
    bool IsDestroyed() const { return width_ == 0; }

    // For the renderer: how the texture is bound. The name is 0 while there is something to upload before it can be drawn.
    struct Binding {
        unsigned name = 0;
        Filter filter = Filter::Point;
        Wrap wrap = Wrap::Clamp;

        friend bool operator==(const Binding&, const Binding&) = default;
    };
    Binding GetBinding() const { return {dirty_.IsEmpty() ? name_.Get() : 0, filter_, wrap_}; }
    bool IsOnGpu() const { return name_.Get() != 0; }
    virtual void Upload();

protected:
    struct WithoutPixels {};
    Texture(int width, int height, TextureFormat format, WithoutPixels);
    void SetSize(int width, int height);

    GpuName name_;

private:
    int width_ = 0, height_ = 0;
    TextureFormat format_;
    Filter filter_ = Filter::Point;
    Wrap wrap_ = Wrap::Clamp;
    Array<Pixel> pixels_;
    int changes_ = 0;
    Box dirty_; // written and applied, but not yet on the GPU
};

} // namespace lumistra::engine
