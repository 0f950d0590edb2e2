/*
 * Fills a resource manager for each pack in the list, then sorts the packs' pictures into texture
 * atlases. Load sets the order: LoadPacks must come first, because the later steps read the
 * pictures out of the managers that getRes_ returns. FindSharedNames follows, because PicturesOf
 * leaves out the names it collects, and the progress total, the layout check and the packing all
 * rest on PicturesOf. PlacePictures then takes over the remembered layout or packs anew, and the
 * saved result is meant for the next call of Load.
 */
#include "game/kit/ThreadLoadResource.h"

#include "app/ResourceManager.h"
#include "graphics/image/ImageAtlasManager.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "world/ExchangeSort.h"
#include "world/GameConstants.h"

#include <bit>
#include <exception>

namespace lumistra {

ThreadLoadResource::ThreadLoadResource(std::vector<ResourcePack> list, GetResourceManager get, SetResourceManager set)
    : loadList_(std::move(list)), getRes_(std::move(get)), setRes_(std::move(set)) {
    constexpr int SMALLEST = 256;
    std::set<int> ids;
    for (ResourcePack& pack : loadList_) {
        // A negative size means that the pack gets no atlas, so it passes unchecked. 0 to 255 are
        // refused, and 300 becomes 512.
        if (pack.atlasSize >= 0 && pack.atlasSize < SMALLEST)
            throw ArgumentException("アトラスサイズは256以上に設定してください");
        if (pack.atlasSize >= 0) pack.atlasSize = AdjustImgSize(pack.atlasSize);
        // LoadResource disposes of what it finds under an id, so a second pack with the same id
        // would throw away the first.
        if (!ids.insert(pack.rsId).second) throw ArgumentException("リストの中に同じリソースIDがあります");
    }
}
int ThreadLoadResource::AdjustImgSize(int size) {
    // 256 stays 256, and 257 becomes 512.
    return size < 1 ? 0 : static_cast<int>(std::bit_ceil(static_cast<unsigned>(size)));
}
void ThreadLoadResource::RegistLoadSound(int rsId, LoadSound sound) {
    rsSndId_ = rsId;
    loadSound_ = std::move(sound);
}
void ThreadLoadResource::RegistLoadImage(LoadImage img) {
    loadImg_ = std::move(img);
}

void ThreadLoadResource::LoadResource(int rsId) const {
    if (const Ref<ResourceManager> old = getRes_(rsId)) old->Dispose();
    const Ref<ResourceManager> res = New<ResourceManager>();
    if (rsId == rsSndId_)
        loadSound_(*res);
    else if (loadImg_)
        loadImg_(rsId, *res);
    else
        res->Load(RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE).ReadSharedRecord(rsId));
    // Handed over only once it is filled: a throw while loading never registers a half-filled
    // manager.
    setRes_(rsId, res);
}

// A broken pack keeps no other from being loaded: the message that tells of it needs pictures.
void ThreadLoadResource::LoadPacks(std::atomic<int>& loadCnt) const {
    std::exception_ptr failure; // the first one
    for (const ResourcePack& pack : loadList_) {
        try {
            LoadResource(pack.rsId);
        } catch (const std::exception&) {
            Log::Info(std::current_exception());
            if (!failure) failure = std::current_exception();
        }
        // Failed packs count too, so the progress still reaches the end of the list.
        ++loadCnt;
    }
    // This leaves Load before any picture is placed.
    if (failure) std::rethrow_exception(failure);
}

Bytes ThreadLoadResource::Load(const Bytes& atlasDat, std::atomic<int>& loadCnt, std::atomic<int>& loadMax) {
    LoadPacks(loadCnt);
    const int packCnt = loadCnt, packMax = loadMax;
    FindSharedNames();
    int pictures = 0;
    for (const ResourcePack& pack : loadList_) pictures += static_cast<int>(PicturesOf(pack).size());
    // PlacePictures counts the same pictures once each, so loadCnt ends at this total. Without
    // pictures both numbers stay as they are, and loadMax does not become 0.
    if (pictures > 0) {
        loadCnt = 0;
        loadMax = pictures;
    }
    PlacePictures(ImageAtlasUtil(atlasDat, loadList_), loadCnt);
    loadCnt = packCnt;
    loadMax = packMax;
    return ImageAtlasUtil::Save(loadList_);
}

