#pragma once
// A picture on the GPU with a copy in memory that can be read and written at any time. Rows start at the bottom, alpha is
// straight, no colour-space conversion. Written pixels show after Apply; the upload happens before the next draw.

#include "core/Array.h"
#include "core/Box.h"
#include "core/LiveObjects.h"
#include "core/Ref.h"

#include <cstdint>

namespace lumistra::engine {

enum class TextureFormat { ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
enum class Filter { Point = 0, Bilinear = 1, Trilinear = 2 };
enum class Wrap { Repeat = 0, Clamp = 1 };

// One pixel in memory: red, green, blue, alpha, a byte each.
struct Pixel {
    std::uint8_t r = 0, g = 0, b = 0, a = 0;

    friend bool operator==(const Pixel&, const Pixel&) = default;
};

class Texture : public Object, Counted<Texture> {
public:
    static constexpr const char* CLASS_NAME = "Texture";

    Texture(int width, int height, TextureFormat format = TextureFormat::ARGB32);
    ~Texture() override;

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

    // Makes written pixels visible: all, or those of an area.
    void Apply();
    void Apply(const Box& area);

    // Gives the texture another size; its content is undefined then.
    virtual void Resize(int width, int height);

    // Frees memory and GPU. The object stays, with size 0.
    virtual void Destroy();
    bool IsDestroyed() const { return isDestroyed_; }

    // For the renderer: the GPU's name of the texture, uploaded and with its present filter and wrap mode.
    unsigned Bind();

protected:
    int width_, height_;
    TextureFormat format_;
    Filter filter_ = Filter::Point, boundFilter_ = Filter::Point;
    Wrap wrap_ = Wrap::Clamp, boundWrap_ = Wrap::Clamp;
    Array<Pixel> pixels_;
    Box dirty_; // what the GPU does not have yet
    unsigned name_ = 0;
    int uploadedWidth_ = 0, uploadedHeight_ = 0;
    bool isDestroyed_ = false;
};

} // namespace lumistra::engine
