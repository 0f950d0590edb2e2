// A packing as text: the heights of the columns, then name, place, size and alpha type of each image, one a line, both after
// their count. With it the same images get the same places again, or are served from a texture that was packed before.
//
//     512
//     0,17                      the column at 0 is filled up to 17
//     ...
//     1
//     town/tree.png,0,0,12,16,1

#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "graphics/image/ImageAtlas.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

using util::StringUtil;

// The size belongs to the key, so one name may stand for several images: "town/tree.png,12,16" and
// "town/tree.png,24,32" are separate entries.
std::string ImageAtlas::HintKey(const std::string& name, int width, int height) {
    return name + "," + std::to_string(width) + "," + std::to_string(height);
}

std::string ImageAtlas::GetHint() const {
    std::vector<std::string> lines{std::to_string(heightMap_.size())};
    const auto join = [](std::initializer_list<int> numbers) {
        std::string text;
        for (const int number : numbers) text += (text.empty() ? "" : ",") + std::to_string(number);
        return text;
    };
    for (const HeightPoint& point : heightMap_) lines.push_back(join({point.X, point.Y}));
    const std::size_t countLine = lines.size();
    // Holds the place of the image count, which is known only after the images without a name have
    // been left out.
    lines.emplace_back();
    for (const auto& region : regions_) {
        if (region->Image->GetName().empty()) {
            if (Config::PRINT) Log::Info("GetHint : 名前が設定されてないイメージがあります");
            continue;
        }
        // An image without room is written with -1, so that a repeated packing knows it
        // beforehand.
        const int x = region->Valid ? region->X : -1, y = region->Valid ? region->Y : -1;
        lines.push_back(region->Image->GetFullName() + "," +
                        join({x, y, region->Width, region->Height, region->Image->GetAlphaType()}));
    }
    // With 512 columns countLine is 513; one image makes 515 lines, and 515 - 513 - 1 gives 1.
    lines[countLine] = std::to_string(lines.size() - countLine - 1);
    return StringUtil::Join("\n", lines);
}

// The images are given back while their regions still exist, and only then does Reset start the
// packing anew from the hint.
void ImageAtlas::SetHint(std::string_view data, const std::vector<std::string>& excludeFiles) {
    for (const auto& region : regions_) GiveBack(*region);
    hintRegions_.clear();
    hintHeightMap_.clear();
    std::set<std::string, std::less<>> excluded;
    for (const std::string& name : excludeFiles) {
        excluded.insert(name);
        // A name without a dot also stands for its PNG file: "tree" excludes "tree" and
        // "tree.png".
        if (name.find('.') == std::string::npos) excluded.insert(name + ".png");
    }
    try {
        ReadHint(data, excluded);
    } catch (const std::exception&) {
        Log::Info("SetHint", std::current_exception());
        // A hint that fails halfway counts as no hint at all, so no packing follows only a part of
        // it.
        hintRegions_.clear();
        hintHeightMap_.clear();
    }
    Reset(); // no image is here any more, and the hint's places are kept
}

