// How a set loads. Files are read and decoded on the calling thread; the UI thread only takes over the pictures that are
// ready, many at a time, so that its frames stay even.

#include "app/ResourceEntry.h"
#include "app/ResourceManager.h"
#include "app/SoundOGG.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "base/StringEx.h"
#include "core/Finally.h"
#include "graphics/image/ImageAtlasManager.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

namespace {

// Fills a set from an archive in two steps: LoadReady reads the lists, then LoadStart puts their
// rows in order by number, sizes the arrays and lets a Loader go through pictures, animations and
// sounds. Pictures are prepared on the calling thread as functions, which the UI thread runs in
// batches to make the images. Once all images exist, option files and atlases follow. The flag
// loaded_ tells a first archive, which defines the lists, from a later one, which only fills
// entries that refer to it.
enum RecordNameBits { NAME_IMAGES = 1, NAME_SEBS = 2, NAME_SOUNDS = 4 };

Bytes ReadFile(const JarInflater& jar, const std::string& name) {
    OptBytes data = jar.GetData(name);
    // Thrown rather than returned, so that Try can log the name and leave a gap.
    if (!data) throw IOException("the archive has no " + name);
    return std::move(*data);
}

Bytes ReadPicture(const JarInflater& jar, const ImageEntry& entry) {
    Bytes data = ReadFile(jar, entry.file);
    if (!entry.paletteFile.empty()) Image::OverwritePaletteData(data, ReadFile(jar, entry.paletteFile));
    return data;
}

} // namespace

// Lives for one LoadStart only. It keeps references to the set and the archive, and the prepared
// functions point back to it, so all of them have to run before LoadAll returns.
class ResourceManager::Loader {
public:
    Loader(ResourceManager& set, const JarInflater& jar) : set_(set), jar_(jar) {}

    void LoadAll() {
        for (const Kind kind : {RES_IMAGE, RES_SEB, RES_SOUND}) {
            const std::vector<std::string>& entries = set_.list_[kind];
            for (int number = 0; number < static_cast<int>(entries.size()); ++number) {
                const std::string& entry = entries[number];
                if (entry.empty()) continue;
                // The first archive serves its own entries; a later one only those that refer to it.
                if (resource_rows::IsOfOtherArchive(entry) == set_.loaded_) LoadEntry(kind, number, entry);
                // Skipped and failed entries count as well, otherwise the progress would stop
                // short.
                ++set_.loadCnt_;
                if (JSystem::CurrentTimeMillis() - handOverTime_ >= YieldTime) HandOver();
            }
        }
        // The rest must be handed over first: the next two steps need the finished images and the
        // atlas lists that FinishImage fills.
        HandOver();
        LoadOptimizeFiles();
        FillAtlases();
    }

private:
    // Makes an image of what was prepared for it.
    using Finish = std::function<Ref<Image>(const ImageEntry& entry)>;
    struct Prepared {
        // The entry is a copy, because the one in LoadEntry is gone by the time the UI thread runs
        // finish.
        int number;
        ImageEntry entry;
        Finish finish;
    };

    // An object that cannot be loaded leaves a gap.
    template <class Method>
    static void Try(const char* failure, const std::string& file, Method method) {
        try {
            method();
        } catch (const std::exception&) {
            Log::Error(failure + file, std::current_exception());
        }
    }

    void LoadEntry(Kind kind, int number, const std::string& text) {
        if (kind == RES_IMAGE) {
            // Parsed outside Try, so that a malformed row ends the loading instead of leaving a
            // gap.
            ImageEntry entry(text);
            Try("loadImageに失敗:", entry.file, [&] { prepared_.push_back({number, entry, Prepare(entry)}); });
        } else if (kind == RES_SEB) {
            const SebEntry entry(text);
            Try("loadSebに失敗:", entry.file, [&] { set_.seb[number] = LoadSeb(entry); });
        } else {
            const std::string name = Config::ConvertExtension(StringEx::ToLowerCase(text));
            // Other formats are passed over without a log entry, and their numbers stay gaps.
            if (name.ends_with("ogg")) Try("loadSoundに失敗:", name, [&] { set_.sound[number] = LoadSound(name); });
        }
    }

