/*
 * Turns a file name into a list of variant names, reads the first one that is stored and
 * unscrambles it where needed. GetAccessFilesList sets the order for GetData, GetSharedData and
 * GetCustomResource, while Exist looks for the plain name only. The recently read files and the
 * list of packaged names are shared by all threads under one lock; SetSecurity and Forget empty
 * both.
 */
#include "services/AssetReader.h"

#include "base/ByteArrayInputStream.h"
#include "base/StringUtil.h"
#include "core/Lasting.h"
#include "engine/Resources.h"
#include "services/Config.h"
#include "services/DisplayMetrics.h"
#include "services/Encrypter.h"
#include "services/ServiceHooks.h"

#include <atomic>
#include <list>
#include <mutex>
#include <optional>
#include <set>

namespace lumistra {

namespace {

// Indexed by the DPI_ constants, so the order must match theirs.
constexpr const char* DPI_FOLDERS[] = {"drawable-ldpi", "drawable-mdpi", "drawable-hdpi", "drawable-xhdpi"};
constexpr std::size_t KEPT_BYTES = std::size_t(64) << 20;

std::atomic<bool> isEncrypted{false};

// Without a dot rfind gives npos, and the whole name stays.
std::string WithoutExtension(std::string_view name) {
    return std::string(name.substr(0, name.rfind('.')));
}

std::string PathOf(std::string_view name) {
    return "Data/" + Config::ROOT_FOLDER + std::string(util::StringUtil::Trim(name));
}

// One packaged file as it is stored, by its exact name or by the name without its last extension.
OptBytes ReadStored(std::string_view name) {
    const std::string path = PathOf(name);
    if (OptBytes data = engine::Resources::Read(path)) return data;
    const std::string shorter = WithoutExtension(path);
    return shorter != path ? engine::Resources::Read(shorter) : std::nullopt;
}

// Takes the name that was asked for, not a variant of it: a variant's folder would make IsData say
// no.
bool IsScrambled(std::string_view file) {
    const bool isTestData = Config::DEBUG && file == "save.bytes"; // packed as it is
    return isEncrypted && AssetReader::IsData(file) && !isTestData;
}

// Recently read files, the last one first.
struct Kept {
    std::mutex lock;
    std::list<std::pair<std::string, Ref<const Bytes>>> files;
    std::optional<std::set<std::string, std::less<>>> names; // the packaged list of files, without extensions

