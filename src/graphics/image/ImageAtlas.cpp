#include "graphics/image/ImageAtlas.h"

#include "app/IApplication.h"
#include "base/ArrayUtil.h"
#include "base/ZelunMath.h"
#include "graphics/image/ImageAtlasManager.h"
#include "services/Config.h"
#include "services/EngineUtil.h"
#include "services/Log.h"

#include <algorithm>
#include <limits>

namespace lumistra {

using engine::Texture;

namespace {

constexpr int WASTE_WEIGHT = 1001; // the score of a hole for each pixel of its spare width times its spare height
constexpr int GOOD_SPACE = 5000;   // holes with a lower score are taken before fresh room
constexpr long long ANY_SPACE = std::numeric_limits<long long>::max();

// Sizes and places are sorted so that one pixel of height weighs as much as 100 of width.
int SizeOrder(int width, int height) {
    return width + height * 100;
}

} // namespace

ImageAtlas::ImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter, bool hasTexture)
    : id_(id), width_(Image::GetPowerOf2Value(width)), height_(Image::GetPowerOf2Value(height)),
      columns_(std::max(1, width_ / BSP_WIDTH)), rows_(std::max(1, height_ / BSP_HEIGHT)),
      bspMap_(static_cast<std::size_t>(columns_ * rows_)) {
    ClearPlaces();
    if (!hasTexture) return;
    imgAtlas_ = New<Image>(Image::NewTexture(width_, height_, format, filter));
    imgAtlas_->SetName(GetName());
    imgAtlas_->Clear(0);
}

ImageAtlas::~ImageAtlas() = default;

// All but the places kept for the hint are free again.
void ImageAtlas::ClearPlaces() {
    heightMap_.clear();
    for (int x = 0; x < width_; ++x) heightMap_.push_back({x, 0});
    spaces_.clear();
    for (auto& cell : bspMap_) cell.clear();
    for (const auto& [key, hint] : hintRegions_) {
        if (hint->X != -1) RegistBSP(*hint);
    }
}

// --- Images in and out

void AtlasRegion::Dispose() {
    if (Image) Image->atlasRegion_ = nullptr;
    *this = AtlasRegion();
}

Ptr<AtlasRegion> ImageAtlas::ImageToAtlas(Image& image) {
    if (image.atlasRegion_ && image.atlasRegion_->Atlas == this) return image.atlasRegion_;
    if (image.atlasRegion_) image.atlasRegion_->Atlas->AtlasToImage(image);
    return Pack(image);
}

Ptr<AtlasRegion> ImageAtlas::Pack(Image& image, int width, int height) {
    image.GetAlphaType(); // looked for while it has pixels of its own
    AtlasRegion& region = *regions_.emplace_back(std::make_unique<AtlasRegion>(this));
    region.Image = &image;
    region.Width = width == 0 ? image.GetWidth() : width;
    region.Height = height == 0 ? image.GetHeight() : height;
    image.atlasRegion_ = &region;
    Pack(region);
    return &region;
}

void ImageAtlas::AtlasToImage(Image& image) {
    const Ptr<AtlasRegion> region = image.atlasRegion_;
    if (!image.IsDisposed() && region && region->Atlas == this) GiveBack(*region);
    RemoveAtlas(image);
}

void ImageAtlas::AtlasToImages() {
    std::vector<Ptr<Image>> images;
    for (const auto& region : regions_) images.push_back(region->Image);
    for (const Ptr<Image>& image : images) AtlasToImage(*image);
}

// The image draws from a texture of its own again.
void ImageAtlas::GiveBack(AtlasRegion& region) {
    if (region.Image->image_) return;
    if (region.Valid) region.Pixels = imgAtlas_->GetNativePixels(region.X, region.Y, region.Width, region.Height);
    if (region.Pixels.IsEmpty()) return;
    const Ref<Texture> texture = Image::NewTexture(region.Width, region.Height, Image::Format::ARGB32, Image::Filter::Point);
    texture->Pixels() = std::move(region.Pixels);
    texture->Apply();
    region.Image->image_ = texture;
    if (region.Image->CanExpire()) region.Image->List();
}

void ImageAtlas::RemoveAtlas(Image& image) {
    const Ptr<AtlasRegion> region = image.atlasRegion_;
    if (!region || region->Atlas != this) return;
    image.atlasRegion_ = nullptr;
    region->Image = nullptr;
    image.imageAtlasId_ = -1;
    const auto place = std::ranges::find(regions_, region.Get(), &std::unique_ptr<AtlasRegion>::get);
    if (region->Valid) {
        if (imgAtlas_ && type_ == Types::Create) imgAtlas_->Clear(region->X, region->Y, region->Width, region->Height, 0);
        spaces_.push_back(std::move(*place)); // a hole now, also where a hint would put the image again
        change_ = true;
    }
    regions_.erase(place);
}

