#pragma once
// A sprite animation: layers of pictures and shapes, each with keys between which it moves. A ResourceManager loads it (SebFile
// reads the file) and has its pictures; it is drawn into a Graphics, at one of its frames or at the current one. From 10000 on,
// frame numbers mean the same frames mirrored. A copy shares what was loaded and has a current frame, an offset and a mirroring
// of its own.

#include "base/Point.h"
#include "base/Rect.h"
#include "core/LiveObjects.h"
#include "core/Ref.h"
#include "graphics/sprite/DepthInfo.h"
#include "graphics/sprite/SebFile.h"
#include "graphics/sprite/Sprite.h"

#include <cstdint>
#include <map>
#include <optional>
#include <ranges>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace lumistra {

class Graphics;
class Image;
class InputStream;
class ResourceManager;

class Seb : public Object, Counted<Seb> {
public:
    static constexpr const char* CLASS_NAME = "Seb";

    using Images = std::span<const Ref<Image>>;     // by texture id
    using CustomImages = std::map<int, Ref<Image>>; // that stand in for some of them

    explicit Seb(InputStream& stream);
    explicit Seb(std::span<const std::uint8_t> data);
    explicit Seb(SebFile file);
    Seb(const Seb& seb);
    void Dispose(); // this one shows nothing any more; copies stay as they are

    const std::string& GetName() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    std::string ToString() const { return "[" + name_ + "] Seb"; }
    Weak<ResourceManager> Resource; // the set whose pictures are shown
    Ptr<ResourceManager> GetManager() const { return Resource.Get(); }
    Images img() const; // of the set, or none

    // --- Frames and layers
    int GetMaxFrame() const; // how many there are
    int Length() const { return GetMaxFrame(); }
    int GetLayersNum() const;
    int GetCurFrame() const { return currentFrame_; }
    void SetCurFrame(int frame) { currentFrame_ = frame; }
    void Frame(); // the next one; for the owner, at each update

    static int GetRemoveFlipFrame(int frame) { return frame % FLIP; }
    static bool IsFlipFrame(int frame) { return frame >= FLIP; }
    static int GetFlipFrame(int frame, bool flip) { return frame % FLIP + (flip ? FLIP : 0); }
    void Reverse(bool u, bool v); // mirrors all that follows
    bool IsFlipHorizontal() const { return flipHorizontal_; }
    bool IsFlipVertical() const { return flipVertical_; }

    // --- What is shown. A layer that shows nothing gives an empty sprite.
    Sprite GetSprite(int frame, int layer) const;
    Sprite GetSpriteLocal(int frame, int layer) const { return GetSprite(frame, layer); }
    Sprite Get(int frame, int layer) const { return GetSprite(frame, layer); }
    auto GetSprites(int frame) const { // one for each layer, the lowest first
        const auto spriteOf = [this, frame](int layer) { return GetSprite(frame, layer); };
        return std::views::iota(0, GetLayersNum()) | std::views::transform(spriteOf);
    }
    auto GetSpritesLocal(int frame) const { return GetSprites(frame); }
    auto Get(int frame) const { return GetSprites(frame); }
    auto operator[](int frame) const { return GetSprites(frame); }
    // How many looked-up sprites of each layer are remembered: for long layers that show the same few frames. One thread at a
    // time may use such an animation.
    void SetCacheSize(int size);
    bool CheckEmpty(int frame) const;

    Rect GetBRect() const; // around all frames
    Rect GetBRect(int frame) const;
    Rect GetBRect(int frame, int layer) const;
    Rect GetBoundingRect() const { return GetBRect(); }
    Rect GetBoundingRect(int frame) const { return GetBRect(frame); }
    Rect GetPixelRect() const; // around the visible pixels, where the file tells them
    Rect GetPixelRect(int frame) const;
    Ptr<Image> GetImage(int texId) const; // of the set
    Ptr<Image> GetImage(Images images, int texId) const;
    int GetPixel(int frame, int layer, int x, int y) const;
    int GetTextureColor(int frame, int layer) const; // of the upper left pixel

    // --- Drawing. Layer -1: all of them.
    static constexpr int ALL = -1;
    void Draw(Graphics& g, float x, float y);                             // the current frame
    void Draw(Graphics& g, float x, float y, int frame, int layer) const; // starts again behind the last
    void Draw(Graphics& g, float x, float y, Images images, int layer);
    void Draw(Graphics& g, float x, float y, Images images, const CustomImages& customImages, int layer);
    void Draw(Graphics& g, float x, float y, Images images, const Sprite& sprite) const;
    void Draw(Graphics& g, float x, float y, Images images, const CustomImages& customImages, const Sprite& sprite) const;
    void DrawFrame(Graphics& g, float x, float y, Images images, int frame, int layer) const; // nothing behind it
    void DrawFrame(Graphics& g, float x, float y, Images images, const CustomImages& customImages, int frame, int layer) const;

