#pragma once
// The framework's picture: one texture of the engine, and what drawing needs to know of it: its logical size, how its alpha
// is made, its place in an atlas, and how to load it again after it was released for want of use. Coordinates count from the
// upper left corner. An image that was disposed may still be referred to; it has no size and draws nothing.

#include "core/Array.h"
#include "core/Color.h"
#include "core/LiveObjects.h"
#include "core/Ref.h"
#include "engine/Texture.h"
#include "graphics/image/AtlasRegion.h"
#include "graphics/image/ImageOptimize.h"

#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>

namespace lumistra {

class Graphics;
class InputStream;
class ResourceManager;
class SurfaceBase;
class TouchComponent;
struct BalloonRenderTask;
struct RenderTasks;
struct TextRenderTask;

class Image : public Object, Counted<Image> {
public:
    static constexpr const char* CLASS_NAME = "Image";

    enum class Format { Default = -1, ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
    enum class Filter { Default = -1, Point = 0, Bilinear = 1, Trilinear = 2 };
    static constexpr Format DEFAULT_FORMAT = Format::ARGB32;
    static constexpr Filter DEFAULT_FILTER = Filter::Point;
    enum class Result { Success = 0, Failure = 1, Over = 2 }; // of a move into an atlas; Over: it has no room

    static constexpr int ALPHATYPE_OPAQUE = 0;      // no transparent pixel
    static constexpr int ALPHATYPE_ALPHATEST = 1;   // every pixel is opaque or invisible
    static constexpr int ALPHATYPE_TRANSPARENT = 2; // translucent pixels and no opaque one
    static constexpr int ALPHATYPE_OPATRANS = 3;    // opaque and translucent pixels

    using Pixel = engine::Pixel;

    // --- Made with New. Those with a source load it when they are first drawn.

    Image();
    explicit Image(Ref<engine::Texture> texture);
    Image(const Array<std::int32_t>& rgb, int width, int height, Format format = Format::Default,
          Filter filter = Filter::Default);
    explicit Image(Ref<const Bytes> source, Format format = Format::Default, Filter filter = Filter::Default);
    explicit Image(std::string file, std::string paletteFile = {}, Format format = Format::Default,
                   Filter filter = Filter::Default);
    // An entry of a resource archive in a record store.
    Image(int rsId, int rcId, std::string file, std::string paletteFile = {}, Format format = Format::Default,
          Filter filter = Filter::Default);
    void AfterConstruction() override;

    static Ref<Image> CreateImage(int width, int height, Format format = Format::Default, Filter filter = Filter::Default);
    // Decode at once; data that is no picture is a failure.
    static Ref<Image> Load(std::span<const std::uint8_t> data, Format format = Format::Default, Filter filter = Filter::Default);
    static Ref<Image> Load(InputStream& stream, Format format = Format::Default, Filter filter = Filter::Default);
    static Ref<Image> Load(std::string_view path, Format format = Format::Default, Filter filter = Filter::Default);
    // Only the texture of it, from any thread.
    static Ref<engine::Texture> DecodeByteArray(std::span<const std::uint8_t> data, Format format, Filter filter);
    static const std::list<Ref<Image>>& All(); // all that are not disposed, in the order of their creation
    // Nothing to do on this platform: it is told when there is no memory to decode a picture.
    static void CopeOutOfMemory(int /*tryCount*/, const std::exception&) {}
    static void SetCopeOutOfMemoryEnable(bool) {}
    static void DisposeBrightnessImages() {}

    // --- Texture

    engine::Texture* GetNativeTexture() const; // none when not loaded; a render texture is a failure
    const Ref<engine::Texture>& GetImage() const { return image_; }
    std::unique_ptr<Graphics> GetGraphics(); // only collects; Offscreen::Render draws into an image
    void Apply();
    void SetFilterMode(Filter filter);
    void SetWrapMode(bool repeat);
    void Release(); // lets the texture go; a source can bring it back
    void Dispose();
    bool IsDisposed() const { return isDisposed_; }

    // --- Facts

    int Width() const { return width_; }
    int Height() const { return height_; }
    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    int StandardWidth() const { return standardWidth_; } // size at which the whole image is drawn; 0 for its own
    int StandardHeight() const { return standardHeight_; }
    void SetStandardResolution(int width, int height) { standardWidth_ = width, standardHeight_ = height; }

    const std::string& GetName() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    std::string GetFullName() const; // behind the folder of the set that owns it
    std::string ToString() const { return "[" + name_ + "] Image"; }

    int GetAlpha() const { return alpha_; }
    int GetAlphaType() const {
        if (alpha_ < 255) return alpha_ == 0 ? ALPHATYPE_ALPHATEST : ALPHATYPE_TRANSPARENT;
        return alphaType_ >= 0 ? alphaType_ : FindAlphaType();
    }
    void SetAlphaType(int alphaType) { alphaType_ = alphaType; }