void ImageAtlas::Reset() {
    for (const auto& region : regions_) region->Dispose();
    regions_.clear();
    ClearPlaces();
    std::copy_n(hintHeightMap_.begin(), std::min(hintHeightMap_.size(), heightMap_.size()), heightMap_.begin());
    change_ = false;
}

void ImageAtlas::Dispose() {
    hintRegions_.clear();
    hintHeightMap_.clear();
    const bool isEnding = IApplication::instance_ && IApplication::instance_->IsTermination();
    if (type_ == Types::Create && !isEnding) AtlasToImages();
    Reset();
    reserved_ = Box();
    if (imgAtlas_) imgAtlas_->Dispose();
    imgAtlas_.Reset();
    type_ = Types::Create;
}

// --- Packing

void ImageAtlas::Pack(AtlasRegion& region) {
    if (!PackByHint(region)) PackFreely(region);
    region.Pixels = {};
}

void ImageAtlas::PackFreely(AtlasRegion& region) {
    region.Valid = false;
    if (PackIntoSpace(region, GOOD_SPACE) || PackByHeight(region) || PackIntoSpace(region, ANY_SPACE)) {
        region.Valid = true;
        RegistBSP(region);
    } else {
        GiveBack(region);
    }
    change_ = true;
}

// True when an earlier packing knew the image, also when it knew that it has no room.
bool ImageAtlas::PackByHint(AtlasRegion& region) {
    if (hintRegions_.empty()) return false;
    const auto hint = hintRegions_.find(HintKey(region.Image->GetFullName(), region.Width, region.Height));
    if (hint == hintRegions_.end()) return false;
    region.Hint = true;
    if (hint->second->X == -1) return true;
    Place(region, hint->second->X, hint->second->Y);
    region.Valid = true;
    return true;
}

bool ImageAtlas::PackIntoSpace(AtlasRegion& region, long long highestScore) {
    long long best = highestScore;
    auto found = spaces_.end();
    for (auto space = spaces_.begin(); space != spaces_.end(); ++space) {
        const long long spareWidth = (*space)->Width - region.Width, spareHeight = (*space)->Height - region.Height;
        const long long score = spareWidth * spareHeight * WASTE_WEIGHT;
        if (spareWidth < 0 || spareHeight < 0 || score >= best) continue;
        best = score;
        found = space;
    }
    if (found == spaces_.end()) return false;
    Place(region, (*found)->X, (*found)->Y);
    UnregistBSP(**found);
    spaces_.erase(found);
    return true;
}

// Into the first free place by SizeOrder: far up, and to the left. All columns that the image covers are filled to its lower
// edge then.
bool ImageAtlas::PackByHeight(AtlasRegion& region) {
    for (const auto [x, y] : heightMap_) {
        const bool isInside = x + region.Width <= width_ && y + region.Height <= height_;
        if (!isInside || Collides(x, y, region.Width, region.Height)) continue;
        Place(region, x, y);
        for (HeightPoint& point : heightMap_) {
            if (point.X >= x && point.X < x + region.Width) point.Y = y + region.Height + MARGIN;
        }
        ArrayUtil::QuickSort(
            heightMap_, [](const HeightPoint& a, const HeightPoint& b) { return SizeOrder(a.X, a.Y) - SizeOrder(b.X, b.Y); });
        return true;
    }
    return false;
}

// Copies the pixels there and lets the image's own texture go, which then has nothing left to expire. However many images
// come between two pictures of the screen, the atlas is uploaded once, and only where it changed.
void ImageAtlas::Place(AtlasRegion& region, int x, int y) {
    if (region.Pixels.IsEmpty()) region.Pixels = region.Image->GetNativePixels(0, 0, region.Width, region.Height);
    region.X = x;
    region.Y = y;
    imgAtlas_->SetNativePixels(x, y, region.Width, region.Height, region.Pixels);
    reserved_ = reserved_.Union({x, height_ - y - region.Height, region.Width, region.Height});
    if (!ImageAtlasManager::GetInstance().LockApply()) Apply();
    region.Image->Release();
    region.Image->Unlist();
}

void ImageAtlas::Apply() {
    if (imgAtlas_) imgAtlas_->GetNativeTexture()->Apply(reserved_);
    reserved_ = Box();
}

bool ImageAtlas::Collides(int x, int y, int width, int height) const {
    const Cells cells = GetBspRect(x, y, width, height);
    for (int row = cells.top; row <= cells.bottom; ++row) {
        for (int column = cells.left; column <= cells.right; ++column) {
            for (const AtlasRegion* other : bspMap_[row * columns_ + column]) {
                if (!other->Valid && !other->Hint) continue;
                // Touching counts too, which keeps a pixel free at the sides.
                if (ZelunMath::CheckHitRect(x, y, width, height, other->X, other->Y, other->Width, other->Height)) return true;
            }
        }
    }
    return false;
}

