/*
 * Turns the packing hints of the ImageAtlasManager into bytes and back. Save writes two lists,
 * each behind its count: atlas numbers with their hint texts, then the packs. The constructor
 * reads them in that same order, so the two must change together. What it keeps in hints_ answers
 * Check and GetAtlasIndex, and SetHint hands it to the manager.
 */
#include "game/kit/ImageAtlasUtil.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "game/kit/StringArrayStream.h"
#include "graphics/image/ImageAtlasManager.h"
#include "services/Log.h"
#include "services/StreamUtil.h"

#include <algorithm>

namespace lumistra {

Bytes ImageAtlasUtil::Save(std::span<const ResourcePack> packs) {
    const ImageAtlasManager& manager = ImageAtlasManager::GetInstance();
    // The count stands before the atlases but is known only after the loop, because numbers
    // without an atlas are skipped; hence a buffer of its own. With atlases 0 and 2 alone, the
    // count is 2 and both keep their numbers.
    ByteArrayOutputStream atlases;
    int count = 0;
    for (int id = 0; id < manager.GetAtlasCount(); ++id) {
        const Ptr<ImageAtlas> atlas = manager.GetAtlas(id);
        if (!atlas) continue;
        ++count;
        StreamUtil::WriteInt(atlases, id);
        StreamUtil::WriteString(atlases, atlas->GetHint());
    }
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, count);
    stream.Write(atlases.Data());
    StreamUtil::WriteInt(stream, static_cast<int>(packs.size()));
    for (const ResourcePack& pack : packs) {
        StreamUtil::WriteInt(stream, pack.rsId);
        StreamUtil::WriteInt(stream, pack.atlasSize);
    }
    return stream.ToByteArray();
}

ImageAtlasUtil::ImageAtlasUtil(const Bytes& saved, std::span<const ResourcePack> packs) {
    constexpr int MOST_ATLASES = 256;
    if (saved.IsEmpty()) return;
    try {
        ByteArrayInputStream stream(saved);
        for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
            const int id = StreamUtil::ReadInt(stream);
            // Numbers from 0 to 255 pass. Any other ends the reading in the catch below, before
            // SetHint could make an atlas with it.
            if (id < 0 || id >= MOST_ATLASES) throw FormatException("an atlas with the number " + std::to_string(id));
            // The Hint takes its text apart right here, so a broken layout is also caught below.
            hints_.emplace_back(id, StreamUtil::ReadText(stream));
        }
        std::vector<ResourcePack> savedPacks;
        for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
            const int id = StreamUtil::ReadInt(stream);
            savedPacks.push_back({id, StreamUtil::ReadInt(stream)});
        }
        // Order counts too: the same packs in another order drop the hints.
        if (!std::ranges::equal(savedPacks, packs)) hints_.clear();
    } catch (const std::exception&) {
        Log::Info("ImageAtlasのヒントの読込に失敗しました", std::current_exception());
        // Hints read before the failure go as well, so that no half list is used.
        hints_.clear();
    }
}

// ImageAtlas_Hint.cpp begins with a sample of the text.
ImageAtlasUtil::Hint::Hint(int index, std::string layout) : atlasIndex(index), text(std::move(layout)) {
    StringArrayStream lines(text, "\n");
    imgSize = lines.GetInt(); // an atlas has a column for each pixel of its width
    for (int column = 0; column < imgSize; ++column) lines.GetString();
    for (int count = lines.GetInt(); count > 0; --count) {
        StringArrayStream fields = lines.GetStringArrayStream(",");
        std::string name = fields.GetString();
        fields.GetInt();
        fields.GetInt(); // its place, which the atlas reads itself
        const int w = fields.GetInt(), h = fields.GetInt();
        images.push_back({std::move(name), w, h});
    }
}

bool ImageAtlasUtil::ImageInfo::Check(const Ref<Image>& img) const {
    return img && img->GetName() == name && img->GetWidth() == w && img->GetHeight() == h;
}
// Each remembered picture needs a match by name and size; additional ones in imgs do no harm.
bool ImageAtlasUtil::Hint::Check(std::span<const Ref<Image>> imgs) const {
    return std::ranges::all_of(images, [imgs](const ImageInfo& info) {
        return std::ranges::any_of(imgs, [&info](const Ref<Image>& img) { return info.Check(img); });
    });
}
bool ImageAtlasUtil::Check(int size, std::span<const Ref<Image>> imgs) const {
    return std::ranges::any_of(hints_, [&](const Hint& hint) { return hint.imgSize == size && hint.Check(imgs); });
}

void ImageAtlasUtil::SetHint() const {
    ImageAtlasManager& manager = ImageAtlasManager::GetInstance();
    for (const Hint& hint : hints_) {
        // The atlas has to be created first, as the next line uses it without a check.
        manager.CreateImageAtlas(hint.atlasIndex, hint.imgSize, hint.imgSize, Image::Format::ARGB32, Image::Filter::Default);
        manager.GetAtlas(hint.atlasIndex)->SetHint(hint.text);
    }
}
// Compares names only and takes the first atlas that has one; sizes are the business of Check.
int ImageAtlasUtil::GetAtlasIndex(std::string_view name) const {
    for (const Hint& hint : hints_)
        if (std::ranges::any_of(hint.images, [name](const ImageInfo& info) { return info.name == name; })) return hint.atlasIndex;
    return -1;
}

} // namespace lumistra