    static void PushBlend(Graphics& g, const Sprite& sprite); // how it meets what is below it, as a render mode

    void DrawAnchor(Graphics& g, float x, float y, int anchor);
    void DrawAnchor(Graphics& g, float x, float y, int frame, int anchor) { DrawAnchor(g, x, y, frame, ALL, anchor); }
    void DrawAnchor(Graphics& g, float x, float y, int frame, int layer, int anchor);
    PointF GetAnchorPosition(float x, float y, int frame, int anchor) const;
    PointF GetAnchorPositionF(float x, float y, int frame, int anchor) const { return GetAnchorPosition(x, y, frame, anchor); }
    void SetOffset(float x, float y) { offset_ = {x, y, 0}; } // of what follows, until the next anchored drawing
    void ClearOffset() { offset_ = {}; }
    class OffsetScope { // an offset for as long as this lives
    public:
        OffsetScope(Seb& seb, const PointF& offset) : seb_(seb) { seb.SetOffset(offset.X, offset.Y); }
        ~OffsetScope() { seb_.ClearOffset(); }
        OffsetScope(const OffsetScope&) = delete;

    private:
        Seb& seb_;
    };

    // Animations are not clipped by themselves: the first two do nothing.
    void SetClip(int /*x*/, int /*y*/, int /*width*/, int /*height*/) {}
    void ClearClip() {}
    std::optional<Rect> GetClip() const { return std::nullopt; }

    // With automatic animation, all that was drawn in one picture shows its next frame in the next.
    inline static bool AutoAnimation = false;
    bool PushThisFrameRender(); // takes part; false: it does so already
    static void ThisFrameRenderAnimation();
    static void ResetThisFrameRender();

