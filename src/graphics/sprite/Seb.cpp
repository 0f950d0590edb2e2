// Loading and what is shown at a frame.

#include "graphics/sprite/Seb.h"

#include "app/IApplication.h"
#include "app/ResourceManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>
#include <numeric>

namespace lumistra {

namespace {

// The marks for depth and layers without a texture take up no room in a bounding rectangle.
bool HasExtent(const Sprite& sprite) {
    return !sprite.IsEmpty() && sprite.TexId != Sprite::TEXID_NONE && sprite.TexId != Sprite::TEXID_HIDELINE &&
           sprite.TexId != Sprite::TEXID_HIDERECT;
}

// The way from a to b at a part of its length, in steps of 1/4096 as the keys were laid out for.
int Slide(int a, int b, int part, int length) {
    constexpr int ONE = 4096;
    // Both divisions cut, so the order matters. From 0 to 10 in 3 frames a step is 40960 / 3 =
    // 13653, which gives 3, then 6, but 9 at the end. That is why Lookup returns a key itself at
    // its own frame. The length must not be 0.
    return a + (b - a) * ONE / length * part / ONE;
}

// An odd size counts as one less: 3 to 7 becomes -7 to -3, but 3 to 8 becomes -7 to -2.
int MirroredStart(int start, int size) {
    // The halving is done in whole numbers and must not be shortened to size. Doing it twice leads
    // back: with size 5, 3 becomes -7 and -7 becomes 3.
    return -start - size / 2 * 2;
}

struct Mirror {
    bool horizontal = false, vertical = false;
};

// Around the point at which the animation is drawn.
Sprite Mirrored(Sprite sprite, const Mirror& mirror) {
    // The U, V, W and H of a line mark change their sign with it, while a picture or shape keeps
    // them and only moves its start.
    const bool isLine = sprite.TexId == Sprite::TEXID_HIDELINE;
    const auto mirrorAxis = [isLine](int& isReversed, int& place, int& source, int& size) {
        isReversed = !isReversed;
        place = isLine ? -place : MirroredStart(place, size);
        if (isLine) {
            source = -source;
            size = -size;
        }
    };
    if (mirror.horizontal) mirrorAxis(sprite.ReverseU, sprite.X, sprite.U, sprite.W);
    if (mirror.vertical) mirrorAxis(sprite.ReverseV, sprite.Y, sprite.V, sprite.H);
    return sprite;
}

Rect Mirrored(const Rect& rect, const Mirror& mirror) {
    return {mirror.horizontal ? MirroredStart(rect.X, rect.Width) : rect.X,
            mirror.vertical ? MirroredStart(rect.Y, rect.Height) : rect.Y, rect.Width, rect.Height};
}

Sprite Between(Sprite first, const Sprite& second, int frame) {
    // Part and length are captured here, before FrameNo is overwritten below.
    const auto slide = [part = frame - first.FrameNo, length = second.FrameNo - first.FrameNo](int& a, int b) {
        a = Slide(a, b, part, length);
    };
    slide(first.X, second.X);
    slide(first.Y, second.Y);
    // A picture only moves: its size and its place in the texture stay those of the first key
    // until the next key is reached.
    if (!first.IsPicture()) {
        slide(first.U, second.U);
        slide(first.V, second.V);
        slide(first.W, second.W);
        slide(first.H, second.H);
    }
    first.FrameNo = frame;
    return first;
}

Sprite Lookup(const SebFile::Layer& keys, int frame, const Mirror& mirror) {
    if (keys.empty() || frame < keys.front().FrameNo || frame > keys.back().FrameNo) return {};
    // The keys must be sorted by frame. With keys at 0 and 10, frame 4 finds the one at 10, and
    // key[-1] is the one at 0. That one exists, because the first key's own frame has returned
    // before.
    const auto key = std::lower_bound(keys.begin(), keys.end(), frame, [](const Sprite& a, int b) { return a.FrameNo < b; });
    if (key->FrameNo == frame) return Mirrored(*key, mirror);
    // Both keys are mirrored before the slide, so that a picture whose width changes at the second
    // key heads for its mirrored place there.
    return Between(Mirrored(key[-1], mirror), Mirrored(*key, mirror), frame);
}

} // namespace

// A rectangle that is none takes no part.
Rect Seb::Union(const Rect& a, const Rect& b) {
    if (a.IsEmpty() || b.IsEmpty()) return a.IsEmpty() ? b : a;
    const int left = std::min(a.Left(), b.Left()), top = std::min(a.Top(), b.Top());
    return {left, top, std::max(a.Right(), b.Right()) - left, std::max(a.Bottom(), b.Bottom()) - top};
}

// What a loaded file says, and what follows from it once and for all.
struct Seb::Data {
    // The frame count is read from the member, since loaded has been moved from. For this, file
    // must stay declared before the rectangles.
    explicit Data(SebFile loaded) : file(std::move(loaded)), boundingRects(file.frameCount) {
        std::fill(boundingRects.begin(), boundingRects.end(), Rect::Null);
        for (const SebFile::Layer& keys : file.layers) AddBounds(keys);
        // Frames that show nothing have a rectangle without extent, not none, but only the first one counts among all.
        if (file.frameCount > 0 && boundingRects[0].IsEmpty()) boundingRects[0] = Rect();
        // The sum is taken while the other empty frames are still none and so left out of it.
        // Replacing them first would let their rectangles take part.
        boundingRect = std::accumulate(boundingRects.begin(), boundingRects.end(), Rect::Null, Union);
        std::replace(boundingRects.begin(), boundingRects.end(), Rect::Null, Rect());
        if (!file.pixelRectangles) return;
        // Starting from the bounding rectangles, frames beyond the end of the file's list keep
        // those.
        pixelRects = boundingRects;
        std::copy_n(file.pixelRectangles->begin(), std::min(file.pixelRectangles->size(), pixelRects.size()), pixelRects.begin());
        pixelRect = std::accumulate(pixelRects.begin(), pixelRects.end(), Rect::Null, Union);
    }
    void AddBounds(const SebFile::Layer& keys) {
        if (keys.empty()) return;
        // Keys may reach past the last frame, and boundingRects has no entry there.
        const int end = std::min(keys.back().FrameNo + 1, file.frameCount);
        for (int frame = keys.front().FrameNo; frame < end; ++frame) {
            // Looked up without mirroring, because copies with different mirroring share this
            // data. The getters mirror the result.
            const Sprite sprite = Lookup(keys, frame, {});
            if (HasExtent(sprite)) boundingRects[frame] = Union(boundingRects[frame], {sprite.X, sprite.Y, sprite.W, sprite.H});
        }
    }

