#pragma once
// Owns the atlases, which are known by small numbers, and moves images into them and out again. From any thread: the work is
// done on the UI thread.

#include "core/Lasting.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "graphics/image/ImageAtlas.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace lumistra {

class ImageAtlasManager {
public:
    static ImageAtlasManager& GetInstance() { return Only<ImageAtlasManager>(); }

    // While it is locked, what comes into the atlases is uploaded when it is drawn, else when the lock ends.
    void SetLockApply(bool lock);
    bool LockApply() const { return lockApply_; }

    void SetEnable(bool enable) { enable_ = enable; }
    bool IsEnabled() const { return enable_; }
    bool HasLoadedAtlas() const { return loadAtlas_; }

    int GetAtlasCount() const { return static_cast<int>(imageAtlas_.size()); }
    Ptr<ImageAtlas> GetAtlas(int id) const;
    void CreateImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter);
    void CheckAtlas(int id, int size); // makes a square one, unless there is one of that size; below 1: of any
    void Dispose();
    void Dispose(int id);
    void Compaction(int id = -1);

    Image::Result ImageToAtlas(int id, Image& image);
    void AtlasToImage(Image& image);
    void RemoveAtlas(Image& image);
    // A whole set into as many atlases from id on as it needs, at most max. A size below 1 keeps what is there.
    void ImageToAtlas(int id, int max, int size, std::vector<Ref<Image>> images, const OptText& hint = std::nullopt);
    void ImageToAtlas(int id, int size, std::vector<Ref<Image>> images, const OptText& hint = std::nullopt) {
        ImageToAtlas(id, 1, size, std::move(images), hint);
    }

    // An atlas that was packed before, with its hint: images are served from it without decoding their own files.
    void LoadImageAtlas(int id, Ref<Image> image, std::string_view hint, const std::vector<std::string>& excludeFiles);
    Ref<Image> LoadImageFromAtlas(const std::string& file, std::span<const std::uint8_t> data);

    // Writes atlases, hints and reports into the data folder, for a look at them.
    void SavePng(int id = -1);
    void SavePng(const ImageAtlas& atlas) const; // beside those that are there

private:
    bool HasAtlas(int id, int size) const;
    void MakeAtlas(int id, int width, int height, Image::Format format, Image::Filter filter, bool hasTexture);

    std::vector<std::unique_ptr<ImageAtlas>> imageAtlas_; // slots may be empty
    std::atomic<bool> enable_{true}, loadAtlas_{false}, lockApply_{false};
};

} // namespace lumistra