    // --- Stretched over a width and height; -1: its own. A local matrix acts around x, y.
    // A piece of 10 pixels on a length of 25: Repeat draws it two and a half times, Clamp once and its last pixel over the rest;
    // the others draw it once, 25 long. On a length of 5, Scale shrinks it and all others cut it. Ratio takes the length as a
    // percentage of the piece's own.
    enum class WrapModes { Repeat, Magnify, Scale, Ratio, Clamp };
    void DrawRepeat(Graphics& g, float x, float y, int width, int height, int frame) const {
        DrawRepeatLayer(g, x, y, width, height, frame, 0);
    }
    void DrawRepeatLayer(Graphics& g, float x, float y, int width, int height, int frame, int layer) const;
    // Ratios are percentages of its own size.
    void DrawRatio(Graphics& g, float x, float y, int widthRatio, int heightRatio, int frame) const;
    void DrawRatioLayer(Graphics& g, float x, float y, int widthRatio, int heightRatio, int frame, int layer) const;
    void DrawRect(Graphics& g, float x, float y, float width, float height, int frame, WrapModes horizontalWrap,
                  WrapModes verticalWrap) const {
        DrawRectLayer(g, x, y, width, height, frame, 0, horizontalWrap, verticalWrap);
    }
    void DrawRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int layer, WrapModes horizontalWrap,
                       WrapModes verticalWrap) const;

    // Bars of three pieces, start, middle and end: frames from head on, or layers of one frame.
    void DrawHorizontal(Graphics& g, float x, float y, int width, int head) const;
    void DrawHorizontalRect(Graphics& g, float x, float y, int width, int height, int head) const;
    void DrawHorizontalLayer(Graphics& g, float x, float y, int width, int frame, int headLayer) const;
    void DrawHorizontalRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) const;
    void DrawVertical(Graphics& g, float x, float y, int height, int head) const;
    void DrawVerticalRect(Graphics& g, float x, float y, int width, int height, int head) const;
    void DrawVerticalLayer(Graphics& g, float x, float y, int height, int frame, int headLayer) const;
    void DrawVerticalRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) const;

    // Panels of nine pieces, row by row.
    void DrawRect(Graphics& g, float x, float y, int width, int height, int head) const;
    void DrawRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) const;

    // --- Drawn by depth among other things, in the slices that marks make of the layers
    static constexpr int NO_DEPTH = 0x7FFFFFFF;
    // The first call for a frame makes its slices, with the default and the ignored depth that it was given.
    std::span<const DepthInfo> GetDepthInfo(int frame, int scale, int defaultDepth = NO_DEPTH, int ignoreDepth = NO_DEPTH);
    static void SetDefaultDepth(int depth) { defaultDepth_ = depth; }
    using DepthDelegate = float (*)(float x, float y);
    inline static DepthDelegate DepthMethod = nullptr; // the depth of a place, where a map gives it

    // At a place on the ground, as high above it as the place says. Without a depth, it is that of the place. Behind the last
    // frame nothing shows, but a single layer starts again.
    using Depth = std::optional<float>;
    void Render(Graphics& g, const PointF& place, int frame) { Render(g, place, std::nullopt, frame); }
    void Render(Graphics& g, const PointF& place, Depth depth, int frame) { RenderLayer(g, place, depth, frame, ALL); }
    void Render(Graphics& g, float x, float y, int frame) { Render(g, {x, y, 0}, frame); }
    void Render(Graphics& g, float x, float y, Depth depth, int frame) { Render(g, {x, y, 0}, depth, frame); }
    void Render(Graphics& g, const PointF& place, float depth, int frame, const DepthInfo& slice) const;
    void RenderLayer(Graphics& g, const PointF& place, Depth depth, int frame, int layer) {
        RenderAnchor(g, place, depth, frame, layer, 0);
    }
    void RenderLayer(Graphics& g, const PointF& place, int frame, int layer) {
        RenderLayer(g, place, std::nullopt, frame, layer);
    }
    void RenderLayer(Graphics& g, float x, float y, int frame, int layer) { RenderLayer(g, {x, y, 0}, frame, layer); }
    void RenderLayer(Graphics& g, float x, float y, Depth depth, int frame, int layer) {
        RenderLayer(g, {x, y, 0}, depth, frame, layer);
    }
    void RenderAnchor(Graphics& g, const PointF& place, float depth, int anchor);
    void RenderAnchor(Graphics& g, const PointF& place, float depth, int frame, int anchor) {
        RenderAnchor(g, place, depth, frame, ALL, anchor);
    }
    void RenderAnchor(Graphics& g, const PointF& place, Depth depth, int frame, int layer, int anchor);
    void RenderAnchor(Graphics& g, float x, float y, float depth, int anchor) { RenderAnchor(g, {x, y, 0}, depth, anchor); }
    void RenderAnchor(Graphics& g, float x, float y, float depth, int frame, int anchor) {
        RenderAnchor(g, {x, y, 0}, depth, frame, anchor);
    }
    void RenderAnchor(Graphics& g, float x, float y, float depth, int frame, int layer, int anchor) {
        RenderAnchor(g, {x, y, 0}, depth, frame, layer, anchor);
    }

private:
    static constexpr int FLIP = SebFile::FRAMES;

    struct Data;
    // Where pictures come from.
    struct Source {
        Images images;
        Ptr<const CustomImages> customImages;
    };

    struct Cached {
        int frame = -1;
        Sprite sprite;
    };

    bool IsFlip(int frame) const { return IsFlipFrame(frame) != flipHorizontal_; }
    class Pieces;
    // Without a thickness the pieces keep theirs, and the caps their size.
    void DrawBar(Graphics& g, float x, float y, const Pieces& pieces, bool isVertical, int length,
                 std::optional<int> thickness) const;
    void DrawPanel(Graphics& g, float x, float y, const Pieces& pieces, int width, int height) const;

    static Rect Union(const Rect& a, const Rect& b);
    std::vector<DepthInfo> MakeSlices(int frame, int scale, int defaultDepth, int ignoreDepth) const;

    std::optional<int> Wrap(int frame) const; // behind the last frame comes the first; none: there are no frames
    Source GetSource() const;
    Ptr<Image> GetImage(const Source& source, int texId) const;
    void DrawLayers(Graphics& g, float x, float y, const Source& source, int frame, int layer) const;
    void DrawSprite(Graphics& g, float x, float y, const Source& source, const Sprite& sprite) const;

    Ref<const Data> data_;
    std::string name_;
    int currentFrame_ = 0;
    PointF offset_;
    bool flipHorizontal_ = false, flipVertical_ = false;
    std::map<int, std::vector<DepthInfo>> depthInfoList_; // by frame
    mutable std::vector<Cached> cache_;                   // of each layer the same number, the last used in front

    bool isThisFrameRender_ = false;
    int lastRenderFrame_ = 0;
    inline static std::vector<Ref<Seb>> thisFrameRenderSebs_;
    inline static int defaultDepth_ = 0;
};

} // namespace lumistra
