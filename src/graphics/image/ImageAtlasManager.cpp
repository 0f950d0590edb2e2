/*
 * Keeps the atlases in slots addressed by number and passes images on to them, with the changes to
 * slots and atlases made on the UI thread. A set of images is sorted first, then placed while
 * uploads are held back, and what finds no room spills over into the next atlas. Loaded atlases go
 * the other way: the pixels are already there, and images are looked up by file. A slot may be
 * empty, so code that walks over them tests each one.
 */
#include "graphics/image/ImageAtlasManager.h"

#include "base/Hooks.h"
#include "core/Finally.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Storage.h"

#include <map>

namespace lumistra {

Ptr<ImageAtlas> ImageAtlasManager::GetAtlas(int id) const {
    CheckIndex(id, GetAtlasCount());
    return imageAtlas_[id];
}

void ImageAtlasManager::CreateImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter) {
    if (enable_) MakeAtlas(id, width, height, format, filter, true);
}

// Unlike CreateImageAtlas, this works even while the manager is disabled. An atlas that already
// has this number is disposed before the new one takes its slot.
void ImageAtlasManager::MakeAtlas(int id, int width, int height, Image::Format format, Image::Filter filter, bool hasTexture) {
    if (id < 0) ThrowOutOfRange(id, GetAtlasCount());
    OnUiThread([&] {
        // With two slots, number 5 makes six of them; 2 to 4 stay empty until they are asked for.
        if (id >= GetAtlasCount()) imageAtlas_.resize(static_cast<std::size_t>(id) + 1);
        std::unique_ptr<ImageAtlas>& slot = imageAtlas_[id];
        if (slot) slot->Dispose();
        slot = std::make_unique<ImageAtlas>(id, width, height, format, filter, hasTexture);
    });
}

// The range is tested first because GetAtlas throws for a number outside it. Atlas sides are
// rounded up to powers of two, so a size of 500 does not match an atlas of 512.
bool ImageAtlasManager::HasAtlas(int id, int size) const {
    const Ptr<ImageAtlas> atlas = id >= 0 && id < GetAtlasCount() ? GetAtlas(id) : nullptr;
    return atlas && (size < 1 || (atlas->Width() == size && atlas->Height() == size));
}

// An atlas of another size is disposed and replaced, not resized. With a size below 1 an existing
// atlas stays as it is, and an empty slot gets one of 512 by 512.
void ImageAtlasManager::CheckAtlas(int id, int size) {
    constexpr int USUAL_SIZE = 512;
    const int side = size < 1 ? USUAL_SIZE : size;
    OnUiThread([&] {
        if (!HasAtlas(id, size)) CreateImageAtlas(id, side, side, Image::Format::ARGB32, Image::Filter::Default);
    });
}

void ImageAtlasManager::Dispose() {
    // The slots themselves stay, so the count of atlases is the same afterwards.
    for (int id = GetAtlasCount() - 1; id >= 0; --id) Dispose(id);
}

void ImageAtlasManager::Dispose(int id) {
    OnUiThread([&] {
        if (!HasAtlas(id, 0)) return;
        GetAtlas(id)->Dispose();
        imageAtlas_[id].reset();
    });
}

void ImageAtlasManager::Compaction(int id) {
    if (!enable_) return;
    OnUiThread([&] {
        for (int i = 0; i < GetAtlasCount(); ++i) {
            if ((id == -1 || id == i) && GetAtlas(i)) GetAtlas(i)->Compaction();
        }
    });
}

// Over means that another atlas may still have room, and the overload for whole sets relies on
// that. Exceptions end here and become Failure.
Image::Result ImageAtlasManager::ImageToAtlas(int id, Image& image) {
    return OnUiThread([&] {
        try {
            CheckAtlas(id, 0);
            const Ptr<AtlasRegion> region = GetAtlas(id)->ImageToAtlas(image);
            // The hint also knows what has no room: that keeps its own texture and need not try again.
            return region->Valid || region->Hint ? Image::Result::Success : Image::Result::Over;
        } catch (const std::exception&) {
            if (Config::PRINT) Log::Info("ImageToAtlas", std::current_exception());
            return Image::Result::Failure;
        }
    });
}

void ImageAtlasManager::AtlasToImage(Image& image) {
    OnUiThread([&] {
        // The region knows its atlas, so no number is needed; an image in no atlas is left alone.
        if (image.atlasRegion_) image.atlasRegion_->Atlas->AtlasToImage(image);
    });
}

void ImageAtlasManager::RemoveAtlas(Image& image) {
    OnUiThread([&] {
        if (image.atlasRegion_) image.atlasRegion_->Atlas->RemoveAtlas(image);
    });
}