    Finish Prepare(const ImageEntry& entry) const {
        if (set_.rsId_ != -1) { // from a record, when it is first drawn
            return [this](const ImageEntry& image) {
                return New<Image>(set_.rsId_, set_.rcId_, image.file, image.paletteFile, image.format, image.filter);
            };
        }
        // Only the path is passed on here. A loose picture that is to stay encoded goes on to the
        // next lines, which read its bytes.
        if (entry.isLoose && !entry.isKeptEncoded) {
            return [this](const ImageEntry& image) {
                return New<Image>(jar_.GetDirectory() + image.file, image.paletteFile, image.format, image.filter);
            };
        }
        // Held by reference, so that copies of the returned function share the bytes.
        const auto data = New<const Bytes>(ReadPicture(jar_, entry));
        if (entry.isKeptEncoded) return [data](const ImageEntry& image) { return New<Image>(data, image.format, image.filter); };
        if (ImageAtlasManager::GetInstance().HasLoadedAtlas()) { // which may hold it already
            return [this, data](const ImageEntry& image) { return TakeFromAtlas(*data, image); };
        }
        // Decoding and the look at the alpha happen here, on the calling thread; the UI thread
        // merely wraps the texture.
        const Ref<engine::Texture> texture = Image::DecodeByteArray(*data, entry.format, entry.filter);
        return [texture, alphaType = Image::GetAlphaType(*texture)](auto&) {
            Ref<Image> image = New<Image>(texture);
            image->SetAlphaType(alphaType);
            return image;
        };
    }

    // From an atlas that was packed before, where there is one with this picture.
    Ref<Image> TakeFromAtlas(const Bytes& data, const ImageEntry& entry) const {
        ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
        Ref<Image> image;
        // With the folder "town", "a.png" is looked up as "town/a.png" first and as plain "a.png"
        // after that. If neither is found, the picture is decoded here, on the UI thread.
        if (!set_.folderName_.value_or("").empty()) {
            image = atlases.LoadImageFromAtlas(*set_.folderName_ + "/" + entry.file, data);
        }
        if (!image) image = atlases.LoadImageFromAtlas(entry.file, data);
        return image ? image : Image::Load(data, entry.format, entry.filter);
    }

    void HandOver() {
        if (prepared_.empty()) return;
        OnUiThread([this] {
            for (const Prepared& prepared : prepared_) {
                const auto finish = [&] { (*set_.img)[prepared.number] = FinishImage(prepared); };
                // Each picture has its own Try, so one that fails does not take the rest of the
                // batch with it.
                Try("loadImageに失敗:", prepared.entry.file, finish);
            }
        });
        prepared_.clear();
        // Taken after the UI thread is done, so waiting for it does not use up the time of the
        // next batch.
        handOverTime_ = JSystem::CurrentTimeMillis();
    }

    Ref<Image> FinishImage(const Prepared& prepared) {
        const ImageEntry& entry = prepared.entry;
        Ref<Image> image = prepared.finish(entry);
        image->useBin_ = entry.isKeptEncoded;
        image->Resource = ThisRef(&set_);
        image->SetStandardResolution(entry.width, entry.height);
        image->renderQueue_ = entry.renderQueue;
        if (set_.recordNameBits_ & NAME_IMAGES) image->SetName(entry.file);
        // Needs no lock, since the loading thread waits while the UI thread adds to the map.
        if (entry.atlas != ImageEntry::NO_ATLAS) atlases_[entry.atlas].push_back(image);
        return image;
    }

    Ref<Seb> LoadSeb(const SebEntry& entry) {
        // Several numbers may name one file, for instance with different mirroring. The first
        // reads it and the others are built from that one. If reading throws, the place stays
        // empty and the next entry tries again.
        Ref<Seb>& first = sebs_[entry.file];
        const Ref<Seb> seb = first ? New<Seb>(*first) : New<Seb>(ReadFile(jar_, entry.file));
        if (!first) first = seb;
        if (set_.recordNameBits_ & NAME_SEBS) seb->SetName(entry.file);
        seb->Resource = ThisRef(&set_);
        seb->Reverse(entry.reverseU, entry.reverseV);
        seb->SetCacheSize(entry.cacheSize);
        return seb;
    }

    Ref<SoundBase> LoadSound(const std::string& name) const {
        const Ref<SoundBase> sound = SoundOGG::Load(set_.directory_ + name);
        if (set_.recordNameBits_ & NAME_SOUNDS) sound->SetName(name);
        return sound;
    }

    // They describe a picture as pieces of other ones.
    void LoadOptimizeFiles() {
        for (int number = 0; number < set_.img->Length(); ++number) {
            const Ref<Image>& image = (*set_.img)[number];
            if (!image) continue;
            // The list has its final order by now, so its index is the picture's number.
            const std::string file = Image::GetOptionFile(set_.list_[RES_IMAGE][number]);
            if (!jar_.Exist(file)) continue;
            image->LoadOptimize(*jar_.GetInputStream(file), set_.img);
        }
    }

    void FillAtlases() {
        constexpr int KEEP_SIZE = -1;
        ImageAtlasManager& manager = ImageAtlasManager::GetInstance();
        if (atlases_.empty() || !manager.IsEnabled()) return;
        OnUiThread([&] {
            for (auto& [id, images] : atlases_) {
                // Pictures that already lie in an atlas are not packed a second time.
                std::erase_if(images, [](const Ref<Image>& image) { return image->GetAtlasRegion() != nullptr; });
                manager.ImageToAtlas(id, KEEP_SIZE, images);
            }
        });
    }