void ImageAtlas::RaiseHeightMap() {
    const int bottom = std::ranges::max(heightMap_, {}, &HeightPoint::Y).Y;
    for (int x = 0; x < width_; ++x) heightMap_[x] = {x, bottom};
}

// Of all images, which are packed anew. False: there is no memory for it, and all stay where they are.
bool ImageAtlas::KeepPixels() {
    try {
        for (const auto& region : regions_) {
            region->Pixels = region->Valid ? imgAtlas_->GetNativePixels(region->X, region->Y, region->Width, region->Height)
                                           : region->Image->GetNativePixels(0, 0, region->Width, region->Height);
        }
        return true;
    } catch (const std::bad_alloc&) {
        for (const auto& region : regions_) region->Pixels = {};
        if (Config::PRINT) Log::Info("ImageAtlas.Compaction : OutOfMemory");
        return false;
    }
}

void ImageAtlas::Compaction() {
    if (!change_ || type_ != Types::Create || !KeepPixels()) return;
    std::vector<AtlasRegion*> sorted;
    for (const auto& region : regions_) {
        region->Valid = false;
        sorted.push_back(region.get());
    }
    std::ranges::stable_sort(sorted, std::greater(),
                             [](const AtlasRegion* region) { return SizeOrder(region->Width, region->Height); });

    ClearPlaces();
    imgAtlas_->Clear(0);
    for (AtlasRegion* region : sorted) Pack(*region);
    if (std::ranges::any_of(sorted, [](const AtlasRegion* region) { return !region->Valid; })) {
        RaiseHeightMap();
        for (AtlasRegion* region : sorted) {
            if (!region->Valid) Pack(*region);
        }
    }
    change_ = false;
}

void ImageAtlas::SortForAtlas(std::vector<Ref<Image>>& images) {
    std::ranges::stable_sort(images, std::greater(), [](const Ref<Image>& image) {
        return image && image->imageAtlasId_ != -1 ? SizeOrder(image->GetWidth(), image->GetHeight()) : 0;
    });
}

// --- The grid that finds neighbours

// The cells that the rectangle touches, and one more to the right and below.
ImageAtlas::Cells ImageAtlas::GetBspRect(int x, int y, int width, int height) const {
    return {std::clamp((x - 1) / BSP_WIDTH, 0, columns_ - 1), std::clamp((y - 1) / BSP_HEIGHT, 0, rows_ - 1),
            std::clamp((x + width + BSP_WIDTH) / BSP_WIDTH, 0, columns_ - 1),
            std::clamp((y + height + BSP_HEIGHT) / BSP_HEIGHT, 0, rows_ - 1)};
}

template <class Action>
void ImageAtlas::ForCells(const AtlasRegion& region, Action action) {
    const Cells cells = GetBspRect(region.X, region.Y, region.Width, region.Height);
    for (int row = cells.top; row <= cells.bottom; ++row) {
        for (int column = cells.left; column <= cells.right; ++column) action(bspMap_[row * columns_ + column]);
    }
}

void ImageAtlas::RegistBSP(AtlasRegion& region) {
    ForCells(region, [&](std::vector<AtlasRegion*>& cell) { cell.push_back(&region); });
}

void ImageAtlas::UnregistBSP(AtlasRegion& region) {
    ForCells(region, [&](std::vector<AtlasRegion*>& cell) { std::erase(cell, &region); });
}

// --- Reports

ImageAtlas::Info ImageAtlas::GetAtlasInfo() const {
    Info info;
    info.totalPixels = width_ * height_;
    for (const auto& region : regions_) {
        ++info.totalImages;
        if (!region->Valid) continue;
        ++info.atlasImages;
        info.usedPixels += region->Width * region->Height;
    }
    for (const auto& space : spaces_) info.fragmentPixels += space->Width * space->Height;
    return info;
}

std::vector<Ptr<const AtlasRegion>> ImageAtlas::Regions() const {
    std::vector<Ptr<const AtlasRegion>> regions;
    for (const auto& region : regions_) regions.push_back(region.get());
    return regions;
}

Bytes ImageAtlas::GetPng(bool trim) const {
    if (trim) {
        try {
            return GetTrimmedPng();
        } catch (const std::exception&) { // a region may lie beyond a picture that came from a file
            Log::Info("GetPng", std::current_exception());
        }
    }
    return EngineUtil::EncodeToPNG(*imgAtlas_->GetNativeTexture());
}

Bytes ImageAtlas::GetTrimmedPng() const {
    int width = 0, height = 0;
    for (const auto& region : regions_) {
        if (!region->Valid) continue;
        width = std::max(width, region->X + region->Width);
        height = std::max(height, region->Y + region->Height);
    }
    Texture part(width, height);
    part.Pixels() = imgAtlas_->GetNativePixels(0, 0, width, height);
    return EngineUtil::EncodeToPNG(part);
}

} // namespace lumistra
