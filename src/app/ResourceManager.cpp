/*
 * Keeps the images, sprites and sounds of a set, and works through them in portions on the UI
 * thread. Enlist enters a set in a shared list, from which All hands out those still alive and
 * Dispose takes it off again. Apart from the sets there is a cache of opened archives, which lasts
 * until CloseJarCache.
 */
#include "app/ResourceManager.h"

#include "app/SoundBase.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "core/Lasting.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "services/JarInflater.h"
#include "services/RecordStore.h"

#include <algorithm>
#include <list>
#include <mutex>

namespace lumistra {

namespace {

constexpr int BULK_TIME = 200; // ms of the UI thread without a frame

struct AllSets {
    std::mutex lock;
    // Weak, so that the list keeps no set alive; lock guards it.
    std::vector<Weak<ResourceManager>> sets;
};
constexpr auto& TheSets = Only<AllSets>;

struct OpenJar {
    int rsId, rcId;
    JarInflater jar;
};
constexpr auto& JarCache = Only<std::list<OpenJar>>;

template <class T, class Method>
void ForEach(const Array<Ref<T>>& objects, Method method) {
    if (objects.IsEmpty()) return;
    // The references in this lambda hold because StartAsyncTask returns only when the work is
    // done. Empty places in the array are skipped.
    ResourceManager::StartAsyncTask(BULK_TIME, [&](int index) {
        if (index >= objects.Length()) return false;
        if (const Ref<T>& object = objects[index]) method(*object);
        return true;
    });
}

} // namespace

ResourceManager::ResourceManager(OptText imgList, OptText sebList, OptText sndList, OptText figList, OptText actList,
                                 OptText texList, OptText grpList) {
    // The order must match that of LIST_FILE, as both are read with the same index.
    const OptText* const given[] = {&imgList, &sebList, &sndList, &figList, &actList, &texList, &grpList};
    for (std::size_t kind = 0; kind < KINDS; ++kind) {
        std::string& name = listFile_[kind];
        name = given[kind]->value_or(LIST_FILE[kind]);
        // "title" becomes "title.inf", while "title.txt" stays. A dot in a folder counts too, so
        // "v1.2/list" stays as it is. An empty name remains empty.
        if (!name.empty() && name.find('.') == name.npos) name += ".inf";
    }
    Reset(false);
}

void ResourceManager::Reset(bool keepFileList) {
    // A new empty array and not null, because *img is read elsewhere without a check.
    img = New<Array<Ref<Image>>>();
    seb = {};
    sound = {};
    CustomImages.clear();
    if (!keepFileList) list_ = {};
    loaded_ = false;
    loadNum_ = loadCnt_ = 0;
}

std::vector<Ref<ResourceManager>> ResourceManager::All() {
    const std::lock_guard guard(TheSets().lock);
    std::vector<Ref<ResourceManager>> all;
    for (const Weak<ResourceManager>& weak : TheSets().sets) {
        // Locking gives a strong reference, so the caller can go through the sets after the mutex
        // is free without losing one.
        if (Ref<ResourceManager> set = weak.Lock()) all.push_back(std::move(set));
    }
    return all;
}

void ResourceManager::Enlist() {
    const std::lock_guard guard(TheSets().lock);
    std::vector<Weak<ResourceManager>>& sets = TheSets().sets;
    // Sets that are gone are cleared out here; a second call for the same set adds nothing.
    std::erase_if(sets, [](const Weak<ResourceManager>& set) { return !set; });
    const auto isThis = [this](const Weak<ResourceManager>& set) { return set == this; };
    if (std::ranges::none_of(sets, isThis)) sets.emplace_back(ThisRef(this));
}

void ResourceManager::Dispose(bool keepFileList) {
    ForEach(sound, [](SoundBase& object) { object.Dispose(); });
    ForEach(seb, [](Seb& object) { object.Dispose(); });
    ForEach(*img, [](Image& object) { object.Dispose(); });
    {
        // Taken only now: the steps above wait for the UI thread, which could itself be waiting
        // for this mutex in All.
        const std::lock_guard guard(TheSets().lock);
        std::erase_if(TheSets().sets, [this](const Weak<ResourceManager>& set) { return set == this; });
    }
    // Last, since it drops the arrays that were just gone through. Images in CustomImages are let
    // go without a call of Dispose.
    Reset(keepFileList);
}

Ptr<Image> ResourceManager::GetImage(int texId) const {
    const auto custom = CustomImages.find(texId);
    // A replacement that is empty or disposed does not count, and the set's own image is used.
    if (custom != CustomImages.end() && custom->second && !custom->second->IsDisposed()) return custom->second;
    return (*img)[texId];
}

Ref<ResourceManager> ResourceManager::SetRecordNameBits(int bits) {
    recordNameBits_ = bits;
    return ThisRef(this);
}

// "chara/" and "chara.dat" are both "chara".
void ResourceManager::SetFolderName(OptText name) {
    if (name) {
        const std::size_t dot = name->rfind('.');
        // With neither a dot nor a slash the position is npos, and the minimum keeps the whole
        // name.
        name->resize(std::min(name->size(), dot == name->npos ? name->rfind('/') : dot));
    }
    folderName_ = std::move(name);
}

// --- All at once

void ResourceManager::StartAsyncTask(std::int64_t yieldTime, const AsyncProcessMethod& method) {
    int index = 0;
    const auto runPart = [&] {
        const std::int64_t start = JSystem::CurrentTimeMillis();
        while (method(index)) {
            ++index;
            // The time is checked after a step, so a portion does at least one and may run over.
            // With a limit of 200 and steps of 90 ms, it ends after the third, at 270. The index
            // lives outside, so the next portion goes on from there.
            if (JSystem::CurrentTimeMillis() - start >= yieldTime) return false;
        }
        return true;
    };
    // The caller waits here until the method has returned false; between portions the UI thread
    // can do other work.
    while (!OnUiThread(runPart)) {
    }
}

void ResourceManager::UseAllImages() {
    ForEach(*img, [](Image& image) { image.Use(); });
}
void ResourceManager::UnuseAllImages() {
    ForEach(*img, [](Image& image) { image.Unuse(); });
}

void ResourceManager::LoadJarImages() {
    ForEach(*img, [this](Image& image) {
        // Such an image keeps its encoded file for later; the others are put to use at once.
        if (image.useBin_ && rsId_ != -1) // only the files of a record can be read again
            image.KeepSource();
        else
            image.Use();
        image.SetExpiration(false);
    });
}
void ResourceManager::DisposeJarImages() {
    ForEach(*img, [this](Image& image) {
        image.Unuse();
        if (rsId_ != -1) image.DropSource();
        image.SetExpiration(false);
    });
}

// --- Archives of records

const JarInflater& ResourceManager::OpenJarCache(int rsId, int rcId) {
    std::list<OpenJar>& jars = JarCache();
    const auto known = std::ranges::find_if(jars, [=](const OpenJar& open) { return open.rsId == rsId && open.rcId == rcId; });
    if (known != jars.end()) return known->jar;
    // A list does not move its elements, so references given out earlier stay valid when another
    // archive is added. If reading throws, nothing is entered.
    return jars.emplace_back(rsId, rcId, JarInflater(RecordStore::OpenRecordStore(rsId).ReadSharedRecord(rcId))).jar;
}

void ResourceManager::CloseJarCache() {
    // Ends the references that OpenJarCache has returned, so none may be in use.
    JarCache().clear();
}

} // namespace lumistra
