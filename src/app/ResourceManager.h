#pragma once
// A set of pictures, sprite animations and sounds from one archive, each known by the small number that the archive's lists
// give it. Sets load on any thread, several at a time, while frames go on. A set is used once its loading has returned.

#include "base/Point.h"
#include "core/Array.h"
#include "core/LiveObjects.h"
#include "core/Ref.h"
#include "core/Utf8.h"

#include <array>
#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Graphics;
class Image;
class JarInflater;
class Seb;
class SoundBase;

class ResourceManager : public Object, Counted<ResourceManager> {
public:
    static constexpr const char* CLASS_NAME = "ResourceManager";

    // The kinds of resources. Of those behind the sounds there are lists only.
    enum Kind { RES_IMAGE, RES_SEB, RES_SOUND, RES_FIGURE, RES_ACT_TABLE, RES_TEXTURE, RES_GROUP, KINDS };
    // The list of each kind in an archive, where the constructor is given no other.
    static constexpr std::array<const char*, KINDS> LIST_FILE = {"img.inf", "seb.inf", "snd.inf", "fig.inf",
                                                                 "act.inf", "tex.inf", "grp.inf"};

    // An empty name switches its list off; one without an ending gets ".inf".
    explicit ResourceManager(OptText imgList = std::nullopt, OptText sebList = std::nullopt, OptText sndList = std::nullopt,
                             OptText figList = std::nullopt, OptText actList = std::nullopt, OptText texList = std::nullopt,
                             OptText grpList = std::nullopt);

    // --- What the set holds, by number; there may be gaps
    Ref<Array<Ref<Image>>> img;
    Array<Ref<Seb>> seb;
    Array<Ref<SoundBase>> sound;
    std::map<int, Ref<Image>> CustomImages; // that stand in for some of the pictures until they are disposed
    Ptr<Image> GetImage(int texId) const;

    // --- Loading. An object that cannot be loaded is logged and leaves a gap; a wrong number in a list ends the loading.
    void Load(Ref<const Bytes> archive);
    void Load(Bytes archive) { Load(New<const Bytes>(std::move(archive))); }
    // Once the set is loaded, this takes only what its lists expect from another archive.
    void Load(const JarInflater& jar);
    void Load(std::string_view directory);   // a folder of packaged files, or an archive of that name
    void Load(int rsId, int rcId);           // from a record; its pictures are read when they are first drawn
    void LoadLibrary(std::string_view name); // from the framework's own resources
    // Load in steps, for callers who change the lists before their objects are loaded.
    void LoadReady(const JarInflater& jar);
    void SetLoadFileList(Kind kind, std::vector<std::string> rows);
    void LoadStart(const JarInflater& jar);

    // Rows of the lists, those that were gone through, and these in percent. It need not end at 100: lists that are only read
    // count, too, and a later archive goes through all rows once more.
    int GetProgTotal() const { return loadNum_; }
    int GetProgNow() const { return loadCnt_; }
    int GetProgLevel() const { return loadNum_ == 0 ? 0 : loadCnt_ * 100 / loadNum_; }

    // Which objects are named after their files: 1 pictures, 2 animations, 4 sounds.
    Ref<ResourceManager> SetRecordNameBits(int bits);
    int GetRecordNameBits() const { return recordNameBits_; }
    void SetFolderName(OptText name); // under which pictures are looked up in atlases that were packed before
    const OptText& GetFolderName() const { return folderName_; }

    // --- All at once, in parts that let frames pass
    void UseAllImages();
    void UnuseAllImages();
    void LoadJarImages(); // reads the files of pictures that are decoded later
    void DisposeJarImages();
    void Dispose(bool keepFileList = false); // afterwards the set can load again

    // Calls the method on the UI thread with 0, 1, 2, ... until it answers false, and after each yieldTime ms lets a frame pass.
    using AsyncProcessMethod = std::function<bool(int index)>;
    static void StartAsyncTask(std::int64_t yieldTime, const AsyncProcessMethod& method);
    inline static std::atomic<int> YieldTime = 150; // ms for which loading collects pictures before the UI thread gets them

    static std::vector<Ref<ResourceManager>> All(); // the sets that are loaded or loading, the oldest first

    // --- Drawing. Without a frame it is the current one, without a layer all of them. The anchor comes last.
    static constexpr int ALL_LAYERS = -1;
    void DrawSeb(Graphics& g, float x, float y, int number) const;
    void DrawSeb(Graphics& g, float x, float y, int number, int frame, int layer = ALL_LAYERS) const;
    void DrawSebAnchor(Graphics& g, float x, float y, int number, int anchor) const;
    void DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int anchor) const;
    void DrawSebAnchor(Graphics& g, float x, float y, int number, int frame, int layer, int anchor) const;
    // The animation's own slices of depth, moved by a depth; a single layer has just that depth.
    void RenderSeb(Graphics& g, float x, float y, float depth, int number) const;
    void RenderSeb(Graphics& g, float x, float y, float depth, int number, int frame) const;
    void RenderSeb(Graphics& g, float x, float y, float depth, int number, int frame, int layer) const;
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int anchor) const;
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int frame, int anchor) const;
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int number, int frame, int layer, int anchor) const;
    PointF GetSebAnchorPosition(float x, float y, int number, int frame, int anchor) const;

    // --- Archives of records, on the UI thread. Each stays open until the end of the painted frame, which calls CloseJarCache.
    static const JarInflater& OpenJarCache(int rsId, int rcId);
    static void CloseJarCache();

private:
    class Loader;

    void Enlist(); // among all sets
    void Reset(bool keepFileList);
    static std::vector<std::string> ReadList(const JarInflater& jar, const std::string& file);
    int NumberRows(Kind kind);

    std::array<std::string, KINDS> listFile_;
    std::array<std::vector<std::string>, KINDS> list_; // rows as read; once loaded, the entries by number
    std::string directory_;                            // of sounds, where the archive was opened by folder
    OptText folderName_;
    int rsId_ = -1, rcId_ = -1; // the record it was loaded from
    int recordNameBits_ = 255;
    std::atomic<int> loadNum_ = 0, loadCnt_ = 0;
    bool loaded_ = false;
};

} // namespace lumistra