// The lock is a flag and not a count, so the first unlock ends it for everyone and uploads what is
// waiting in each atlas.
void ImageAtlasManager::SetLockApply(bool lock) {
    OnUiThread([&] {
        lockApply_ = lock;
        if (lock) return;
        for (const auto& atlas : imageAtlas_) {
            if (atlas) atlas->Apply();
        }
    });
}

void ImageAtlasManager::ImageToAtlas(int id, int max, int size, std::vector<Ref<Image>> images, const OptText& hint) {
    OnUiThread([&] {
        SetLockApply(true);
        // Runs however the block is left, also by an exception; otherwise uploads would stay held
        // back.
        const Finally unlock{[this] { SetLockApply(false); }};
        CheckAtlas(id, size);
        // Has to come before the first image is placed, because SetHint empties the atlas. The
        // hint serves this first atlas only, not those that the set spills over into.
        if (hint) GetAtlas(id)->SetHint(*hint);
        ImageAtlas::SortForAtlas(images);

        // Takes out of the list what needs no further try, so that only images with the result
        // Over remain. Empty references and failed images are dropped too.
        const auto move = [&images](int atlas) {
            std::erase_if(images, [atlas](const Ref<Image>& image) {
                return !image || image->SetImageAtlasId(atlas) != Image::Result::Over;
            });
        };
        move(id);
        // What found no room tries once more below everything, then in the next atlas.
        for (const int end = id + max; !images.empty();) {
            // With id 3 and max 2, end is 5: atlas 3 is tried, raised and tried again, then atlas
            // 4 likewise, and at 5 the loop stops. Images that are still left are not moved.
            GetAtlas(id)->RaiseHeightMap();
            move(id);
            if (images.empty() || ++id >= end) break;
            CheckAtlas(id, size);
            move(id);
        }
    });
}

void ImageAtlasManager::LoadImageAtlas(int id, Ref<Image> image, std::string_view hint,
                                       const std::vector<std::string>& excludeFiles) {
    if (!enable_) return;
    OnUiThread([&] {
        const int side = Image::GetPowerOf2Value(std::max(image->GetWidth(), image->GetHeight()));
        // Calls MakeAtlas directly because the atlas needs no texture of its own: Load puts the
        // given image in its place.
        if (!HasAtlas(id, side)) MakeAtlas(id, side, side, Image::Format::ARGB32, Image::Filter::Default, false);
        GetAtlas(id)->Load(std::move(image), hint, excludeFiles);
        loadAtlas_ = true;
    });
}

// Atlases are asked in the order of their numbers and the first that knows the file wins.
Ref<Image> ImageAtlasManager::LoadImageFromAtlas(const std::string& file, std::span<const std::uint8_t> data) {
    return OnUiThread([&]() -> Ref<Image> {
        for (const auto& atlas : imageAtlas_) {
            if (!atlas) continue;
            if (Ref<Image> image = atlas->LoadImageFromAtlas(file, data)) return image;
        }
        return nullptr;
    });
}

void ImageAtlasManager::SavePng(int id) {
    OnUiThread([&] {
        // The whole folder is cleared even when a single atlas is asked for, so earlier reports of
        // the others go as well. The overload below deletes nothing.
        Storage::Delete(Storage::MEDIA_DATAFOLDER, "atlas/");
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, "atlas/", std::nullopt);
        for (int i = 0; i < GetAtlasCount(); ++i) {
            if ((id == -1 || id == i) && GetAtlas(i) && GetAtlas(i)->HasRegions()) SavePng(*GetAtlas(i));
        }
    });
}

void ImageAtlasManager::SavePng(const ImageAtlas& atlas) const {
    const std::string base = "atlas/" + atlas.GetName();
    const auto write = [&base](const char* ending, std::span<const std::uint8_t> data) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, base + ending, Bytes(data));
    };
    const auto writeText = [&write](const char* ending, const std::string& text) {
        if (!text.empty()) write(ending, AsBytes(text));
    };
    write(".png", atlas.GetPng(true));
    write("_check.png", atlas.GetPng());
    writeText(".txt", atlas.GetHint());

    std::string over, duplicates;
    std::map<std::string, int> known;
    for (const Ptr<const AtlasRegion>& region : atlas.Regions()) {
        const std::string name = region->Image->GetFullName();
        if (!region->Valid) over += (over.empty() ? "" : "\n") + name;
        const std::string key = name + " (" + std::to_string(region->Width) + "x" + std::to_string(region->Height) + ")";
        // Counting to exactly 2 lists a key once, however many copies follow. Name and size
        // together form the key because a hint also tells images apart by these.
        if (!name.empty() && ++known[key] == 2) duplicates += key + "\n";
    }
    writeText("_over.txt", over);
    writeText("_重複.txt", duplicates);
}

} // namespace lumistra