void ThreadLoadResource::PlacePictures(const ImageAtlasUtil& layout, std::atomic<int>& loadCnt) const {
    // All or nothing: one pack that the layout does not match has every pack packed anew.
    const bool isRemembered = IsRemembered(layout);
    if (isRemembered) layout.SetHint();
    int atlas = 0;
    for (const ResourcePack& pack : loadList_) {
        if (pack.atlasSize < 0) continue;
        if (isRemembered) {
            for (const Ref<Image>& img : PicturesOf(pack)) {
                img->SetImageAtlasId(layout.GetAtlasIndex(img->GetName()));
                ++loadCnt;
            }
        } else {
            // The next pack starts behind the last atlas of this one, so packs never share an
            // atlas. If one ends in atlas 1, the next begins with 2.
            atlas = PackAnew(pack, atlas, loadCnt) + 1;
        }
    }
}

void ThreadLoadResource::FindSharedNames() {
    sharedNames_.clear();
    std::set<std::string> names;
    for (const ResourcePack& pack : loadList_) {
        if (pack.atlasSize < 0) continue;
        // The first bearer of a repeated name is left out as well, since PicturesOf asks by name
        // only.
        for (const Ref<Image>& img : *getRes_(pack.rsId)->img)
            if (img && !names.insert(img->GetName()).second) sharedNames_.insert(img->GetName());
    }
}

// Those that can go into the pack's atlases.
std::vector<Ref<Image>> ThreadLoadResource::PicturesOf(const ResourcePack& pack) const {
    std::vector<Ref<Image>> pictures;
    if (pack.atlasSize < 0) return pictures;
    // Strictly smaller: a picture 256 wide is not put into an atlas of 256.
    for (const Ref<Image>& img : *getRes_(pack.rsId)->img)
        if (img && !sharedNames_.contains(img->GetName()) && img->GetWidth() < pack.atlasSize &&
            img->GetHeight() < pack.atlasSize)
            pictures.push_back(img);
    return pictures;
}

bool ThreadLoadResource::IsRemembered(const ImageAtlasUtil& layout) const {
    return std::ranges::all_of(loadList_, [&](const ResourcePack& pack) {
        return pack.atlasSize < 0 || layout.Check(pack.atlasSize, PicturesOf(pack));
    });
}

// The largest pictures first, into as many atlases from this one on as they need. Answers the last one.
int ThreadLoadResource::PackAnew(const ResourcePack& pack, int atlas, std::atomic<int>& loadCnt) const {
    ImageAtlasManager& manager = ImageAtlasManager::GetInstance();
    const auto begin = [&](int id) {
        manager.CreateImageAtlas(id, pack.atlasSize, pack.atlasSize, Image::Format::ARGB32, Image::Filter::Default);
    };
    std::vector<Ref<Image>> pictures = PicturesOf(pack);
    // By area: 100x50 comes before 60x60.
    ExchangeSort(pictures, [](const Ref<Image>& a, const Ref<Image>& b) {
        return a->GetWidth() * a->GetHeight() > b->GetWidth() * b->GetHeight();
    });
    begin(atlas);
    bool isFresh = true; // without a picture: what finds no room here finds none in another one
    for (const Ref<Image>& img : pictures) {
        Image::Result result = img->SetImageAtlasId(atlas);
        // Only an atlas that already holds something is worth leaving for a new one, as all of
        // this pack's atlases have the same size.
        if (result == Image::Result::Over && !isFresh) {
            begin(++atlas);
            isFresh = true;
            result = img->SetImageAtlasId(atlas);
        }
        if (result == Image::Result::Over) img->SetImageAtlasId(-1); // fits into no atlas at all
        // After a picture that fits nowhere the atlas still counts as fresh, and the next picture
        // tries the same one.
        if (result == Image::Result::Success) isFresh = false;
        ++loadCnt;
    }
    return atlas;
}

} // namespace lumistra