    Weak<ResourceManager> Resource; // the set that owns it
    bool IsRenderBalloon = true;
    int renderQueue_ = 0; // offset of its drawing order
    bool useBin_ = false; // its resource set keeps its file in memory, and it is decoded when it is drawn

    // --- Source and expiry

    void Use();       // loads the texture from its source
    void Unuse();     // releases it again
    void CheckUse() { // before it is drawn; a source that cannot be loaded is logged once and draws nothing
        if (!image_ && !ValidAtlasRegion()) UseOrLog();
    }
    void Stamp(int frame) { expiry_.lastUse = frame; } // it was drawn
    int LastUse() const { return expiry_.lastUse; }
    // After so many painted frames without use it is released, or, without a source, disposed.
    void SetExpiration(bool yes, int validateFrames = -1);
    bool IsExpiration() const { return !expiry_.isLocked; }
    void SetOptionSource(Ref<const Bytes> data) { source_.option = std::move(data); }
    void KeepSource(); // reads its files, which are decoded when it is drawn
    void DropSource(); // reads them again when it is drawn

    static void SetSourceImageMaxCount(int max);
    static void SetSourceImageMaxPixels(int max);
    static void SetSourceImageValidateFrames(int frames);
    static void UnuseExpirationImages(); // once a painted frame

    using CreateAsyncMethod = std::function<Ref<Image>()>;
    static Ref<Image> CreateAsyncImage(CreateAsyncMethod method); // empty until the method has run in one of the next frames
    static void ResetAsyncTime();                                 // once a frame

    // --- Files

    static const char* GetFileFormat(std::span<const std::uint8_t> data); // "gif", "png", "jpg" or none
    static std::pair<int, int> GetAreaSize(std::span<const std::uint8_t> data);
    static int GetAlphaType(std::span<const std::uint8_t> data); // -1: look at the pixels
    static int GetAlphaType(const engine::Texture& texture);     // looks at them, on any thread
    struct PaletteInfo {
        int offset, colors;
    };
    static std::optional<PaletteInfo> GetPaletteInfo(std::span<const std::uint8_t> data);
    static void OverwritePaletteData(std::span<std::uint8_t> image, std::span<const std::uint8_t> palette);
    static void OverwritePaletteData(std::span<std::uint8_t> image, std::span<const std::uint8_t> palette, int imageOffset,
                                     int paletteOffset, int colors);
    static std::string GetOptionFile(std::string_view file);
    void LoadOptimize(InputStream& stream, Ref<Array<Ref<Image>>> images);
    void LoadOptimize(const Bytes& data, Ref<Array<Ref<Image>>> images);
    bool HasOptimize() const { return optimize_ != nullptr; }
    const ImageOptimize* GetOptimize() const { return optimize_.get(); }
    // None where a block has fewer pieces. Of the cells of a sprite sheet, bx is the number and by is 0.
    const ImageOptimize::Piece* GetOptimize(int bx, int by, int passIndex) const;
    const ImageOptimize::Cell& GetOptimizeSeb(int index) const;
    const Ref<Array<Ref<Image>>>& OptimizeImages() const { return images_; } // which pieces refer to

    // --- Pixels. Blocks are read and written with their top row first, native ones with the bottom row first. Reading looks
    // through to the atlas, writing changes the image's own texture. Without a texture nothing happens.

    Pixel GetPixel(int x, int y) const; // white without a texture
    std::int32_t GetARGBPixel(int x, int y) const;
    std::int32_t GetRGBPixel(int x, int y) const; // opaque
    ColorF GetPixelBilinear(float x, float y) const;
    std::int32_t GetARGBPixelBilinear(float x, float y) const;
    std::int32_t GetRGBPixelBilinear(float x, float y) const;
    void SetPixel(int x, int y, Pixel color);
    void SetARGBPixel(int x, int y, std::int32_t color);
    void SetRGBPixel(int x, int y, std::int32_t color);
    // From an offset on into an array that the caller gives away and gets back; an empty one takes the length it needs.
    Array<Pixel> GetPixels(int x, int y, int w, int h, Array<Pixel> pixels = {}, int off = 0) const;
    Array<std::int32_t> GetARGBPixels(int x, int y, int w, int h, Array<std::int32_t> pixels = {}, int off = 0) const;
    Array<std::int32_t> GetRGBPixels(int x, int y, int w, int h, Array<std::int32_t> pixels = {}, int off = 0) const;
    Array<Pixel> GetNativePixels(int x, int y, int w, int h) const;
    void SetPixels(int x, int y, int w, int h, const Array<Pixel>& pixels, int off = 0);
    void SetARGBPixels(int x, int y, int w, int h, const Array<std::int32_t>& pixels, int off = 0);
    void SetRGBPixels(int x, int y, int w, int h, const Array<std::int32_t>& pixels, int off = 0); // opaque
    void SetNativePixels(int x, int y, int w, int h, const Array<Pixel>& pixels);                  // shows after Apply

