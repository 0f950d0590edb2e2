/*
 * Turns a medium number and a file name into an access to a folder on disk, to the packaged files
 * or to a list in memory. Open checks the medium and the constructor fixes the folder; from then
 * on each disk access by name goes through PathOf, which converts the extension and keeps the name
 * below that folder. An object holds just its medium and folder, so all objects of the heap medium
 * share one list under one lock. The data path has to be set before Open, because an opened object
 * keeps the folder it got.
 */
#include "services/Storage.h"

#include "core/Lasting.h"
#include "engine/Files.h"
#include "services/AssetReader.h"
#include "services/Config.h"
#include "services/ServiceHooks.h"
#include "services/ZelunException.h"

#include <algorithm>
#include <filesystem>
#include <mutex>

namespace lumistra {

using engine::Files;

namespace {

// Names stand here as ConvertExtension returns them, so a lookup must convert its name first.
struct Heap {
    std::mutex lock;
    std::vector<std::pair<std::string, Bytes>> files;

    // The caller holds the lock for as long as it uses the iterator, since adding or erasing a
    // file may invalidate it. An unknown name gives files.end().
    auto Find(std::string_view name) {
        return std::find_if(files.begin(), files.end(), [name](const auto& file) { return file.first == name; });
    }
};

constexpr auto& TheHeap = Only<Heap>;

constexpr auto& DataPath = Only<std::string, Storage>;

// The player is told which permission the program lacks.
auto WithPermission(auto function) {
    try {
        // Other exceptions pass through unchanged; a refusal travels along as the cause of the new
        // one.
        return function();
    } catch (const AccessDeniedException& refusal) {
        throw NotPermitException(NotPermitException::PermissionType::Storage, refusal.Message(), std::current_exception());
    }
}

bool IsFolderName(std::string_view path) {
    return path.ends_with('/');
}

// Begins with the letter of a drive, such as "C:".
bool IsAbsolute(std::string_view name) {
    // A leading slash does not count: "/x" is joined to the folder and stays below it.
    const bool isLetter = !name.empty() && ((name[0] >= 'a' && name[0] <= 'z') || (name[0] >= 'A' && name[0] <= 'Z'));
    return isLetter && name.size() > 1 && name[1] == ':';
}

} // namespace

void Storage::Setup(int, int, std::string_view) {} // other devices choose their medium by these

void Storage::SetDataPath(std::string path) {
    DataPath() = std::move(path);
}

std::optional<std::string> Storage::GetFolder(int media) {
    if (media != MEDIA_DATAFOLDER && media != MEDIA_RECORDSTORE) return std::nullopt;
    // With the data path "/data" the two folders are "/data/files" and "/data/rs".
    return (DataPath().empty() ? Files::DataFolder() : DataPath()) + (media == MEDIA_DATAFOLDER ? "/files" : "/rs");
}

std::optional<Storage> Storage::Open(int media, bool security, std::string_view assemblyName) {
    if (media < MEDIA_DATAFOLDER || media > MEDIA_RECORDSTORE) return std::nullopt;
    if (media == MEDIA_HEAP && !Config::USE_HEAP_STORAGE) throw IOException("media not found");
    // For the heap and the packaged files GetFolder gives none, so folder_ stays empty in their
    // objects.
    return Storage(GetFolder(media), media, security, assemblyName);
}

Storage::Storage(const OptText& folder, int media, bool, std::string_view assemblyName) : media_(media) {
    if (!folder || folder->empty()) return;
    std::string root = assemblyName.empty() ? Config::ROOT_FOLDER : std::string(assemblyName);
    // The name must be a single folder: "a/b" becomes "ab".
    std::erase(root, '/');
    // Trailing slashes go as well, because PathOf adds its own: a leftover one would make the
    // prefix end in "//", which a normalised path does not contain.
    folder_ = std::filesystem::path(*folder + "/" + root).lexically_normal().string(); // PathOf compares with it
    while (folder_.size() > 1 && folder_.ends_with('/')) folder_.pop_back();
}

// With the folder "/data/files/app", and where the conversion leaves the name alone, "a/../b"
// gives "/data/files/app/b", but "../b" gives "/data/files/b" and so none.
std::optional<std::string> Storage::PathOf(std::string_view filename) const {
    if (!IsFile()) return std::nullopt;
    const std::string name = Config::ConvertExtension(filename);
    if (IsAbsolute(name)) return name;
    if (folder_.empty()) throw InvalidOperationException("the storage has no folder, or is closed");
    const std::string path = std::filesystem::path(folder_ + "/" + name).lexically_normal().string();
    // The slash in the prefix keeps out a neighbour such as "/data/files/app2"; the length refuses
    // the folder itself, which an empty name would give.
    const bool isInside = path.starts_with(folder_ + "/") && path.size() > folder_.size() + 1;
    return isInside ? std::optional(path) : std::nullopt;
}

OptBytes Storage::Read(std::string_view filename) const {
    if (media_ == MEDIA_RESOURCE) return AssetReader::GetData(filename);
    if (media_ == MEDIA_HEAP) {
        const std::lock_guard guard(TheHeap().lock);
        const auto file = TheHeap().Find(Config::ConvertExtension(filename));
        return file == TheHeap().files.end() ? std::nullopt : OptBytes(file->second);
    }
    const std::optional<std::string> path = PathOf(filename);
    // A name that leads out of the folder reads as none, whereas Write and Delete throw for it.
    return path ? WithPermission([&] { return Files::Read(*path); }) : std::nullopt;
}

bool Storage::Exists(std::string_view filename) const {
    if (media_ == MEDIA_RESOURCE) return AssetReader::Exist(filename);
    // Read takes the heap's lock itself; std::mutex must not be locked twice by one thread, so no
    // guard stands here.
    if (media_ == MEDIA_HEAP) return Read(filename).has_value();
    const std::optional<std::string> path = PathOf(filename);
    if (!path) return false;
    // The kind must match too: "a/" exists only as a folder and "a" only as a file. Normalising
    // keeps the last slash, so the path still tells which was meant.
    return WithPermission([&] { return Files::Exists(*path) && Files::IsFolder(*path) == IsFolderName(*path); });
}

void Storage::Write(std::string_view filename, const OptBytes& data) const {
    if (media_ == MEDIA_HEAP) {
        const std::lock_guard guard(TheHeap().lock);
        const std::string name = Config::ConvertExtension(filename);
        const auto file = TheHeap().Find(name);
        if (file != TheHeap().files.end())
            file->second = data.value_or(Bytes());
        else
            TheHeap().files.emplace_back(name, data.value_or(Bytes()));
        return;
    }
    // Writing to the packaged files is silently ignored.
    if (!IsFile()) return;
    // This stands behind the heap branch, so a replay can still write to memory.
    if (serviceHooks.isReplayActive && serviceHooks.isReplayActive()) return; // a replay writes no files, but may delete some
    const std::optional<std::string> path = PathOf(filename);
    if (!path) throw IOException("the name leads out of its folder: " + std::string(filename));
    WithPermission([&] {
        if (IsFolderName(*path))
            Files::MakeFolder(*path);
        else
            Files::Write(*path, data ? std::span<const std::uint8_t>(*data) : std::span<const std::uint8_t>());
    });
}

void Storage::Delete(std::string_view filename) const {
    if (media_ == MEDIA_HEAP) {
        const std::lock_guard guard(TheHeap().lock);
        const auto file = TheHeap().Find(Config::ConvertExtension(filename));
        if (file != TheHeap().files.end()) TheHeap().files.erase(file);
    }
    // The heap ends here too, with its lock already released.
    if (!IsFile()) return;
    const std::optional<std::string> path = PathOf(filename);
    if (!path) throw IOException("the name leads out of its folder: " + std::string(filename));
    WithPermission([&] {
        // A folder goes only when its name ends in "/"; without the slash, a name that turns out
        // to be a folder is left alone.
        if (IsFolderName(*path))
            Files::DeleteFolder(path->substr(0, path->size() - 1));
        else if (!Files::IsFolder(*path))
            Files::Delete(*path);
    });
}

int Storage::GetSize(std::string_view filename) const {
    // Reads the whole content just to measure it, so it costs as much as Read.
    const OptBytes data = Read(filename);
    return data ? data->Length() : -1;
}

std::optional<std::vector<std::string>> Storage::GetFiles() const {
    if (IsFile()) return WithPermission([&] { return Files::List(folder_); });
    if (media_ != MEDIA_HEAP) return std::nullopt;
    const std::lock_guard guard(TheHeap().lock);
    std::vector<std::string> names;
    for (const auto& [name, data] : TheHeap().files) names.push_back(name);
    return names;
}

Storage Storage::Opened(int media, bool security) {
    std::optional<Storage> storage = Open(media, security);
    if (!storage) ThrowNullReference();
    return std::move(*storage);
}

bool Storage::_filenameCheck(std::string_view filename) {
    // The last dot divides: "save.dat" has a base of 4 and an extension of 3 and passes, ".dat"
    // fails for its empty base, and "a." passes with an empty extension. Lengths are counted in
    // bytes.
    const std::size_t dot = filename.rfind('.');
    const std::size_t base = dot == std::string_view::npos ? filename.size() : dot;
    const std::size_t extension = dot == std::string_view::npos ? 0 : filename.size() - dot - 1;
    return base >= 1 && base <= FILENAME_MAX_ && extension <= FILEEXT_MAX;
}

} // namespace lumistra
