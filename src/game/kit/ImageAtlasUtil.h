#pragma once
// Remembers from one start to the next how pictures were packed into atlases, so that each goes to its place at once. That holds
// as long as the packs are the same and still have all those pictures; further ones stay textures of their own.

#include "core/Array.h"
#include "core/Ref.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Image;

// A pack of resources, by its record. With an atlas size below 0 its pictures stay textures of their own.
struct ResourcePack {
    int rsId, atlasSize;
    friend bool operator==(const ResourcePack&, const ResourcePack&) = default;
};

class ImageAtlasUtil {
public:
    static Bytes Save(std::span<const ResourcePack> packs); // how all atlases are filled now

    // Remembers nothing where the saved bytes cannot be read or tell of other packs.
    ImageAtlasUtil(const Bytes& saved, std::span<const ResourcePack> packs);

    // All that one atlas of this size holds is in this pack, unchanged.
    bool Check(int size, std::span<const Ref<Image>> imgs) const;
    void SetHint() const;                           // makes the atlases, which wait for their pictures
    int GetAtlasIndex(std::string_view name) const; // -1: the picture was in none

private:
    struct ImageInfo {
        std::string name;
        int w, h;
        bool Check(const Ref<Image>& img) const;
    };
    struct Hint {
        Hint(int index, std::string layout);
        bool Check(std::span<const Ref<Image>> imgs) const;

        int atlasIndex;
        std::string text; // as the atlas tells its packing
        int imgSize;      // of each side
        std::vector<ImageInfo> images;
    };

    std::vector<Hint> hints_;
};

} // namespace lumistra
