#pragma once
// Loads the packs of pictures, animations and sounds at the start, and puts the pictures of chosen packs into atlases, so that
// they are drawn with few changes of texture. Called on a worker thread; the loading screen reads the progress meanwhile.

#include "core/Array.h"
#include "core/Ref.h"
#include "game/kit/ImageAtlasUtil.h"

#include <atomic>
#include <functional>
#include <set>
#include <string>
#include <vector>

namespace lumistra {

class ResourceManager;

class ThreadLoadResource {
public:
    using GetResourceManager = std::function<Ref<ResourceManager>(int rsId)>;
    using SetResourceManager = std::function<void(int rsId, const Ref<ResourceManager>& res)>;
    using LoadSound = std::function<void(ResourceManager& res)>;
    using LoadImage = std::function<void(int rsId, ResourceManager& res)>;

    // Atlases are squares of at least 256, rounded up to a power of two.
    ThreadLoadResource(std::vector<ResourcePack> list, GetResourceManager get, SetResourceManager set);
    void RegistLoadSound(int rsId, LoadSound sound); // fills this pack
    void RegistLoadImage(LoadImage img);             // fills all others, in place of their records

    // With what it answered at the last start it packs as it did then. loadCnt grows with each pack; while pictures are placed
    // both numbers count those, and have their old values afterwards.
    Bytes Load(const Bytes& atlasDat, std::atomic<int>& loadCnt, std::atomic<int>& loadMax);

    static int AdjustImgSize(int size); // the next power of two; 0 below 1

private:
    void LoadPacks(std::atomic<int>& loadCnt) const;
    void LoadResource(int rsId) const;
    void PlacePictures(const ImageAtlasUtil& layout, std::atomic<int>& loadCnt) const;
    std::vector<Ref<Image>> PicturesOf(const ResourcePack& pack) const;
    void FindSharedNames();
    bool IsRemembered(const ImageAtlasUtil& layout) const;
    int PackAnew(const ResourcePack& pack, int atlas, std::atomic<int>& loadCnt) const;

    std::vector<ResourcePack> loadList_;
    GetResourceManager getRes_;
    SetResourceManager setRes_;
    int rsSndId_ = -1;
    LoadSound loadSound_;
    LoadImage loadImg_;
    std::set<std::string> sharedNames_; // of several pictures: these cannot be told apart in an atlas
};

} // namespace lumistra