    ResourceManager& set_;
    const JarInflater& jar_;
    std::int64_t handOverTime_ = JSystem::CurrentTimeMillis();
    std::vector<Prepared> prepared_;
    std::map<std::string, Ref<Seb>> sebs_;           // by file; the entries of one file share what it says
    std::map<int, std::vector<Ref<Image>>> atlases_; // that the images ask for
};

void ResourceManager::Load(Ref<const Bytes> archive) {
    Load(JarInflater(std::move(archive)));
}

void ResourceManager::Load(const JarInflater& jar) {
    LoadReady(jar);
    LoadStart(jar);
}

void ResourceManager::Load(std::string_view directory) {
    // Cuts from the last dot on: "town.zip" becomes "town". Without a dot, rfind gives npos and
    // the name stays whole.
    Load(JarInflater::OpenFolder(directory.substr(0, directory.rfind('.'))));
}

void ResourceManager::Load(int rsId, int rcId) {
    // Opened before the numbers are stored, so a record that cannot be read leaves them as they
    // were. Prepare looks at them, hence they are set before Load.
    const JarInflater jar(RecordStore::OpenRecordStore(rsId).ReadSharedRecord(rcId));
    rsId_ = rsId;
    rcId_ = rcId;
    Load(jar);
}

void ResourceManager::LoadLibrary(std::string_view name) {
    Load(JarInflater::OpenLibrary(name));
}

void ResourceManager::LoadReady(const JarInflater& jar) {
    // A later archive keeps the lists of the first; only LoadStart has work to do then.
    if (loaded_) return;
    Dispose();
    if (const std::string& folder = jar.GetDirectory(); !folder.empty()) {
        directory_ = "Data/" + Config::ROOT_FOLDER + folder;
        if (!folderName_) SetFolderName(folder);
    }
    for (std::size_t kind = 0; kind < KINDS; ++kind) {
        if (!listFile_[kind].empty()) SetLoadFileList(static_cast<Kind>(kind), ReadList(jar, listFile_[kind]));
    }
}

std::vector<std::string> ResourceManager::ReadList(const JarInflater& jar, const std::string& file) {
    const auto read = [&] {
        // A list that the archive lacks counts as empty.
        std::vector<std::string> rows = util::LoadStringArray(jar, file).value_or(std::vector<std::string>());
        for (std::string& row : rows) row = utf8::Trim(row);
        return rows;
    };
    std::vector<std::string> rows = read();
    if (rows.empty() || Language::GetLanguagePackFolders().empty()) return rows;
    // What the language pack does not change comes from the archive's own list.
    try {
        Language::SetUseResourceLanguage(false);
        // Switches the language pack on again even if the second reading throws; in that case the
        // rows of the first reading are used alone.
        const Finally end{[] { Language::SetUseResourceLanguage(true); }};
        std::ranges::copy(resource_rows::Missing(rows, read()), std::back_inserter(rows));
    } catch (const std::exception&) {
        Log::Info("LoadReady", std::current_exception());
    }
    return rows;
}

void ResourceManager::SetLoadFileList(Kind kind, std::vector<std::string> rows) {
    // Adds only the difference, so a list can be replaced before LoadStart: with 100 rows in all,
    // putting 45 in place of 40 makes 105.
    loadNum_ += static_cast<int>(rows.size()) - static_cast<int>(list_[kind].size());
    list_[kind] = std::move(rows);
}

// Gives the list its final order and tells its length. Rows without an entry count as loaded.
int ResourceManager::NumberRows(Kind kind) {
    std::vector<std::string>& list = list_[kind];
    // Counted before the list is replaced. If 10 rows yield 8 entries with numbers up to 11, then
    // 2 count at once, LoadAll counts the other 8, and the length is 12, gaps included.
    const auto rows = std::ssize(list);
    list = resource_rows::ByNumber(list);
    const auto entries = std::ranges::count_if(list, [](const std::string& entry) { return !entry.empty(); });
    loadCnt_ += static_cast<int>(rows - entries);
    return static_cast<int>(list.size());
}

void ResourceManager::LoadStart(const JarInflater& jar) {
    Enlist();
    if (!loaded_) {
        // Has to come before NumberRows, which already adds to it.
        loadCnt_ = 0;
        img = New<Array<Ref<Image>>>(NumberRows(RES_IMAGE));
        seb = Array<Ref<Seb>>(NumberRows(RES_SEB));
        sound = Array<Ref<SoundBase>>(NumberRows(RES_SOUND));
    }
    Loader(*this, jar).LoadAll();
    // Set last, because LoadAll still reads the old value to choose entries. If it throws on a
    // first archive, the flag stays false and the next Load starts afresh.
    loaded_ = true;
}

} // namespace lumistra