    // The caller holds the lock. Sizes are summed from the newest file on, and the one that passes
    // the limit is dropped with all older ones: of 40, 20 and 10 MB the sums are 40, 60 and 70, so
    // the third goes. A file above the limit by itself is not kept at all.
    void Add(std::string name, Ref<const Bytes> data) {
        files.emplace_front(std::move(name), std::move(data));
        std::size_t sum = 0;
        for (auto file = files.begin(); file != files.end();) {
            sum += file->second->size();
            file = sum > KEPT_BYTES ? files.erase(file) : std::next(file);
        }
    }
};

constexpr auto& TheKept = Only<Kept>;

// Empty where the program is packed without one, as this one is.
std::set<std::string, std::less<>> ReadFileList() {
    std::set<std::string, std::less<>> names;
    const OptBytes list = engine::Resources::Read("Data/" + Config::ROOT_FOLDER + "filelist");
    if (!list) return names;
    for (const std::string& name : util::StringUtil::Split(AsText(*list), "\n", true)) names.insert(WithoutExtension(name));
    return names;
}

} // namespace

OptBytes AssetReader::GetData(std::string_view file) {
    for (const std::string& name : GetAccessFilesList(file)) {
        OptBytes data = ReadStored(name);
        if (!data) continue;
        if (IsScrambled(file)) Encrypter::Decode(*data);
        return data;
    }
    return std::nullopt;
}

Ref<const Bytes> AssetReader::GetSharedData(std::string_view file) {
    Kept& kept = TheKept();
    std::string variant = GetAccessFilesList(file).front(); // another language or density has a name of its own
    {
        const std::lock_guard guard(kept.lock);
        for (auto at = kept.files.begin(); at != kept.files.end(); ++at) {
            if (at->first != variant) continue;
            // Moves the entry to the front without copying it; splice leaves the iterator valid,
            // so it can still be read below.
            kept.files.splice(kept.files.begin(), kept.files, at);
            return at->second;
        }
    }
    // Read without the lock, so that a slow file does not hold up other threads. Two of them may
    // then read the same file, and the search finds the entry added last.
    OptBytes data = GetData(file);
    if (!data) return nullptr;
    Ref<const Bytes> shared = New<const Bytes>(std::move(*data));
    const std::lock_guard guard(kept.lock);
    // The caller gets its data even if Add drops the entry at once.
    kept.Add(std::move(variant), shared);
    return shared;
}

bool AssetReader::Exist(std::string_view file) {
    const std::string name(util::StringUtil::Trim(Config::ConvertExtension(file)));
    Kept& kept = TheKept();
    {
        const std::lock_guard guard(kept.lock);
        // Read once and kept even when empty, until Forget resets it. An empty list says nothing
        // about the files, so the search then goes on in the resources themselves.
        if (!kept.names) kept.names = ReadFileList();
        if (!kept.names->empty()) return kept.names->contains(name) || kept.names->contains(WithoutExtension(name));
    }
    return engine::Resources::Exists(PathOf(name)) || engine::Resources::Exists(WithoutExtension(PathOf(name)));
}

std::unique_ptr<InputStream> AssetReader::GetInputStream(std::string_view file) {
    if (!Exist(file)) return nullptr;
    OptBytes data = GetData(file);
    return data ? std::make_unique<ByteArrayInputStream>(std::move(*data)) : nullptr;
}

OptBytes AssetReader::GetCustomResource(std::string_view customFolder, std::string_view file) {
    for (const std::string& name : GetAccessFilesList(file)) {
        std::string path = std::string(customFolder) + "/" + name;
        // Folders may be given with backslashes; the stored paths are looked up with slashes.
        for (char& sign : path) sign = sign == '\\' ? '/' : sign;
        if (OptBytes data = ReadStored(path)) return data;
    }
    return std::nullopt;
}

// For "ui/a.png" with class DPI_HDPI and the language "en", if the extension stays as it is, the
// list begins with ui/drawable-hdpi/en/a.png and ui/drawable-hdpi/a.png. The same pairs follow for
// xhdpi, mdpi and ldpi, then ui/en/a.png and ui/a.png: ten names.
std::vector<std::string> AssetReader::GetAccessFilesList(std::string_view file) {
    const std::string name = Config::ConvertExtension(file);
    const std::size_t slash = name.rfind('/');
    const std::string folder = slash == std::string::npos ? "" : name.substr(0, slash + 1);
    const std::string base = slash == std::string::npos ? name : name.substr(slash + 1);

    std::vector<std::string> languages =
        serviceHooks.languageFolders ? serviceHooks.languageFolders() : std::vector<std::string>();
    for (std::string& language : languages) language += '/';
    // The empty entry stands for no language. It comes last, so that a translated file wins within
    // each density, and it keeps the list from ever being empty, which GetSharedData needs for
    // front().
    languages.emplace_back();

    const int density = DensityClass(DisplayMetrics::Density);
    std::vector<std::string> names;
    const auto add = [&](const std::string& variant) {
        for (const std::string& language : languages) names.push_back(folder + variant + language + base);
    };
    // The screen's own class and finer ones come first, then coarser ones, the nearest first.
    for (int i = density; i <= DPI_XHDPI; ++i) add(std::string(DPI_FOLDERS[i]) + "/");
    for (int i = density - 1; i >= DPI_LDPI; --i) add(std::string(DPI_FOLDERS[i]) + "/");
    add("");
    return names;
}

void AssetReader::SetSecurity(bool encrypt) {
    isEncrypted = encrypt;
    // Files kept so far were read under the former setting and must be read anew.
    Forget();
}

bool AssetReader::IsData(std::string_view file) {
    const bool isInFolder = file.find('/') != file.npos;
    return !isInFolder && (file.ends_with(".dat") || file.ends_with(".bytes"));
}

int AssetReader::DensityClass(float density) {
    // Rounded to the nearest whole number: 1.5 gives 240 and DPI_HDPI, 2 gives 320 and DPI_XHDPI.
    const int dots = static_cast<int>(density * 160 + 0.5f); // of an inch
    if (dots >= 250) return DPI_XHDPI;
    if (dots >= 190) return DPI_HDPI;
    return dots >= 140 && dots < 180 ? DPI_MDPI : DPI_LDPI; // 180 to 189 count as the lowest class, too
}

void AssetReader::Forget() {
    const std::lock_guard guard(TheKept().lock);
    TheKept().files.clear();
    TheKept().names.reset();
}

} // namespace lumistra