// Reads the lines in the order in which GetHint writes them. An early end or a line with too few
// fields throws, and SetHint catches it.
void ImageAtlas::ReadHint(std::string_view data, const std::set<std::string, std::less<>>& excluded) {
    const std::vector<std::string> lines = StringUtil::Split(data, "\n", false, false, false);
    std::size_t next = 0;
    const auto line = [&]() -> const std::string& {
        if (next >= lines.size()) throw EOFException("the hint ends early");
        return lines[next++];
    };
    const auto fields = [&](std::size_t least) {
        std::vector<std::string> parts = StringUtil::Split(line(), ",", false, false, false);
        if (parts.size() < least) throw FormatException("a line of the hint has too few fields");
        return parts;
    };
    for (int i = 0, count = JInteger::ParseInt(line()); i < count; ++i) {
        const std::vector<std::string> point = fields(2);
        const auto inside = [](const std::string& text, int side) {
            // A height includes the margin below the image, so an image that ends at 512 in an
            // atlas of that height leaves its column at 513, one past the side.
            return std::clamp(JInteger::ParseInt(text), 0, side + MARGIN);
        };
        hintHeightMap_.push_back({inside(point[0], width_), inside(point[1], height_)});
    }
    for (int i = 0, count = JInteger::ParseInt(line()); i < count; ++i) {
        enum : std::size_t { NAME, LEFT, TOP, WIDTH, HEIGHT, ALPHA_TYPE }; // the last one may be missing
        // ALPHA_TYPE is 5, which is also the number of fields before it, so name, place and size
        // are required.
        const std::vector<std::string> parts = fields(ALPHA_TYPE);
        const std::string& name = parts[NAME];
        // Matches the full name or the part after the last slash, so "tree.png" also excludes
        // "town/tree.png". Without a slash, npos + 1 wraps to 0 and the whole name is compared.
        if (excluded.contains(name) || excluded.contains(name.substr(name.find_last_of("/\\") + 1))) continue;
        auto region = std::make_unique<AtlasRegion>(this);
        region->X = JInteger::ParseInt(parts[LEFT]);
        region->Y = JInteger::ParseInt(parts[TOP]);
        region->Width = JInteger::ParseInt(parts[WIDTH]);
        region->Height = JInteger::ParseInt(parts[HEIGHT]);
        region->AlphaType = parts.size() > ALPHA_TYPE ? JInteger::ParseInt(parts[ALPHA_TYPE]) : 0;
        region->Hint = true;
        // In an atlas 512 wide, an image 12 wide may start at 500 at most. Subtracting the size
        // keeps a huge X from the text from overflowing, as X + Width could.
        const bool isInside =
            region->X >= 0 && region->Y >= 0 && region->X <= width_ - region->Width && region->Y <= height_ - region->Height;
        if (region->X != -1 && !isInside) continue; // a place outside is no hint
        // A later line with the same name and size replaces the earlier one.
        hintRegions_[HintKey(name, region->Width, region->Height)] = std::move(region);
    }
}

void ImageAtlas::Load(Ref<Image> image, std::string_view hint, const std::vector<std::string>& excludeFiles) {
    // Images packed at run time take their pixels back first, because the texture that holds them
    // is disposed next.
    if (type_ == Types::Create) AtlasToImages();
    if (imgAtlas_) imgAtlas_->Dispose();
    imgAtlas_ = std::move(image);
    imgAtlas_->SetName(GetName());
    // What was waiting for upload belonged to the old texture.
    reserved_ = Box();
    type_ = Types::Load;
    SetHint(hint, excludeFiles);
    change_ = false;
}

// The data serves only to find the size; the pixels come from the atlas. A file whose size differs
// from the one in the hint is therefore not found, nor is one that had no room.
Ref<Image> ImageAtlas::LoadImageFromAtlas(const std::string& file, std::span<const std::uint8_t> data) {
    if (type_ != Types::Load) return nullptr;
    const auto [width, height] = Image::GetAreaSize(data);
    const auto hint = hintRegions_.find(HintKey(file, width, height));
    if (hint == hintRegions_.end() || hint->second->X == -1) return nullptr;
    const Ref<Image> image = New<Image>(imgAtlas_->GetImage());
    image->width_ = width; // its own, not that of the whole texture
    image->height_ = height;
    image->SetName(file);
    image->SetAlphaType(hint->second->AlphaType);
    // A copy, so the hint entry stays and can serve the same file again. The image keeps a plain
    // pointer to the region, which stays valid when the vector grows because each region is
    // allocated on its own.
    AtlasRegion& region = *regions_.emplace_back(std::make_unique<AtlasRegion>(*hint->second));
    region.Image = image;
    region.Valid = true;
    image->atlasRegion_ = &region;
    image->imageAtlasId_ = id_;
    RegistBSP(region);
    return image;
}

} // namespace lumistra