    void Clear(std::int32_t color) { Clear(0, 0, width_, height_, color); }
    void Clear(int x, int y, int w, int h, std::int32_t color);
    void EraseColor(std::int32_t color); // the same from any thread
    void EraseColor(int r, int g, int b, int a);
    void SetAlpha(int alpha);
    void SetTransparentColor(std::int32_t color) { transparentColor_ = color; }
    std::int32_t GetTransparentColor() const { return transparentColor_; }
    void SetTransparentEnabled(bool enabled); // the key colour becomes invisible

    void Resize(int scaleRatio);
    void Resize(int width, int height) { Resize(width, height, 0, 0, width_, height_); }
    void Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight);
    static void Resize(engine::Texture& texture, int newWidth, int newHeight, Filter filter);
    static void ThreadedScale(engine::Texture& texture, int newWidth, int newHeight, bool useBilinear);
    static constexpr ColorF ColorLerpUnclamped(const ColorF& c1, const ColorF& c2, float t) {
        return {c1.r + (c2.r - c1.r) * t, c1.g + (c2.g - c1.g) * t, c1.b + (c2.b - c1.b) * t, c1.a + (c2.a - c1.a) * t};
    }
    static int GetPowerOf2Value(int value); // the next power of two
    static bool IsAlphaFormat(Format format) { return format != Format::RGB24 && format != Format::RGB565; }
    static engine::TextureFormat GetRenderTargetFormat(Format format); // in which an image of the format is drawn into

    // --- Atlas

    int ImageAtlasId() const { return imageAtlasId_; }
    Result SetImageAtlasId(int id);                                         // moves the pixels there; -1 takes them out again
    const Ptr<AtlasRegion>& GetAtlasRegion() const { return atlasRegion_; } // also one in which it found no room
    Ptr<AtlasRegion> ValidAtlasRegion() const { return atlasRegion_ && atlasRegion_->Valid ? atlasRegion_ : nullptr; }

    // Texts, balloons and touch areas that were drawn into this image as an offscreen target; made when first asked for.
    RenderTasks& GetRenderTasks();
    TextRenderTask& AddTextRenderTask(); // to be filled
    BalloonRenderTask& AddBalloonRenderTask();
    void AddTouchTask(SurfaceBase& surface, TouchComponent& component);
    bool HasRenderTasks() const { return renderTasks_ != nullptr; }

private:
    friend class AtlasRegion;
    friend class ImageAtlas;
    friend class ImageAtlasManager;

    // What the texture is made from when it is needed.
    struct Source {
        Format format = Format::Default;
        Filter filter = Filter::Default;
        Ref<const Bytes> picture{}, option{}; // a whole file, and that of its packed form
        std::string file{}, paletteFile{};
        int rsId = -1, rcId = -1; // the archive that has the files; none: they are packaged

        explicit operator bool() const { return picture || !file.empty(); }
    };
    // What happens to the texture when it is not drawn for a while.
    struct Expiry {
        int lastUse = 0;       // painted frame
        bool isBlank = false;  // has no source: made empty, or of the caller's pixels
        bool isForced = false; // goes although nothing can bring it back
        bool isLocked = false; // stays
    };

    static Ref<engine::Texture> NewTexture(int width, int height, Format format, Filter filter);
    int FindAlphaType() const;
    void UseOrLog();
    void LoadSource();
    OptBytes ReadSource(OptBytes& option) const;
    void SetTexture(Ref<engine::Texture> texture);
    void List(); // among the loaded images that may expire
    void Unlist();
    static void KeepToLimits();
    void CountPixels(int pixels);
    void TakeOver(Image& other);
    bool CanExpire() const { return source_ || expiry_.isBlank || (expiry_.isForced && !expiry_.isLocked); }
    void Expire(); // Unuse, or Dispose where no source can bring it back

    Ref<engine::Texture> image_;
    Ptr<AtlasRegion> atlasRegion_; // where it lies in an atlas, or that it found no room there
    int width_ = 0, height_ = 0;
    int standardWidth_ = 0, standardHeight_ = 0;
    int alpha_ = 255;
    mutable int alphaType_ = -1;
    int imageAtlasId_ = -1;
    bool isDisposed_ = false;
    bool hasFailed_ = false; // its source cannot be loaded
    Source source_;
    Expiry expiry_;
    int validateFrames_ = -1; // how long it stays without use; -1: as all
    std::int32_t transparentColor_ = 0;

    std::string name_;

    std::unique_ptr<ImageOptimize> optimize_;
    Ref<Array<Ref<Image>>> images_;
    std::shared_ptr<RenderTasks> renderTasks_;

    std::optional<std::list<Ref<Image>>::iterator> place_;       // among all images
    std::optional<std::list<Ref<Image>>::iterator> sourcePlace_; // among the loaded ones that may expire
    int listedPixels_ = 0;
};

} // namespace lumistra