    const SebFile file;
    Array<Rect> boundingRects, pixelRects; // by frame; the second only where the file tells them
    Rect boundingRect, pixelRect;          // around all frames
};

Seb::Seb(InputStream& stream) : Seb(SebFile::Read(stream)) {}
Seb::Seb(std::span<const std::uint8_t> data) : Seb(SebFile::Read(data)) {}
Seb::Seb(SebFile file) : data_(New<Data>(std::move(file))) {}
// Slices, remembered sprites, mirroring and the current frame are not taken over, so a copy that
// needs a cache must call SetCacheSize itself.
Seb::Seb(const Seb& seb) : Object(), Counted(seb), Resource(seb.Resource), data_(seb.data_), name_(seb.name_) {}

void Seb::Dispose() {
    // New data takes the place of the old instead of emptying it, because copies may still hold
    // the old.
    data_ = New<Data>(SebFile());
    depthInfoList_.clear();
    // The cache is divided by the number of layers, which is now 0, so it must go as well.
    cache_.clear();
    currentFrame_ = 0;
}

int Seb::GetMaxFrame() const {
    return data_->file.frameCount;
}
int Seb::GetLayersNum() const {
    return static_cast<int>(data_->file.layers.size());
}

void Seb::Frame() {
    if (AutoAnimation || !IApplication::IsCommonFramesUpdate()) return;
    ++currentFrame_;
    // Without frames there is nothing to divide by, and the number just counts on.
    if (GetMaxFrame() > 0) currentFrame_ %= GetMaxFrame();
}

void Seb::Reverse(bool u, bool v) {
    // Slices and remembered sprites were made with the old mirroring. The cache keeps its size and
    // only forgets its entries.
    depthInfoList_.clear();
    std::fill(cache_.begin(), cache_.end(), Cached());
    flipHorizontal_ = u;
    flipVertical_ = v;
}

Sprite Seb::GetSprite(int frame, int layer) const {
    CheckIndex(layer, GetLayersNum());
    // Frame 10003 looks up frame 3 mirrored. If the whole animation is mirrored horizontally too,
    // the two cancel out.
    const auto lookUp = [&] { return Lookup(data_->file.layers[layer], frame % FLIP, {IsFlip(frame), flipVertical_}); };
    if (cache_.empty()) return lookUp();
    // Each layer has a run of this many entries in the cache, one layer behind the other.
    const auto size = std::ssize(cache_) / GetLayersNum();
    const auto first = cache_.begin() + layer * size, last = first + size;
    // Compared with the full number, so that a frame and its mirrored twin have separate entries.
    auto used = std::find_if(first, last, [frame](const Cached& cached) { return cached.frame == frame; });
    // A miss overwrites the entry that was unused for longest, and the rotation brings it to the
    // front. With 5, 3, 8 remembered, asking for 9 leaves 9, 5, 3, while asking for 8 leaves 8, 5,
    // 3.
    if (used == last) *--used = {frame, lookUp()};
    std::rotate(first, used, used + 1);
    return first->sprite;
}

void Seb::SetCacheSize(int size) {
    // A negative size counts as 0, which leaves the cache empty, and GetSprite then looks up each
    // time.
    cache_.assign(data_->file.layers.size() * static_cast<std::size_t>(std::max(size, 0)), {});
}

bool Seb::CheckEmpty(int frame) const {
    for (const Sprite& sprite : GetSprites(frame % FLIP)) {
        // One extent is enough to count as shown: a width of 0 with a height of 5 is not empty.
        if ((sprite.IsPicture() || sprite.IsShape()) && (sprite.W != 0 || sprite.H != 0)) return false;
    }
    return true;
}

Rect Seb::GetBRect() const {
    return Mirrored(data_->boundingRect, {flipHorizontal_, flipVertical_});
}
Rect Seb::GetBRect(int frame) const {
    return Mirrored(data_->boundingRects[frame % FLIP], {IsFlip(frame), flipVertical_});
}
// As it was loaded: this mirrors back the sprite, which is mirrored already.
Rect Seb::GetBRect(int frame, int layer) const {
    const Sprite sprite = GetSprite(frame, layer);
    return Mirrored(Rect(sprite.X, sprite.Y, sprite.W, sprite.H), {IsFlip(frame), flipVertical_});
}

Rect Seb::GetPixelRect() const {
    return data_->pixelRects.IsEmpty() ? GetBRect() : Mirrored(data_->pixelRect, {flipHorizontal_, flipVertical_});
}
// Frames that are mirrored by their number have only the larger rectangle.
Rect Seb::GetPixelRect(int frame) const {
    if (data_->pixelRects.IsEmpty() || IsFlipFrame(frame)) return GetBRect(frame);
    // The frame is below 10000 here, so only the animation's own mirroring is left to apply.
    return Mirrored(data_->pixelRects[frame], {flipHorizontal_, flipVertical_});
}

Seb::Images Seb::img() const {
    return Resource ? Images(*Resource->img) : Images();
}

Ptr<Image> Seb::GetImage(int texId) const {
    return Resource ? Resource->GetImage(texId) : nullptr;
}

Ptr<Image> Seb::GetImage(Images images, int texId) const {
    // Negative ids end here without a message, while those past the end are logged.
    if (texId < 0) return nullptr;
    if (static_cast<std::size_t>(texId) < images.size()) return images[texId];
    if (Config::PRINT)
        Log::Info(name_ + " のテクスチャIDが画像配列の範囲外を指しています。" + std::to_string(texId) + "/" +
                  std::to_string(images.size()));
    return nullptr;
}

int Seb::GetPixel(int frame, int layer, int x, int y) const {
    const Sprite sprite = GetSprite(frame, layer);
    // x and y count from the sprite's corner in the texture, whether it is mirrored or not. The
    // layer must have a picture that can be found.
    return GetImage(sprite.TexId)->GetARGBPixel(sprite.U + x, sprite.V + y);
}

int Seb::GetTextureColor(int frame, int layer) const {
    return GetSprite(frame, layer).IsPicture() ? GetPixel(frame, layer, 0, 0) : Graphics::BLACK;
}

} // namespace lumistra
